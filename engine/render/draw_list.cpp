/*
 * Hands out room for vertices and rows for renderers, growing both stores when nothing free is
 * left. Vertex room comes in powers of two: a larger block is split until it fits, and joins its
 * other half again when both are free. Written vertices wait in `fresh` under their first place.
 */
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
    std::size_t fitting = std::countr_zero(place.room), from = fitting;  // the smallest that is free and large enough
    while (free[from].empty())
      if (++from == std::size(free)) {  // there is none
        Place more{size, 1 << 14};
        size += more.room;
        Free(more);
        from = fitting;
      }
    place.first = free[from].extract(free[from].begin()).value();
    while (from-- > fitting) free[from].insert(place.first + (1u << from));
  }
  if (!count) return nullptr;
  auto& vertices = fresh[place.first];
  vertices.resize(count);
  return vertices.data();
}

void VertexStore::Free(Place& place) {
  if (!place.room) return;
  fresh.erase(place.first);
  // The other half of a block differs only in the bit of its size: with room 8, 24 pairs with 16,
  // and together they become 16 places from 16 on.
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
