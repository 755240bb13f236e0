/*
 * Puts up a button for each booster that may be shown and can make a tool for this level.
 * BoosterButtons picks the definitions and makes the tools; AddButton fills in each button and
 * ties it to its tool's events. The tool then passes to level.Boosters, which owns it and switches
 * it on and off.
 */
#include "engine/core/format.h"
#include "game/paint_screen/boosters_manager.h"
#include "game/paint_screen/level.h"
#include "game/paint_screen/panels.h"
#include "game/platform/localization.h"
#include "game/play/lobby/lobby_controller.h"

namespace paint_screen {
namespace {

void AddButton(Level& level, const std::shared_ptr<play::BoosterDef>& def, std::unique_ptr<play::BaseTool> tool) {
  auto& hint = level.Hint;
  auto& item = *level.AddItem("RightItems", def->ItemTemplate).Get<BoosterItem>();
  item.Show(def);
  if (!IsPasses(def->Restriction)) {
    item.SetLocked(true);
    item.Lock->Get<Button>()->Clicked.Always(
        [&hint, def] { hint.Tell(Format(platform::Localize("ui.BoosterUnlock.Hint"), def->UnlockLevel), 2.5f); });
  }
  tool->WaitsForTouch.Always([&hint, def](bool waits) { hint.SetHint(waits ? def->Hint : ""); });
  tool->ProgressChanged.Always([&item](float left) { item.SetLeft(left); });
  // Comes last, for the tool is moved away here and the subscriptions above still need it.
  level.Boosters.Add(item, std::move(tool));
}

// One for each booster that is on, in the order of the definitions.
struct BoosterButtons : LevelPart {
  explicit BoosterButtons(Level& level) {
    auto* playing = Get<play::LobbyController>().GetPlayingLevel();
    for (auto& def : playing ? playing->Core.Boosters : Get<play::BoostersDef>().Boosters)
      if (def && CanShow(*def))
        if (auto tool = def->MakeTool(level)) AddButton(level, def, std::move(tool));
  }
};
LEVEL_PART(BoosterButtons, After("UnexpectedGift"))

}  // namespace

}  // namespace paint_screen
