#pragma once
#include "game/library/library_def.h"

namespace library {

// Gives each day of this month, of five before and of the next one a picture that hangs in the library already, under
// an id of its own: "Nature/NewButterfly@2026.01.15". The same day has the same picture on every device, but for
// players who have painted that one elsewhere. New pictures change few days, and none that the player has painted,
// however long ago: these ids tell. Days that have one already keep it: false if all have.
bool AddDailyPictures(PineStoryDef& def, std::int64_t now, const std::vector<std::string>& painted = {});
void UpdateDailyPictures();  // a game can stay open for months

}  // namespace library
