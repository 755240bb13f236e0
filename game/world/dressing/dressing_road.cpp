/*
 * Declares, as a static object, a window example for MiniGame01WardrobeWindow.
 */
#include "game/ui/windows/window_examples.h"

static const ui::WindowExample dressing("MiniGame01WardrobeWindow", nullptr);
