#pragma once
#include "game/shop/store_window.h"

// Gifts that come back: for nothing, or for an ad.
namespace shop {

struct DailyGift {
  std::string Id;
  model::Reward Reward;
  std::vector<std::string> Cooldowns;  // taking it uses them, and none may be locked
};

struct DailyGiftDef : StoreElementDef {
  std::string AdPlacementsId;  // whose ad has to be watched; none: it is free

  StoreElements GetElements() const override;            // none while there is nothing to give
  virtual std::optional<DailyGift> GetGift() const = 0;  // the one whose turn it is
  std::optional<bool> IsFree() const override;
};

bool IsEnergyFree();  // one of them, or one for an ad, waits

struct DailyElement : GlobalStorePageElement {
  Property<std::string> RewardIcon;
  Property<int> RewardAmount;
  bool NeedWatchAds;
  Property<bool> IsAcquired;        // it comes back later:
  Property<std::int64_t> Cooldown;  // seconds of UTC; 0 when nothing is locked
  Property<int> LeftAd, MaxAd;      // ads of this period

  explicit DailyElement(const StoreElementData& data);
  bool IsOfUseAnywhere() const override { return true; }
  void OnGetClick();
  void OnAdClick();

private:
  void ShowGift();
  void UpdateCounter();
  void ApplyReward();
  Task<> WatchAd();
  std::shared_ptr<const DailyGiftDef> def;
  DailyGift gift;  // what is shown is what is given
  bool isWatching = false;
  Subscription updates;
};

}  // namespace shop
