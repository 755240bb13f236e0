#pragma once
#include <functional>
#include <string>
#include <vector>

// What testers do by a tap, on the pages of their menu (docs/testers.md). A feature adds a row of it from its own file:
//
//   CHEATS(400, "FAVORITES", {"+500 Coins", [] { … }}, {"Empty Coins", [] { … }})
//   CHEATS(4700, "LOCATIONS", CheatsFor(Get<LocationsDef>().Locations, [](auto& place) { return Cheat{…}; }))
//
// The number is its place among the others; "AD|FAVORITES" stands on two pages. All of it is asked for anew when the
// menu opens and after each command, so that a name may tell how things stand.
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
bool AddCheats(int place, const std::string& tags, std::vector<Cheat> (*row)());

template <class Range, class Make>
std::vector<Cheat> CheatsFor(const Range& range, Make make) {
  std::vector<Cheat> all;
  for (auto& one : range) all.push_back(make(one));
  return all;
}

}  // namespace foundation

#define CHEATS(Place, Tags, ...)                                        \
  [[maybe_unused]] static const bool ENGINE_JOIN(cheats, __COUNTER__) = \
      ::foundation::AddCheats(Place, Tags, []() -> std::vector<::foundation::Cheat> { return {__VA_ARGS__}; });
