/*
 * Tests the growing picture and the store of preview sprites in a TestGame. The first test goes
 * through the choice of image, the start and the painting in that order. The others let the game
 * advance until a sprite's task is over, and call FinishWorkers before they look at what has
 * reached the files.
 */
#include "game/painting/picture_completion.h"

#include <gtest/gtest.h>

#include "engine/async/worker.h"
#include "engine/core/json.h"
#include "engine/device/files.h"
#include "engine/device/window.h"
#include "game/painting/level_saver.h"
#include "game/painting/sprite_asset_provider.h"
#include "game/startup/game.h"
#include "game/testing.h"

using namespace painting;

namespace {

// Makes the protected ApplyNewValue callable from the tests.
struct TestedPicture : PictureCompletionProgressBinding {
  using PictureCompletionProgressBinding::ApplyNewValue;
};
REFLECT(TestedPicture, PictureCompletionProgressBinding)

constexpr std::int64_t Now = 1768471200;  // of the test

}  // namespace

TEST(PictureCompletion, APictureIsPaintedFromTheMiddleOfTheScreen) {
  TestGame game;
  auto& place = startup::Game::Canvas().AddChild("Picture");
  auto& picture = *place.Add<TestedPicture>();
  picture.ImageContainer = place;
  auto tram = LoadNow<Template>("Transport/LastTram"), fox = LoadNow<Template>("Animals/FoxInTheSnow");
  picture.SetCurrentImage(tram, Now - 60, false);
  picture.SetCurrentImage(fox, Now - 120, false);  // older than what is there
  // Accepted because its time is later than Now - 60; the tram moves to PreviousImage, and is what
  // Initialize takes while the clock stands before Now + 3600.
  picture.SetCurrentImage(fox, Now + 3600, true);  // from an hour on; until then the one before
  // Too early to paint anything, but the value is kept: Initialize paints by it.
  picture.ApplyNewValue(.3f);
  EXPECT_EQ(place.ChildCount(), 0);

  picture.Initialize();
  auto& drawing = *place.GetBelow<UiDrawingImage>();
  EXPECT_EQ(drawing.Object().Name, "LastTram");
  int painted = drawing.NumPaintedFragments(), all = static_cast<int>(drawing.Segments().size());
  EXPECT_GT(painted, 0);
  EXPECT_LT(painted, all);
  // A falling value must leave painted segments as they are.
  picture.ApplyNewValue(.1f);
  EXPECT_EQ(drawing.NumPaintedFragments(), painted);
  picture.ApplyNewValue(1);
  EXPECT_EQ(drawing.NumPaintedFragments(), all);
}

TEST(SpriteAssetProvider, ThePlayersOwnPictureTakesThePlaceOfTheStockOne) {
  TestGame game;
  const std::string name = "Previews/Animals/FoxInTheSnow";
  auto widthIn = [&](SpriteAssetProvider& provider) {
    auto sprite = provider.GetSprite(name);
    while (!sprite.IsOver()) game.Advance(.016);
    auto found = sprite.Take();
    return found ? found->Size().x : 0;
  };
  SpriteAssetProvider provider;
  EXPECT_EQ(widthIn(provider), 800);
  provider.Override(name, std::make_shared<Texture>(Int2{8, 6}));
  EXPECT_EQ(widthIn(provider), 8);
  // The next provider is to find the override in the files, so the writing has to be done first.
  FinishWorkers();
  SpriteAssetProvider later;
  EXPECT_TRUE(later.IsOverridden(name));
  EXPECT_EQ(widthIn(later), 8);

  SpriteAssetProvider last;
  // Slashes of the name become underscores in the file's name. A file that can't be read as a
  // picture must lead back to the stock one and end the override.
  Files::Write("Sprites/Previews_Animals_FoxInTheSnow", "no picture");
  EXPECT_EQ(widthIn(last), 800);
  EXPECT_FALSE(last.IsOverridden(name));
}

TEST(SpriteAssetProvider, KeepsTheLatestPreviewsAndDrawsOlderOnesAnew) {
  struct Screen {  // nothing is drawn without
    // Declared before the game, the window is closed after the game is gone. DrawPreview returns
    // null without an open one.
    Screen() { Window::Open("Test", {64, 64}, false); }
    ~Screen() { Window::Close(); }
  } screen;
  TestGame game;
  // With 320 old files and the new preview there would be 321; the test expects 300 to remain, the
  // new one among them.
  for (int i = 0; i < 320; ++i) Files::Write("Sprites/Previews_" + std::to_string(i), "an old one");
  DrawingImageSave save;
  save.SegmentsCount = 100;
  save.PaintedSegments = {1, 2, 3};
  Files::Write(LevelSaver::PictureSavePath("Animals/FoxInTheSnow") + "Image", Write(save));
  SpriteAssetProvider provider;
  for (int i = 0; i < 2; ++i) {
    auto sprite = provider.GetSprite("Previews/Animals/FoxInTheSnow");
    while (!sprite.IsOver()) game.Advance(.016);
    FinishWorkers();
  }
  EXPECT_TRUE(Files::Exists("Sprites/Previews_Animals_FoxInTheSnow"));
  EXPECT_EQ(Files::List("Sprites").size(), 300u);
}
