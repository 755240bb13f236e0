#pragma once
#include "engine/core/event.h"
#include "engine/core/math.h"

namespace painting {

// A colour of the picture, by its number.
struct PaletteItem {
  int Id = 0;
  engine::Color Color, SecondColor;  // the same, unless its segments have several
  int MaxAmount = 0, Amount = 0;     // of its segments, and of those still to paint
  std::string FrameSprite;           // an event marks it
};

// Which colours there are, which are left, and which one the player has chosen. A colour leaves when it is used up; was
// it the chosen one, its neighbour takes over.
class ImagePalette {
public:
  Event<PaletteItem*> ColorAmountChanged, SelectedItemChanged;
  Event<PaletteItem*, int> ItemRemoved, ItemReturned;  // and where it stood, or stands

  explicit ImagePalette(std::vector<PaletteItem> items);
  std::vector<PaletteItem>& AllItems() { return all; }
  const std::vector<PaletteItem*>& Items() const { return items; }  // those with something left to paint
  PaletteItem* SelectedItem() const { return selected; }            // null at first
  PaletteItem& GetItem(int id);                                     // throws when there is none

  void SelectItem(int id);  // throws when nothing of it is left
  void UseColor(int id);
  void ReturnColor(int id);  // one of its segments is blank again

private:
  std::vector<PaletteItem> all;
  std::vector<PaletteItem*> items;
  PaletteItem* selected = nullptr;
};

}  // namespace painting
