/*
 * Plays whole games against one picture and checks what a player would see or lose. Most tests
 * open it through Screened, send touches, wheel and taps, let game time pass in steps, and then
 * compare regions, zoom, palette or the saved file. Time moves when a test advances the game or
 * waits for something, so short steps catch a state in the middle of a movement or a pour. A small
 * part registered here writes down its own life, so that the order of making, starting, telling
 * and ending can be compared as text.
 */
#include "game/paint_screen/painting_screen.h"

#include <gtest/gtest.h>

#include "engine/core/random.h"
#include "engine/core/testing.h"
#include "engine/device/input.h"
#include "engine/render/camera.h"
#include "engine/render/shader.h"
#include "engine/scene/scene.h"
#include "game/paint_screen/finds.h"
#include "game/paint_screen/game_screen.h"
#include "game/painting/level_saver.h"
#include "game/painting/levels_progress.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/state/account/state_choice.h"
#include "game/story/quests/testing.h"
#include "game/testing.h"
#include "game/ui/windows/window_manager.h"

using namespace paint_screen;

namespace {

PaintingScreen& OpenFox(TestGame& game) {
  while (game.Find("PaintingScreen")) game.Advance(.1);  // the one before is on its way out
  Detach(GameScreen::Open("Animals/FoxInTheSnow"));
  auto& screen = *game.WaitFor("PaintingScreen").Get<PaintingScreen>();
  while (game.Find("Curtains")) game.Advance(.1);
  // Plenty of each booster, so the tests that use them don't depend on what a new player owns.
  for (auto& def : Get<play::BoostersDef>().Boosters) def->Owned().Amount = 99;
  return screen;
}

struct Screened {
  TestGame game;
  // Must stay below game: members are initialized in this order, and opening needs the running
  // game.
  PaintingScreen& screen = OpenFox(game);
  Screened() { game.Advance(1); }

  // Which point of the picture lies there, in pixels from the lower left.
  Vec2 PictureAt(Vec2 pixel) {
    Vec3 world;
    // Finds where the line of sight through the pixel meets the picture. In the picture's own
    // coordinates such a point stays the same however it is moved or zoomed, so two results can be
    // compared.
    Scene::First<Camera>()->PointOn(screen.Image().Object(), pixel, world);
    return screen.Image().Object().ToLocal(world);
  }
  std::size_t Painted() { return screen.Image().PaintedSegments().size(); }
};

// Counts from the lower left, like WorldToScreen, while taps of the game count from the upper
// left. The id tells fingers apart and must stay the same from down to up.
void Finger(InputEvent::Type kind, Vec2 at, int id) { Input::Push({kind, at, id}); }

}  // namespace

TEST(PaintingScreen, WhatFingersAndPointerHoldStaysUnderThem) {
  Screened test;
  Vec2 pointer{700, 500}, held = test.PictureAt(pointer);
  Input::Push({InputEvent::MouseMove, pointer});
  Input::Push({InputEvent::Wheel, {0, 10}});
  test.game.Advance(1);
  // Ten steps of the wheel add a tenth to the scale of 1.
  EXPECT_NEAR(test.screen.Controller->Scaler->CurrentScale(), 1.1, 1e-3);
  Input::Push({InputEvent::KeyDown, {}, Key::Control});
  Input::Push({InputEvent::Wheel, {0, 10}});
  test.game.Advance(1);
  Input::Push({InputEvent::KeyUp, {}, Key::Control});
  // With Control held the same ten steps double it: 1.1 becomes 2.2.
  EXPECT_NEAR(test.screen.Controller->Scaler->CurrentScale(), 2.2, 1e-3);
  EXPECT_LT(Distance(test.PictureAt(pointer), held), .5f);

  // Both fingers move along the line that joins them, so the picture needs no turning. After ten
  // steps they are at {660, 530} and {1060, 730}: the gap has doubled from {200, 100} to {400,
  // 200}, and not evenly to both sides, so the picture must move as well as grow.
  Vec2 a{800, 600}, b{1000, 700};
  Finger(InputEvent::TouchDown, a, 1);
  Finger(InputEvent::TouchDown, b, 2);
  test.game.Advance(.05);
  Vec2 underA = test.PictureAt(a), underB = test.PictureAt(b);
  for (int i = 0; i < 10; ++i) {
    a = a - Vec2{14, 7};
    b = b + Vec2{6, 3};
    Finger(InputEvent::TouchMove, a, 1);
    Finger(InputEvent::TouchMove, b, 2);
    test.game.Advance(.017);
  }
  EXPECT_LT(Distance(test.PictureAt(a), underA), .5f);
  EXPECT_LT(Distance(test.PictureAt(b), underB), .5f);
  // The one that stays moves the picture on. It has not gone far when it lifts, but it was never a tap.
  Finger(InputEvent::TouchUp, a, 1);
  test.game.Advance(.1);
  // Measured anew after the first finger has lifted, so that only what the second does from here
  // on counts.
  underB = test.PictureAt(b);
  b = b + Vec2{12, 6};
  Finger(InputEvent::TouchMove, b, 2);
  test.game.Advance(.017);
  EXPECT_LT(Distance(test.PictureAt(b), underB), .5f);
  Finger(InputEvent::TouchUp, b, 2);
  test.game.Advance(.1);
  EXPECT_EQ(test.Painted(), 0);
}

TEST(PaintingScreen, AThrownPictureAndAWildZoomComeBack) {
  Screened test;
  auto& scaler = *test.screen.Controller->Scaler;
  // Each pinch spreads the fingers ninefold, twice in a row, which pulls well beyond the range the
  // zoom may rest in.
  test.game.Pinch({960, 400}, 100, 900);
  test.game.Pinch({960, 400}, 100, 900);
  test.game.Drag({900, 400}, {1700, 500}, .1);
  test.game.Advance(3);
  EXPECT_LE(scaler.CurrentScale(), scaler.SoftRange.Max + .01f);
  EXPECT_LT(std::abs(test.PictureAt({960, 600}).x), 401) << "something of the picture can be seen";
  // Fifteen times closer together; the scale must come back to 1 by itself.
  test.game.Pinch({960, 400}, 900, 60);
  test.game.Advance(2);
  EXPECT_NEAR(scaler.CurrentScale(), 1, .01);
  EXPECT_LT(Length(test.PictureAt({960, 595})), 3) << "whole, and in its place";
  // The wheel is held to the same upper limit as the fingers.
  test.game.Wheel({960, 400}, 400);
  test.game.Advance(2);
  EXPECT_NEAR(scaler.CurrentScale(), scaler.SoftRange.Max, .01);
}

TEST(PaintingScreen, WhatIsFoundLiesBesidePanelsAndNotBesideAWall) {
  Screened test;
  auto& scaler = *test.screen.Controller->Scaler;
  for (auto* segment : test.screen.Image().Segments()) {
    SCOPED_TRACE(segment->Id);
    // With a duration of 0 the picture jumps there, so one short frame is enough before measuring.
    scaler.FocusOn(segment->Center(), 4, 0);
    test.game.Advance(.02);
    Vec2 at = Scene::First<Camera>()->WorldToScreen(segment->Center());
    // Equal to its clamped value means it lies within the range; written so, a failure prints the
    // coordinate itself.
    EXPECT_EQ(std::clamp(at.x, 260.f, 1660.f), at.x);
    EXPECT_EQ(std::clamp(at.y, 245.f, 895.f), at.y);
    // The picture must still reach both of these sides. A region at its edge may therefore not be
    // brought to the very middle if that leaves bare ground beside it.
    for (float side : {270.f, 1650.f}) EXPECT_LT(std::abs(test.PictureAt({side, 540}).x), 401);
  }
}

TEST(PaintingScreen, ARegionKnowsThatSomethingWasFoundInIt) {
  Screened test;
  auto segments = test.screen.Image().Segments();
  Finds finds(*Get<play::LobbyController>().GetLevel(), "Icons/gold");
  finds.Hang(*segments[0]);
  // One region has its find taken and the other never had one, so the answer must belong to the
  // region and not to the whole level.
  finds.Take(*segments[0], 1);
  test.game.Advance(.1);
  EXPECT_TRUE(Finds::WasIn(*segments[0]));
  EXPECT_FALSE(Finds::WasIn(*segments[1]));
}

TEST(PaintingScreen, TheFrameOfTheTouchShowsTheFirstColour) {
  Screened test;
  auto& segment = *test.screen.Image().Segments()[0];
  auto at = Scene::First<Camera>()->WorldToScreen(segment.Segment->Text->Object().Position());
  // Down and up come in two frames of .017. The colour must already have begun to spread in the
  // frame of the lift, not one later.
  Finger(InputEvent::TouchDown, at, 1);
  test.game.Advance(.017);
  Finger(InputEvent::TouchUp, at, 1);
  test.game.Advance(.017);
  EXPECT_TRUE(segment.IsPainted);
  EXPECT_GT(segment.Segment->Shape->Value("_PaintProgress").x, .01f);
  EXPECT_TRUE(Globals::HasKeyword("SPREADS"));  // else it would be there at once
  test.game.Advance(3);
  // Once the spreading is over the keyword must be off again.
  EXPECT_FALSE(Globals::HasKeyword("SPREADS"));
}

TEST(PaintingScreen, WhoRestsAThumbOnTheGlassPaintsAllTheSame) {
  Screened test;
  auto& segment = *test.screen.Image().Segments()[0];
  // This finger stays down to the end of the test. The second one has its own id, and its tap must
  // not be taken for part of a pinch.
  Finger(InputEvent::TouchDown, {30, 400}, 1);
  test.game.Advance(.1);
  for (auto kind : {InputEvent::TouchDown, InputEvent::TouchUp}) {
    Finger(kind, Scene::First<Camera>()->WorldToScreen(segment.Segment->Text->Object().Position()), 2);
    test.game.Advance(.05);
  }
  EXPECT_TRUE(segment.IsPainted);
}

TEST(PaintingScreen, NothingIsLostWhenTheGameStartsAnew) {
  Screened test;
  test.screen.Image().Paint(*test.screen.Image().GetFragment(7), {});
  // No Leave comes before this: the save must come from the screen being taken away.
  Emit(state::GameMustReload());
  test.game.Advance(.1);
  // Exactly the one painted region, by its id.
  EXPECT_EQ(painting::LevelSaver::Read("Animals/FoxInTheSnow")->PaintedSegments, std::vector{7});
}

TEST(PaintingScreen, APanThatIsTappedWhileItShakesComesToItsPlace) {
  Screened test;
  auto& palette = *test.screen.Palette;
  auto& pan = *palette.Find(5);
  palette.Shake(5);
  test.game.Advance(.1);
  // Begins while the first shake is still under way. Had it taken the shaken place for the place
  // of rest, the pan would end up beside it.
  palette.Shake(5);
  test.game.Tap("Palette/5");
  test.game.Advance(1);
  EXPECT_NEAR(pan.Object().RectAnchors().Position.x, pan.X, .1);
  // The pan inside must also be back in the middle of its item, not just the item in its row.
  EXPECT_NEAR(pan.Pan->Position().x, pan.Object().ToWorld(pan.Object().LocalRect().Center()).x, 1e-3);
}

TEST(PaintingScreen, AFingertipBesideATinyRegionStillFindsIt) {
  Screened test;
  auto& image = test.screen.Image();
  auto tiny = std::ranges::min(image.Segments(), {}, [](auto* segment) { return segment->WorldSize(); });
  // A tap paints regions of the selected colour, so the tiny one's colour has to be chosen first.
  image.Palette().SelectItem(tiny->ColorId);
  Vec2 at = Scene::First<Camera>()->WorldToScreen(tiny->Object().Position());
  // 1080 - at.y turns the height to count from above; 27 less is 27 pixels above the region's
  // middle.
  test.game.Tap(Vec2{at.x, 1080 - at.y - 27});
  EXPECT_TRUE(tiny->IsPainted);
}

TEST(PaintingScreen, ThePictureFitsWhateverBecomesOfTheWindow) {
  Screened test;
  // Sets the screen's width, gives the picture a moment to fit, and returns how wide it then is on
  // the screen.
  auto width = [&](int ofScreen) {
    Screen::SetSize({ofScreen, 1080});
    test.game.Advance(.1);
    auto& image = test.screen.Image();
    return image.Image().GetSize().x * image.Object().WorldScale().x * 108;  // pixels
  };
  float before = width(1920);
  // The limit is 800. Fit keeps 230 free on each side, a little more than the 200 asked for here.
  EXPECT_LT(width(1200), 1200 - 2 * 200) << "beside the buttons";
  // Back at the old size it must be as wide as before: shrinking may not use up the room for good.
  EXPECT_NEAR(width(1920), before, 1);
}

TEST(PaintingScreen, AQuickBrushLeavesNothingOut) {
  Screened test;
  test.game.Tap("Brush");
  test.game.Advance(1);
  auto& image = test.screen.Image();
  auto* camera = Scene::First<Camera>();
  auto* between = image.GetFragment(5);
  Vec2 at = camera->WorldToScreen(between->Segment->Text->Object().Position()), way{300, 0};
  // The finger goes from 300 pixels left of the region to 300 right of it in one frame. No touch
  // is reported on the region itself, so it is painted only if the brush fills in the way between.
  Finger(InputEvent::TouchDown, at - way, 1);
  test.game.Advance(.017);
  Finger(InputEvent::TouchMove, at + way, 1);
  test.game.Advance(.017);
  EXPECT_TRUE(between->IsPainted);
}

TEST(PaintingScreen, AnArrowPointsAtTheSearchWhenNothingWasPaintedForAWhile) {
  Screened test;
  // Advances the game as well as looking, so the waits of the calls below add up.
  auto pointsAfter = [&](double seconds) {
    test.game.Advance(seconds);
    return test.game.Find("Search/Arrow") != nullptr;
  };
  EXPECT_FALSE(pointsAfter(15));
  test.game.Tap("Palette/12");
  EXPECT_FALSE(pointsAfter(15)) << "the player has done something";
  // 15 and 6 make 21 seconds since the palette was tapped, while 15 were too few.
  EXPECT_TRUE(pointsAfter(6));
  test.game.Tap("Search");
  EXPECT_FALSE(pointsAfter(25));
  test.game.Tap("Palette/13");
  // Now 25 seconds of rest are not enough, though 21 were before: the arrow's last showing, some
  // 50 seconds ago, holds it back.
  EXPECT_FALSE(pointsAfter(25)) << "it was there less than a minute ago";
}

TEST(PaintingScreen, WhateverFingersDoBoardPaletteAndFileAgree) {
  Screened test;
  auto& game = test.game;
  std::vector<int> painted;
  // A fixed seed repeats the same 200 steps in each run, so the step named in a failure can be
  // reached again.
  Random::Seed(3);  // luck that also paints
  for (int step = 0; step < 200; ++step) {
    auto& image = test.screen.Image();
    auto point = [] { return Vec2{Random::Range(200.f, 1900.f), Random::Range(0.f, 1080.f)}; };  // not on "back"
    Vec2 at = point(), to = point();
    switch (Random::Range(0, 10)) {
      case 0: game.Drag(at, to, .1); break;
      case 1: game.Pinch({1000, at.y}, Random::Range(50.f, 1500.f), Random::Range(50.f, 1500.f), .1); break;
      case 2: game.Wheel(at, Random::Range(-5, 6)); break;
      case 3: game.DoubleTap(at); break;
      // These three choose finger and place at random, so a finger may move or lift that was never
      // down, or go down twice.
      case 4: Finger(InputEvent::TouchDown, at, Random::Range(0, 3)); break;
      case 5: Finger(InputEvent::TouchMove, at, Random::Range(0, 3)); break;
      case 6: Finger(InputEvent::TouchUp, at, Random::Range(0, 3)); break;
      case 7: game.Tap(Vec2{1794, 232 + 160.f * static_cast<float>(Random::Range(0, 4))}); break;  // a booster
      default: game.Tap(at);
    }
    int left = 0;
    // What the pans still count and what is painted must make up the whole picture after each
    // step: of 71 regions with 10 painted, 61 are left.
    for (auto& color : image.Palette().AllItems()) left += color.Amount;
    ASSERT_EQ(left + image.PaintedSegments().size(), image.Segments().size()) << "step " << step;
    // A finished picture leaves nothing more to try, and the comparison with the file below still
    // holds.
    if (image.IsFinished()) break;
  }
  EXPECT_GT(test.Painted(), 0u);
  // Read while the screen is still there, and compared in order: the file must list the regions as
  // they were painted.
  for (auto* segment : test.screen.Image().PaintedSegments()) painted.push_back(segment->Id);
  test.screen.Leave();
  EXPECT_EQ(painting::LevelSaver::Read("Animals/FoxInTheSnow")->PaintedSegments, painted);
}

TEST(PaintingScreen, SearchGoesFromTheSmallestRegionToLargerOnes) {
  Screened test;
  std::vector<int> found, bySize;
  // Kept in a variable, because the listening ends with the subscription.
  auto applied = Subscribe([&](const play::ToolApplied& event) { found.push_back(event.Segments[0]->Id); });
  auto segments = test.screen.Image().Segments();
  std::ranges::sort(segments, {}, [](auto* segment) { return segment->Segment->Area; });
  // Filtered after the sorting, so the ids stay in order of size. Search is expected to keep to
  // the selected colour.
  for (auto* segment : segments)
    if (segment->ColorId == test.screen.Image().Palette().SelectedItem()->Id) bySize.push_back(segment->Id);
  // Nothing is painted between the searches, so each one has to go on to the next larger region
  // instead of finding the same again.
  for (int i = 0; i < 3; ++i) {
    test.game.Tap("Search");
    test.game.Advance(1);
  }
  bySize.resize(3);
  EXPECT_EQ(found, bySize);
}

TEST(PaintingScreen, ABucketStopsPouringWhenThePictureGoes) {
  Screened test;
  test.game.Tap("Bucket");
  test.game.Tap(Vec2{960, 500});
  // Long enough for the first region and too short for the bucket to be done, so the picture goes
  // in the middle of pouring.
  test.game.Advance(.1);
  ASSERT_GT(test.Painted(), 0u);
  test.screen.Object().DestroyNow();
  // Nothing is compared here: the test passes if the rest of the pouring touches nothing that has
  // been destroyed.
  test.game.Advance(3);
}

TEST(PaintingScreen, WhatABucketWasPaidForIsPaintedHoweverOneLeaves) {
  Screened test;
  auto& image = test.screen.Image();
  test.game.Tap("Bucket");
  test.game.Tap(Vec2{1114, 293});
  test.game.Advance(.1);
  // Just one region so far; the others of its colour still wait to be poured.
  ASSERT_EQ(test.Painted(), 1u);
  int color = image.PaintedSegments()[0]->ColorId;
  auto all = std::ranges::count(image.Segments(), color, [](auto* segment) { return segment->ColorId; });
  // Makes sure the case is worth testing: with a single region of the colour nothing would be left
  // to do on leaving.
  ASSERT_GT(all, 3);
  test.screen.Leave();
  // The rest of the colour has to be painted before the file is written, not only taken off the
  // palette.
  EXPECT_EQ(std::ssize(painting::LevelSaver::Read("Animals/FoxInTheSnow")->PaintedSegments), all);
}

TEST(PaintingScreen, ABucketIsEmptyBeforeAnotherToolIsTaken) {
  Screened test;
  test.game.Tap("Bucket");
  test.game.Tap(Vec2{1114, 293});
  test.game.Advance(.1);
  // Tapped while the bucket still pours.
  test.game.Tap("Brush");
  test.game.Advance(4);
  // Four seconds later the brush has not been taken after all, and the picture can be moved and
  // zoomed again.
  EXPECT_FALSE(test.screen.GetLevel()->Boosters.Get(play::BoosterType::Brush)->Tool->IsEnabled());
  EXPECT_FALSE(test.screen.Controller->Scaler->IsLocked());
}

TEST(PaintingScreen, AnEmptyBrushIsPutAway) {
  Screened test;
  auto& image = test.screen.Image();
  // A short touch on the region's number, sent as raw input so that it reaches the brush like a
  // finger would.
  auto touch = [&](painting::DrawingSegment* segment) {
    Vec2 at = Scene::First<Camera>()->WorldToScreen(segment->Segment->Text->Object().Position());
    for (auto kind : {InputEvent::TouchDown, InputEvent::TouchUp}) {
      Finger(kind, at, 1);
      test.game.Advance(.05);
    }
  };
  test.game.Tap("Brush");
  test.game.Advance(1);
  auto& brush = *test.screen.GetLevel()->Boosters.Get(play::BoosterType::Brush);
  // The brush's own counter decides when to stop: once it is hidden no more regions are touched.
  // Painted ones are passed over.
  for (auto* segment : image.Segments())
    if (brush.Left->Object().IsActive() && !segment->IsPainted) touch(segment);
  EXPECT_GT(test.Painted(), 9u);
  // The last stroke alone must put the brush away, since nothing is touched after it.
  EXPECT_FALSE(brush.Tool->IsEnabled()) << "no other region has to be found first";
}

TEST(PaintingScreen, ItsBoostersOutliveAnExchangeOfTheDefinitions) {
  Screened test;
  auto& defs = Get<play::BoostersDef>();
  // A weak pointer doesn't keep the definition alive, so it shows whether somebody else does.
  std::weak_ptr<play::BoosterDef> search = defs.Find(play::BoosterType::Search);
  // Takes away the list's own hold, as an exchange of the definitions would. From here the open
  // picture is what keeps it.
  defs.Boosters.clear();
  EXPECT_FALSE(search.expired());
  test.game.Tap("Palette/12");
  test.game.Advance(25);
  // The arrow has to come although its booster is no longer in the list.
  EXPECT_TRUE(test.game.Find("Search/Arrow"));
  test.game.Tap("Brush");
  test.game.WaitFor("Hint");
  test.screen.Object().DestroyNow();
  test.game.Advance(.1);
  // With the screen gone the last hold must be gone too, otherwise old definitions would pile up.
  EXPECT_TRUE(search.expired());
}

namespace {

// Parts of each picture opened in this program write here, also those of other tests. A test has
// to clear it before it compares.
std::string told;

// What a feature does: it needs no more than this.
struct TestBottle : LevelPart {
  Level& level;
  explicit TestBottle(Level& level) : level(level) {
    level.Panel("LeftItems").AddChild("Bottle");
    // Written while the level's parts are still being made, when nothing is restored yet; hence
    // the 0 in the texts below, even for a picture with painted regions.
    told += "made " + std::to_string(level.Image.PaintedSegments().size()) + " ";
  }
  ~TestBottle() override { told += "ended "; }
  Task<> Start() override {
    told += "started " + std::to_string(level.Image.PaintedSegments().size()) + " ";
    co_return;
  }
  void OnGameEnded(GameEndReason reason) override { told += EnumName(reason) + " "; }
};
LEVEL_PART(TestBottle)

}  // namespace

TEST(PaintingScreen, APartOfTheLevelLivesFromItsOpeningToItsEnd) {
  Screened test;
  auto& image = test.screen.Image();
  image.Paint(*image.GetFragment(7), {});
  test.screen.Leave();
  // Time for the first screen to go, so that its "ended " is written before the text is cleared.
  test.game.Advance(1);
  told.clear();
  auto& again = OpenFox(test.game);
  // Region 7 came back between the making and the starting of this part.
  EXPECT_EQ(std::exchange(told, ""), "made 0 started 1 ");
  for (auto* segment : again.Image().Segments()) again.Image().Paint(*segment, {});
  test.game.Advance(2);
  // Told as soon as the picture is full, while the player is still on the screen.
  EXPECT_EQ(std::exchange(told, ""), "LevelCompleted ");
  again.Leave();
  test.game.Advance(1);
  // Leaving a finished picture adds no second reason, such as LevelAborted.
  EXPECT_EQ(told, "ended ");
}

TEST(PaintingScreen, AFullPictureThatWasCutOffEndsWhenItIsOpenedAgain) {
  Screened test;
  auto& image = test.screen.Image();
  for (auto* segment : image.Segments()) image.Paint(*segment, {});
  test.screen.Object().DestroyNow();  // a kill, before anything was earned
  auto& progress = Get<painting::LevelsProgressController>();
  // Full, but still counted as in progress, because its end was not dealt with.
  EXPECT_EQ(progress.GetLevelIdsInProgress().size(), 1u);
  // The first opening finds 71 painted regions and makes up for the missing end. The second finds
  // the same 71 but must not end the game again, or it could be rewarded twice.
  for (auto* expected : {"made 0 started 71 LevelCompleted ", "made 0 started 71 "}) {
    test.game.Advance(1);
    told.clear();
    auto& again = OpenFox(test.game);
    test.game.WaitFor("Finished");
    EXPECT_EQ(told, expected);
    EXPECT_TRUE(progress.GetLevelIdsInProgress().empty());
    again.Leave();
  }
}

TEST(PaintingScreen, ADamagedPictureSaysSoAndLeavesThePlayerWhereTheyAre) {
  TestGame game({.View = std::nullopt});
  game.WaitFor("Start");
  story::Tell();
  game.Tap("Start");
  game.WaitFor("MainScreen");
  // Announced before the opening that causes it.
  ExpectLog("The picture UI/PaintingScreen/Booster is damaged");
  // A template that exists but holds no picture, so the loading succeeds and the opening must
  // notice the damage.
  Detach(GameScreen::Open("UI/PaintingScreen/Booster"));
  // Closes the message to the player. A sound picture must then open as if nothing had happened.
  game.Tap("CustomWindow/Buttons/0");
  OpenFox(game);
  game.Advance(1);
  EXPECT_EQ(TypeName(*Get<ui::HistoryWindowManager>().GetCurrentScreen()), "GameScreen");
  EXPECT_FALSE(game.Find("MainScreen"));
  // Back must lead to the main screen, with no trace of the failed page in between.
  game.Tap("Back");
  game.WaitFor("MainScreen");
}
