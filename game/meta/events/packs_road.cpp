#include "game/ui/windows/window_examples.h"

namespace meta {
// Each event has its own view of it.
static const ui::WindowExample packs("PacksWindow", nullptr);
}  // namespace meta
