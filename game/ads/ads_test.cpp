/*
 * Checks the ads controller and the banner cycle while the test decides when an ad ends and how.
 * TestAds fills the definitions and puts its own coroutine into AdProvider::Play, which counts the
 * call, waits for a completion and returns the result that the test has set. A test then asks the
 * controller, looks at the answer and compares resources and placement data before and after. Two
 * tests run in TestGame instead, as they depend on a window or on the player leaving and coming
 * back. The last one moves time forward and follows the turn from one banner to the next.
 */
#include <gtest/gtest.h>

#include "game/ads/ads_controller.h"
#include "game/ads/banner_show_cycle.h"
#include "game/analytics/resources.h"
#include "game/model/economy/subscription.h"
#include "game/model/game_def.h"
#include "game/state/testing.h"
#include "game/testing.h"

namespace ads {
namespace {

using enum model::ResourceType;

// Ads end as the test wants.
struct TestAds : state::TestState {
  // Read after the wait in Play, so a test may still set it while the ad is running.
  AdResult result;
  // Completed by Define, so an ad ends within the call that asks for it. A test that needs one to
  // stay open puts a fresh completion here first.
  Completion<> end;
  // Counts calls of Play, so requests that were refused or paid for with a ticket leave it alone.
  int shown = 0;

  TestAds() { Define(); }
  // Called again after a restart, so that the restarted game has the placements, the ticket switch
  // and the Play function.
  void Define() {
    // Gold closes for 600 seconds after three views and is worth a ticket; Free gives nothing and
    // is not worth one; Closed has a restriction that fails.
    Fill(Get<AdsDef>(), ParseJson(R"({"Placements": [
      {"Id": "Gold", "Limit": {"Count": 3, "Period": 600}, "IsWorthTicket": true,
       "Rewards": [{"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 10}]},
      {"Id": "Free"},
      {"Id": "Closed", "Restrictions": [{"$Type": "NeverRestrictionDef"}]}]})"));
    Get<AdTicketsDef>().IsAdTicketsEnabled = true;
    end.Complete();
    Get<AdProvider>().Play = [this](AdType, std::string) { return Play(); };
  }
  Task<AdResult> Play() {
    ++shown;
    co_await end;
    co_return result;
  }
  int Has(model::ResourceType type) { return Get<model::ResourcesController>().Get(type); }
  AdsController& Ads() { return Get<AdsController>(); }
  // Suits ads that end at once: while the completion is open, the check of IsOver fails. A refused
  // request comes back as Failed, whatever was passed as how.
  AdStatus Watch(const std::string& placement, AdStatus how = AdStatus::Viewed) {
    result.Status = how;
    auto answer = Ads().ShowAd(placement);
    EXPECT_TRUE(answer.IsOver());
    return answer.Take().Status;
  }
};

TEST(Ads, GiveOnlyWhatWasWatchedAndKeepTheirLimits) {
  TestAds game;
  int gold = game.Has(Gold);
  EXPECT_EQ(game.Watch("Gold", AdStatus::Aborted), AdStatus::Aborted);
  EXPECT_EQ(game.Watch("Gold", AdStatus::Failed), AdStatus::Failed);
  EXPECT_EQ(game.Has(Gold), gold);
  EXPECT_EQ(game.Ads().GetAdLastViewTime("Gold"), -1);

  // The aborted and the failed try used up nothing, so three views still fit: 3 times 10 gold, and
  // the third closes the placement.
  for (int i = 0; i < 3; ++i) EXPECT_EQ(game.Watch("Gold"), AdStatus::Viewed);
  EXPECT_EQ(game.Has(Gold), gold + 30);
  EXPECT_EQ(game.Watch("Gold"), AdStatus::Failed);  // closed, and it says so
  game.Advance(.1);
  game.Restart();  // a kill does not open it again
  game.Define();
  EXPECT_EQ(game.Has(Gold), gold + 30);
  EXPECT_FALSE(game.Ads().IsAdAvailable("Gold"));
  // An unlock time too far ahead is cut to one period from now, here 600 seconds.
  Get<AdsData>().GetPlacementData("Gold").UnlockTime += 100000;  // the clock was wrong
  EXPECT_EQ(game.Ads().GetAdUnlockTime("Gold"), Get<TimeProvider>().GetUtcTime() + 600);
  // The boundary belongs to the lock: with an unlock time equal to now the placement is closed,
  // one second later it is open.
  Get<AdsData>().GetPlacementData("Gold").UnlockTime = Get<TimeProvider>().GetUtcTime();
  EXPECT_FALSE(game.Ads().IsAdAvailable("Gold"));  // in its last second
  Get<AdsData>().GetPlacementData("Gold").UnlockTime -= 1;
  EXPECT_TRUE(game.Ads().IsAdAvailable("Gold"));
}

TEST(Ads, AnswerOnceWhateverHappens) {
  TestAds game;
  EXPECT_EQ(game.Watch("Closed"), AdStatus::Failed);
  EXPECT_EQ(game.Watch("Nowhere"), AdStatus::Failed);
  EXPECT_EQ(game.shown, 0);
  // A fresh completion keeps the first ad open, so the second request meets one that is still
  // running. It is refused at once and not queued, which is why shown is 1 at the end.
  game.end = {};
  game.result.Status = AdStatus::Viewed;
  auto first = game.Ads().ShowAd("Gold"), second = game.Ads().ShowAd("Free");
  EXPECT_FALSE(first.IsOver());
  EXPECT_EQ(second.Take().Status, AdStatus::Failed);  // one at a time
  game.end.Complete();
  EXPECT_EQ(first.Take().Status, AdStatus::Viewed);
  EXPECT_EQ(game.shown, 1);
}

TEST(Ads, AreSkippedForATicket) {
  TestAds game;
  constexpr auto Reason = ResourceChangedReason::GetGoldByAdTicket;
  Get<model::ResourcesController>().Add(AdTicket, 1, ResourceChangedReason::None);
  int gold = game.Has(Gold);
  EXPECT_EQ(game.Ads().UsePlacement("Nowhere", Reason).Take().Status, AdStatus::Failed);
  EXPECT_EQ(game.Has(AdTicket), 1);  // nothing was to be had for it
  EXPECT_EQ(game.Ads().UsePlacement("Gold", Reason).Take().Status, AdStatus::Viewed);
  EXPECT_EQ(game.Has(AdTicket), 0);
  EXPECT_EQ(game.Has(Gold), gold + 10);
  EXPECT_EQ(game.shown, 0);
  // With no ticket left, the same call falls back to an ad.
  game.Ads().UsePlacement("Gold", Reason);
  EXPECT_EQ(game.shown, 1);
}

TEST(Ads, GiveAtOnceToWhoeverHasPaidForNone) {
  struct Subscribed : model::ISubscription {
    bool HasSubscription() const override { return true; }
    void ShowSubscriptionWindow(const std::string&) override {}
  };
  TestAds game;
  Container::Register<model::ISubscription>(std::make_shared<Subscribed>());
  Get<AdProvider>().Play = nullptr;  // also without a network
  Get<model::ResourcesController>().Add(AdTicket, 1, ResourceChangedReason::None);
  int gold = game.Has(Gold);
  auto use = [&] { return game.Ads().UsePlacement("Gold", ResourceChangedReason::GetGoldByAdTicket).Take().Status; };
  // The three uses fill the limit without taking the ticket or counting as watched videos, so the
  // fourth one below finds the placement closed and has to pay.
  for (int i = 0; i < 3; ++i) EXPECT_EQ(use(), AdStatus::Viewed);
  EXPECT_EQ(game.Has(Gold), gold + 30);
  EXPECT_EQ(game.Has(AdTicket), 1);
  EXPECT_EQ(Get<AdsData>().NumViewedRewardedVideo, 0);
  EXPECT_FALSE(game.Ads().IsAdAvailable("Gold")) << "its limit holds for them, too";
  EXPECT_EQ(use(), AdStatus::Viewed);
  EXPECT_EQ(game.Has(AdTicket), 0) << "a ticket gets past it, as it does for others";
}

TEST(Ads, AreWatchedWhereTheyBringLessThanATicketCosts) {
  TestAds game;
  Get<model::ResourcesController>().Add(AdTicket, 1, ResourceChangedReason::None);
  // Free is not marked IsWorthTicket, so the ad is played although the player holds a ticket.
  game.Ads().UsePlacement("Free", ResourceChangedReason::Bottle);
  EXPECT_EQ(game.shown, 1);
  EXPECT_EQ(game.Has(AdTicket), 1);
}

TEST(Ads, ThatTakeTheirTimeToBeginAreNotDeniedToASecondTap) {
  TestGame game;
  game.Advance(1);
  Get<AdsDef>().Placements.push_back({.Id = "Gold"});
  Completion<> end;
  // The coroutine reads end from the lambda kept in Play, so Play must not be replaced while an ad
  // is running.
  Get<AdProvider>().Play = [end](AdType, std::string) -> Task<AdResult> {
    co_await end;
    co_return AdResult{};
  };
  // Nothing completes end, so the second tap comes while the first ad is still pending. That
  // refusal must not open the window.
  for (int tap = 0; tap < 2; ++tap) Get<AdsController>().ShowAd("Gold");
  game.Advance(1);
  EXPECT_FALSE(game.Find("NoAdsWindow"));
}

TEST(Ads, GreetOnlyWhoeverComesBackToStay) {
  TestGame game;
  game.Advance(1);
  int shown = 0;
  Get<AdsDef>().Placements.push_back({.Id = "SoftLaunch"});
  Get<AdProvider>().Play = [&](AdType, std::string) -> Task<AdResult> {
    ++shown;
    co_return AdResult{};
  };
  // Stays of .5 and .8 seconds do not add up to one long enough. Two more seconds make the last
  // stay 2.8, and then one ad comes, not one for each return.
  game.Away(60);
  game.Advance(.5);
  game.Away(60);
  game.Advance(.8);
  EXPECT_EQ(shown, 0);
  game.Advance(2);
  EXPECT_EQ(shown, 1);
}

TEST(BannerShowCycle, GivesEachBannerItsLoads) {
  TestAds game;
  Fill(Get<BannerShowCycleDef>(), ParseJson(R"({"IsEnabled": true, "CycleSkipTimeout": 5, "Cycles": [
    {"PlacementId": "Strip", "CountPerCycle": 3},
    {"PlacementId": "Poster", "BannerType": "Immersive", "CountPerCycle": 2}]})"));
  auto& cycle = Get<BannerShowCycleController>();
  auto& banner = Get<BannerProvider>();
  int changes = 0;
  auto listening = cycle.CycleChanged.Subscribe([&] { ++changes; });
  banner.BannerLoaded();  // out of sight: it counts nothing
  AdBannerDef strip{.Id = "Strip"};
  banner.SetBanner(&strip);
  // Loads at 2, 4 and 6 seconds fill the count of 3, but the turn passes with the fourth, at 8.
  // The gaps are shorter than the timeout of 5 seconds, so the strip is not skipped.
  game.Advance(7);  // it loads every two seconds
  EXPECT_EQ(cycle.CurrentCycleId(), "Strip");
  game.Advance(1.5);
  EXPECT_EQ(cycle.CurrentCycleId(), "Poster");
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(Get<AdsData>().GetPlacementData("Strip").ShowCounter, 3);
  banner.SetBanner(nullptr);
  // The poster appears, which starts its 5 seconds. No load comes in them, so the turn passes, and
  // as this was the last entry the counters go back to 0.
  Get<ImmersiveBannerProvider>().OnBannerShow("Poster");
  game.Advance(5.5);  // nothing has loaded, so the first one comes again
  EXPECT_EQ(cycle.CurrentCycleId(), "Strip");
  EXPECT_EQ(Get<AdsData>().GetPlacementData("Strip").ShowCounter, 0);
}

}  // namespace
}  // namespace ads
