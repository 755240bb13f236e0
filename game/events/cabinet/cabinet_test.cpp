/*
 * Moves a test clock through a small cabinet with two pictures, priced 8 and 5. The tests follow
 * the drawers day by day, the buying, what becomes of tickets after the end, and the cooldown of
 * the ticket offer. Pay brings tickets in as a reward and Kill restarts the game after a save, so
 * that checks after it see what has survived.
 */
#include "game/events/cabinet/cabinet.h"

#include <gtest/gtest.h>

#include <regex>

#include "engine/core/testing.h"
#include "engine/core/time.h"
#include "game/analytics/resources.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/live_events/leftovers.h"
#include "game/live_events/settled_events.h"
#include "game/live_events/testing.h"
#include "game/model/economy/in_app_service.h"
#include "game/model/show_window.h"
#include "game/model/testing.h"
#include "game/state/game_state_controller.h"

namespace events {
namespace {

// There are three drawers but things only in the first two. A run lasts 604800 seconds, seven
// days, and the launch restriction keeps this cabinet from coming a second time, so its end is
// final.
const std::string Content = R"({
  "Resources": {"Resources": [{"Type": "Gold"}, {"Type": "Energy"}, {"Type": "Star"}]},
  "Cooldowns": {"Cooldowns": {"Offer": {"Count": 1, "Reload": 172800}}},
  "RewardedLevels": {"Categories": [{"Id": "Nearly", "Levels": [{"Id": "A"}, {"Id": "B"}]}]},
  "Events": {
    "Schema": {"$Type": "ParallelNodeDef", "Id": "Root", "Children": [{"$Type": "EventNodeDef", "EventId": "Nearly"}]},
    "Events": [{"Id": "Nearly", "Schedule": {"$Type": "FixedTimeScheduleDef", "Duration": 604800},
      "LaunchRestriction": [{"$Type": "EventNeverStartedRestrictionDef", "EventId": "Nearly"}],
      "Event": {"$Type": "CuriosityEventDef", "NumSectors": 3, "NumLevelTickets": 4, "Rewards": [
        {"Reward": {"$Type": "RewardedLevelRewardDef", "LevelId": "A"}, "Cost": 8, "SectorIdx": 0},
        {"Reward": {"$Type": "RewardedLevelRewardDef", "LevelId": "B"}, "Cost": 5, "SectorIdx": 1}]}}]}})";

struct Cabinet : testing::Test {
  live_events::TestEvents game{Content};
  static int Tickets() { return Get<CuriosityData>().Tickets; }
  // Goes through the rewards controller instead of calling AddCuriosityTickets, so the applier is
  // tested along the way.
  static void Pay(int tickets) {
    auto reward = model::Read<model::RewardDef>(R"({"$Type": "CuriosityTicketRewardDef"})");
    reward->Amount = tickets;
    Get<model::RewardsController>().Apply(*reward, model::ResourceChangedReason::InApp);
  }
  // Other content can be given for the restart, to see how the saved state fares under it.
  void Kill(std::string content = {}) {
    Get<state::GameStateController>().Save("Played");
    game.Pass(.1);
    game.Restart(std::move(content));
  }
};

TEST_F(Cabinet, OpensADrawerADayForWhoLooks) {
  game.Pass(1);
  auto run = FindCabinet();
  ASSERT_TRUE(run);
  auto begin = run->StartTime;
  // Pairs of a view time and the drawers it opens. -1 is a player who hasn't looked yet, the
  // second drawer opens on the very second a day is full, and 900000 seconds, more than ten days,
  // still give no more than NumSectors.
  for (auto [view, open] : {std::pair<std::int64_t, int>{-1, 0},
                            {begin - 1, 0},
                            {begin, 1},
                            {begin + 86399, 1},
                            {begin + 86400, 2},
                            {begin + 900000, 3}}) {
    run->LastViewTime = view;
    EXPECT_EQ(run->GetNumOpenedSectors(), open) << view - begin;
  }
  // LastViewTime is now 900000 seconds past the start, far ahead of the clock, and has to stay
  // there.
  run->RegisterViewTime();  // the clock has gone back
  EXPECT_EQ(run->GetNumOpenedSectors(), 3);
}

TEST_F(Cabinet, SellsWhatLiesInOpenDrawersOnce) {
  game.Pass(1);
  auto run = FindCabinet();
  run->RegisterViewTime();
  // 8 + 5, so the second purchase below is made with exactly its price.
  Pay(13);
  EXPECT_FALSE(run->PurchaseReward(1)) << "its drawer is shut";
  EXPECT_TRUE(run->PurchaseReward(0));
  EXPECT_EQ(Tickets(), 5);
  Kill();
  // Looked up again, because PurchaseReward refuses an object that isn't the current run.
  run = FindCabinet();
  EXPECT_EQ(Tickets(), 5);
  EXPECT_TRUE(run->IsRewardPurchased(0));
  game.Pass(86400);
  // The second drawer is due after a day, but it sells only once the view time has been
  // registered.
  run->RegisterViewTime();
  EXPECT_TRUE(run->PurchaseReward(1)) << "the last ticket counts, too";
  EXPECT_EQ(Tickets(), 0);
}

TEST_F(Cabinet, LeavesTicketsWhenItMovesOn) {
  game.Pass(1);
  auto run = FindCabinet();
  // Settle raises IsEventEnding only for a run that has been started.
  run->IsStarted = true;
  run->RegisterViewTime();
  Pay(10);
  game.Pass(.1);
  game.Pass(604800);
  EXPECT_FALSE(FindCabinet());
  EXPECT_TRUE(Get<CuriosityData>().IsEventEnding);
  // The 10 tickets would cover the price of 8; it is the ended run that makes this fail.
  EXPECT_FALSE(run->PurchaseReward(0));
  Pay(40);  // the store was slow
  Kill();
  EXPECT_EQ(Tickets(), 50) << "as long as nobody says what they are worth";

  Get<live_events::LeftoversDef>().Gold["CuriosityTickets"] = 12;
  auto& gold = Get<model::ResourcesController>();
  int before = gold.Get(model::ResourceType::Gold);
  auto all = std::exchange(Get<live_events::EventsDef>().Events, {});
  game.Events().UpdateExisting();
  EXPECT_EQ(Tickets(), 50) << "content may have no cabinet for a while";
  Get<live_events::EventsDef>().Events = std::move(all);
  game.Events().UpdateExisting();
  Pay(10);
  EXPECT_EQ(Tickets(), 0);
  // The 50 that were waiting and the 10 just paid are changed together, at 12 gold each: 720.
  EXPECT_EQ(gold.Get(model::ResourceType::Gold), before + 60 * 12);
  ASSERT_EQ(Get<live_events::SettledEvents>().Events.size(), 1u) << "home tells of it";
  game.Events().RunAnyway("Nearly");
  // The run is over by its time, but no update has followed yet. Tickets that come in this gap
  // must become gold, too.
  FindCabinet()->EndTime = 0;
  Pay(10);
  EXPECT_EQ(Tickets(), 0) << "the store tells of it when the game starts, and it is over";
}

// A clock may be ahead for one start, and content may come late.
TEST_F(Cabinet, TakesNoTicketsBeforeItIsSureToBeOver) {
  // The pattern runs up to the closing brace, so the EventId goes together with the type, and the
  // replacement puts the closing quote back.
  auto other = std::regex_replace(Content, std::regex("EventNeverStarted[^}]*"), "NeverRestrictionDef\"");
  other = std::regex_replace(other, std::regex("\"Nearly\""), "\"Other\"");
  // Position 1 is just behind the opening brace; the comma at the end joins the new section to the
  // rest.
  other.insert(1, R"("Leftovers": {"Gold": {"CuriosityTickets": 12}},)");
  game.Pass(1);
  Pay(10);
  Kill(other);
  EXPECT_EQ(Tickets(), 10) << "this cabinet isn't known now";
  game.Pass(604800);
  game.Events().UpdateExisting();
  EXPECT_EQ(Tickets(), 0);

  game.Events().RunAnyway("Other");
  Pay(10);
  game.Pass(.1);
  // 700000 seconds are more than the 604800 of a whole run.
  Time::SetUtc(static_cast<double>(Get<TimeProvider>().GetUtcTime() + 700000));
  // The first start after the jump leaves the tickets alone, and the second takes them.
  for (int left : {10, 0}) {
    Kill();
    EXPECT_EQ(Tickets(), left);
  }
}

TEST_F(Cabinet, OffersTicketsEveryOtherDay) {
  Get<model::InAppService>().Ask = [](model::ProductMetadata) -> Task<bool> { co_return false; };
  Get<model::InAppService>().Initialize();
  Get<CuriosityData>().IsTutorialCompleted = true;
  game.Pass(1);
  FindCabinet()->IsStarted = true;
  auto action = model::Read<model::ActionDef>(
      R"({"$Type": "ShowCuriosityOfferWindowActionDef", "CuriosityWindowCooldown": "Offer"})");
  auto& offer = dynamic_cast<model::ShowWindowActionDef&>(*action);
  std::string days;
  // Two steps make 172802 seconds, just over the cooldown of 172800, so the offer is back on every
  // second day.
  for (int day = 0; day < 5; ++day, game.Pass(86401)) {
    if (day % 2 == 0) ExpectLog("There is no service WindowManager");  // nobody sees the offer here
    days += offer.MakeWindow() ? "offer " : "- ";
  }
  EXPECT_EQ(days, "offer - offer - offer ");
}

}  // namespace
}  // namespace events
