/*
 * Checks how PictureList orders one won set under each sorting, and that a picture the player
 * lacks is marked as locked. The fixture fills the definitions from JSON, and Shown builds a fresh
 * list and flattens it to text, with "?" after a locked id.
 */
#include "game/library/older/pictures.h"

#include <gtest/gtest.h>

#include "game/state/testing.h"

namespace library {
namespace {

constexpr auto Sets = R"({"Categories": [{"Id": "Attic", "Levels": [
  {"Id": "Moth", "Size": "S"}, {"Id": "Lamp", "Size": "XL"}, {"Id": "Trunk", "Size": "L"}, {"Id": "Hat", "Size": "M"}]}]})";

struct OpenSet : testing::Test, state::TestState {
  OpenSet() { Fill(Get<RewardedLevelsDef>(), ParseJson(Sets)); }
  RewardedLevelsController& won() { return Get<RewardedLevelsController>(); }
  std::string Shown(LevelSorting sorting) {
    PictureList list;
    list.Show(MakeSet(*won().GetCategoryDef("Attic")), sorting, {});
    std::string ids;
    for (auto level : list.Levels) ids += level->Def.Id + (level->IsLocked ? "? " : " ");
    return ids;
  }
};

TEST_F(OpenSet, ShowsThePlayersOwnPicturesFirst) {
  for (auto* id : {"Moth", "Lamp", "Hat"}) won().AcquireLevel(id);
  won().CompleteLevel("Moth");
  won().MarkLevelAsSeen("Lamp");
  EXPECT_EQ(Shown(LevelSorting::None), "Moth Lamp Trunk? Hat ");
  // Trunk is L, yet stands behind Moth, which is S: any real sorting puts locked pictures last,
  // while None keeps the defined order.
  EXPECT_EQ(Shown(LevelSorting::BigFirst), "Lamp Hat Moth Trunk? ");
  EXPECT_EQ(Shown(LevelSorting::SmallFirst), "Moth Hat Lamp Trunk? ");
  EXPECT_EQ(Shown(LevelSorting::Incompleted), "Lamp Hat Moth Trunk? ");
  EXPECT_EQ(Shown(LevelSorting::Completed), "Moth Lamp Hat Trunk? ");
  EXPECT_EQ(Shown(LevelSorting::NewFirst), "Moth Hat Lamp Trunk? ");
}

}  // namespace
}  // namespace library
