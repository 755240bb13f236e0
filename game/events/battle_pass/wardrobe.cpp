#include "game/events/battle_pass/windows.h"
#include "game/platform/localization.h"
#include "game/world/wardrobe/wardrobe_defs.h"

namespace events {

// Clothes and pets that the pass gives. Its page opens where they hang.
struct WardrobeBattlePassDef : world::WardrobeItemAcquireDef {
  std::string ButtonText;
  int RewardIndex = 0;
  std::string GetAcquireText() const override { return platform::Localize(ButtonText); }
  bool IsDirectAcquire() const override { return false; }
  bool IsAnnounced() const override { return false; }
  Task<bool> Acquire() const override {
    if (Get<BattlePassController>().IsStarted()) ui::Make<BattlePassEventWindow>(RewardIndex)->SetActive(true);
    co_return false;
  }
};
REFLECT(WardrobeBattlePassDef, world::WardrobeItemAcquireDef, ButtonText, RewardIndex)

}  // namespace events
