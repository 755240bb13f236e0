/*
 * Plays the market through its controllers, and once through its windows, and checks what the
 * player is left with. The Market tests run on the small game that Content describes, where prices
 * and wheel amounts can be worked out by hand. Each first lets time pass, which starts the market
 * and brings its 150 likes, then buys or spins. Kill restarts the game in between, so that later
 * checks read what was stored and not what was in memory.
 */
#include <gtest/gtest.h>

#include "game/analytics/resources.h"
#include "game/events/fair/roulette.h"
#include "game/live_events/testing.h"
#include "game/model/testing.h"
#include "game/testing.h"
#include "game/world/slots/slots_controller.h"

namespace events {
namespace {

// The two like prices overlap from 5 to 9, so their order matters there. Decor has the amounts 2
// and 0, so it drops out after one win. SkinMinion has 9 but no sector on the Tape. The market can
// start only if it never has before.
std::string Content(const std::string& pictures = R"({"Id": "A"}, {"Id": "B"}, {"Id": "C"})") {
  return R"({
  "Resources": {"Resources": [{"Type": "Gold", "StartAmount": 100}, {"Type": "Likes"}]},
  "Slots": {"Slots": [
    {"Id": "Sofa", "DefaultItemId": "SofaWhite", "IsUnlocked": true, "Items": [{"Id": "SofaTram", "IsHidden": true}]},
    {"Id": "Shelf", "Items": [{"Id": "ShelfRack", "IsHidden": true}]}]},
  "RewardedLevels": {"Categories": [{"Id": "Market", "AcquirePolicy": {"$Type": "FairRewardedLevelAcquirePolicyDef"},
    "Levels": [)" +
         pictures + R"(]}, {"Id": "Other", "Levels": [{"Id": "O"}]}]},
  "Fair": {
    "Likes": {"Cost": [{"MinAmount": 1, "MaxAmount": 9, "Rate": 1.5}, {"MinAmount": 5, "MaxAmount": 100, "Rate": 0.9}]},
    "Levels": {"Cost": 90, "RewardedSets": [{"SetId": "Market"}, {"SetId": "Other"}]},
    "Slots": {"Categories": [{"Name": "tram", "Items": [{"ItemId": "SofaTram", "Cost": 520}, {"ItemId": "ShelfRack", "Cost": 80}]}]},
    "Roulette": {"IsEnabled": true, "Tape": ["Likes50", "Level", "Likes100", "Decor"], "Rewards": [
      {"Type": "Likes50", "Amount": [3]}, {"Type": "Likes100"}, {"Type": "Level", "Amount": [1]},
      {"Type": "Decor", "Amount": [2, 0]}, {"Type": "SkinMinion", "Amount": [9]}]}},
  "Events": {
    "Schema": {"$Type": "ParallelNodeDef", "Id": "Root", "Children": [{"$Type": "EventNodeDef", "EventId": "Market"}]},
    "Events": [{"Id": "Market", "Schedule": {"$Type": "FixedTimeScheduleDef", "Duration": 100},
      "LaunchRestriction": [{"$Type": "EventNeverStartedRestrictionDef", "EventId": "Market"}],
      "Event": {"$Type": "FairEventDef", "BonusLikesAmount": 150}}]}})";
}

struct Market : testing::Test {
  live_events::TestEvents game{Content()};
  static FairController& Fair() { return Get<FairController>(); }
  static FairRouletteController& Wheel() { return Get<FairRouletteController>(); }
  static int Gold() { return Get<model::ResourcesController>().Get(model::ResourceType::Gold); }
  static FairGood Good(FairCategory category, std::string_view id) { return Fair().FindGood(category, id).value(); }
  static void AddLikes(int amount) { Get<model::ResourcesController>().Add(model::ResourceType::Likes, amount, {}); }
  // Whatever is checked after this has survived a restart. Other content can be passed in, to see
  // how a save copes with changed definitions.
  void Kill(const std::string& content = {}) {
    game.Pass(.1);
    game.Restart(content);
  }
};

TEST_F(Market, BringsLikesOnceAndLeavesThem) {
  game.Pass(1);
  EXPECT_EQ(Fair().GetLikes(), 150);
  Kill();
  EXPECT_EQ(Fair().GetLikes(), 150);
  // 200 is past the Duration of 100, and the launch restriction keeps the market from starting
  // again. A second start would show as 300 likes.
  game.Pass(200);
  Kill();
  EXPECT_EQ(game.Running(), "");
  EXPECT_EQ(Fair().GetLikes(), 150);
}

TEST_F(Market, TakesLikesForWhatItGives) {
  using enum FairCategory;
  game.Pass(1);
  EXPECT_EQ(Fair().GetGoods(Levels).size(), 3u) << "only sets that are for sale here";
  // The sofa costs 520 and there are 150 likes. A purchase that fails must neither give the good
  // nor take likes, as the next two checks show.
  EXPECT_THROW(Fair().Purchase(Good(SlotItems, "SofaTram")), std::exception);
  EXPECT_FALSE(Fair().IsPurchased(Good(SlotItems, "SofaTram")));
  EXPECT_EQ(Fair().GetLikes(), 150);

  Fair().Purchase(Good(SlotItems, "ShelfRack"));  // there is no room for it yet
  // 150 - 80 leaves 70, and 450 more make exactly 520. The second try at the sofa then fails
  // because it is owned, which is a logic_error.
  AddLikes(450);
  Fair().Purchase(Good(SlotItems, "SofaTram"));
  EXPECT_THROW(Fair().Purchase(Good(SlotItems, "SofaTram")), std::logic_error);
  Kill();
  auto& slots = Get<world::SlotsController>();
  EXPECT_EQ(Fair().GetLikes(), 0);
  EXPECT_TRUE(slots.IsInstalled("SofaTram"));
  EXPECT_TRUE(slots.IsAcquired("ShelfRack") && !slots.IsInstalled("ShelfRack"));

  EXPECT_EQ(Fair().GetLikeCost(5), 7) << "the first price that fits, rounded down";
  // 7 * 1.5 would be 10 gold, but ten likes at 0.9 cost 9, so 9 is asked. Above 100 no price fits,
  // and the call throws.
  EXPECT_EQ(Fair().GetLikeCost(7), 9) << "as much as ten cost";
  EXPECT_THROW(Fair().GetLikeCost(101), std::out_of_range);
  // 90 * 0.9 = 81 of the 100 gold, which leaves 19, too little for a second time. The 90 likes are
  // just the price of one picture.
  Fair().PurchaseLikes(90);
  EXPECT_THROW(Fair().PurchaseLikes(90), std::exception);
  EXPECT_EQ(Gold(), 19);
  Fair().Purchase(Good(Levels, "B"));
  Kill();
  EXPECT_TRUE(Fair().IsPurchased(Good(Levels, "B")));
  EXPECT_EQ(Fair().GetLikes(), 0);
}

TEST_F(Market, WheelGivesWhatItShowsAlsoWhenTheGameIsKilled) {
  game.Pass(1);
  EXPECT_THROW(Wheel().Spin(), std::logic_error);
  Wheel().AddSpins(2, {});
  auto shown = Wheel().GetRewards();
  int place = Wheel().Spin();
  ASSERT_EQ(place, 1) << "the first luck of a new player";
  // One turn is left, yet the wheel refuses it until the prize has been marked as seen. That holds
  // after a restart, too.
  EXPECT_FALSE(Wheel().CanSpin());
  Kill();
  EXPECT_TRUE(Fair().IsPurchased(*Wheel().GoodOf(shown[place])));
  EXPECT_TRUE(Wheel().GetUnseenReward());
  EXPECT_FALSE(Wheel().CanSpin());
  Wheel().MarkAsSeen();
  Kill();
  EXPECT_FALSE(Wheel().GetUnseenReward());
  EXPECT_EQ(Wheel().NumSpins(), 1);
}

TEST_F(Market, WheelShowsOnlyWhatThePlayerLacks) {
  game.Pass(1);
  Wheel().AddSpins(40, {});
  int furniture = 0, pictures = 0;
  for (int i = 0; i < 40; ++i) {
    auto shown = Wheel().GetRewards();
    for (auto& reward : shown)
      if (auto good = Wheel().GoodOf(reward)) EXPECT_FALSE(Fair().IsPurchased(*good)) << good->Id;
    int likes = Fair().GetLikes();
    auto won = shown.at(Wheel().Spin());
    // A prize without an Id is likes, and its Amount must arrive in full at once. Anything else is
    // a good and is counted by kind.
    if (won.Id.empty()) EXPECT_EQ(Fair().GetLikes(), likes + won.Amount);
    else (won.Type == RouletteRewardType::Level ? pictures : furniture) += 1;
    // Without this CanSpin would be false in the next round.
    Wheel().MarkAsSeen();
  }
  // There are only three pictures, so once all are won the Level sector has to show something the
  // player can still get.
  EXPECT_EQ(pictures, 3);
  EXPECT_EQ(furniture, 1) << "a second one never comes up";
}

TEST_F(Market, WheelOutlivesItsPictures) {
  game.Pass(1);
  Wheel().AddSpins(1, {});
  EXPECT_NE(Wheel().GetRewards()[1].Id, "D");
  // D takes the place of A, B and C. The sector must show the new picture, and the turn that was
  // not used must still be there.
  Kill(Content(R"({"Id": "D"})"));
  EXPECT_EQ(Wheel().GetRewards()[1].Id, "D");
  EXPECT_EQ(Wheel().NumSpins(), 1);
}

// It ends behind the question whether likes may cost gold.
TEST(MarketPage, GivesWhatIsPaidAfterItsEnd) {
  TestGame game;
  game.Advance(.1);
  auto& events = Get<live_events::EventsController>();
  events.RunAnyway("StopMarket");
  auto& resources = Get<model::ResourcesController>();
  // With only 10 likes the Buy button leads to the question about gold, and 1000 gold is there to
  // answer it.
  resources.ResetResource(model::ResourceType::Likes, {});
  resources.Add(model::ResourceType::Likes, 10, {});
  resources.Add(model::ResourceType::Gold, 1000, {});
  auto run = events.GetEvent("StopMarket");
  auto& fair = Get<FairController>();
  auto pictures = fair.GetGoods(FairCategory::Levels);
  auto picture = std::ranges::find_if(pictures, [](auto& good) { return good.Id.ends_with("ClosingTime"); });
  run->RecordDef->Event->Open(run);
  game.Tap("FairEventWindow/Pictures");
  game.Tap("FairEventWindow/ClosingTime");
  game.Tap("FairPurchaseLevelWindow/Buy");
  game.WaitFor("LikePurchaseWindow/Price");
  // The end is moved into the past while the question is open, and UpdateExisting makes the event
  // notice it. The tap on the price comes after that and must still deliver.
  run->EndTime = Get<TimeProvider>().GetUtcTime() - 1;
  events.UpdateExisting();
  game.Advance(1);
  game.Tap("LikePurchaseWindow/Price");
  game.Advance(1);
  EXPECT_FALSE(game.Find("FairEventWindow"));
  EXPECT_TRUE(fair.IsPurchased(*picture));
}

}  // namespace
}  // namespace events
