/*
 * Checks the list of begun pictures: how a share is worded, what removing and switching off do,
 * and how a doubled entry is read back. The later tests put small picture files on disk and look
 * at what a refresh makes of them. One calls it itself, the other leaves it to the start of the
 * game with a damaged state.
 */
#include "game/painting/levels_progress.h"

#include <gtest/gtest.h>

#include "engine/core/testing.h"
#include "engine/device/files.h"
#include "engine/device/testing.h"
#include "game/foundation/container.h"
#include "game/foundation/key_value_storage.h"
#include "game/model/sections.h"
#include "game/painting/preview.h"
#include "game/painting/sprite_asset_provider.h"
#include "game/testing.h"

using namespace painting;

TEST(LevelsProgress, KnowsWhatWasBegunAndForgetsWhatIsFinished) {
  TestGame game;
  game.Advance(.1);
  auto& progress = Get<LevelsProgressController>();
  std::string removed;
  progress.LevelProgressRemoved.Always([&](const model::LevelDef& level) { removed += level.Id + " "; });
  model::LevelDef fox{.Id = "Fox"}, owl{.Id = "Owl"}, bear{.Id = "Bear"}, other{.Id = "Other"};
  // The map sorts by its keys, so the shares run from -1 up to 1.2, all into the same entry.
  for (auto& [part, text] : std::map<float, std::string>{
           {0.f, "0%"}, {.004f, "1%"}, {.5f, "50%"}, {.999f, "99%"}, {1.f, "100%"}, {1.2f, "100%"}, {-1.f, "0%"}}) {
    progress.UpdateLevelProgress(part, fox);
    EXPECT_EQ(progress.CompletionPercentText(fox), text);
  }
  progress.UpdateLevelProgress(1, owl);
  progress.UpdateLevelProgress(.2f, bear);
  // Changes the entry that is there, so Fox stays first in the list below.
  progress.UpdateLevelProgress(.3f, fox);
  EXPECT_EQ(progress.GetLevelIdsInProgress(), (std::vector<std::string>{"Fox", "Owl", "Bear"}));
  EXPECT_TRUE(progress.IsLevelInProgress(fox));
  EXPECT_TRUE(progress.IsLevelInProgress(owl)) << "it is full, but its end was not handled";
  progress.RemoveLevelProgress(owl);
  EXPECT_FALSE(progress.IsLevelInProgress(owl));
  EXPECT_FALSE(progress.IsLevelInProgress(bear, true)) << "each start costs energy";
  EXPECT_FALSE(progress.IsLevelInProgress(other));
  EXPECT_EQ(removed, "Owl ") << "a question removes nothing";
  EXPECT_EQ(progress.GetCompletionPercent(bear), .2f);

  auto& def = const_cast<model::LevelsProgressDef&>(Get<model::LevelsProgressDef>());
  // The controller asks the definition anew each time, so this counts at once. The list itself is
  // untouched, and .3 is there again afterwards.
  def.IsEnabled = false;
  EXPECT_FALSE(progress.IsLevelInProgress(fox));
  EXPECT_EQ(progress.CompletionPercentText(fox), "");
  def.IsEnabled = true;
  EXPECT_EQ(progress.GetCompletionPercent(fox), .3f);
}

TEST(LevelsProgress, IsReadBackAlsoWhenALevelStandsThereTwice) {
  LevelsProgressData data;
  // The second Fox has to land in the place of the first, with its own share.
  data.Restore({{{{"Fox", .1f}, {"Owl", .2f}, {"Fox", .3f}}}, "Restored", "Slot"});
  ExpectLog("The progress of Fox was saved twice");
  auto save = data.Save();
  ASSERT_EQ(save.LevelsProgress->size(), 2u);
  EXPECT_EQ(save.LevelsProgress->at(0).CompletionPercent, .3f);
  EXPECT_EQ(save.RestoreLevelId + save.SlotLevelId, "RestoredSlot");
  // Here there is no list at all, which is not the same as an empty one: the known levels stay.
  data.Restore({});
  EXPECT_EQ(data.LevelsProgress.size(), 2u) << "nothing was saved about them";
}

// The file counts four regions, so each one listed is worth a quarter.
static void Paint(const std::string& id, const std::string& segments) {
  Files::Write("LevelSaves/" + id + "/Image", R"({"SegmentsCount":4,"PaintedSegments":[)" + segments + "]}");
}

TEST(LevelsProgress, IsThatOfThePaintWhereTheStateCallsAPictureBegun) {
  TestGame game;
  game.Advance(.1);
  Paint("Animals/Fox", "1,2,3");
  Paint("Animals/Owl", "1");
  auto& progress = Get<LevelsProgressController>();
  // The state is behind the paint here: three of four regions have to turn .25 into .75.
  progress.UpdateLevelProgress(.25f, {.Id = "Animals/Fox"});
  progress.UpdateLevelProgress(.1f, {.Id = "PaintedElsewhere"});
  progress.Refresh();
  EXPECT_EQ(progress.GetCompletionPercent({.Id = "Animals/Fox"}), .75f);
  EXPECT_FALSE(progress.IsLevelInProgress({.Id = "Animals/Owl"})) << "it was finished on another device";
  EXPECT_EQ(progress.GetCompletionPercent({.Id = "PaintedElsewhere"}), 0) << "it is blank on this device";
  EXPECT_TRUE(progress.IsLevelInProgress({.Id = "PaintedElsewhere"})) << "and paid";
}

TEST(LevelsProgress, IsThatOfThePaintAlsoWhereADamagedStateHasForgottenIt) {
  TempFolder data;
  Settings::Open(data.path);
  // Must be stored before the game starts: only a state found damaged makes the refresh search the
  // folders for forgotten pictures.
  KeyValueStorage("stateSaver").SetString("localState", "rubbish");
  Settings::Close();
  Files::Open(data.path);
  Paint("Animals/Owl", "1");
  Paint("Bear", "1,2,3,4");
  ExpectLog("can't be read");
  TestGame game({.Data = data.path});
  game.Advance(1);
  auto& progress = Get<LevelsProgressController>();
  // One of four regions is painted, so Owl was added; Bear has four of four and was left out.
  EXPECT_EQ(progress.GetCompletionPercent({.Id = "Animals/Owl"}), .25f);
  EXPECT_FALSE(progress.IsLevelInProgress({.Id = "Bear"})) << "it was finished";
}
