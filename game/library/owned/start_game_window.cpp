/*
 * Runs the window before an owned picture, from the no-ads switch to the ad and the start of the
 * game. The constructor settles whether an ad is due, the switch turns HasAd off and on, and
 * OnActivated checks both again whenever the window comes back. ShowAdAndStart then puts the
 * chosen booster into the launcher, shows the ad if one is still due, and starts. The hook at Init
 * remembers quiet pictures in the save, so that the choice outlives a picture that is left
 * halfway.
 */
#include "game/library/owned/start_game_window.h"

#include "engine/core/format.h"
#include "game/ads/ads_controller.h"
#include "game/foundation/cheats.h"
#include "game/foundation/moments.h"
#include "game/library/library_controller.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/model/sections.h"
#include "game/painting/preview.h"
#include "game/platform/localization.h"
#include "game/play/sharing_controller.h"
#include "game/play/shop_controller.h"
#include "game/rewards/confirmations.h"
#include "game/state/game_state_controller.h"

namespace library {

using play::BoostersData, play::BoostersDef, play::BoosterType, play::GameLauncher, play::GameModeLauncher;
using play::LobbyController, play::LobbyDef, play::PlayingLevelData, play::SharingController, play::SharingDef;
using play::SharingProviderType, play::StartGameContinueWindowModel, play::StartGameWindowModel;

namespace {

struct PreboostersDef {
  bool IsPreboostersEnabled = false;
  model::Restrictions Restrictions;
  bool IsPreboostersAvailable() const { return IsPreboostersEnabled && IsPasses(Restrictions); }
};
REFLECT(PreboostersDef, void, IsPreboostersEnabled, Restrictions)
SECTION(PreboostersDef, "Preboosters")

struct NoAdsBoosterDef : BoosterDef {};
REFLECT(NoAdsBoosterDef, BoosterDef)

// Pictures that were begun without ads: they stay so until their end, whoever is called away.
struct QuietPicturesData {
  std::vector<std::string> LevelIds;
  bool Has(const std::string& levelId) const { return std::ranges::count(LevelIds, levelId) > 0; }
};
REFLECT(QuietPicturesData, void, LevelIds)
SAVED_SECTION(QuietPicturesData, "QuietPictures")

AT(Init, "QuietPictures", [] {
  // The order of the cases matters. A booster chosen now comes first, so a replay with it is quiet
  // again. A replay from the start without it forgets the picture. Any other start gets the
  // booster back if the picture is on the list: begun with NoAds, left and continued, it has NoAds
  // inserted here without a new choice.
  Get<LobbyController>().OnGameStarting.Always([](PlayingLevelData* playing) {
    auto& quiet = Get<QuietPicturesData>();
    auto& id = playing->Level.Def.Id;
    if (playing->Preboosters.contains(BoosterType::NoAds)) {
      if (!quiet.Has(id)) quiet.LevelIds.push_back(id);
    } else if (playing->IsReplaying && !playing->IsContinuing) {  // again, and with ads
      std::erase(quiet.LevelIds, id);
    } else if (quiet.Has(id)) {
      playing->Preboosters.insert(BoosterType::NoAds);
    }
  });
})

bool IsAdReady() { return Get<ads::AdsController>().IsAdAvailable(Get<LobbyDef>().StartLevelPlacementId); }

struct BuyNoAdsWindow : ui::Window {
  // These must stay declared above def: members are initialised in the order of declaration, and
  // both are read through the pointer that def then moves away.
  int Cost, Amount;

  BuyNoAdsWindow(std::shared_ptr<BoosterDef> of, std::function<void()> onSuccess)
      : Window("UI/BuyNoAdsWindow"),
        Cost(of->GoldPack.Cost),
        Amount(of->GoldPack.Amount),
        def(std::move(of)),
        onSuccess(std::move(onSuccess)) {}
  void OnBuyClick() {
    using enum model::ResourceChangedReason;
    auto& resources = Get<model::ResourcesController>();
    if (!onSuccess) return;  // it closes, and a second finger was quick
    // onSuccess is still set on this way out and the window stays, so the purchase can be tried
    // again after the shop.
    if (!resources.HasEnough(model::ResourceType::Gold, Cost))
      return play::OpenShop(model::ResourceType::Gold, "BuyNoAdsWindow");
    // Gold goes and boosters come before the one Save, so the save has both. With a pack of 3 for
    // 100 gold, 100 are spent and Owned gains 3.
    resources.Spend(model::ResourceType::Gold, Cost, BoosterPurchased);
    analytics::TrackReceive(def->Id, 1, BoosterPurchased);  // the pack, and what is in it
    def->Owned().Add(Amount);
    analytics::TrackReceive(EnumName(def->Type), Amount, BoosterBought);
    Get<state::GameStateController>().Save("BoosterPurchased", true);
    // Emptied before it is called, so a further click ends at the check above and doesn't pay
    // twice.
    std::exchange(onSuccess, nullptr)();
    rewards::CreatePurchaseSucceedWindow(rewards::PurchaseWindowType::Default, {})->SetActive(true);
    Destroy();
  }

protected:
  // The first activation only sets wasShown. On a later one the window closes if no ad is ready
  // any more, as there is nothing left to buy off.
  void OnActivated() override {  // also after the gold for it was bought
    if (std::exchange(wasShown, true) && !IsAdReady()) Destroy();
  }

private:
  std::shared_ptr<BoosterDef> def;
  std::function<void()> onSuccess;
  bool wasShown = false;
};
REFLECT(BuyNoAdsWindow, ui::Window, Cost, Amount, OnBuyClick)

// Nothing sells this yet: only testers see it.
struct BuyGoldX2Window : ui::Window {
  BuyGoldX2Window() : Window("UI/BuyGoldX2Window") {}
  void OnClick() {}
};
REFLECT(BuyGoldX2Window, ui::Window, OnClick)
CHEATS("UI", {"Show BuyGoldX2 Window", [] { ui::Window::Open("BuyGoldX2Window"); }, true})

}  // namespace

REFLECT(StartGamePanel, Context)
REFLECT(Prebooster, StartGamePanel, Icon, IsSelected, Amount, OnClick)
REFLECT(StartGameWindow, StartGameWindowModel, Panels, IsBegun, IsFinished, OnSharingButtonClick)

Prebooster::Prebooster(std::shared_ptr<BoosterDef> def)
    : StartGamePanel("UI/StartGameWindowUI1/Prebooster"), Icon(def->Icon), Def(std::move(def)) {
  // Amount points at the number inside the owned booster but shares ownership of the whole
  // booster, which keeps it alive as long as this panel. For that the booster has to be held by a
  // shared_ptr already. Def is read here because the parameter was moved from.
  auto& owned = Def->Owned();
  Amount = std::shared_ptr<Property<int>>(owned.shared_from_this(), &owned.Amount);
}

// With one or more owned a click only flips the switch and spends nothing. With none it offers the
// pack, and the switch goes on only after the purchase.
void Prebooster::OnClick() {
  if (*Amount > 0) {
    IsSelected = !IsSelected;
    return;
  }
  // Holds the panel itself, since the window may drop it in OnActivated while the purchase is
  // still open.
  auto select = [self = std::static_pointer_cast<Prebooster>(shared_from_this())] {
    self->IsSelected = true;
    if (self->Report) self->Report("aquired");
  };
  ui::Make<BuyNoAdsWindow>(Def, select)->SetActive(true);
  if (Report) Report("click_buy");
}

static void SendPreboosterEvent(const GameModeLauncher& launcher, const std::string& result) {
  // The number of the next picture: after 7 completed ones it is 8.
  int number = Get<PineStoryController>().GetNumCompletedLevels() + 1;
  Get<GameLauncher>().SendStartGameEvent(launcher, result,
                                         {{"name", "no_ads_prebooster"},
                                          {"is_unlocked", true},
                                          {"is_selected", true},
                                          {"LevelIdx", std::int64_t{number}}});
}

// Whoever has begun a picture has seen its ad.
StartGameWindow::StartGameWindow(std::shared_ptr<IGameMode> mode, LevelDataExt data, GameLaunchType launchType)
    : StartGameWindowModel(std::move(mode), std::move(data), "UI/StartGameWindowUI1/StartGameWindowV2", launchType),
      IsBegun(gameModeLauncher.IsContinuingGame()),
      IsFinished(gameModeLauncher.IsReplayingGame()) {
  // A picture already begun never has this ad. The one for continuing, below, needs IsBegun, so a
  // single window never decides on both.
  HasAd = Mode().NeedToShowAd() && !IsBegun && IsAdReady();
  if (HasAd && Get<PreboostersDef>().IsPreboostersAvailable())
    if (auto def = Get<BoostersDef>().Find(BoosterType::NoAds); def && def->IsEnabled) {
      quiet = std::make_shared<Prebooster>(def);
      // Captures a copy of the launcher and not this, because the purchase window can keep the
      // panel, and with it this report, longer than the window lives.
      quiet->Report = [launcher = gameModeLauncher](auto& result) { SendPreboosterEvent(launcher, result); };
      switched = quiet->IsSelected.OnChange.Subscribe([this] { HasAd = !quiet->IsSelected; });
      Panels.Add(quiet);
    }
  continuesWithAd = IsBegun && Mode().NeedAdToContinue() && Get<painting::LevelsProgressController>().ContinueWithAd();
  if (continuesWithAd) OfferAd(StartGameContinueWindowModel::AdPlacementId);
  // Comes last, so that the makers find IsBegun and HasAd settled. A null panel is left out.
  for (auto& make : startGamePanels.All())
    if (auto panel = make(*this)) Panels.Add(panel);
}

void StartGameWindow::OnActivated() {
  StartGameWindowModel::OnActivated();
  // Asks for quiet as well, because HasAd is false while the switch is on. The subscription ends
  // first: its callback reads quiet, which is null after the exchange.
  if (!IsBegun && (HasAd || quiet) && !IsAdReady()) {  // whoever has just paid for something sees none for a while
    switched.End();
    if (quiet) Panels.Remove(std::exchange(quiet, nullptr));
    HasAd = false;
  }
  // A selected switch goes off if no booster is left by now; with one left it stays as it was.
  if (quiet) quiet->IsSelected = quiet->IsSelected && *quiet->Amount > 0;
}

void StartGameWindow::StartGame() {
  if (continuesWithAd) gameLauncher.StartGameWithAd(gameModeLauncher, StartGameContinueWindowModel::AdPlacementId);
  else Detach(ShowAdAndStart());
}

Task<> StartGameWindow::ShowAdAndStart() {
  // A second tap while the energy flies or the ad runs ends here, so the game starts once.
  if (std::exchange(isStarting, true)) co_return;
  co_await FlyEnergy();
  // Has to happen before StartGame, which receives this launcher.
  if (quiet && quiet->IsSelected) gameModeLauncher.Preboosters.insert(BoosterType::NoAds);
  // Checked again, since the ad may be gone since the window opened. Without one the game simply
  // starts.
  if (HasAd && IsAdReady())
    co_await Get<ads::AdsController>().ShowAd(Get<LobbyDef>().StartLevelPlacementId,
                                              ads::AdsController::IfNone::Silence);
  gameLauncher.StartGame(gameModeLauncher);
}

void StartGameWindow::OnSharingButtonClick() {
  if (!isSharing) Detach(Share());
}

// It brings nothing here: that was for finishing it.
Task<> StartGameWindow::Share() {
  isSharing = true;
  // If the drawing doesn't load, nothing is shared and the button works again.
  if (auto drawing = co_await engine::Load<Template>(Data.Def.GetImage())) {
    auto text = Format(platform::Localize(Get<SharingDef>().SharingMessage), platform::Localize(Name));
    co_await Get<SharingController>().ShareCustomInfo(SharingProviderType::Native,
                                                      painting::DrawFinished(Data.Def, *drawing->Root), text);
  }
  isSharing = false;
}

// ---- as conditions ----

namespace {

struct IsPreboostersEnabledRestrictionDef : model::RestrictionDef {
  // Reads only the flag; IsPreboostersAvailable also wants the restrictions to pass.
  bool IsPasses() const override { return Get<PreboostersDef>().IsPreboostersEnabled; }
};
REFLECT(IsPreboostersEnabledRestrictionDef, model::RestrictionDef)

struct PreboosterActiveRestrictionDef : model::RestrictionDef {
  play::BoosterType BoosterType{};
  // Fails when no level is being played. A booster that the Init hook put back counts like one
  // just chosen.
  bool IsPasses() const override {
    auto* playing = Get<LobbyController>().GetPlayingLevel();
    return playing && playing->Preboosters.contains(BoosterType);
  }
};
REFLECT(PreboosterActiveRestrictionDef, model::RestrictionDef, BoosterType)

struct HasEnoughBoostersRestrictionDef : model::RestrictionDef {
  play::BoosterType BoosterType{};
  int RequiredAmount = 0;
  // With 2 required, 1 fails and 2 passes. The default of 0 passes even for a player who has none.
  bool IsPasses() const override { return Get<BoostersData>().GetBooster(BoosterType).Amount >= RequiredAmount; }
};
REFLECT(HasEnoughBoostersRestrictionDef, model::RestrictionDef, BoosterType, RequiredAmount)

// For content that older layouts of the painting screen once had.
struct IsCoreLayoutRestrictionDef : model::RestrictionDef {
  play::BoosterType BoosterType{};
  bool IsPasses() const override { return false; }
};
REFLECT(IsCoreLayoutRestrictionDef, model::RestrictionDef, BoosterType)

struct IsBoosterAvailableRestrictionDef : model::RestrictionDef {
  play::BoosterType BoosterType{};
  // Fails for a booster that content doesn't define, before its flag and restriction are looked
  // at.
  bool IsPasses() const override {
    auto def = Get<BoostersDef>().Find(BoosterType);
    return def && def->IsEnabled && model::IsPasses(def->Restriction);
  }
};
REFLECT(IsBoosterAvailableRestrictionDef, model::RestrictionDef, BoosterType)

}  // namespace

// Both checks come before MarkLevelAsSeen, so a picture that can't be opened keeps its mark as
// new.
void OpenRewardedLevel(const std::string& levelId) {
  auto& levels = Get<RewardedLevelsController>();
  auto* level = levels.GetLevelDef(levelId);
  if (!level || !levels.IsAcquired(levelId)) return;
  levels.MarkLevelAsSeen(levelId);
  ui::Make<StartGameWindow>(std::make_shared<OwnedPictureMode>(levels, *level))->SetActive(true);
}

}  // namespace library
