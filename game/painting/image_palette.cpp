/*
 * Keeps the colours in one list and, beside it, pointers to those with something left to paint.
 * Using up a colour takes it out of the second list, returning one puts it back, and events tell
 * of both. The pointers aim into the first list, so its size must stay as it is.
 */
#include "game/painting/image_palette.h"

#include <stdexcept>

namespace painting {

ImagePalette::ImagePalette(std::vector<PaletteItem> from) : all(std::move(from)) {
  for (auto& item : all)
    if (item.Amount > 0) items.push_back(&item);
}

PaletteItem& ImagePalette::GetItem(int id) {
  auto found = std::ranges::find(all, id, &PaletteItem::Id);
  if (found == all.end()) throw std::runtime_error("There is no color with id=" + std::to_string(id));
  return *found;
}

void ImagePalette::SelectItem(int id) {
  auto& item = GetItem(id);
  if (item.Amount <= 0) throw std::runtime_error("The color with id=" + std::to_string(id) + " is empty");
  if (std::exchange(selected, &item) != &item) SelectedItemChanged(&item);
}

void ImagePalette::UseColor(int id) {
  auto& item = GetItem(id);
  if (item.Amount <= 0) throw std::runtime_error("The color is empty");
  --item.Amount;
  ColorAmountChanged(&item);
  if (item.Amount > 0) return;
  auto place = std::ranges::find(items, &item);
  int index = static_cast<int>(place - items.begin());
  items.erase(place);
  ItemRemoved(&item, index);
  // After the erase, the index is that of the right neighbour. The last one falls back to its
  // left: losing 5 from 1 and 5 gives min(1, 0), so 1 is chosen.
  if (selected == &item && !items.empty()) SelectItem(items[std::min<std::size_t>(index, items.size() - 1)]->Id);
}

void ImagePalette::ReturnColor(int id) {
  auto& item = GetItem(id);
  if (item.Amount >= item.MaxAmount) throw std::runtime_error("The color is full");
  if (item.Amount == 0) {
    // Its place is before the first greater id, which counts on the list being sorted by id.
    auto place = items.insert(std::ranges::find_if(items, [&](auto* other) { return other->Id > id; }), &item);
    ItemReturned(&item, static_cast<int>(place - items.begin()));
  }
  ++item.Amount;
  ColorAmountChanged(&item);
}

}  // namespace painting
