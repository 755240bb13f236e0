#include "game/world/slots/auto_preview_items.h"
#include "tools/player/command.h"

namespace world {

const Command preview("preview ITEM", [](TestGame&, Words& words) { Detach(AutoPreviewItems({words.Next()})); });

}  // namespace world
