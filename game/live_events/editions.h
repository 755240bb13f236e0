#pragma once
#include <string_view>

#include "game/foundation/lineup.h"

// Events that come back in new editions, each with definitions of its own: those of the third one lie in
// content/definitions/BattlePass3Event/, a file for each section that it adds to. A line in the event's own file makes
// them known:
//
//   EVENT_EDITIONS(.Key = "battlepass", .Tag = "BattlePass{0}Event")
//
// Values from afar say which ones are there: "_events_battlepass_min_version" to "_events_battlepass_max_version".
// Until they do, it is the one that the game brings: .Shipped = 3.
namespace state {
class Definitions;
}

namespace live_events {

struct EventEditions {
  std::string_view Key;
  std::string_view Tag;       // none: the value "_events_" + Key lists the folders, parted by commas
  int Shipped = 0;            // 0: none
  foundation::Place Place{};  // among the others, by their keys: later ones change what earlier ones bring
};
bool AddEditions(const EventEditions& editions);

void PatchEditions(state::Definitions& definitions);  // before they are loaded; the values from afar are there

}  // namespace live_events

#define EVENT_EDITIONS(...)                                               \
  [[maybe_unused]] static const bool ENGINE_JOIN(editions, __COUNTER__) = \
      ::live_events::AddEditions(::live_events::EventEditions{__VA_ARGS__});
