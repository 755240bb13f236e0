/*
 * Passes the turn between banners by counting their loads. Events of the two banner providers
 * reach the controller, which heeds those of the kind whose turn it is and counts loads in the
 * ShowCounter of the placement data. The turn passes when a load exceeds the count or when none
 * comes in time; CycleChanged then tells listeners. Content follows the turn through the
 * restriction, which compares its Id with the current one. As the counters are saved, a restart
 * goes on with the first entry that has loads left.
 */
#include "game/ads/banner_show_cycle.h"

#include "game/foundation/service.h"
#include "game/model/sections.h"

namespace ads {

REFLECT_ENUM(AdBannerType, Normal, Immersive)
REFLECT(BannerShowCycleStateDef, void, PlacementId, BannerType, CountPerCycle)
REFLECT(BannerShowCycleDef, void, IsEnabled, CycleSkipTimeout, Cycles)
SECTION(BannerShowCycleDef, "BannerShowCycle")
SERVICE(BannerShowCycleController)

struct BannerShowCycleRestrictionDef : model::RestrictionDef {
  std::string Id;
  // With the cycle switched off or empty there is no current id, and the restriction fails even
  // for an empty Id.
  bool IsPasses() const override {
    auto id = Get<BannerShowCycleController>().CurrentCycleId();
    return !id.empty() && id == Id;
  }
};
REFLECT(BannerShowCycleRestrictionDef, model::RestrictionDef, Id)

BannerShowCycleController::BannerShowCycleController(BannerShowCycleDef& def, AdsData& data, BannerProvider& banner,
                                                     ImmersiveBannerProvider& immersive)
    : def(def), data(data) {
  using enum AdBannerType;
  listening.push_back(banner.BannerStateChanged.Subscribe([this, &banner] {
    if (Is(Normal)) SetVisible(banner.IsBannerVisible());
  }));
  listening.push_back(banner.BannerLoaded.Subscribe([this, &banner] {
    if (Is(Normal) && banner.IsBannerVisible()) OnLoad();
  }));
  listening.push_back(immersive.OnBannerShow.Subscribe([this](auto&) {
    if (Is(Immersive)) SetVisible(true);
  }));
  listening.push_back(immersive.OnBannerHide.Subscribe([this](auto&) {
    if (Is(Immersive)) SetVisible(false);
  }));
  listening.push_back(immersive.OnBannerLoad.Subscribe([this](auto&) {
    // After a change of turn wasVisible is false, so loads count again once a banner has been
    // reported as shown.
    if (Is(Immersive) && wasVisible) OnLoad();
  }));
  // An entry with 3 of 3 loads is finished here, while in play it keeps its turn until a fourth
  // load comes.
  auto isLeft = [&](auto& state) {
    return data.GetPlacementData(state.PlacementId).ShowCounter < Read(state.CountPerCycle);
  };
  current = std::ranges::find_if(def.Cycles, isLeft) - def.Cycles.begin();
  if (current == def.Cycles.size()) StartNewCycle();
}

const BannerShowCycleStateDef* BannerShowCycleController::Current() const {
  return def.IsEnabled && current < def.Cycles.size() ? &def.Cycles[current] : nullptr;
}

void BannerShowCycleController::StartNewCycle() {
  for (auto& state : def.Cycles) data.GetPlacementData(state.PlacementId).ShowCounter = 0;
  current = 0;
}

void BannerShowCycleController::SetVisible(bool isVisible) {
  // A repeated report must not restart the timeout. A real change outdates the pending one, and
  // appearing starts a new one.
  if (std::exchange(wasVisible, isVisible) == isVisible) return;
  ++timeouts;
  if (isVisible) Detach(Timeout(timeouts));
}

void BannerShowCycleController::OnLoad() {
  // Callers have checked Is, so Current is not null here.
  if (++data.GetPlacementData(Current()->PlacementId).ShowCounter > Read(Current()->CountPerCycle)) NextCycle();
  else Detach(Timeout(++timeouts));
}

void BannerShowCycleController::NextCycle() {
  if (!Current()) return;
  // Trims the load that was one too many, 4 back to 3, and marks an entry that timed out as used
  // up, so a restart does not return to it.
  data.GetPlacementData(Current()->PlacementId).ShowCounter = Read(Current()->CountPerCycle);
  // Lets the next banner's appearance register as a change, which starts its own timeout.
  wasVisible = false;
  if (++current >= def.Cycles.size()) StartNewCycle();
  CycleChanged();
}

Task<> BannerShowCycleController::Timeout(int turn) {
  co_await Delay(Read(def.CycleSkipTimeout));
  // Older waits are not cancelled; they wake up, find a newer number and do nothing.
  if (turn == timeouts) NextCycle();
}

}  // namespace ads
