#pragma once
#include "game/story/plays/mistakes.h"
#include "game/story/plays/play.h"

namespace story {

// A clip by the names of its kind, its track and its values. What no feature of the game knows is left out.
struct WrittenClip {
  using Values = std::vector<std::pair<std::string, std::string>>;
  std::string group, track, kind;
  Values values;
  float from, to;  // to: less than 0 when it was taken back
  int line;        // of the play
};
std::vector<std::shared_ptr<engine::TimelineTrack>> MakeTracks(std::vector<WrittenClip> clips, Mistakes& mistakes);

}  // namespace story
