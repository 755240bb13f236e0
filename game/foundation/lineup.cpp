/*
 * Works out an order of indexes from names and places. Families sorts the indexes by name, then
 * adds those at the start, in the middle and at the end; each one added brings along those that
 * name it as their neighbour. Whoever is left after that is logged and put last.
 */
#include "game/foundation/lineup.h"

#include <algorithm>
#include <numeric>

#include "engine/core/console.h"

namespace foundation {
namespace {

// Those that name a neighbour stand with it, as a family; families follow each other.
class Families {
public:
  explicit Families(const std::vector<Placed>& all) : all(all), byName(all.size()), isPlaced(all.size()) {
    std::iota(byName.begin(), byName.end(), 0);
    std::ranges::stable_sort(byName, {}, [&](std::size_t index) { return all[index].Name; });
  }
  std::vector<std::size_t> Sort() {
    for (auto side : {Place::First, Place::Anywhere, Place::Last}) AddAll(side, "");
    for (auto index : byName)
      if (!isPlaced[index]) AddLost(index);
    return std::move(order);
  }

private:
  void AddAll(Place::Side side, std::string_view neighbour) {
    for (auto index : byName)
      if (all[index].At.Of == side && all[index].At.Neighbour == neighbour) Add(index);
  }
  void Add(std::size_t index) {
    if (isPlaced[index]) return;
    // Marked before the neighbours are visited, or two that name each other would recurse without
    // end.
    isPlaced[index] = true;
    AddAll(Place::Ahead, all[index].Name);
    order.push_back(index);
    AddAll(Place::Behind, all[index].Name);
  }
  void AddLost(std::size_t index) {
    auto& [name, place] = all[index];
    bool isThere = std::ranges::find(all, place.Neighbour, &Placed::Name) != all.end();
    Console::Error(std::string(name) + " has no place: it stands beside " + std::string(place.Neighbour) +
                   (isThere ? ", and that one beside it, or beside others who do" : ", which is not there"));
    Add(index);
  }

  const std::vector<Placed>& all;
  std::vector<std::size_t> byName, order;
  std::vector<bool> isPlaced;
};

}  // namespace

std::vector<std::size_t> InOrder(const std::vector<Placed>& all) { return Families(all).Sort(); }

}  // namespace foundation
