/*
 * Declares example data for windows: a list of packs, taken from BombPacks in ShopDef.
 */
#include "game/foundation/container.h"
#include "game/model/economy/products.h"
#include "game/ui/windows/window_examples.h"

namespace shop {
namespace {
const ui::Example<std::vector<model::GenericPackDef>> bombs([] { return Get<model::ShopDef>().BombPacks; });
}  // namespace
}  // namespace shop
