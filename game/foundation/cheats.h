#pragma once
#include <functional>
#include <string>
#include <vector>

#include "game/foundation/lineup.h"

// What testers do by a tap, on the pages of their menu (docs/testers.md). A feature adds a row of it from its own file:
//
//   CHEATS("Tea", {"+5 Cups", [] { … }}, {"Empty the pot", [] { … }})
//   CHEATS("LOCATIONS", CheatsFor(Get<LocationsDef>().Locations, [](auto& place) { return Cheat{…}; }))
//
// "AD|FAVORITES" stands on two pages. All of it is asked for anew when the menu opens and after each command, so that a
// name may tell how things stand.
//
// Pages stand by their names, and so do the rows of a page, by the first text in each. Others say where:
//
//   CHEATS_AT(After("BOTTLE"), "PICKER", …)                   the page, behind another one
//   CHEATS_AT(After("Skip Tutorial"), "FAVORITES|PINE", …)    the row, behind the one that begins with this
namespace foundation {

struct Cheat {
  std::string Name;
  std::function<void()> Execute;
  bool CloseAfterExecution = false;
  std::vector<std::string> Tags{};  // the pages, set by the row
};

struct CheatsData {
  bool HasUsedCheats = false;   // in this run; races tell it with the score
  bool IsForMarketing = false;  // films are made: nothing is dimmed, and the camera stays where it was put
};

std::vector<Cheat> GetCheats();
bool AddCheats(Place place, const std::string& tags, std::string_view source, std::vector<Cheat> (*make)());

template <class Range, class Make>
std::vector<Cheat> CheatsFor(const Range& range, Make make) {
  std::vector<Cheat> all;
  for (auto& one : range) all.push_back(make(one));
  return all;
}

}  // namespace foundation

#define CHEATS(Tags, ...) CHEATS_AT({}, Tags, __VA_ARGS__)
#define CHEATS_AT(Place, Tags, ...)                                                              \
  [[maybe_unused]] static const bool ENGINE_JOIN(cheats, __COUNTER__) = ::foundation::AddCheats( \
      Place, Tags, #__VA_ARGS__, []() -> std::vector<::foundation::Cheat> { return {__VA_ARGS__}; });
