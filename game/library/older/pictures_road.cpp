/*
 * Offers the first pack as an example set; at(0) throws when there are no packs.
 */
#include "game/foundation/container.h"
#include "game/library/older/pictures.h"
#include "game/ui/windows/window_examples.h"

namespace library {
namespace {
const ui::Example<PictureSetPtr> set([] { return MakeSet(Get<PinePacksController>().GetPacks().at(0)); });
}  // namespace
}  // namespace library
