#pragma once
#include "engine/core/json.h"

namespace state {

// What has been can't lie ahead: it was written while the clock was wrong, and counts as of now. Else whatever is asked
// to have been long ago (a gift, a new day, a ticket) would be closed for as long as the clock was ahead. Called for
// each state that is read. Ends and next times may lie ahead, so the names of what is saved tell them apart.
bool HasBeen(std::string_view name);
void MendPastMoments(Json& state, std::int64_t now);

}  // namespace state
