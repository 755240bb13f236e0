#pragma once
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/motion/timeline.h"

namespace story {

// A scene as its writer wrote it: LoadNow<Play>("Scenes/Arrival"). What can be written is told by docs/scenes.md.
struct Play {
  std::string Name, File;
  std::vector<std::string> Lines;
  std::string Location;  // from its first line
};

// A play as tracks, ready to be played in a room.
struct Staging {
  std::vector<std::shared_ptr<engine::TimelineTrack>> Tracks;
  std::vector<std::string> Errors;  // "content/scenes/Arrival.scene:12: there is no place Dor"
  struct Line {
    std::string Key, Speaker, Text;
  };
  std::vector<Line> Lines;       // all that players read
  std::set<std::string> People;  // who is to be seen
};
// Without a room, places aren't checked, and everybody is near.
Staging Stage(const Play& play, engine::Node* room);

}  // namespace story
