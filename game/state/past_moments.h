#pragma once
#include "engine/core/json.h"

namespace state {

// What has been can't lie ahead: it was written while the clock was wrong, and counts as of now. Else whatever is asked
// to have been long ago (a gift, a new day, a ticket) would be closed for as long as the clock was ahead. Called for
// each state that is read. Ends and next times may lie ahead, so the names of what is saved tell them apart.
bool HasBeen(std::string_view name);
void MendPastMoments(Json& state, std::int64_t now);

// What lasts for a while and lies ahead as a whole is moved, to begin now: the clock was ahead when it began, or is
// behind now. `later` is by how much, for when its own time is there. Answers the seconds by which its end has to
// follow.
std::int64_t MoveToClock(std::int64_t& start, std::int64_t& later, std::int64_t now);

}  // namespace state
