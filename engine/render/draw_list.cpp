#include "engine/render/draw_list.h"

#include <bit>

namespace engine {

DrawStores& Stores() {
  static auto* stores = new DrawStores;  // renderers may outlive whatever is static
  return *stores;
}

CardVertex* VertexStore::Write(Place& place, std::uint32_t count) {
  if (count > place.room) {
    Free(place);
    place.room = std::bit_ceil(std::max(count, 4u));
    std::size_t size = std::countr_zero(place.room), from = size;  // the smallest that is free and large enough
    while (free[from].empty())
      if (++from == std::size(free)) {  // there is none
        Place more{static_cast<std::uint32_t>(all.size()), 1 << 14};
        all.reserve(all.size() + more.room);  // no more than that
        all.resize(all.size() + more.room);
        Free(more);
        from = size;
      }
    place.first = free[from].extract(free[from].begin()).value();
    while (from-- > size) free[from].insert(place.first + (1u << from));
  }
  if (count) {
    constexpr std::size_t Most = 1000;  // they gather while nothing is drawn
    if (changed.size() >= Most) changed.assign(1, {0, static_cast<std::uint32_t>(all.size())});
    if (!changed.empty() && changed.back().second == place.first) changed.back().second = place.first + count;
    else changed.emplace_back(place.first, place.first + count);
  }
  return all.data() + place.first;
}

void VertexStore::Free(Place& place) {
  if (!place.room) return;
  while (free[std::countr_zero(place.room)].erase(place.first ^ place.room)) {
    place.first &= ~place.room;
    place.room *= 2;
  }
  free[std::countr_zero(place.room)].insert(place.first);
  place = {};
}

int RowStore::Take() {
  if (free.empty()) {
    int first = static_cast<int>(texels.size()) / Texels;
    texels.resize(texels.size() + RowsPerLine * Texels);
    changedLines.push_back(true);
    for (int i = RowsPerLine; i-- > 0;) free.push_back(first + i);
  }
  int row = free.back();
  free.pop_back();
  return row;
}

}  // namespace engine
