#pragma once
#include <mutex>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Things of one kind that features add from their own files: steps of the start, places in the settings, parts of
// a picture. Where their order matters, one says its place by the name of a neighbour, and no list of all is kept
// anywhere:
//
//   AT(Init, "Flask", …)                           where it doesn't matter: these follow each other by their names
//   AT(Init, After("Quests"), "NextQuests", …)     right behind it. Several there follow each other by their names, too
//   AT(Init, BeforeAll, "DeviceCompatibility", …)  before all that say nothing
namespace foundation {

struct Place {
  enum Side { First, Ahead, Anywhere, Behind, Last };
  Side Of = Anywhere;
  std::string_view Neighbour;
};
inline constexpr Place BeforeAll{Place::First}, AfterAll{Place::Last};
constexpr Place Before(std::string_view neighbour) { return {Place::Ahead, neighbour}; }
constexpr Place After(std::string_view neighbour) { return {Place::Behind, neighbour}; }

struct Placed {
  std::string_view Name;
  Place At;
};
// Their numbers, in order. The log names whoever stands beside something that isn't there, or in a circle: he comes
// last.
std::vector<std::size_t> InOrder(const std::vector<Placed>& all);

template <class T>
class Lineup {
public:
  bool Add(std::string_view name, Place place, T thing) {  // the name is a literal
    places.push_back({name, place});
    things.push_back(std::move(thing));
    isSorted = false;
    return true;
  }
  bool Add(std::string_view name, T thing) { return Add(name, {}, std::move(thing)); }
  const T* Find(std::string_view name) const {
    for (std::size_t i = 0; i < places.size(); ++i)
      if (places[i].Name == name) return &things[i];
    return nullptr;
  }
  const std::vector<T>& All() {
    std::lock_guard lock(sorting);  // the first to ask may be a worker
    if (!std::exchange(isSorted, true)) {
      std::vector<Placed> sortedPlaces;
      std::vector<T> sorted;
      for (auto index : InOrder(places)) {
        sortedPlaces.push_back(places[index]);
        sorted.push_back(std::move(things[index]));
      }
      places = std::move(sortedPlaces);
      things = std::move(sorted);
    }
    return things;
  }

private:
  std::vector<Placed> places;  // of the things
  std::vector<T> things;
  std::mutex sorting;
  bool isSorted = false;
};

}  // namespace foundation
