/*
 * Exchanges gold for boosters or packs of rewards, and sends a player who lacks a resource to the
 * registered shop opener. A booster purchase checks the gold, spends it, credits the boosters and
 * reports them, in that order.
 */
#include "game/play/shop_controller.h"

#include "engine/scene/component.h"
#include "game/analytics/resources.h"
#include "game/foundation/service.h"

namespace play {

using model::ResourceChangedReason, model::ResourceType;

SERVICE(ShopController)

BoosterPack ShopController::PurchaseBooster(const BoosterDef& booster, BoosterPack pack) {
  // Tested before anything changes, so a throw here leaves both gold and boosters as they were.
  if (!HasGold(pack.Cost)) throw std::runtime_error("Недостаточно голды для покупки бустера");
  resources.Spend(ResourceType::Gold, pack.Cost, ResourceChangedReason::BoosterPurchased, booster.Id);
  boosters.GetBooster(booster.Type).Add(pack.Amount);
  analytics::TrackReceive(EnumName(booster.Type), pack.Amount, ResourceChangedReason::BoosterPurchased);
  return pack;
}

void ShopController::PurchasePack(const model::GenericPackDef& pack) {
  resources.Spend(ResourceType::Gold, pack.Cost, ResourceChangedReason::PackPurchased, pack.Id);
  rewards.ApplyAll(pack.Rewards, ResourceChangedReason::PackPurchased);  // it is paid
}

void OpenShop(ResourceType wanted, const std::string& location) {
  // The opener is null until somebody sets it; till then a request ends as a warning in the
  // console.
  if (shopOpener) shopOpener(wanted, location);
  else Console::Warning("Nobody sells " + EnumName(wanted));
}

namespace {

// A tap on a counter is for more of it.
struct OpenShopOnClick : Component {
  ResourceType Wanted{};
  std::string Location;
  void OnPointerClick(PointerEvent&) override { OpenShop(Wanted, Location); }
};
REFLECT(OpenShopOnClick, Component, Wanted, Location)

}  // namespace

}  // namespace play
