#pragma once
#include "game/ads/placements.h"

namespace ads {

// What an ad has paid, as its network says. Whoever brings real ads sends it over the bus, from the main thread:
//   Emit(AdPaid{.Type = AdType::Interstitial, .Platform = "…", .Network = "…", .Placement = "StartLevel", .Revenue =
//   .01});
struct AdPaid : IEvent {
  AdType Type{};
  std::string Platform, Network, Unit, Placement;
  double Revenue = 0;
  std::string Currency = "USD";
};

}  // namespace ads
