#pragma once
#include "game/ads/banners.h"

namespace ads {

enum class AdBannerType { Normal, Immersive };
struct BannerShowCycleStateDef {
  std::string PlacementId;
  AdBannerType BannerType{};
  model::IntValue CountPerCycle;
};
struct BannerShowCycleDef {
  bool IsEnabled = false;
  model::IntValue CycleSkipTimeout;  // seconds that a banner may stay without showing another ad
  std::vector<BannerShowCycleStateDef> Cycles;
};

// Whose turn it is: the banner of the screen, or the one in the scene. Each has so many loads; then the next one comes.
class BannerShowCycleController {
public:
  Event<> CycleChanged;

  BannerShowCycleController(BannerShowCycleDef& def, AdsData& data, BannerProvider& banner,
                            ImmersiveBannerProvider& immersive);
  std::string CurrentCycleId() const { return Current() ? Current()->PlacementId : ""; }

private:
  const BannerShowCycleStateDef* Current() const;  // null while there is no cycle
  bool Is(AdBannerType type) const { return Current() && Current()->BannerType == type; }
  void StartNewCycle();
  void SetVisible(bool isVisible);
  void OnLoad();
  void NextCycle();
  Task<> Timeout(int turn);

  BannerShowCycleDef& def;
  AdsData& data;
  std::vector<Subscription> listening;
  std::size_t current = 0;
  bool wasVisible = false;
  int timeouts = 0;

public:
  Scope scope;
};

}  // namespace ads
