/*
 * Checks the rules of the wardrobe against a few definitions made by hand. TestWardrobe fills in
 * two wardrobes, a hero's and the pets', and has the controller update its items; the tests then
 * hand out rewards, equip, save and restart, and ask the controller what it makes of it. The test
 * of the mirror stands apart: it loads the room itself and looks at its camera.
 */
#include <gtest/gtest.h>

#include "engine/assets/template.h"
#include "engine/core/json.h"
#include "engine/render/camera.h"
#include "game/model/testing.h"
#include "game/state/testing.h"
#include "game/testing.h"
#include "game/world/wardrobe/wardrobe_controller.h"

namespace world {
namespace {

using enum WardrobeType;
using enum WardrobeItemState;

struct TestWardrobe : state::TestState {
  TestWardrobe() { Define(); }
  void Define() {
    Fill(Get<MinionsDef>(), ParseJson(R"({"Minions": [{"Id": "Cat"}]})"));
    Fill(Get<WardrobesDef>(), ParseJson(R"({"Wardrobes": [
      {"Type": "Painter", "Items": [
        {"Id": "Default", "Content": {"$Type": "WardrobeSkinDef", "Hero": "Painter", "Id": "Default"}},
        {"Id": "Coat", "Content": {"$Type": "WardrobeSkinDef", "Hero": "Painter", "Id": "Coat"},
         "Restriction": [{"$Type": "HeroSkinPurchasedRestrictionDef", "Hero": "Painter", "SkinId": "Coat"}]},
        {"Id": "Sold", "Content": {"$Type": "WardrobeSkinDef", "Hero": "Painter", "Id": "Sold"},
         "Acquire": {"$Type": "SkinPurchaseDef", "ProductId": "sold"}}]},
      {"Type": "Minion", "Items": [
        {"Id": "Default", "Content": {"$Type": "WardrobeMinionDef"}},
        {"Id": "Cat", "Content": {"$Type": "WardrobeMinionDef", "Id": "Cat"},
         "Restriction": [{"$Type": "IsMinionAcquiredRestrictionDef", "MinionId": "Cat"}]}]}]})"));
    Wardrobes().UpdateItems();
  }
  WardrobeController& Wardrobes() { return Get<WardrobeController>(); }
  // Both lookups are dereferenced unchecked, so the type and the id must be among those in Define.
  const WardrobeItemDef& Item(WardrobeType type, const char* id) { return *Wardrobes().GetWardrobe(type)->GetItem(id); }
  // Puts a space after each id, the last one too, which is why the expected strings end with one.
  std::string Shown(WardrobeType type) {
    std::string ids;
    for (auto* item : Wardrobes().GetDisplayableItems(*Wardrobes().GetWardrobe(type))) ids += item->Id + " ";
    return ids;
  }
  void Give(std::string_view reward) {
    Get<model::RewardsController>().Apply(*model::Read<model::RewardDef>(reward), analytics::ResourceChangedReason{});
  }
};

TEST(Wardrobe, NeverGivesAwayWhatIsLocked) {
  TestWardrobe game;
  auto& wardrobes = game.Wardrobes();
  EXPECT_EQ(wardrobes.GetItemState(game.Item(Painter, "Default")), Equipped);
  EXPECT_EQ(wardrobes.GetItemState(game.Item(Painter, "Coat")), Locked);
  EXPECT_EQ(wardrobes.GetItemState(game.Item(Painter, "Sold")), Acquirable);
  // Coat is locked and Sold is still to be acquired. Equipping either must change nothing, so the
  // skin below is still Default.
  for (auto* id : {"Coat", "Sold"}) wardrobes.EquipItem(game.Item(Painter, id));
  wardrobes.EquipItem(game.Item(Minion, "Cat"));
  EXPECT_EQ(Get<HeroSkinsController>().CurrentSkin(HeroType::Painter), "Default");
  EXPECT_EQ(wardrobes.GetItemState(game.Item(Minion, "Default")), Equipped);
  // An unknown id and a type without a wardrobe both have to answer false instead of failing.
  EXPECT_FALSE(wardrobes.IsItemUnlocked(Painter, "Nothing"));
  EXPECT_FALSE(wardrobes.IsItemUnlocked(Builder, "Default"));
}

TEST(Wardrobe, TellsOfWhatIsNewUntilItWasSeen) {
  TestWardrobe game;
  auto& wardrobes = game.Wardrobes();
  EXPECT_TRUE(wardrobes.IsItemNew(Painter, "Sold"));     // it can be had
  EXPECT_FALSE(wardrobes.IsItemDirty(Painter, "Sold"));  // but nothing has opened it
  EXPECT_EQ(wardrobes.FindEquippableItem(Painter), -1);
  game.Give(R"({"$Type": "HeroSkinRewardDef", "Hero": "Painter", "SkinId": "Coat"})");
  game.Give(R"({"$Type": "MinionRewardDef", "MinionId": "Cat"})");
  EXPECT_EQ(wardrobes.GetDirtyItems(Painter), std::vector<std::string>{"Coat"});
  // Counted as the things are displayed: Sold is 0, Coat 1, Default 2.
  EXPECT_EQ(wardrobes.FindEquippableItem(Painter), 1);
  // Both wardrobes have something dirty by now. The pets' is the answer although it comes second
  // in the definitions.
  EXPECT_EQ(wardrobes.GetDirtyWardrobe()->Type, Minion);
  wardrobes.ClearNewItem(Painter, "Coat");

  game.Controller().Save("Test");
  game.Advance(.1);
  game.Restart();
  // The definitions were filled in by hand, so they are filled in again after the restart. What
  // was seen or not must come from the save.
  game.Define();
  EXPECT_FALSE(game.Wardrobes().IsItemNew(Painter, "Coat"));
  EXPECT_TRUE(game.Wardrobes().IsItemNew(Minion, "Cat"));
  EXPECT_EQ(game.Wardrobes().GetDirtyWardrobe()->Type, Minion);
  game.Wardrobes().ClearAllDirtyItems();
  // A wardrobe is returned even when no item is dirty any more, so whoever asks has to look at the
  // items as well.
  EXPECT_EQ(game.Wardrobes().GetDirtyWardrobe()->Type, Painter);
}

TEST(Wardrobe, DoesNotAnnounceWhatIsPutOnAtOnce) {
  TestWardrobe game;
  game.Give(R"({"$Type": "HeroSkinRewardDef", "Hero": "Painter", "SkinId": "Coat", "EquipImmediately": true})");
  game.Give(R"({"$Type": "MinionRewardDef", "MinionId": "Cat", "SelectImmediately": true})");
  EXPECT_EQ(game.Wardrobes().GetItemState(game.Item(Painter, "Coat")), Equipped);
  EXPECT_EQ(game.Wardrobes().GetItemState(game.Item(Minion, "Cat")), Equipped);
  // A second update must not mark as new what was put on with the reward.
  game.Wardrobes().UpdateItems();
  EXPECT_FALSE(game.Wardrobes().IsItemNew(Painter, "Coat"));
  EXPECT_FALSE(game.Wardrobes().HasAnyNewItems(Minion));
}

// A camera that has lost its image would draw over the window.
TEST(Wardrobe, ItsMirrorSeesOnlyWhileItIsThere) {
  TestGame game;
  Node& room = Instantiate(*LoadNow<Template>("Rooms/Wardrobe")->Root);
  auto& eye = *room.Find("MirrorEye")->Get<Camera>();
  EXPECT_TRUE(eye.Target && eye.IsEnabled());
  room.SetActive(false);
  // Holds only if both are gone, the image and the drawing.
  EXPECT_FALSE(eye.Target || eye.IsEnabled());
  room.SetActive(true);
  EXPECT_TRUE(eye.Target && eye.IsEnabled());
}

TEST(Wardrobe, ShowsTheNewestFirst) {
  TestWardrobe game;
  EXPECT_EQ(game.Shown(Painter), "Sold Coat Default ");
  auto& items = Get<WardrobesDef>().Wardrobes.front().Items;
  // The list becomes Late, Default, Coat, Sold. Late is a copy of Sold under another id, and the
  // controller isn't told: it must read the definitions anew.
  items.insert(items.begin(), items.back());
  items.front().Id = "Late";
  EXPECT_EQ(game.Shown(Painter), "Late Sold Coat Default ");
  items.back().IsHidden = true;
  items[1].IsDisplayedFirst = true;
  // Sold, the last, is hidden and drops out; Default, at 1, moves to the front.
  EXPECT_EQ(game.Shown(Painter), "Default Late Coat ");
}

}  // namespace
}  // namespace world
