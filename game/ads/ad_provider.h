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

struct AdSource {
  // Shows one and answers how it ended. Without it there are no ads.
  std::function<Task<AdResult>(AdType, std::string placement)> Play;
  std::function<bool(AdType)> IsLoaded;  // without it all are
};

// Who fills the screen with an ad: see ad_kit.h.
class AdProvider : public AdSource {
public:
  AdSource Acted;             // what a phone's kit has taken the place of
  bool IsOff = false;         // testers want no real ones: those that are acted come instead, or none
  Event<AdType> AdDisplayed;  // it fills the screen now

  bool IsAdAvailable(AdType type) const {
    auto& source = Source();
    return source.Play && !isShowing && (!source.IsLoaded || source.IsLoaded(type));
  }
  bool IsShowing() const { return isShowing; }                // also while a phone's kit takes its time to begin
  Task<AdResult> ShowAd(AdType type, std::string placement);  // whatever happens, it answers

private:
  const AdSource& Source() const { return IsOff ? Acted : *this; }
  bool isShowing = false;

public:
  Scope scope;
};

}  // namespace ads
