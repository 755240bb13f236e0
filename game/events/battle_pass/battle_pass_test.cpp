/*
 * Plays a small made-up season of the pass and checks what the player ends up with: levels, gold,
 * clues, offer and launch picture. The fixture loads Content, lets the clock run until the season
 * exists, starts it and remembers the gold, so tests compare with before and not with a fixed sum.
 * Score, payments and the end of the season are then brought about directly, through the
 * controller or the event data. Some tests save and restart midway, since a present must neither
 * vanish nor come twice.
 */
#include "game/events/battle_pass/battle_pass.h"

#include <gtest/gtest.h>

#include <fstream>
#include <sstream>

#include "engine/core/json.h"
#include "engine/core/testing.h"
#include "game/events/battle_pass/windows.h"
#include "game/live_events/settled_events.h"
#include "game/live_events/testing.h"
#include "game/meta/launch/launch_picture.h"
#include "game/model/economy/purchases.h"
#include "game/model/testing.h"
#include "game/painting/levels_progress.h"
#include "game/state/file_wish.h"
#include "game/state/game_state_controller.h"

namespace events {
namespace {

// Four levels for 100 each. At each one everybody gets 1, 10, 100 or 1,000 gold, and twice that who has paid.
const std::string Content = R"({
  "Resources": {"Resources": [{"Type": "Gold"}, {"Type": "Energy"}, {"Type": "Star"}]},
  "InApps": {"Products": [{"Id": "pass", "Cost": 499, "Sku": {"Android": ["pass"]}, "Rewards": [
    {"$Type": "ActivateBattlePassRewardDef", "Amount": 1, "OfferId": "Offer"}]},
    {"Id": "only_pass", "Rewards": [{"$Type": "ActivateBattlePassRewardDef", "Amount": 1}]}]},
  "BattlePass": {
    "LevelsSelling": {"LevelsAmount": 5, "Duration": 10, "Cooldown": 20},
    "BalanceConfigs": {"Season": {"LevelScore": [0, 100, 100, 100], "LevelPrice": [0, 1, 1, 1], "ShowLevelsSelling": true,
                                  "OfferScoreMultiplier": 2}},
    "RewardConfigs": {
      "First": {"Rewards": [
        {"Level": 0, "FreeReward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 1}, "PremiumReward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 2}},
        {"Level": 1, "FreeReward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 10}, "PremiumReward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 20}},
        {"Level": 2, "FreeReward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 100}, "PremiumReward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 200}},
        {"Level": 3, "FreeReward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 1000}, "PremiumReward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 2000}}]},
      "Second": {"ParentRewardsId": "First", "Rewards": [{"Level": 3, "PremiumReward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 5000}}]},
      "Third": {"ParentRewardsId": "Second", "Rewards": [{"Level": 0, "FreeReward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 7}}]}}},
  "Events": {
    "Schema": {"$Type": "ParallelNodeDef", "Id": "Root", "Children": [{"$Type": "EventNodeDef", "EventId": "BattlePass91Event"}]},
    "Events": [
      {"Id": "BattlePass91Event", "Schedule": {"$Type": "FixedTimeScheduleDef", "Duration": 100},
       "LaunchRestriction": [{"$Type": "EventNeverStartedRestrictionDef", "EventId": "BattlePass91Event"}],
       "Event": {"$Type": "BattlePassEventDef", "BalanceId": "Season", "RewardsId": "First", "ProductId": "pass"}},
      {"Id": "Offer", "Event": {"$Type": "BattlePassOfferDef", "ProductId": "pass", "ScoreAmount": 100, "HasScoreMultiplier": true}}]}})";

int Gold() { return Get<model::ResourcesController>().Get(model::ResourceType::Gold); }
// Looks the controller up at each call, so it also works after a restart. Not to be confused with
// game.Pass(seconds), which moves the clock.
BattlePassController& Pass() { return Get<BattlePassController>(); }

void Pay(const char* product = "pass") {
  // Applies the product's rewards directly, as if the store had already taken the money, so it can
  // also be called when no season runs.
  for (auto& reward : Get<model::InAppsController>().FindProductById(product)->Rewards)
    Get<model::RewardsController>().Apply(*reward, {});
}

struct BattlePass : testing::Test {
  live_events::TestEvents game{Content};
  int before = 0;
  void SetUp() override {
    game.Pass(1);
    ASSERT_TRUE(Pass().GetEvent());
    Pass().Start();
    before = Gold();
  }
  void EndSeason() {
    // Zero lies in the past. A negative number wouldn't do: the controller reads it as a season
    // without an end.
    Pass().GetEvent()->EndTime = 0;
    game.Events().UpdateExisting();
    ASSERT_FALSE(Pass().GetEvent());
  }
  void SaveAndKill() {
    // Event pointers taken before the restart belong to the old game: ask Pass() again afterwards.
    Get<state::GameStateController>().Save("Test", true);
    game.Pass(.1);
    game.Restart();
  }
};

TEST_F(BattlePass, LanternsAreNotSoldAtTheEndOfTheWay) {
  auto offer = game.Events().GetRecord("Offer");
  EXPECT_TRUE(offer->Event->IsWorthwhile(nullptr));
  // Three levels cost 300. With 299 level 2 is reachable and one is still ahead; the next point
  // makes level 3, the last, though nothing has been applied yet.
  Pass().AddScore(299, true);
  EXPECT_TRUE(offer->Event->IsWorthwhile(nullptr));
  Pass().AddScore(1, true);
  EXPECT_FALSE(offer->Event->IsWorthwhile(nullptr));
}

TEST_F(BattlePass, ScoreBecomesLevels) {
  // First case: 30 + 250 = 280 pays for two levels of 100 and leaves 80. The third reaches the
  // last level, where the remaining 350 are dropped. Once there, nothing is applied any more. In
  // the last case 5 points open no level and still count as new.
  struct Case {
    int level, score, earned, newLevel, newScore;
    bool isNew;
  } cases[] = {{0, 30, 250, 2, 80, true}, {0, 0, 100, 1, 0, true},  {2, 50, 400, 3, 0, true},
               {3, 0, 50, 3, 0, false},   {1, 10, 0, 1, 10, false}, {0, 10, 5, 0, 15, true}};
  auto event = Pass().GetEvent();
  for (auto& [level, score, earned, newLevel, newScore, isNew] : cases) {
    event->LevelIdx = level;
    event->Score = score;
    event->UnappliedScore = earned;
    EXPECT_EQ(Pass().ReachableLevel(), newLevel) << "conditions count what waits";
    EXPECT_EQ(event->ApplyScore(), isNew);
    EXPECT_EQ(event->LevelIdx, newLevel) << level << " + " << earned;
    EXPECT_EQ(event->Score, newScore) << level << " + " << earned;
  }
  EXPECT_THROW(Pass().AddScore(-1, false), std::invalid_argument);
}

TEST_F(BattlePass, TracksInheritFromOthers) {
  // Third changes just the free present of level 0. The 2 and the 1000 come from First, two steps
  // up, and the 5000 from Second, which overrides the 2000 of First.
  auto levels = Get<BattlePassDef>().GetRewards("Third");
  ASSERT_EQ(levels.size(), 4);
  EXPECT_EQ(levels[0].FreeReward->Amount, 7);
  EXPECT_EQ(levels[0].PremiumReward->Amount, 2);
  EXPECT_EQ(levels[3].FreeReward->Amount, 1000);
  EXPECT_EQ(levels[3].PremiumReward->Amount, 5000);
  EXPECT_THROW(Get<BattlePassDef>().GetRewards("Fourth"), std::out_of_range);
}

TEST_F(BattlePass, PresentsAreGivenOnce) {
  Pass().GetEvent()->LevelIdx = 1;
  EXPECT_THROW(Pass().TakeReward(1, true), std::logic_error) << "not paid";
  EXPECT_THROW(Pass().TakeReward(2, false), std::logic_error) << "not reached";
  // -1 is below the level reached and was never taken, so it is the range check that has to stop
  // it.
  EXPECT_THROW(Pass().TakeReward(-1, false), std::out_of_range);
  Pass().TakeReward(1, false);
  SaveAndKill();
  EXPECT_THROW(Pass().TakeReward(1, false), std::logic_error);
  EXPECT_EQ(Gold(), before + 10);
}

TEST_F(BattlePass, ACluesPresentIsGivenWithIt) {
  BattlePassClueRewardDef clue;
  clue.Id = "List";
  // The clue carries the 100 gold of level 2 though the player is at level 0: it is applied
  // directly, not through TakeReward, so no level is checked.
  clue.SecondReward = Get<BattlePassDef>().GetRewards("First")[2].FreeReward;
  EXPECT_EQ(clue.GetAmount(), 100);
  Get<model::RewardsController>().Apply(clue, {});
  SaveAndKill();
  EXPECT_EQ(Gold(), before + 100);
  EXPECT_EQ(Pass().GetEvent()->UnlockedClues, std::vector<std::string>{"List"});
}

// What was earned and not taken, also what no page has turned into levels yet, and what was found in pictures that
// nobody has finished.
TEST_F(BattlePass, TheEndOfTheSeasonGivesWhatIsLeft) {
  // These 50 and the 40 + 60 of the picture Begun make 150: level 1. Had another picture counted
  // too, it would be 250, level 2 and 100 gold more.
  Pass().AddScore(50, false);
  auto find = [](const std::string& picture, const std::string& season) {
    state::FileWish("LevelSaves/" + picture + "/Battlepass")
        .Write(R"({"EventId": ")" + season +
               R"(", "TotalBaseScore": 40, "TotalOfferBonus": 60, "BattlePassSegments": [{"Id": 3, "Sc": 7}]})");
  };
  // The saves differ in one thing each: Finished has no entry in LevelsProgress below, and
  // OfLastYear names another season. Just Begun passes both tests.
  find("Begun", "BattlePass91Event");
  find("Finished", "BattlePass91Event");
  find("OfLastYear", "BattlePass90Event");
  Get<painting::LevelsProgressData>().LevelsProgress = {{"Begun", .5f}, {"OfLastYear", .5f}};
  // Level 0 is fetched by hand, so the end owes only the 10 of level 1. That is why settled holds
  // a single reward.
  Pass().TakeReward(0, false);
  SaveAndKill();
  game.Pass(7 * 86400);  // nobody plays
  ASSERT_FALSE(Pass().GetEvent());
  EXPECT_EQ(Gold(), before + 1 + 10);
  game.Pass(.1);
  game.Restart();
  EXPECT_EQ(Gold(), before + 1 + 10) << "once";
  auto begun = ParseJson(state::FileWish::Read("LevelSaves/Begun/Battlepass").value());
  EXPECT_EQ(begun.at("TotalBaseScore"), 0);
  EXPECT_EQ(begun.at("BattlePassSegments").at(0).at("Sc"), 7) << "it hangs on, in case that the clock was wrong";
  auto& settled = Get<live_events::SettledEvents>().Events;
  ASSERT_EQ(settled.size(), 1);
  EXPECT_EQ(settled[0].Rewards.size(), 1);
}

TEST_F(BattlePass, AGoldenPassIsNeverPaidForNothing) {
  Pass().GetEvent()->LevelIdx = 1;
  EndSeason();  // while the player is at the store
  game.Pass(.1);
  game.Restart();
  int ended = Gold();
  EXPECT_EQ(ended, before + 1 + 10);
  // The premium presents of levels 0 and 1 come late, 2 + 20. This uses up the note about the
  // ended season, so the second payment finds nothing to give.
  Pay();
  EXPECT_EQ(Gold(), ended + 2 + 20);
  Pay();  // whatever that was: it counts for the next season
  EXPECT_EQ(Gold(), ended + 2 + 20);
  game.Events().RunAnyway("BattlePass91Event");
  ASSERT_TRUE(Pass().GetEvent());
  EXPECT_TRUE(Pass().GetEvent()->IsActivated);
}

// What was paid on another day may be told while the window is open.
TEST_F(BattlePass, WhoHasTheGoldenPassIsAskedForNoMoney) {
  for (auto* unseen : {"PurchaseWindow: There is no service", "PurchaseFailedWindow"}) ExpectLog(unseen);
  int asked = 0;
  Get<model::InAppService>().Ask = [&](model::ProductMetadata) -> Task<bool> {
    ++asked;
    co_return false;
  };
  auto window = CreatePurchaseWindow();
  // The same command is clicked before and after the payment, so it has to look at the pass at
  // each click, not when the window was made.
  auto buy = window->FindCommand("OnBuyButtonClick", nullptr);
  buy();
  EXPECT_EQ(asked, 1);
  Pay();
  buy();
  EXPECT_EQ(asked, 1);
}

// Its time runs out while the player pays: all that he was promised comes all the same.
TEST_F(BattlePass, TheOfferBringsItsExtras) {
  Pay();
  // The offer was never run here; its record alone is enough for the multiplier and the 100 score.
  // That score comes silently, hence no LastEarnedScore.
  auto event = Pass().GetEvent();
  EXPECT_TRUE(event->IsActivated && event->HasOfferScoreMultiplier);
  EXPECT_EQ(event->UnappliedScore, 100);
  EXPECT_EQ(event->LastEarnedScore, 0);
}

TEST_F(BattlePass, AloneBringsNoExtrasWhileTheirOfferRuns) {
  game.Events().RunAnyway("Offer");
  ASSERT_TRUE(Pass().GetOffer());
  // This product names no OfferId, and that decides about the extras, not the offer that is
  // running.
  Pay("only_pass");
  auto event = Pass().GetEvent();
  EXPECT_TRUE(event->IsActivated);
  EXPECT_FALSE(event->HasOfferScoreMultiplier);
  EXPECT_EQ(event->UnappliedScore, 0);
}

TEST_F(BattlePass, LevelsCanBeBought) {
  auto event = Pass().GetEvent();
  // One of four levels remains, so one is sold instead of the five allowed, for 1 gold. It brings
  // its full 100: 30 + 100 reaches level 3 and the rest is dropped. The sale then counts as used,
  // so a second purchase throws.
  event->LevelIdx = 2;
  event->Score = 30;
  Get<model::ResourcesController>().Add(model::ResourceType::Gold, 5, {});
  Pass().ActivateLevelsSelling();
  EXPECT_EQ(Pass().LevelsForSale(), 1);
  before = Gold();
  EXPECT_EQ(Pass().PurchaseLevels(), 1);
  EXPECT_EQ(Gold(), before - 1);
  EXPECT_EQ(Pass().ReachableLevel(), 3);
  EXPECT_THROW(Pass().PurchaseLevels(), std::logic_error);
}

// Both seasons are known long before they begin, and the game may be started at any time.
TEST(BattlePassBackground, IsPaintedFromTheFirstDayOfItsSeason) {
  constexpr auto Begin = live_events::TestEvents::Begin;
  // Lasts 9 and is looked at 50 after its start, so the picture has to outlive its season until
  // the next one begins.
  auto season = [](const std::string& id, std::int64_t start) {
    return R"({"Id": ")" + id + R"(", "Schedule": {"$Type": "ForkScheduleDef", "Schedules": [
      {"$Type": "FixedStartWithTimeScheduleDef", "Duration": 9, "StartTime": )" +
           std::to_string(start) + R"(}]},
      "Event": {"$Type": "BattlePassEventDef", "Background": ")" +
           id + R"("}})";
  };
  auto content = [](const std::string& seasons) { return R"({"Events": {"Events": [)" + seasons + "]}}"; };
  auto autumn = season("Autumn", Begin + 100), winter = season("Winter", Begin + 300);
  // Reads before it saves, so it sees what earlier calls stored. Autumn is stored while it still
  // lies ahead, and the test expects it at 150 without calling SaveBackgrounds again.
  auto painted = [] {
    auto now = meta::LaunchPictureOfSeason::Get();
    SaveBackgrounds();
    return now;
  };
  live_events::TestEvents game{content(autumn)};
  EXPECT_EQ(painted(), "");
  EXPECT_EQ(painted(), "") << "it hasn't begun";
  game.Pass(150);
  EXPECT_EQ(painted(), "Autumn");
  game.Restart(content(autumn + "," + winter));
  painted();
  EXPECT_EQ(painted(), "Autumn") << "winter hasn't begun";
  game.Pass(200);
  EXPECT_EQ(painted(), "Winter");
  EXPECT_EQ(painted(), "Winter") << "the older season doesn't come back";
}

// With the pictures and the season that the game brings: who pays nothing and comes twice a day lights the last
// lantern. His energy, with all that is given to him, is enough for seven pictures; one more is free each day.
TEST(Content, LetsEverybodyLightTheLastLantern) {
  auto read = [](const std::string& file) {
    std::ostringstream text;
    text << std::ifstream("build/content/" + file).rdbuf();
    return ParseJson(text.str());
  };
  auto pictures = read("pictures.json");
  auto balance = read("definitions/BattlePass.json").at("BalanceConfigs").at("Season");
  std::vector<double> sizes;
  for (auto& picture : pictures.at("Pictures").as_array())
    if (picture.at("Rarity") == "Common") sizes.push_back(picture.at("SegmentsCount").to_number<double>());
  std::ranges::sort(sizes);  // small ones first
  double needed = 0, found = 0, share = balance.at("PercentOfScoreSegments").to_number<double>();
  for (auto& score : balance.at("LevelScore").as_array()) needed += score.to_number<double>();
  constexpr int Days = 28, PicturesADay = 8;
  // Rounded down, but at least 1: with a share of 0.1 a picture of 57 segments would bring 5, and
  // one of 8 still 1. The index wraps around when there are fewer common pictures than the 28 * 8
  // = 224 that are painted.
  for (int i = 0; i < Days * PicturesADay; ++i) found += std::max(1., std::floor(share * sizes[i % sizes.size()]));
  EXPECT_GE(found, needed);
  EXPECT_LT(found, 1.6 * needed) << "there is nothing left to look forward to";
}

}  // namespace
}  // namespace events
