/*
 * Supplies the second league as the example PineLeagueDef; at() throws without one.
 */
#include "game/foundation/container.h"
#include "game/library/library_def.h"
#include "game/ui/windows/window_examples.h"

namespace library {
namespace {
const ui::Example<PineLeagueDef> league([] { return Get<PineStoryDef>().Leagues.at(1); });
}  // namespace
}  // namespace library
