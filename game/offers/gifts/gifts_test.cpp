/*
 * Tests the roulette, the daily and returning rewards and the text pools against small definitions
 * written out here, so that expected sums can be worked out by hand. TestGifts supplies those
 * definitions and an ad provider that answers at once; two of the calendar tests use TestGame
 * instead and tap through the real window. Most sums are differences from the amount at the start
 * and grow from line to line. Time moves by setting the clock, and Kill stands for the end of the
 * process and a new start.
 */
#include <gtest/gtest.h>

#include <set>

#include "engine/core/testing.h"
#include "engine/core/time.h"
#include "game/analytics/resources.h"
#include "game/model/text_pools.h"
#include "game/offers/gifts/daily_rewards.h"
#include "game/offers/gifts/returning_rewards.h"
#include "game/offers/gifts/roulette.h"
#include "game/state/testing.h"
#include "game/testing.h"
#include "game/ui/windows/window.h"

namespace offers {
namespace {

using enum model::ResourceType;

struct TestGifts : state::TestState {
  ads::AdStatus answer = ads::AdStatus::Viewed;

  TestGifts() { Define(); }
  void Define() {
    Fill(Get<ads::AdsDef>(), ParseJson(R"({"Placements": [{"Id": "Ad", "IsWorthTicket": true}]})"));
    Get<ads::AdTicketsDef>().IsAdTicketsEnabled = true;
    // Reads `answer` at each call, so a test can change how ads end halfway through.
    Get<ads::AdProvider>().Play = [this](ads::AdType, std::string) -> Task<ads::AdResult> {
      co_return ads::AdResult{answer};
    };
    // Weights and Amounts differ on purpose: the roulette test expects sectors to come up by
    // Amount. The last one has Amount 0 and is reached only as the first prize.
    Fill(Get<RouletteDef>(), ParseJson(R"({"AdPlacementId": "Ad", "FirstSectorIdx": 2, "DefaultButtonIcons": ["a", "b"],
      "Contexts": [{"Id": "Never", "Restriction": [{"$Type": "NeverRestrictionDef"}], "ButtonIcon": "n"},
                   {"Id": "Always", "ButtonIcon": "c"}],
      "Sectors": [
        {"Weight": 1, "Amount": 2, "DefaultReward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 1}},
        {"Weight": 5, "Amount": 1, "DefaultReward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 10},
         "SpecialRewards": {"Never": {"$Type": "StarRewardDef", "Amount": 1},
                            "Always": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 100}}},
        {"Weight": 1, "Amount": 0, "DefaultReward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 1000}}]})"));
    // The one-time set has two days, the second a collection with a tagged star; A and B have one
    // day each. The bar lists charge 3 before 2, so its length cannot be read off the last entry.
    Fill(Get<DailyRewardsDef>(), ParseJson(R"({"IsFeatureAvailable": true, "ThresholdHour": 4, "AdPlacementId": "Ad",
      "AdIncreaseFactor": 1.5,
      "OneTimeSets": [{"Id": "First", "Rewards": [{"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 5},
        {"$Type": "CollectionRewardDef", "Rewards": [{"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 7},
          {"$Type": "StarRewardDef", "Amount": 1, "Tags": ["SpecialReward"]}]}]}],
      "RepeatableSets": [{"Id": "A", "Rewards": [{"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 1}]},
                         {"Id": "B", "Rewards": [{"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 2}]}],
      "RepeatableProgressBars": [{"Id": "Bar", "Rewards": [
        {"RequiredCharge": 3, "Reward": {"$Type": "StarRewardDef", "Amount": 1}},
        {"RequiredCharge": 2, "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 3}}]}]})"));
    Fill(Get<ReturningRewardsDef>(), ParseJson(R"({"IsFeatureEnabled": true, "Rewards": [
      {"Id": "Day", "AbsenceTime": 86400, "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 1}},
      {"Id": "Days", "AbsenceTime": 259200, "IsOneTime": true,
       "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 100}}]})"));
  }
  void Kill() {
    Advance(.1);  // what was saved in the last frame is there
    Restart();
    // Needed again so that the restarted game has the test's definitions and its ad provider.
    Define();
  }
  int Has(model::ResourceType type) { return Get<model::ResourcesController>().Get(type); }
};

// Returns the index of the sector, or -1 when the ad was not watched. The prize stays pending
// until ApplyReward.
int Spin() {
  Get<RouletteController>().PrepareRewards();
  auto answer = Get<RouletteController>().GenerateReward();
  EXPECT_TRUE(answer.IsOver());
  return answer.Take();
}

TEST(Roulette, BringsEachSectorAsOftenAsItIsMeantTo) {
  TestGifts game;
  auto& wheel = Get<RouletteController>();
  // The context that passes replaces the first default icon; the second default remains.
  EXPECT_EQ(wheel.GetRouletteButtonIcons(), (std::vector<std::string>{"c", "b"}));
  auto before = game.Has(Gold);
  EXPECT_EQ(Spin(), 2);  // the first one ever
  wheel.ApplyReward();
  EXPECT_EQ(game.Has(Gold), before + 1000);
  for (int round = 0; round < 5; ++round) {
    std::multiset<int> drawn;
    for (int i = 0; i < 3; ++i) {
      drawn.insert(Spin());
      wheel.ApplyReward();
    }
    // Three spins use up the Amounts 2 and 1: sector 0 twice, sector 1 once. Five rounds show that
    // this holds each time and not just on average.
    EXPECT_EQ(drawn, (std::multiset<int>{0, 0, 1}));
  }
  // A round brings 1 + 1 + 100, because the special reward of the passing context takes the place
  // of the 10.
  EXPECT_EQ(game.Has(Gold), before + 1000 + 5 * 102);
  Get<RouletteDef>().Sectors.resize(1);  // another wheel came with an update
  EXPECT_EQ(Spin(), 0);
}

TEST(Roulette, KeepsAPrizeThroughAKillAndGivesItOnce) {
  TestGifts game;
  game.answer = ads::AdStatus::Aborted;
  EXPECT_EQ(Spin(), -1);
  EXPECT_FALSE(Get<RouletteController>().HasGeneratedReward());

  // The provider still answers Aborted, so from here on only a ticket can pay for a spin.
  Get<model::ResourcesController>().Add(AdTicket, 2, model::ResourceChangedReason::InApp);
  int gold = game.Has(Gold);
  // The aborted spin has not used up the fixed first prize.
  EXPECT_EQ(Spin(), 2);
  EXPECT_THROW(Get<RouletteController>().GenerateReward(), std::logic_error);
  game.Kill();  // while the wheel turns
  // One ticket is spent and no gold has come yet, but the prize is still pending after the
  // restart.
  EXPECT_EQ(game.Has(AdTicket), 1);
  EXPECT_EQ(game.Has(Gold), gold);
  ASSERT_TRUE(Get<RouletteController>().HasGeneratedReward());
  Get<RouletteController>().ApplyReward();
  game.Kill();
  // Applied and saved once: after the second restart another ApplyReward finds nothing, logs that
  // and returns null.
  EXPECT_EQ(game.Has(Gold), gold + 1000);
  ExpectLog("Награда еще не сгенерирована");
  EXPECT_EQ(Get<RouletteController>().ApplyReward(), nullptr);
}

TEST(DailyRewards, ComeOncePerDayOfTheWallClockAlsoWhenItChanges) {
  TestGifts game;
  TestGame::SetZone("Europe/Berlin");
  auto& calendar = Get<DailyRewardsController>();
  auto& clock = Get<TimeProvider>();
  for (std::int64_t start : {1773270000, 1791496800}) {  // 12 March and 9 October 2026: 30 days over each change
    // A last reward at 0 makes the first claim due at once, at local midnight.
    Get<DailyRewardsData>() = {};
    int claims = 0;
    // Steps of half an hour always land on 04:00 local time, so each claim after the first falls
    // right on the threshold.
    for (auto now = start; now < start + 30 * 86400; now += 1800) {
      clock.SyncTime(now);
      if (!calendar.CanClaimDailyRewards()) continue;
      calendar.ClaimDailyRewards();
      ++claims;
      int left = calendar.GetTimeToNextReward();
      // Checks both sides of the promised second. Only the clock moves for this, and the next step
      // of the loop sets it again.
      clock.SyncTime(now + left - 1);
      EXPECT_FALSE(calendar.CanClaimDailyRewards()) << now;
      clock.SyncTime(now + left);
      EXPECT_TRUE(calendar.CanClaimDailyRewards()) << now;
      EXPECT_EQ(Time::ToLocal(now + left) % 86400, 4 * 3600) << now;
    }
    EXPECT_EQ(claims, 31);  // the first one was before four in the morning
  }
  // The zone is not part of the fixture, so it is put back for the tests that follow.
  TestGame::SetZone("UTC");
}

TEST(DailyRewards, NobodyIsCaughtInTheCalendarWhenItsDayIsGone) {
  TestGame game;
  game.Advance(.5);
  Get<DailyRewardsDef>().Restriction.clear();
  int gold = Get<model::ResourcesController>().Get(Gold);
  for (auto button : {"DailyRewardsWindow/Take", "DailyRewardsWindow/Twice"}) {
    // Makes a reward due, so that the window can open; setting the time to now further down takes
    // it away again while the window is waiting.
    Get<DailyRewardsData>().LastRewardTime = 0;
    ui::Window::Open("DailyRewardsWindow");
    game.Tap("DailyRewardsWindow/Open");
    game.WaitFor(button);
    Get<DailyRewardsData>().LastRewardTime = Time::ToLocal(Get<TimeProvider>().GetUtcTime());  // the clock was set
    game.Tap(button);
    game.Advance(1);
    EXPECT_FALSE(game.Find("DailyRewardsWindow"));
  }
  EXPECT_EQ(Get<model::ResourcesController>().Get(Gold), gold);
}

TEST(DailyRewards, AreThereAsSoonAsTheTicketIsGone) {
  TestGame game;
  game.Advance(.5);
  Get<DailyRewardsDef>().Restriction.clear();
  for (auto& placement : Get<ads::AdsDef>().Placements) placement.IsWorthTicket = true;
  auto& resources = Get<model::ResourcesController>();
  resources.Add(AdTicket, 1, model::ResourceChangedReason::None);
  ui::Window::Open("DailyRewardsWindow");
  game.Tap("DailyRewardsWindow/Open");
  game.WaitFor("DailyRewardsWindow/Twice");
  // The ticket is part of the sum, so spending it lowers the total by one and the rewards have to
  // outweigh that.
  auto all = [&] { return resources.Get(Gold) + resources.Get(Energy) + resources.Get(AdTicket); };
  int before = all();
  game.Tap("DailyRewardsWindow/Twice");
  while (resources.Get(AdTicket) > 0) game.Advance(.01);
  EXPECT_GT(all(), before) << "a kill would take it";
}

TEST(DailyRewards, GoOnWhereTheyWereAndAddWhatTheBarBrings) {
  TestGifts game;
  auto& calendar = Get<DailyRewardsController>();
  int gold = game.Has(Gold), star = game.Has(Star);
  auto now = Get<TimeProvider>().GetUtcTime();
  // Moves the clock by whole days, claims, and returns all gold and stars gained since the start
  // of the test.
  auto claim = [&](int days) {
    Get<TimeProvider>().SyncTime(now += days * 86400);
    calendar.ClaimDailyRewards();
    EXPECT_THROW(calendar.ClaimDailyRewards(), std::logic_error);
    return std::pair(game.Has(Gold) - gold, game.Has(Star) - star);
  };
  EXPECT_EQ(claim(0), std::pair(5, 0));
  // Sets the clock without changing `now`, so claim(5) below arrives at this same time.
  Get<TimeProvider>().SyncTime(now + 5 * 86400);
  EXPECT_TRUE(calendar.ShowAd().Take());
  EXPECT_THROW(calendar.ShowAd(), std::logic_error);
  // Five days away cost nothing: the second day of the set follows. 7 * 1.5 is cut to 10 and 3 *
  // 1.5 to 4.
  EXPECT_EQ(claim(5), std::pair(5 + 10 + 4, 1));  // 7 and 3, by half more; not what is special
  // The one-time set is finished, so A gives 1 gold, and the third claim on the bar brings its
  // star.
  EXPECT_EQ(claim(1), std::pair(20, 2));
  EXPECT_EQ(Get<DailyRewardsData>().CurrentSet, "A");
  // B gives 2, and the full bar starts again from 0.
  EXPECT_EQ(claim(1).first, 22);
  // A comes round with 1 gold, and the second claim on the new bar adds 3.
  EXPECT_EQ(claim(1).first, 23 + 3);
  EXPECT_EQ(Get<DailyRewardsData>().CurrentSet, "A");

  Get<DailyRewardsData>().CurrentSet = "Gone";  // with an update
  // An unknown current set leads to the first repeatable one, A, with 1 gold.
  EXPECT_EQ(claim(1).first, 27);
  // Sets of a single day cannot fill a page of seven.
  EXPECT_THROW(calendar.GetDisplayableRewards(7), std::logic_error);
}

TEST(ReturningRewards, GiveTheLongestAbsenceThatIsDue) {
  TestGifts game;
  int gold = game.Has(Gold);
  auto now = Get<TimeProvider>().GetUtcTime();
  // Restarts, moves the clock and asks twice: the second call must give nothing. The save carries
  // the result into the next restart.
  auto comeBack = [&](int after) {
    game.Kill();
    Get<TimeProvider>().SyncTime(now += after);
    Get<ReturningRewardsController>().InitializeReturningRewards();
    EXPECT_TRUE(Get<ReturningRewardsController>().InitializeReturningRewards().empty());
    game.Controller().Save("Test");
    return game.Has(Gold) - gold;
  };
  EXPECT_EQ(comeBack(0), 0);
  // One second short of a day.
  EXPECT_EQ(comeBack(86399), 0);
  // Both absences are reached, but only the longer one pays: 100, not 101.
  EXPECT_EQ(comeBack(4 * 86400), 100);
  EXPECT_EQ(Get<ReturningRewardsController>().GetTimeToReward("Day"), 86400);
  EXPECT_EQ(Get<ReturningRewardsController>().GetTimeToReward("Days"), 0);
  EXPECT_EQ(comeBack(4 * 86400), 101);  // the long one comes once
  EXPECT_EQ(comeBack(7200), 101);
  constexpr int Years = 1000 * 86400;
  EXPECT_EQ(comeBack(-Years), 101);  // the clock was put back, and is right again
  EXPECT_EQ(comeBack(Years + 7200), 101);
  EXPECT_EQ(comeBack(Years), 102);  // it ran ahead, and is right again
  EXPECT_EQ(comeBack(-Years), 102);
  // An ordinary absence counts again, although the clock is now far behind the latest time it has
  // shown.
  EXPECT_EQ(comeBack(4 * 86400), 103);
}

TEST(TextPools, RepeatNothingBeforeAllWasSaid) {
  TestGifts game;
  Fill(Get<model::TextPoolsDef>(),
       ParseJson(R"({"Pools": {"P": [{"Texts": ["1"]}, {"Texts": ["2"]}, {"Texts": ["3"]}], "Empty": []}})"));
  auto& pools = Get<model::TextPoolsController>();
  for (int round = 0; round < 3; ++round) {
    std::set<std::string> said;
    for (int i = 0; i < 3; ++i) {
      said.insert(pools.GetNewText("P").Texts[0]);
      EXPECT_TRUE(said.contains(pools.GetLastText("P").Texts[0]));
    }
    // Three different texts in three calls, in every round: none is repeated within it.
    EXPECT_EQ(said.size(), 3u);
  }
  // The last text may have been one of those cut off; the pool must then still answer with one
  // that it has.
  Get<model::TextPoolsDef>().Pools.Find(std::string_view("P"))->resize(1);
  EXPECT_EQ(pools.GetLastText("P").Texts[0], "1");
  EXPECT_THROW(pools.GetNewText("Empty"), std::out_of_range);
  EXPECT_THROW(pools.GetLastText("None"), std::out_of_range);
}

}  // namespace
}  // namespace offers
