/*
 * Tests the board along with its saver, its replay and the mending of damaged progress. Board sets
 * up a game and a picture of three squares; Make builds another blank one in the same game, into
 * which saved progress can be restored. Tests that save by worker call FinishWorkers before they
 * look at the files, since the writing may still be under way. Time passes only through Advance,
 * which also separates the frames that a replay tells apart.
 */
#include "game/painting/drawing_image.h"

#include <gtest/gtest.h>

#include "engine/assets/template.h"
#include "engine/async/worker.h"
#include "engine/core/testing.h"
#include "engine/device/files.h"
#include "game/painting/level_saver.h"
#include "game/painting/levels_progress.h"
#include "game/painting/replay_recorder.h"
#include "game/testing.h"

using namespace painting;

namespace {

// A large square, a small one at its right side, and a third far off that is painted together with the small one.
struct Board {
  // Has to stand before image: members are initialised in this order, and Make loads and
  // instantiates within the game.
  TestGame game;
  DrawingImage& image = Make();

  DrawingImage& Make() {
    auto data = std::make_shared<PackedSegmentedImage2>();
    auto square = [&](Vec2 at, float half) {
      data->Segments.push_back({{at, {{{{-half, -half}, {-half, half}, {half, half}, {half, -half}}}}}});
    };
    // The order gives the ids: 1 spans x from -200 to 0, 2 from 0 to 20, and 3 from 190 to 210.
    square({-100, 0}, 100);
    square({10, 0}, 10);
    square({200, 0}, 10);
    // Palettes and groups count from 0, so the group {1, 2} holds the regions with ids 2 and 3.
    data->Palettes = {{1, {0, 1, 2}}};
    data->Groups = {{1, 1, {1, 2}}};
    auto& picture = Instantiate(*LoadNow<Template>("Painting/Picture")->Root);
    auto& segmented = *picture.Get<SegmentedImage>();
    // The data has to be there before Unpack, and Initialize needs the unpacked picture.
    segmented.packedData2 = data;
    segmented.Unpack();
    auto* image = picture.Add<DrawingImage>();
    image->Initialize(segmented);
    return *image;
  }
  std::vector<int> At(Vec2 point, float radius) {
    std::vector<int> ids;
    for (auto* segment : image.SegmentsAt(point, radius)) ids.push_back(segment->Id);
    return ids;
  }
};

}  // namespace

TEST(DrawingImage, ATouchFindsWhatIsBelowItFirstAndThenWhatIsNear) {
  Board board;
  // The point lies in the large square, whose middle is 95 away. The small one's edge is 5 away,
  // within the radius of 8, and its middle only 15.
  EXPECT_EQ(board.At({-5, 0}, 8), (std::vector{1, 2})) << "though the middle of the small one is nearer";
  EXPECT_EQ(board.At({5, 0}, 8), (std::vector{2, 1}));
  // Outside every square, but 5 from the right edge of the small one.
  EXPECT_EQ(board.At({25, 0}, 8), std::vector{2});
  EXPECT_EQ(board.At({100, 0}, 8), std::vector<int>());
}

TEST(DrawingImage, ProgressComesBackWithItsGroups) {
  Board board;
  LevelSaver saver({.Id = "Topic/Picture"}, board.image);
  board.image.Paint(*board.image.GetFragment(2), {});
  saver.SaveByWorker();  // may be written after what follows
  board.image.Paint(*board.image.GetFragment(1), {});
  saver.SaveLevel();
  FinishWorkers();
  // The worker's save knew only region 2. Even if it is written late, it must not replace the
  // newer one.
  EXPECT_EQ(LevelSaver::Read("Topic/Picture")->PaintedSegments, (std::vector{2, 1}));

  auto& again = board.Make();
  int told = 0;
  // Listens before the restoring, which has to put the paint back without telling anybody.
  again.OnFragmentPainted.Always([&](DrawingSegment*) { ++told; });
  LevelSaver other({.Id = "Topic/Picture"}, again);
  other.RestoreLevel();
  EXPECT_TRUE(again.IsFinished()) << "the third belongs to the second";
  EXPECT_TRUE(again.Palette().Items().empty());
  EXPECT_EQ(told, 0);
  // The third was not in the file. It is painted right after the second, whose group it shares,
  // and each restored region is a step of its own.
  EXPECT_EQ(ReplayRecorder(again).GetReplay(), (std::vector<std::vector<int>>{{2}, {3}, {1}}));
}

TEST(DrawingImage, NeitherADamagedFileNorAStrangeIdCostsAPicture) {
  Board board;
  // Restores a fresh board, paints region 1 and returns how many are painted. If that region was
  // restored already, painting it again adds nothing.
  auto paint = [&](const std::string& id) {
    auto& image = board.Make();
    LevelSaver saver({.Id = id}, image);
    saver.RestoreLevel();
    image.Paint(*image.GetFragment(1), {});
    saver.SaveByWorker();
    return image.PaintedSegments().size();
  };
  paint("Topic/Picture");
  paint("Topic");
  // None of these ids may lead to a path, yet painting under them still has to work, and clearing
  // them must leave the saves of other pictures alone.
  for (auto* id : {"", ".", "..", "/", "Topic/", "./Topic", "Topic/../Topic", "Topic//Picture"}) {
    EXPECT_EQ(LevelSaver::PictureSavePath(id), "") << id;
    EXPECT_EQ(paint(id), 1u);
    LevelSaver::Clear({.Id = id});
  }
  // The save of Topic/Picture lies in a folder below that of Topic, so clearing Topic may take
  // only its own file.
  LevelSaver::Clear({.Id = "Topic"});
  FinishWorkers();
  EXPECT_FALSE(LevelSaver::Read("Topic"));
  EXPECT_TRUE(LevelSaver::Read("Topic/Picture")) << "lies below Topic";
  EXPECT_FALSE(Files::Exists("Image"));

  // From the second text region 1 can still be read, and from the others nothing. Either way one
  // region is painted in the end, and the next save can be read again.
  for (auto* text : {"", "{\"PaintedSegments\":[1,", "{\"PaintedSegments\":\"all\"}", "[]"}) {
    Files::Write("LevelSaves/Topic/Picture/Image", text);
    ExpectLog("The progress of Topic/Picture is damaged");
    EXPECT_EQ(paint("Topic/Picture"), 1u) << text;
    FinishWorkers();
    EXPECT_TRUE(LevelSaver::Read("Topic/Picture"));
  }
}

TEST(DrawingImage, GoodNumbersOfADamagedFileAreUsedAndTheFileIsKept) {
  Board board;
  struct {
    std::string text;
    // In the first text 2147483648 is one more than an int holds, so it alone is dropped. In the
    // second the list breaks off after the 2, which may have lost digits, so it is dropped too.
    std::vector<int> painted;
  } cases[] = {{R"({"PaintedSegments":[3,1,2147483648,2],"SelectedColor":1})", {3, 1, 2}},
               {R"({"PaintedSegments":[3,1,2)", {3, 1}}};
  for (int number = 1; auto& [text, painted] : cases) {
    Files::Write("LevelSaves/Fox/Image", text);
    ExpectLog("The progress of Fox is damaged");
    // Read twice, because the damaged file is kept once and not at each reading. A second copy of
    // the first text would take the name broken-2, where the second text is expected.
    for (int time = 0; time < 2; ++time) EXPECT_EQ(LevelSaver::Read("Fox")->PaintedSegments, painted);
    EXPECT_EQ(Files::ReadText("LevelSaves/Fox/Image.broken-" + std::to_string(number++)), text);
  }
}

TEST(DrawingImage, AWrongLetterCostsNoMoreThanOneRegion) {
  Board board;
  auto data = std::make_shared<PackedSegmentedImage2>();
  // The squares are 40 wide and their middles at least 110 apart, so that a place belongs to one
  // region at most. Thirds make the places uneven and put their rounding to the test.
  for (float x : {-300.f, -150.f, 0.f, 120.f, 260.f, 390.f, 500.f})
    data->Segments.push_back({{{x, x / 3}, {{{{-20, -20}, {-20, 20}, {20, 20}, {20, -20}}}}}});
  data->Palettes = {{1, {0, 1, 2, 3, 4, 5, 6}}};
  auto& picture = *Instantiate(*LoadNow<Template>("Painting/Picture")->Root).Get<SegmentedImage>();
  picture.packedData2 = data;
  picture.Unpack();
  // Five of seven, so the picture is not finished: FindAgain would fill up a finished one and hide
  // what was lost.
  DrawingImageSave save{.PaintedSegments = {5, 1, 3, 7, 2}, .SegmentsCount = 7};
  for (int id : save.PaintedSegments) save.AddPlace(picture, id);
  const std::string sound = Write(save);
  int perfect = 0, all = 0;
  // Puts each of the letters at each position in turn, always starting from the sound text.
  for (std::size_t at = 0; at < sound.size(); ++at)
    for (char letter : {'x', '"', '[', ']', '{', '}', ',', ':', '-', '9', '0', '\x01'}) {
      auto text = sound;
      if (text[at] == letter) continue;
      text[at] = letter;
      SCOPED_TRACE(text);
      auto damage = PaintDamage::None;
      auto found = DrawingImageSave::Of(text, damage);
      found.FindAgain(picture);
      auto kept = std::ranges::count_if(save.PaintedSegments,
                                        [&](int id) { return std::ranges::count(found.PaintedSegments, id) > 0; });
      // One wrong letter may cost one of the five regions, and in more than 95 of 100 cases it
      // costs none.
      EXPECT_GE(kept, 4);
      EXPECT_NE(damage, PaintDamage::Lost);
      perfect += kept == 5;
      ++all;
    }
  EXPECT_GT(perfect, all * 95 / 100);
}

TEST(DrawingImage, PaintStaysInItsPlaceWhenThePictureIsDrawnAnew) {
  Board board;
  // Each call starts from a blank board and restores nothing, so the saves before it have no part
  // in the result.
  auto progress = [&](std::vector<int> ids) {
    auto& image = board.Make();
    LevelSaver saver({.Id = "Fox"}, image);
    for (int id : ids) image.Paint(*image.GetFragment(id), {});
    saver.SaveLevel();
    return *LevelSaver::Read("Fox");
  };
  auto drawnAnew = [&](DrawingImageSave save) {
    auto data = std::make_shared<PackedSegmentedImage2>();
    for (Vec2 at : {Vec2{10, 0}, {300, 0}, {-90, 5}}) {  // the small one first; a new one; the large one, and smaller
      float half = at.x < 0 ? 60 : 10;
      data->Segments.push_back({{at, {{{{-half, -half}, {-half, half}, {half, half}, {half, -half}}}}}});
    }
    data->Palettes = {{1, {0, 1, 2}}};
    auto& segmented = *Instantiate(*LoadNow<Template>("Painting/Picture")->Root).Get<SegmentedImage>();
    segmented.packedData2 = data;
    segmented.Unpack();
    save.FindAgain(segmented);
    return save.PaintedSegments;
  };
  // The old middle of the large square, (-100, 0), lies within the new one, which spans x from
  // -150 to -30 and has id 3.
  EXPECT_EQ(drawnAnew(progress({1})), std::vector{3});
  EXPECT_EQ(drawnAnew(progress({3, 2})), std::vector{1}) << "the third is no longer there";
  // Nothing lies at the old third's place, so it goes; 2 becomes 1, and 1 becomes 3. As all three
  // were painted, the new region 2 is added at the end.
  EXPECT_EQ(drawnAnew(progress({3, 2, 1})), (std::vector{1, 3, 2})) << "what was finished stays so";
  // Without places the id is taken as it stands, though another region bears it now.
  EXPECT_EQ(drawnAnew({.PaintedSegments = {2}}), std::vector{2}) << "an older file knows no places";
}

TEST(DrawingImage, ThePlayersStateIsNotSavedWithEachFill) {
  Board board;
  board.game.Advance(.1);
  int saves = 0;
  auto saved = Get<state::GameStateController>().BeforeSave.Subscribe([&] { ++saves; });
  LevelSaver saver({.Id = "Level"}, board.image);
  // The board is given over a second after each paint, so that the second one has time to cause a
  // save if it were going to.
  for (int id : {1, 2}) {
    board.image.Paint(*board.image.GetFragment(id), {});
    board.game.Advance(1.1);
  }
  EXPECT_EQ(saves, 1) << "it only has to know that the level was begun";
  saver.SaveLevel();
  board.game.Advance(.1);
  EXPECT_EQ(saves, 2);
}

TEST(DrawingImage, FeaturesRememberTheirPartOfALevel) {
  struct Feature : IGameFeatureSaver {
    std::string name, data, restored = "nothing yet";
    int saves = 0;
    explicit Feature(std::string name) : name(std::move(name)) {}
    std::string FeatureName() const override { return name; }
    // The number in the text tells which of the saves a later Restore gets back.
    std::string Save() override { return data + std::to_string(++saves); }
    void Restore(const std::optional<std::string>& text) override { restored = text.value_or("none"); }
  };
  Board board;
  Feature stats("Stats"), first("First");
  stats.data = first.data = "save ";
  LevelSaver saver({.Id = "Level"}, board.image);
  saver.RegisterFeatureSaver(stats);
  // With true, the feature keeps what its first save gave: below, the second SaveLevel changes
  // stats but not first.
  saver.RegisterFeatureSaver(first, true);
  saver.RestoreLevel();
  // Restore is called even when nothing was saved, with an empty optional.
  EXPECT_EQ(stats.restored, "none");
  board.image.Paint(*board.image.GetFragment(1), {});
  saver.SaveLevel();
  saver.SaveLevel();
  saver.RestoreLevel();
  EXPECT_EQ(stats.restored, "save 2");
  EXPECT_EQ(first.restored, "save 1");
}

TEST(DrawingImage, AStepOfTheReplayIsWhatWasPaintedInOneFrame) {
  Board board;
  ReplayRecorder recorder(board.image);
  // The group begins with the region asked for, so 3 comes before 2. Both are painted before time
  // advances and thus share a step.
  for (auto* segment : board.image.GroupOf(*board.image.GetFragment(3))) board.image.Paint(*segment, {});
  board.game.Advance(.1);
  board.image.Paint(*board.image.GetFragment(1), {});
  EXPECT_EQ(recorder.GetReplay(), (std::vector<std::vector<int>>{{3, 2}, {1}}));
}

TEST(DrawingImage, WhatIsUnpaintedComesBackToThePaletteAndGlitterIsKept) {
  Board board;
  auto& image = board.image;
  std::string heard;
  image.Palette().ItemReturned.Always([&](PaletteItem*, int place) { heard += "returned " + std::to_string(place); });
  for (auto* segment : image.Segments()) image.Paint(*segment, {});
  EXPECT_TRUE(image.Palette().Items().empty());
  image.GetFragment(1)->Sparkle({}, false);
  EXPECT_TRUE(image.Unpaint(*image.GetFragment(2), {}));
  // It is blank already, so this neither succeeds nor returns anything to the palette: heard must
  // hold a single entry.
  EXPECT_FALSE(image.Unpaint(*image.GetFragment(2), {}));
  EXPECT_EQ(heard, "returned 0");
  // Only region 2 is blank again; the one it is grouped with keeps its paint.
  EXPECT_EQ(image.Palette().Items()[0]->Amount, 1);
  EXPECT_FALSE(image.IsFinished());
  // Unpainting takes a quarter of the time that painting takes, so a second is enough for it to
  // end.
  board.game.Advance(1);
  EXPECT_EQ(image.GetFragment(2)->Segment->Shape->Value("_PaintProgress").x, 0);

  LevelSaver saver({.Id = "Topic/Picture"}, image);
  {
    // While this is held, neither the passing of time nor SaveLevel may write. The block ends the
    // hold, and the save that was due follows.
    auto lock = saver.Locks.Hold();
    image.Paint(*image.GetFragment(2), {});
    board.game.Advance(1.1);
    saver.SaveLevel();
    EXPECT_FALSE(LevelSaver::Read("Topic/Picture"));
  }
  board.game.Advance(1.1);
  EXPECT_TRUE(LevelSaver::Read("Topic/Picture")) << "what was held back is saved now";
  image.Unpaint(*image.GetFragment(2), {});
  saver.SaveLevel();
  auto& again = board.Make();
  LevelSaver({.Id = "Topic/Picture"}, again).RestoreLevel();
  // Glitter comes back for the region that had it and for no other.
  EXPECT_TRUE(again.GetFragment(1)->IsSparkled);
  EXPECT_FALSE(again.GetFragment(3)->IsSparkled);
}
