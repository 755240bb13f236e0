/*
 * Invites players of an older version to the store and rewards them once they return with the new
 * one. At Init the controller decides whether there is anything to show and draws a reward
 * variant, which stays the same until it is paid. The window has two roles: before the update its
 * button notes the trip to the store, saves and opens it; after the update it pays. The main
 * screen component follows IsEnabled and opens the window in either role, while the action opens
 * it only for the reward.
 */
#include "engine/device/device.h"
#include "game/analytics/analytics.h"
#include "game/analytics/resources.h"
#include "game/foundation/cheats.h"
#include "game/foundation/moments.h"
#include "game/foundation/random_utils.h"
#include "game/foundation/service.h"
#include "game/foundation/version.h"
#include "game/meta/main_screen/main_screen.h"
#include "game/model/actions.h"
#include "game/model/rewards.h"
#include "game/model/sections.h"
#include "game/platform/localization.h"
#include "game/play/links_controller.h"
#include "game/state/game_state_controller.h"
#include "game/ui/windows/give_window.h"

// Tells players of an older version that there is a newer one, and thanks those who come along.
namespace offers {
namespace {

struct SoftUpdateRewardDef {
  float Weight = 0;
  model::Rewards Rewards;
};
struct SoftUpdateDef {
  std::string ActualVersion;  // the newest in the store
  std::vector<SoftUpdateRewardDef> RewardsVariants;
  OrderedMap<std::string, std::string> UpdateDescriptions, SuccessUpdateDescriptions;  // by language
  std::string DefaultUpdateDescription, DefaultSuccessUpdateDescription;  // for all others, or the keys of texts
};
REFLECT(SoftUpdateRewardDef, void, Weight, Rewards)
REFLECT(SoftUpdateDef, void, ActualVersion, RewardsVariants, UpdateDescriptions, SuccessUpdateDescriptions,
        DefaultUpdateDescription, DefaultSuccessUpdateDescription)
SECTION(SoftUpdateDef, "SoftUpdate")

struct SoftUpdateData {
  bool NeedToIssueReward = false;  // the player has gone to the store
  // -1 means not drawn yet.
  int RewardID = -1;               // which variant it will be
};
REFLECT(SoftUpdateData, void, NeedToIssueReward, RewardID)
SAVED_SECTION(SoftUpdateData, "SoftUpdate")

struct SoftUpdateController {
  // Both are references, so changing Data here changes the saved section itself.
  SoftUpdateDef& Def;
  SoftUpdateData& Data;
  Property<bool> IsEnabled;  // in this run
  SoftUpdateController(SoftUpdateDef& def, SoftUpdateData& data) : Def(def), Data(data) {}

  // A version newer than the configured one counts as actual too.
  bool IsActualVersion() const { return ParseVersion(Device::Version()) >= ParseVersion(Def.ActualVersion); }
  bool CanTakeReward() const { return Data.NeedToIssueReward && IsActualVersion(); }
  void Update() {
    // With the actual version there is something to show only if a reward is waiting; with an
    // older one, only if there is a store to go to.
    if (IsActualVersion() ? Data.NeedToIssueReward : play::LinksController::HasStore()) ForceStart();
  }
  void ForceStart() {
    IsEnabled = true;
    if (!IsActualVersion()) Data.NeedToIssueReward = false;  // he went there, and has not updated
    // A variant once drawn is kept, so the reward promised before the update is the one paid after
    // it. Only an index outside the list is drawn anew: with three variants 0 to 2 stay, while -1,
    // or a 3 from a formerly longer list, doesn't.
    if (Data.RewardID >= 0 && Data.RewardID < std::ssize(Def.RewardsVariants)) return;
    Data.RewardID = foundation::GetWeightedRandomIndex(static_cast<int>(Def.RewardsVariants.size()),
                                                       [this](int i) { return Def.RewardsVariants[i].Weight; });
    Get<state::GameStateController>().Save("SoftUpdateDrawn");
  }
  model::Rewards Rewards() const {
    // The index comes from the save and the list from configuration, so they may not fit. Then
    // there are no rewards.
    bool isThere = Data.RewardID >= 0 && Data.RewardID < std::ssize(Def.RewardsVariants);
    return isThere ? Def.RewardsVariants[Data.RewardID].Rewards : model::Rewards();
  }
  void TakeReward() {
    // Has to come before the reset, which puts RewardID back to -1 and would leave Rewards()
    // empty. The reset also makes CanTakeReward false, so the reward can't be taken twice.
    Get<model::RewardsController>().ApplyAll(Rewards(), analytics::ResourceChangedReason::SoftUpdate);
    Data = {};
    IsEnabled = false;
    Get<state::GameStateController>().Save("SoftUpdateRewarded", true);
  }
};
SERVICE(SoftUpdateController)
AT(Init, "SoftUpdate", [] { Get<SoftUpdateController>().Update(); })

struct SoftUpdateEvent {};
REFLECT(SoftUpdateEvent, void)

struct SoftUpdateRewardsWindow : ui::GiveWindow {
  // Means more than its name: the version is actual and the player had also chosen to update. It
  // is fixed when the window is made, so the role doesn't change while it is open. Description
  // reads it and must stay below.
  const bool IsActualVersion = Get<SoftUpdateController>().CanTakeReward();
  const std::string Description = Words(IsActualVersion);

  SoftUpdateRewardsWindow() : GiveWindow(Get<SoftUpdateController>().Rewards()) {
    analytics::Send(SoftUpdateEvent(), {.Id = "soft_udate_window", .WithCommonParams = false});  // as it is known
  }
  void OnUpdateButtonClick() {
    // Noted and saved before the store opens, because the game may not come back from there. The
    // next start reads the flag to tell whether a reward is due.
    Get<SoftUpdateController>().Data.NeedToIssueReward = true;
    Get<state::GameStateController>().Save("SoftUpdateChosen");
    Get<play::LinksController>().OpenStore();
    Destroy();
  }
  void OnReceiveButtonClick() {
    // Asked again at the press, so a second one pays nothing.
    if (!Get<SoftUpdateController>().CanTakeReward()) return;
    Get<SoftUpdateController>().TakeReward();
    Collect();
  }

private:
  static std::string Words(bool isThere) {
    auto& def = Get<SoftUpdateController>().Def;
    auto& words = isThere ? def.SuccessUpdateDescriptions : def.UpdateDescriptions;
    // Texts by language are used as they stand, while the default goes through Localize and may be
    // a key. An empty text counts as missing.
    auto* own = words.Find(EnumName(Get<platform::LocalizationService>().CurrentLanguage()));
    if (own && !own->empty()) return *own;
    return platform::Localize(isThere ? def.DefaultSuccessUpdateDescription : def.DefaultUpdateDescription);
  }
};
REFLECT(SoftUpdateRewardsWindow, ui::GiveWindow, IsActualVersion, Description, OnUpdateButtonClick,
        OnReceiveButtonClick)

struct SoftUpdateComponent : meta::MainScreenComponent {
  // Points to the controller's own property without owning it, as the empty first pointer in the
  // constructor shows. The controller has to outlive this component.
  std::shared_ptr<Property<bool>> IsEnabled;
  explicit SoftUpdateComponent(SoftUpdateController& update)
      : MainScreenComponent("UI/SoftUpdateComponent/SoftUpdateComponent"),
        IsEnabled(std::shared_ptr<void>(), &update.IsEnabled) {}
  void OnClick() { ui::Window::Open("SoftUpdateRewardsWindow"); }
};
REFLECT(SoftUpdateComponent, Context, IsEnabled, OnClick)
MAIN_SCREEN(SoftUpdateComponent, Overlay, AfterAll)

struct ShowSoftUpdateWindowActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показывать окно софт апдейта, если надо"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    // Without a waiting reward the window doesn't open by itself; the invitation to update is
    // reached by a click on the component.
    if (!Get<SoftUpdateController>().CanTakeReward()) co_return model::ActionResult::Skipped;
    co_await ui::Window::Open("SoftUpdateRewardsWindow")->WhenDestroyed();
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowSoftUpdateWindowActionDef, model::ActionDef)

void SimulateUpdate() {
  auto& update = Get<SoftUpdateController>();
  update.Data.NeedToIssueReward = true;
  // Comes before the window, whose constructor already reads the drawn variant.
  update.ForceStart();
  ui::Window::Open("SoftUpdateRewardsWindow");
}
CHEATS_AT(After("PICKER"), "SOFT UPDATE", {"Force Start", [] { Get<SoftUpdateController>().ForceStart(); }, true},
          {"Simulate Update", SimulateUpdate, true})

}  // namespace
}  // namespace offers
