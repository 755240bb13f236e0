#include "game/ui/windows/window_examples.h"

namespace meta {
// Each event has its own view of these.
static const ui::WindowExample packs("PacksWindow", nullptr);
static const ui::WindowExample chest("ChestWindow", nullptr);
}  // namespace meta
