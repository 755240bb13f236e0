#include "game/library/packs/pine_packs.h"
#include "game/ui/windows/window_examples.h"

static const ui::Example<library::PinePackPtr> pack([] {
  return Get<library::PinePacksController>().GetPacks().at(0);
});
