#include "game/library/owned/start_game_window.h"

#include "game/ads/ads_controller.h"
#include "game/model/sections.h"
#include "game/play/shop_controller.h"
#include "game/state/game_state_controller.h"

namespace play {
namespace {

struct PreboostersDef {
  bool IsPreboostersEnabled = false;
  model::Restrictions Restrictions;
  bool IsPreboostersAvailable() const { return IsPreboostersEnabled && IsPasses(Restrictions); }
};
REFLECT(PreboostersDef, void, IsPreboostersEnabled, Restrictions)
SECTION(PreboostersDef, "Preboosters", 79)

struct NoAdsBoosterDef : BoosterDef {};
REFLECT(NoAdsBoosterDef, BoosterDef)

struct BuyNoAdsWindow : ui::Window {
  int Cost, Amount;

  BuyNoAdsWindow(std::shared_ptr<BoosterDef> of, std::function<void()> onSuccess)
      : Window("UI/BuyNoAdsWindow"),
        Cost(of->GoldPack.Cost),
        Amount(of->GoldPack.Amount),
        def(std::move(of)),
        onSuccess(std::move(onSuccess)) {}
  void OnBuyClick() {
    auto& shop = Get<ShopController>();
    if (!onSuccess) return;  // it closes, and a second finger was quick
    if (!shop.CanPurchaseBooster(*def)) return OpenShop(model::ResourceType::Gold, "BuyNoAdsWindow");
    shop.PurchaseBooster(*def);
    Get<state::GameStateController>().Save("BoosterPurchased", true);
    std::exchange(onSuccess, nullptr)();
    Destroy();
  }

private:
  std::shared_ptr<BoosterDef> def;
  std::function<void()> onSuccess;
};
REFLECT(BuyNoAdsWindow, ui::Window, Cost, Amount, OnBuyClick)

}  // namespace

REFLECT(Prebooster, Context, Icon, IsSelected, Amount, OnClick)
REFLECT(StartGameWindow, StartGameWindowModel, Preboosters)

Prebooster::Prebooster(std::shared_ptr<BoosterDef> def)
    : IPageContext("UI/StartGameWindowUI1/Prebooster"), Icon(def->Icon), Def(std::move(def)) {
  auto& owned = Def->Owned();
  Amount = std::shared_ptr<Property<int>>(owned.shared_from_this(), &owned.Amount);
}

void Prebooster::OnClick() {
  if (*Amount > 0) {
    IsSelected = !IsSelected;
    return;
  }
  auto select = [self = std::static_pointer_cast<Prebooster>(shared_from_this())] { self->IsSelected = true; };
  ui::Make<BuyNoAdsWindow>(Def, select)->SetActive(true);
}

StartGameWindow::StartGameWindow(std::shared_ptr<IGameMode> mode, LevelDataExt data)
    : StartGameWindowModel(std::move(mode), std::move(data), "UI/StartGameWindowUI1/StartGameWindowV2",
                           GameLaunchType::Free) {
  bool hasAd = gameModeLauncher.GetGameMode()->NeedToShowAd() &&
               Get<ads::AdsController>().IsAdAvailable(Get<LobbyDef>().StartLevelPlacementId);
  auto quiet =
      hasAd && Get<PreboostersDef>().IsPreboostersAvailable() ? Get<BoostersDef>().Find(BoosterType::NoAds) : nullptr;
  if (quiet && quiet->IsEnabled) Preboosters.Add(std::make_shared<Prebooster>(quiet));
}

void StartGameWindow::OnActivated() {
  StartGameWindowModel::OnActivated();
  for (auto item : Preboosters) item->IsSelected = item->IsSelected && *item->Amount > 0;
}

Task<> StartGameWindow::ShowAdAndStart() {
  for (auto item : Preboosters)
    if (item->IsSelected) gameModeLauncher.Preboosters.insert(item->Def->Type);
  if (gameModeLauncher.GetGameMode()->NeedToShowAd() && !gameModeLauncher.Preboosters.contains(BoosterType::NoAds))
    co_await ads::ShowAdTask(Get<LobbyDef>().StartLevelPlacementId);
  gameLauncher.StartGame(gameModeLauncher);
}

// ---- as conditions ----

namespace {

struct IsPreboostersEnabledRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override { return Get<PreboostersDef>().IsPreboostersEnabled; }
};
REFLECT(IsPreboostersEnabledRestrictionDef, model::RestrictionDef)

struct PreboosterActiveRestrictionDef : model::RestrictionDef {
  play::BoosterType BoosterType{};
  bool IsPasses() const override {
    auto* playing = Get<LobbyController>().GetPlayingLevel();
    return playing && playing->Preboosters.contains(BoosterType);
  }
};
REFLECT(PreboosterActiveRestrictionDef, model::RestrictionDef, BoosterType)

}  // namespace
}  // namespace play
