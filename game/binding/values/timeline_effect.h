#pragma once
#include "engine/motion/timeline.h"

namespace binding {

// A short animation of a view that its model can play, with touches locked:
//
//   co_await TimelineEffectUtils::Play({First, Second});
struct TimelineEffect : engine::Component {
  engine::Ref<engine::TimelinePlayer> director;  // none: that of its own object
  engine::Completion<> Play();                   // over as well when it is stopped, hidden or destroyed
};

struct TimelineEffectUtils {
  static engine::Task<> Play(std::vector<engine::Ref<TimelineEffect>> effects);  // together
};

}  // namespace binding
