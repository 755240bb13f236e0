/*
 * Uses three colours down to none and checks who takes over after a loss, and what the events say
 * in which order.
 */
#include "game/painting/image_palette.h"

#include <gtest/gtest.h>

using namespace painting;

TEST(ImagePalette, AColourThatIsUsedUpHandsOverToItsNeighbour) {
  ImagePalette palette({{.Id = 1, .MaxAmount = 1, .Amount = 1},
                        {.Id = 2, .MaxAmount = 1, .Amount = 1},
                        {.Id = 5, .MaxAmount = 2, .Amount = 2}});
  palette.SelectItem(2);
  std::string told;
  palette.ColorAmountChanged.Always([&](PaletteItem* item) { told += std::to_string(item->Amount) + " left, "; });
  palette.ItemRemoved.Always([&](PaletteItem* item, int at) { told += "gone from " + std::to_string(at) + ", "; });
  palette.SelectedItemChanged.Always([&](PaletteItem* item) { told += "now " + std::to_string(item->Id); });
  // Id 2 stands at index 1; once it is gone, 5 has moved there and takes over.
  palette.UseColor(2);
  EXPECT_EQ(told, "0 left, gone from 1, now 5");
  // Used twice, as 5 starts with two; after that only id 1 is left.
  palette.UseColor(5);
  palette.UseColor(5);
  EXPECT_EQ(palette.SelectedItem()->Id, 1) << "the last one left has its other neighbour";
  EXPECT_THROW(palette.SelectItem(5), std::runtime_error);
  EXPECT_THROW(palette.UseColor(5), std::runtime_error);
  palette.UseColor(1);
  EXPECT_TRUE(palette.Items().empty());
}
