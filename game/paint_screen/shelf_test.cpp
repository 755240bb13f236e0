/*
 * Empties the picture data of the first card's template, taps that card and expects a message
 * instead of the painting screen, then opens the second card to show that the shelf still works.
 */
#include "game/paint_screen/shelf.h"

#include <gtest/gtest.h>

#include "engine/core/testing.h"
#include "game/painting/segmented_image.h"
#include "game/testing.h"

TEST(Shelf, SaysThatAPictureIsDamagedAndStays) {
  TestGame game({.View = "ShelfScreen"});
  auto& cards = game.WaitFor("Shelf/Cards");
  std::string first = cards.Child(0)->Name, second = cards.Child(1)->Name, key;
  auto list = LoadNow<painting::PictureList>("Pictures");
  for (auto& info : list->Pictures)
    if (info.Key.ends_with("/" + first)) key = info.Key;
  auto picture = LoadNow<Template>(key);
  picture->Root->Get<painting::SegmentedImage>()->packedData2 = std::make_shared<painting::PackedSegmentedImage2>();
  ExpectLog("The picture " + key + " is damaged");
  game.Tap(first);
  game.WaitFor("CustomWindow/Message");
  picture.LetGo();
  EXPECT_FALSE(game.Find("PaintingScreen"));
  game.Advance(1);
  game.Tap("CustomWindow/Buttons/0");
  game.Advance(1);
  // This tap would be ignored if the failed opening had left the shelf's `opening` flag set.
  game.Tap(second);
  game.WaitFor("PaintingScreen");
}
