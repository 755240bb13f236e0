/*
 * Hands out a gift from the server exactly once, although giving, saving and confirming can each
 * be cut short. The hash of the gift is saved together with its rewards, and only then is the
 * server told. A gift whose hash is already known is just confirmed, and the hash is forgotten
 * once that has worked.
 */
#include "game/state/support_gift.h"

#include "game/analytics/resources.h"
#include "game/model/actions.h"
#include "game/model/rewards.h"
#include "game/platform/localization.h"
#include "game/rewards/reward_windows.h"
#include "game/state/game_state_controller.h"
#include "game/ui/windows/window_manager.h"

namespace state {
namespace {

struct SupportGiftSave {
  std::string Taken;  // the hash of a gift that the server still offers
};
// Saved together with what the gift has brought.
struct SupportGiftData : SupportGiftSave {
  const SupportGiftSave& Save() const { return *this; }
  void Restore(const SupportGiftSave& save) { Taken = save.Taken; }
};
REFLECT(SupportGiftSave, void, Taken)
SAVED_SECTION(SupportGiftData, "SupportGift")

}  // namespace

Task<bool> TakeSupportGift() {
  auto& saver = Get<CloudStateSaver>();
  if (saver.GetStatus() != StateSaverStatus::Regular) co_return false;
  auto& gift = Get<SupportGiftData>();
  if (!saver.GetPatches()) {
    // The server has confirmed, though its answer was lost: the next gift may look the same.
    if (saver.IsInStep() && !gift.Taken.empty()) {
      gift.Taken.clear();
      Get<GameStateController>().Save("RemotePushRewardsApplied");
    }
    co_return false;
  }
  std::string patch = *saver.GetPatches(), hash = Md5(patch);
  // Equal hashes mean that the gift was given earlier but not confirmed: go straight to
  // confirming.
  if (gift.Taken != hash) {
    model::Reward reward;
    try {
      FillValue(valueType<model::Reward>, &reward, ParseJson(patch));
      if (!reward) throw std::runtime_error("Support has sent no reward");
    } catch (...) {
      LogCurrentException("[StateSaver]");
    }
    // Nothing is noted or confirmed, so the same patch is read again at the next call.
    if (!reward) co_return false;
    // Set before the save, so that hash and rewards are stored together or not at all.
    gift.Taken = hash;
    auto parts = rewards::SingleRewards(reward);
    Get<model::RewardsController>().ApplyAll(parts, analytics::ResourceChangedReason::ApplyingPatch);
    // Waits, because a gift confirmed before it is stored would be lost if the game ended here.
    co_await Get<GameStateController>().SaveAndWait("RemotePushRewardsApplied");
    if (Find<ui::WindowManager>() && !parts.empty()) {
      auto window = ui::Make<rewards::RewardWindow>(platform::Localize("ui.common.reward"), parts);
      window->NeedToPlayEffect = true;
      window->SetActive(true);
    }
  }
  // Taken stays, so the next call confirms without giving again.
  if (!co_await saver.ConfirmPatches()) co_return true;  // asked again another time
  // Otherwise a later gift with the same text would pass for this one.
  gift.Taken.clear();
  Get<GameStateController>().Save("RemotePushRewardsApplied");
  co_return true;
}

struct ShowSupportRewardsActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показать пользователю награды выданные тех поддержкой"; }
  // Completed also when the gift was given but the confirmation failed.
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    co_return co_await TakeSupportGift() ? model::ActionResult::Completed : model::ActionResult::Skipped;
  }
};
REFLECT(ShowSupportRewardsActionDef, model::ActionDef)

}  // namespace state
