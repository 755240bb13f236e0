#pragma once
#include <atomic>

#include "game/ads/ad_provider.h"

// Where ads come from: a kit for phones implements this, in a folder of its own, and is given to UseAdKit. The
// desktop's is a window in which the player says how the ad ends.
namespace ads {

// How one ad is getting on. The kit writes into it, from any thread, and nothing more is needed.
struct AdProgress {
  enum State { Waiting, Done, Failed };
  std::atomic<State> Load = Waiting, Show = Waiting;  // Show is done when it was closed
  std::atomic<State> Reward = Waiting;                // may be known a little later than the end, or never
  std::atomic<int> NumClicks = 0;
};

// A kit asks players itself whether ads may know them, where the law wants that. Whoever has said no to being counted
// (AnalyticsController::IsEnabled) gets ads that don't, from the next one on.
struct IAdKit {
  virtual ~IAdKit() = default;
  virtual void Load(AdType type, std::shared_ptr<AdProgress> progress) = 0;
  virtual void Show(AdType type, const std::string& placement, std::shared_ptr<AdProgress> progress) = 0;
};

// From here on the provider shows those of the kit. One of each kind is always there, as long as the network is.
void UseAdKit(AdProvider& provider, std::shared_ptr<IAdKit> kit);

}  // namespace ads
