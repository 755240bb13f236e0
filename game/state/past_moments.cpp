#include "game/state/past_moments.h"

#include "engine/core/time.h"

namespace state {

bool HasBeen(std::string_view name) {
  if (name == "LastTimestamp") return false;  // whoever was away is known by two of them, which mend each other
  if (name == "StartTime") return false;      // of what lasts: see MoveToClock
  constexpr std::string_view Begins[] = {"Last", "First"};
  constexpr std::string_view Ends[] = {"StartTime", "StartedTime", "ActivationTime",
                                       "UseTime",   "AcquireTime", "PauseTime"};
  return std::ranges::any_of(Begins, [&](auto begin) { return name.starts_with(begin); }) ||
         std::ranges::any_of(Ends, [&](auto end) { return name.ends_with(end); });
}

void MendPastMoments(Json& in, std::int64_t now) {
  if (in.is_array())
    for (auto& item : in.get_array()) MendPastMoments(item, now);
  if (!in.is_object()) return;
  // What the player has seen of an event stays open when the clock is set back, unless all of it was ahead.
  auto* start = FindMember(in, "StartTime");
  bool isSeen = start && start->is_int64() && start->get_int64() <= now;
  for (auto& [name, member] : in.get_object()) {
    if (!member.is_int64()) {
      MendPastMoments(member, now);
    } else if (HasBeen(name) && !(isSeen && name == "LastViewTime")) {
      auto latest = name == "LastRewardTime" ? Time::ToLocal(now) : now;  // the calendar goes by the wall clock
      member = std::min(member.get_int64(), latest);
    }
  }
}

std::int64_t MoveToClock(std::int64_t& start, std::int64_t& later, std::int64_t now) {
  auto own = start + later, to = own <= now ? own : std::min(start, now), by = to - start;
  start += by;
  later -= by;
  return by;
}

}  // namespace state
