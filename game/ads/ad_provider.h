#pragma once
#include <functional>

#include "engine/async/task.h"
#include "game/ads/placements.h"

namespace ads {

enum class AdStatus { Viewed, Aborted, Failed };
struct AdResult {
  AdStatus Status{};
  int NumClicks = 0;
};

// Who fills the screen with an ad: see ad_kit.h.
class AdProvider {
public:
  // Shows one and answers how it ended. Without it there are no ads.
  std::function<Task<AdResult>(AdType, std::string placement)> Play;
  std::function<bool(AdType)> IsLoaded;  // without it all are
  bool IsOff = false;                    // testers want none
  Event<AdType> AdDisplayed;             // it fills the screen now

  bool IsAdAvailable(AdType type) const { return Play && !IsOff && !isShowing && (!IsLoaded || IsLoaded(type)); }
  Task<AdResult> ShowAd(AdType type, std::string placement);  // whatever happens, it answers

private:
  bool isShowing = false;

public:
  Scope scope;
};

}  // namespace ads
