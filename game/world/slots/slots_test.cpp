/*
 * Plays slots, the energy tree and the magic box through a small game made in memory, and then
 * checks the built content. The game tests start from a TestSlots, whose prices and periods are
 * the numbers that the expectations count with. They act through the controllers, read the data
 * back, move time on with Advance and SyncTime, and use Save followed by Restart to see what is
 * kept. The last test takes no such game: it reads the definitions and room templates from disk
 * and compares the two.
 */
#include <gtest/gtest.h>

#include <set>

#include "engine/assets/asset.h"
#include "engine/assets/template.h"
#include "engine/space/camera_rig.h"
#include "game/analytics/resources.h"
#include "game/model/testing.h"
#include "game/state/testing.h"
#include "game/world/rooms/locations.h"
#include "game/world/slots/energy_tree.h"
#include "game/world/slots/hero_uses.h"
#include "game/world/slots/magic_box.h"
#include "game/world/slots/slot_selector_window.h"
#include "game/world/slots/slots_controller.h"

namespace world {
namespace {

using enum model::ResourceType;

// Sofa is open from the start and Tree is not. The things of Sofa differ in one respect each:
// SofaRed is free during a quest, SofaBlue costs gold and nothing else is special, SofaSecret is
// hidden and SofaNever has a condition that can't be met.
struct TestSlots : state::TestState {
  TestSlots() { Define(); }
  void Define() {
    Fill(Get<SlotsDef>(), ParseJson(R"({"Slots": [
      {"Id": "Sofa", "DefaultItemId": "SofaWhite", "IsUnlocked": true, "Items": [
        {"Id": "SofaRed", "Cost": {"Type": "Gold", "Amount": 50}, "IsFreeForQuest": true},
        {"Id": "SofaBlue", "Cost": {"Type": "Gold", "Amount": 70}},
        {"Id": "SofaSecret", "IsHidden": true},
        {"Id": "SofaNever", "Restriction": [{"$Type": "NeverRestrictionDef"}]}]},
      {"Id": "Tree", "Items": [
        {"Id": "TreeLemon", "Components": [{"$Type": "EnergyGeneratorComponentDef"}]},
        {"Id": "TreeCherry", "Components": [{"$Type": "EnergyGeneratorComponentDef"}]}]}]})"));
    Fill(Get<EnergyTreeDef>(), ParseJson(R"({"Amount": 5, "Period": 7200})"));
    Fill(Get<MagicBoxDef>(), ParseJson(R"({"Period": 3600, "Variants": [
      {"$Type": "ResourceRewardDef", "ResourceType": "Star", "Amount": 2}]})"));
  }
  // The definitions are filled again after the restart, so a test that emptied them meanwhile
  // finds its slots again.
  void Restart() {
    TestState::Restart();
    Define();
  }
  void SetGold(int amount) { Get<model::ResourcesData>().Gold->SetAmount(amount); }
  int Has(model::ResourceType type) { return Get<model::ResourcesController>().Get(type); }
  SlotsController& Slots() { return Get<SlotsController>(); }
  // The id must be one that Define names: GetSlot gives null for a slot without a definition, and
  // this goes straight through the pointer.
  SlotData& Slot(const std::string& id) { return *Get<SlotsData>().GetSlot(id); }
};

TEST(Slots, TakeWhatIsPaidAndKeepIt) {
  TestSlots game;
  game.SetGold(100);
  EXPECT_EQ(game.Slot("Sofa").GetAvailableItems().size(), 2u);  // neither the hidden nor the closed one
  EXPECT_TRUE(game.Slots().CanBePurchased({"SofaRed"}));
  EXPECT_FALSE(game.Slots().CanBePurchased({"SofaRed", "SofaBlue"}));  // 120 together

  // Of 100 gold 50 remain, which is too little for SofaBlue at 70. The three attempts below fail
  // for different reasons (price, condition, unknown id), and the gold afterwards shows that a
  // failed one takes nothing.
  game.Slots().IntallSlotItem("SofaRed");
  EXPECT_EQ(game.Has(Gold), 50);
  EXPECT_THROW(game.Slots().IntallSlotItem("SofaBlue"), std::runtime_error);
  EXPECT_THROW(game.Slots().IntallSlotItem("SofaNever"), std::runtime_error);
  EXPECT_THROW(game.Slots().IntallSlotItem("SofaGreen"), std::out_of_range);
  EXPECT_TRUE(game.Slots().IsInstalled("SofaRed"));
  EXPECT_EQ(game.Has(Gold), 50);
  // Nothing is left to pay for what one has, so there is no cost at all rather than a cost of 0.
  EXPECT_FALSE(game.Slots().CalculateCost("SofaRed"));

  // Unlocking doesn't save by itself, so the Save below is what carries Tree over the restart.
  game.Slots().UnlockSlot("Tree");  // nothing is bought there
  game.Controller().Save("Test");
  game.Advance(.1);
  game.Restart();
  EXPECT_TRUE(game.Slots().IsInstalled("SofaRed"));
  EXPECT_TRUE(game.Slots().IsAcquired("SofaRed"));
  EXPECT_TRUE(game.Slots().IsUnlocked("Tree"));
}

TEST(Slots, AreAskedForByContentAndFilledByRewards) {
  TestSlots game;
  // Conditions are read from JSON as content has them, so this also checks that the type names are
  // registered.
  auto passes = [](const char* condition) { return model::Read<model::RestrictionDef>(condition)->IsPasses(); };
  // The fields are put into the JSON object after its type, so they come as a bare list without
  // braces.
  auto give = [](const std::string& fields) {
    auto reward = model::Read<model::RewardDef>(R"({"$Type": "SlotItemRewardDef", )" + fields + "}");
    Get<model::RewardsController>().Apply(*reward, model::ResourceChangedReason::InApp);
  };
  EXPECT_TRUE(passes(R"({"$Type": "SlotUnlockedRestrictionDef", "SlotId": "Sofa"})"));
  EXPECT_FALSE(passes(R"({"$Type": "AllSlotsUnlockedRestrictionDef", "SlotIds": ["Sofa", "Tree"]})"));
  // Without a list of slots the condition passes, although Tree is still locked.
  EXPECT_TRUE(passes(R"({"$Type": "AllSlotsUnlockedRestrictionDef"})"));
  EXPECT_FALSE(passes(R"({"$Type": "AnyItemAcquiredRestrictionDef"})"));

  game.SetGold(10);
  // JustAcquire gives the thing without putting it into its slot: it counts as acquired below but
  // not as installed. SofaBlue, given without that field, is installed at once.
  give(R"("ItemId": "SofaRed", "JustAcquire": true)");
  EXPECT_EQ(game.Has(Gold), 10);  // it has a price of 50
  EXPECT_TRUE(passes(R"({"$Type": "ItemAcquiredRestrictionDef", "ItemId": "SofaRed"})"));
  EXPECT_TRUE(passes(R"({"$Type": "AnyItemAcquiredRestrictionDef", "ItemIds": ["SofaBlue", "SofaRed"]})"));
  EXPECT_FALSE(passes(R"({"$Type": "SlotInstalledRestrictionDef", "ItemId": "SofaRed"})"));
  give(R"("ItemId": "SofaBlue")");
  EXPECT_TRUE(passes(R"({"$Type": "SlotInstalledRestrictionDef", "ItemId": "SofaBlue"})"));
  // Tree is locked and the reward may not open it, so TreeLemon is kept as acquired and waits
  // outside the slot.
  give(R"("ItemId": "TreeLemon", "DontForceUnlockSlot": true)");
  EXPECT_FALSE(game.Slots().IsInstalled("TreeLemon"));
  EXPECT_TRUE(game.Slots().IsAcquired("TreeLemon"));
}

TEST(Slots, KeepWhatDefinitionsLackForAWhile) {
  TestSlots game;
  game.SetGold(100);
  game.Slots().IntallSlotItem("SofaRed");
  // The definitions go while the data stays. The save is then made with no definition for Sofa,
  // and what was installed there has to come through it all the same.
  auto all = std::exchange(Get<SlotsDef>().Slots, {});
  EXPECT_EQ(Get<SlotsData>().GetSlot("Sofa"), nullptr);
  game.Controller().Save("Test");
  game.Advance(.1);
  game.Restart();
  EXPECT_TRUE(game.Slots().IsInstalled("SofaRed"));
}

TEST(Slots, OfferAChoiceOrNothing) {
  TestSlots game;
  auto& tree = game.Slot("Tree");
  EXPECT_FALSE(tree.CanBeOpened());
  // The list is set directly, and Tree is never unlocked here: with no item or one there is
  // nothing to choose, with two there is.
  tree.AcquiredItems = {"TreeLemon"};
  EXPECT_FALSE(tree.CanBeOpened());  // its own one only
  tree.AcquiredItems = {"TreeLemon", "TreeCherry"};
  EXPECT_TRUE(tree.CanBeOpened());
}

// Gold is bought for it in the shop, which covers the choice.
TEST(Slots, KeepTheChoiceWhileTheShopIsOpen) {
  // Makes the protected OnActivated callable, so the test can activate the window again as happens
  // when it comes back to the front.
  struct Choice : SlotSelectorWindow {
    using SlotSelectorWindow::OnActivated, SlotSelectorWindow::SlotSelectorWindow;
  };
  TestSlots game;
  auto choice = std::make_shared<Choice>(std::vector{&game.Slot("Sofa")});
  choice->OnActivated();
  ASSERT_GT(choice->Items.Count(), 1);
  // Two different items are tried, so a window that fell back to one fixed item on activation
  // would fail. Ids are compared instead of pointers, which leaves the window free to build its
  // items anew.
  for (auto item : {choice->Items[0], choice->Items[1]}) {
    item->OnClick();
    choice->OnActivated();
    ASSERT_TRUE(choice->SelectedItem);
    EXPECT_EQ(choice->SelectedItem->Ids, item->Ids);
  }
}

TEST(Slots, CostNothingWhileAQuestIsPlayed) {
  struct Story : ISlotsStory {
    bool isPlaying = true;
    bool IsPlaying() const override { return isPlaying; }
    std::optional<int> GetDayOfSlot(const std::string&) const override { return 3; }
    std::optional<int> GetDayOf(const model::RestrictionDef&) const override { return {}; }
  };
  TestSlots game;
  // Register returns the interface, and the cast gets back to the flag that the test switches
  // later.
  auto& story = static_cast<Story&>(Container::Register<ISlotsStory>(std::make_shared<Story>()));
  // SofaRed is marked IsFreeForQuest and SofaBlue isn't, so only the first loses its price, and
  // only for as long as the story says that a quest is playing.
  EXPECT_FALSE(game.Slots().CalculateCost("SofaRed"));
  EXPECT_TRUE(game.Slots().CalculateCost("SofaBlue"));
  story.isPlaying = false;
  EXPECT_TRUE(game.Slots().CalculateCost("SofaRed"));

  // SofaRed can be had now, hence -1. TreeLemon waits for its locked slot, whose day the story
  // gives as 3. For the condition of SofaNever the story knows no day, which gives the largest
  // int.
  EXPECT_EQ(game.Slots().GetUnlockDayIndex("SofaRed"), -1);
  EXPECT_EQ(game.Slots().GetUnlockDayIndex("TreeLemon"), 3);
  EXPECT_EQ(game.Slots().GetUnlockDayIndex("SofaNever"), std::numeric_limits<int>::max());
}

TEST(EnergyTree, GrowsOnWhenAnotherOneTakesItsPlace) {
  TestSlots game;
  auto& tree = Get<EnergyTreeData>();
  game.Slots().IntallSlotItem("TreeLemon");
  game.Advance(.1);
  EXPECT_TRUE(tree.HasGeneratedEnergy);  // a new one is ripe

  auto& energy = Get<model::ResourcesData>().Get(Energy);
  energy.SetAmount(98);
  // The whole Amount of 5 is added: 98 + 5 = 103.
  Get<EnergyTreeController>().TakeEnergy();
  EXPECT_EQ(game.Has(Energy), 103);
  // Unlike the first tree, the one that replaces it isn't ripe at once. Its period of 7200 runs on
  // from the last taking, so a change of trees yields no extra energy.
  game.Slots().IntallSlotItem("TreeCherry");
  game.Advance(.1);
  EXPECT_FALSE(tree.HasGeneratedEnergy);
  Get<TimeProvider>().SyncTime(tree.LastTakeTime + 7200);
  game.Advance(.1);
  EXPECT_TRUE(tree.HasGeneratedEnergy);
}

TEST(MagicBox, GivesOneParcelAtATime) {
  TestSlots game;
  auto& box = Get<MagicBoxController>();
  // A box that isn't enabled has no parcel to take.
  EXPECT_THROW(box.TakeReward(), std::logic_error);
  box.SetEnabled(true);
  game.Advance(.1);
  EXPECT_EQ(Get<MagicBoxData>().RewardIdx, 0);
  // There is one variant, so 5 points past the end of the list. Taking must still give a reward
  // that exists, the 2 stars.
  Get<MagicBoxData>().RewardIdx = 5;  // of an older configuration
  box.TakeReward();
  EXPECT_EQ(game.Has(Star), 2);
  game.Advance(.1);
  EXPECT_EQ(Get<MagicBoxData>().RewardIdx, -1);
  // The period of 3600 passes in full, but with no variants to pick from the index stays at -1,
  // which stands for no parcel.
  Get<MagicBoxDef>().Variants.clear();
  Get<TimeProvider>().SyncTime(Get<TimeProvider>().GetUtcTime() + 3600);
  game.Advance(.1);
  EXPECT_EQ(Get<MagicBoxData>().RewardIdx, -1);
}

// Objects in rooms are named after slots, and what is in them after items.
TEST(Content, HasTheSlotsThatItsRoomsHave) {
  // The path is relative, so the test has to run from the directory that holds the built content.
  Catalogue::Open("build/content");
  // The definition passed in is filled and returned, so the type of the argument decides what is
  // read.
  auto read = [](auto def, const char* section) {
    Fill(def,
         ParseJson(
             Catalogue::Find(std::vector<std::string_view>{"definition"}, std::string("Defs/") + section)->Read()));
    return def;
  };
  auto slots = read(SlotsDef(), "Slots");
  // Further items lie in files of their own and are added to the slot with the same Id. A file
  // that names an unknown slot ends the test.
  for (auto& file : Catalogue::Files("defs/slotitemdefs")) {
    SlotsDef more;
    Fill(more, ParseJson(file.Read()));
    for (auto& slot : more.Slots) {
      auto found = std::ranges::find(slots.Slots, slot.Id, &SlotDef::Id);
      ASSERT_NE(found, slots.Slots.end()) << slot.Id;
      found->Items.insert(found->Items.end(), slot.Items.begin(), slot.Items.end());
    }
  }
  // Controllers look things up by item id alone, so an id may occur once in all slots together.
  std::set<std::string> items;
  for (auto& slot : slots.Slots)
    for (auto& item : slot.Items) EXPECT_TRUE(items.insert(item.Id).second) << item.Id << " is in two slots";

  for (auto& location : read(LocationsDef(), "Locations").Locations) {
    auto room = LoadNow<Template>(location.Template);
    ASSERT_TRUE(room) << location.Template;
    std::map<std::string, std::set<std::string>> there, wanted;
    room->Root->EachBelow(
        [&](Node& node) {
          // A node counts as a place when it holds a thing called after it with White at the end,
          // as Sofa would hold SofaWhite. Its children are the things, apart from those that carry
          // a virtual camera.
          if (!node.Find(node.Name + "White")) return;
          for (auto& child : node.Children())
            if (!child->Get<VirtualCamera>()) there[node.Name].insert(child->Name);
        },
        true);
    // Both maps must be equal, so a thing missing from the room fails as well as one in the room
    // that no definition names.
    for (auto& slot : slots.Slots) {
      if (slot.Location != location.Id) continue;
      wanted[slot.Id].insert(slot.DefaultItemId);
      for (auto& item : slot.Items) wanted[slot.Id].insert(item.Id);
    }
    EXPECT_EQ(there, wanted) << location.Template;

    // Whatever is tapped, somebody comes and finds a seat or something else to do.
    auto uses = room->Root->AllBelow<SlotHeroInteraction>(true);
    room->Root->EachBelow(
        [&](Node& node) {
          auto* place = node.Parent();
          // contains is asked first, since operator[] on the map would add an empty place.
          if (!place || !there.contains(place->Name) || !there[place->Name].contains(node.Name)) return;
          // Either an interaction made for the whole place will do, or a part of this very thing
          // whose name begins with Seat.
          bool canBeUsed = std::ranges::any_of(uses, [&](auto* use) { return use->IsOf(place->Name); });
          node.EachBelow([&](Node& part) { canBeUsed |= part.Name.starts_with("Seat"); }, true);
          EXPECT_TRUE(canBeUsed) << node.Name;
        },
        true);
  }
}

}  // namespace
}  // namespace world
