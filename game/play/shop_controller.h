#pragma once
#include "game/model/economy/products.h"
#include "game/model/economy/resources.h"
#include "game/play/booster_model.h"

namespace play {

// What is sold for gold. Whoever sells saves the player's state.
class ShopController {
public:
  ShopController(BoostersData& boosters, model::ResourcesController& resources, model::RewardsController& rewards)
      : boosters(boosters), resources(resources), rewards(rewards) {}

  bool CanPurchaseBooster(const BoosterDef& booster) const { return HasGold(booster.GoldPack.Cost); }
  BoosterPack PurchaseBooster(const BoosterDef& booster) { return PurchaseBooster(booster, booster.GoldPack); }
  BoosterPack PurchaseBooster(const BoosterDef& booster, BoosterPack pack);  // throws without enough gold
  bool CanPurchasePack(const model::GenericPackDef& pack) const { return HasGold(pack.Cost); }
  void PurchasePack(const model::GenericPackDef& pack);  // throws, too

private:
  bool HasGold(int cost) const { return resources.HasEnough(model::ResourceType::Gold, cost); }
  BoostersData& boosters;
  model::ResourcesController& resources;
  model::RewardsController& rewards;
};

// The player lacks some of it, or wants more: opens the shop that has it. Location says where he comes from.
void OpenShop(model::ResourceType wanted, const std::string& location);
inline void (*shopOpener)(model::ResourceType wanted, const std::string& location) = nullptr;  // set by who sells

}  // namespace play
