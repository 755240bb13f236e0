/*
 * Registers a player command that starts the preview of one item without waiting for it, and gives
 * examples for windows that take item ids or slots, both built from the same lamp.
 */
#include "game/foundation/container.h"
#include "game/ui/windows/window_examples.h"
#include "game/world/slots/auto_preview_items.h"
#include "game/world/slots/slots.h"
#include "tools/player/command.h"

namespace world {
namespace {

const ::Command preview("preview ITEM", [](TestGame&, Words& words) { Detach(AutoPreviewItems({words.Next()})); });

const std::string Lamp = "HomeLampArc";
const ui::Example<std::vector<std::string>> items([] { return std::vector{Lamp}; });
const ui::Example<std::vector<SlotData*>> slots([] { return std::vector{Get<SlotsData>().GetSlotByItemId(Lamp)}; });
const ui::WindowExample editor("SlotEditorWindow", nullptr);

}  // namespace
}  // namespace world
