/*
 * Plays subscriptions, the offer button, lent items and timed buffs through the real controllers,
 * with time moved by hand. Most tests build TestSubscription, which fills in small definitions and
 * empties the purse, then call ContinueSubscription as the store's report would and compare gold,
 * expiry and buff ends. Resume is called by hand where a test needs the flag to follow the clock.
 * Two tests use the plain TestGame instead.
 */
#include "game/offers/subscription/subscription.h"

#include <gtest/gtest.h>

#include "engine/core/testing.h"
#include "engine/loop.h"
#include "game/analytics/resources.h"
#include "game/model/economy/purchases.h"
#include "game/model/testing.h"
#include "game/offers/gifts/daily_rewards.h"
#include "game/state/testing.h"
#include "game/testing.h"
#include "game/world/slots/preview_items.h"
#include "game/world/slots/slots_controller.h"

namespace offers {
namespace {

using enum model::ResourceType;
// In seconds, like the times of the controllers: a month is 2,592,000.
constexpr int Day = 86400, Month = 30 * Day;

// The rewards differ, 500 for a period and 100 for a day, so the sum of gold tells which of them
// was given.
struct TestSubscription : state::TestState {
  TestSubscription() { Define(); }
  // Kept apart from the constructor so that a test can fill the definitions again after a restart.
  // It also sets gold back to zero.
  void Define() {
    Fill(Get<SubscriptionDef>(), ParseJson(R"({"DefaultVariant": "Guest", "Variants": [
      {"Id": "Guest", "Durations": [{"ProductId": "week"}, {"ProductId": "month", "IsPopular": true}],
       "DailyReward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 100},
       "PeriodicReward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 500}},
      {"Id": "NoAdsSubscription", "Durations": [{"ProductId": "quiet"}]}]})"));
    // Endless energy needs a definition of its own here, or there would be no buff to switch on.
    Fill(Get<model::BuffsDef>(), ParseJson(R"({"Buffs": {"InfiniteEnergy": {"$Type": "InfiniteEnergyBuffDef"}}})"));
    Get<model::ResourcesData>().Gold->SetAmount(0);
  }
  int Gold() { return Get<model::ResourcesController>().Get(model::ResourceType::Gold); }
  bool IsEndless() { return Get<model::ResourcesData>().Energy->IsInfinite; }
  std::int64_t Now() { return Get<TimeProvider>().GetUtcTime(); }
  void Pass(double seconds) { Loop::Step(static_cast<float>(seconds), false); }
  SubscriptionController& It() { return Get<SubscriptionController>(); }
};

TEST(Subscription, ReportedAgainItAddsNothing) {
  TestSubscription game;
  auto end = game.Now() + Month;
  EXPECT_TRUE(game.It().ContinueSubscription("month", end));
  EXPECT_EQ(game.Gold(), 500);
  // Each turn stands for a start of the game at which the store repeats itself.
  for (int start = 0; start < 20; ++start) EXPECT_FALSE(game.It().ContinueSubscription("month", end));
  EXPECT_EQ(game.Gold(), 500);
  EXPECT_EQ(Get<SubscriptionData>().SubscriptionNumber, 1);
  EXPECT_TRUE(game.IsEndless());
  // Resume isn't called here, so it is the timer of the buff that ends the energy, not the flag.
  game.Pass(Month + 1);
  game.Advance(.1);
  EXPECT_FALSE(game.IsEndless()) << "it lasts no longer than what is paid";

  // The old period is over by now, so the new one is reckoned from the present; a second 500 makes
  // 1000.
  EXPECT_TRUE(game.It().ContinueSubscription("month", end + Month));
  EXPECT_EQ(game.Gold(), 1000);
  ExpectLog("No variant is sold as cheese");
  EXPECT_FALSE(game.It().ContinueSubscription("cheese", end + 9 * Month));
  // The unknown product came with a later expiry, which must not have been taken over.
  EXPECT_EQ(Get<SubscriptionData>().ExpireTime, end + Month);
}

TEST(Subscription, WonHoursComeAfterEachPeriod) {
  TestSubscription game;
  // A reference to the live property, so each check below reads the present end.
  auto& end = Get<TimedBuffsController>().GetBuffEndTimeProperty("InfiniteEnergy");
  auto paid = game.Now() + Month;
  game.It().ContinueSubscription("month", paid);
  Get<TimedBuffsController>().ActivateBuff("InfiniteEnergy", 3600);
  // The repeat asks for an end at paid, which is earlier than paid + 3600, so nothing moves.
  game.It().ContinueSubscription("month", paid);
  EXPECT_EQ(end, paid + 3600);
  // A month is added to paid + 3600, which keeps the won hour behind the new period.
  game.It().ContinueSubscription("month", paid + Month);
  EXPECT_EQ(end, paid + Month + 3600);
}

TEST(Subscription, BringsItsRewardOnceInEachDayOfTheWallClock) {
  TestSubscription game;
  TestGame::SetZone("America/New_York");  // it is 5:00
  // The day turns at 4:00, not at midnight, so the start at 5:00 is already in the new one.
  Get<DailyRewardsDef>().ThresholdHour = 4;
  EXPECT_THROW(game.It().TryAccrueDailyReward(), std::logic_error);
  game.It().ContinueSubscription("month", game.Now() + Month);
  constexpr int Hour = 3600;
  // From 5:00 to 19:00, the first evening.
  game.Pass(14 * Hour);
  for (int evening = 1; evening <= 6; ++evening) {
    EXPECT_EQ(game.It().TryAccrueDailyReward().size(), 1u) << "each half an hour earlier: " << evening;
    // From 19:00 this leads to 3:00: a new date, but still before the threshold, so nothing is
    // given.
    game.Pass(8 * Hour);  // until after midnight
    EXPECT_TRUE(game.It().TryAccrueDailyReward().empty());
    // Together 23.5 hours a round, so the evenings fall at 19:00, 18:30 and so on to 16:30. A rule
    // of 24 hours since the last reward would fail here.
    game.Pass(15.5 * Hour);
  }
  // One period at 500 and six days at 100.
  EXPECT_EQ(game.Gold(), 500 + 600);
  // Set back so that later tests don't run in this zone.
  TestGame::SetZone("UTC");
}

// It can't be reached, or is that of another device.
TEST(Subscription, CountsWithoutTheStore) {
  TestSubscription game;
  game.It().ContinueSubscription("month", game.Now() + Month);
  game.Advance(.1);
  game.Restart();
  // The daily reward is looked up in the definitions, so they have to be there before it is asked
  // for.
  game.Define();
  game.It().Resume();
  EXPECT_TRUE(game.It().HasSubscription());
  EXPECT_EQ(game.It().TryAccrueDailyReward().size(), 1u);
  // With the moment before the restart this goes past the expiry, and the next Resume clears the
  // flag.
  game.Pass(Month);
  game.It().Resume();
  EXPECT_FALSE(game.It().HasSubscription());
}

TEST(Subscription, IsNoLongerOfferedOnceItIsBought) {
  TestSubscription game;
  // Made before the purchase, so the second check proves that it hears the change and not just its
  // first value.
  SubscriptionOffered button;
  EXPECT_TRUE(button.IsOffered);
  game.It().ContinueSubscription("month", game.Now() + Month);
  EXPECT_FALSE(button.IsOffered);
}

// Of four items only those that cost gold are lent: Red and Green, but not Pink, which costs
// stars, nor the hidden one.
TEST(Subscription, LendsWhatCostsGoldAndLeavesWhatWasPutUp) {
  TestSubscription game;
  Fill(Get<world::SlotsDef>(), ParseJson(R"({"Slots": [{"Id": "Sofa", "IsUnlocked": true, "Items": [
    {"Id": "Red", "Cost": {"Type": "Gold", "Amount": 50}}, {"Id": "Green", "Cost": {"Type": "Gold", "Amount": 50}},
    {"Id": "Pink", "Cost": {"Type": "Star", "Amount": 5}},
    {"Id": "Secret", "IsHidden": true}]}]})"));
  auto& slots = Get<world::SlotsController>();
  EXPECT_FALSE(slots.IsAcquired("Red"));
  game.It().ContinueSubscription("month", game.Now() + Month);
  EXPECT_TRUE(slots.IsAcquired("Red"));
  EXPECT_FALSE(slots.IsAcquired("Pink"));
  EXPECT_FALSE(slots.IsAcquired("Secret"));
  auto red = model::Read<model::RewardDef>(R"({"$Type": "SlotItemRewardDef", "ItemId": "Red"})");
  EXPECT_EQ(Get<model::RewardsController>().IsNeeded({red}), true) << "whoever is lent it can still win or buy it";
  // Only Red is put up, which is what sets it apart from Green once the month is over.
  slots.IntallSlotItem("Red");
  game.Pass(Month);
  game.It().Resume();
  EXPECT_TRUE(slots.IsAcquired("Red")) << "the windows that sell it say so";
  EXPECT_FALSE(slots.IsAcquired("Green"));
}

TEST(Subscription, MayEndWhileAThingIsTried) {
  TestGame game;
  game.Advance(.5);
  auto& has = Get<SubscriptionData>().HasSubscription;
  // Set directly, without a period or a report, since only the flag matters here.
  has = true;
  auto price = world::Price::Of({"HomeLampArc"});
  EXPECT_TRUE(price.Text.empty());
  // The price was made while the thing was free. Paying must look at the flag again, and with no
  // gold it has to fail and open the window.
  has = false;
  Get<model::ResourcesData>().Gold->SetAmount(0);
  EXPECT_FALSE(price.Pay().Take());
  game.WaitFor("NotEnoughWindow");
}

// The game was cut off at the till, and the store tells of it at the next start.
TEST(InAppAdBlock, SparesWhoeverHasPaidAlsoWhenItIsToldLate) {
  TestGame game;
  game.Advance(.5);
  auto sees = model::Read<model::RestrictionDef>(R"({"$Type": "IsAdNotBlockedByInAppRestrictionDef"})");
  EXPECT_TRUE(sees->IsPasses());
  model::ProductPurchasedArgs late;
  late.Product = {"tobis_toolbox", "1"};
  // Raised at the store itself, with no purchase under way, as happens when it tells of one late.
  Get<model::InAppService>().ProductPurchased(late);
  EXPECT_FALSE(sees->IsPasses());
}

TEST(TimedBuffs, AddUpAndEndByThemselves) {
  TestSubscription game;
  auto& buffs = Get<TimedBuffsController>();
  auto& end = buffs.GetBuffEndTimeProperty("InfiniteEnergy");
  auto now = game.Now();
  buffs.ActivateBuff("InfiniteEnergy", 600);
  buffs.ActivateBuff("InfiniteEnergy", 3600);
  // 600 and 3600 seconds add up, because the second begins where the first ends.
  EXPECT_EQ(end, now + 4200);
  buffs.ActivateUntil("InfiniteEnergy", now + 60);
  EXPECT_EQ(end, now + 4200) << "nobody loses an hour by a shorter one";
  auto& clock = Get<TimeProvider>();
  // 90 days ahead, the 4200 seconds are long over and the buff goes off; the second step brings
  // the clock back and the buff with it. The saved end must survive the wrong clock for that.
  for (int ahead : {90 * 86400, -90 * 86400}) {  // one start with a wrong clock
    clock.SyncTime(clock.GetUtcTime() + ahead);
    buffs.UpdateBuffs();
    EXPECT_EQ(game.IsEndless(), ahead < 0);
  }
  buffs.DeactivateBuff("InfiniteEnergy");
  EXPECT_FALSE(game.IsEndless());
  buffs.DeactivateBuff("InfiniteEnergy");
  // Ending it early puts the end one second into the past; the second call finds it inactive and
  // changes nothing.
  EXPECT_EQ(end, now - 1);
}

}  // namespace
}  // namespace offers
