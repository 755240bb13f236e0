/*
 * Registers an example level, which LevelOf makes from a picture's key.
 */
#include "game/painting/preview.h"
#include "game/ui/windows/window_examples.h"

namespace painting {
namespace {
const ui::Example<model::LevelDef> level([] { return LevelOf("Nature/NewButterfly"); });
}  // namespace
}  // namespace painting
