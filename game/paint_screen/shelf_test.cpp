#include "game/paint_screen/shelf.h"

#include <gtest/gtest.h>

#include "engine/core/testing.h"
#include "game/painting/segmented_image.h"
#include "game/testing.h"

TEST(Shelf, SaysThatAPictureIsDamagedAndStays) {
  TestGame game({.View = std::nullopt});
  game.WaitFor("Shelf");
  auto picture = LoadNow<Template>("Animals/FoxInTheSnow");
  picture->Root->Get<painting::SegmentedImage>()->packedData2 = std::make_shared<painting::PackedSegmentedImage2>();
  ExpectLog("The picture Animals/FoxInTheSnow is damaged");
  game.Tap("FoxInTheSnow");
  game.WaitFor("CustomWindow/Message");
  picture.LetGo();
  EXPECT_FALSE(game.Find("PaintingScreen"));
  game.Advance(1);
  game.Tap("CustomWindow/Buttons/0");
  game.Advance(1);
  game.Tap("FirstStrawberry");
  game.WaitFor("PaintingScreen");
}
