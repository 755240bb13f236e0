/*
 * Registers the main screen as a window example, with no function of its own to open it.
 */
#include "game/ui/windows/window_examples.h"

static const ui::WindowExample home("MainScreen", nullptr);
