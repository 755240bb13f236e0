/*
 * Plays purchases in a whole test game with a store whose answer is a lambda. That lambda ends the
 * event while the purchase is still waiting, so the tests see what the player is told when the
 * goods have lost their place. Purchases are detached, for the test itself must go on to wait for
 * windows and tap them.
 */
#include "game/rewards/confirmations.h"

#include <gtest/gtest.h>

#include "game/live_events/events_controller.h"
#include "game/live_events/settled_events.h"
#include "game/model/economy/purchases.h"
#include "game/testing.h"

namespace rewards {

// The luggage goes while somebody thinks about labels for it, and then says no: he doesn't have them all.
TEST(PurchaseWindows, SayWhyNothingWasBought) {
  TestGame game;
  game.Advance(.5);
  auto& events = Get<live_events::EventsController>();
  events.RunAnyway("LeftLuggage");
  Get<model::InAppService>().Ask = [&](model::ProductMetadata) -> Task<bool> {
    events.GetEvent("LeftLuggage")->EndTime = 1;
    events.UpdateExisting();
    co_return false;
  };
  Detach(BuyProduct("labels_1", PurchaseWindowType::Default));
  game.WaitFor("PurchaseFailedWindow");
  game.Tap("PurchaseFailedWindow/Pay");
  // The event is gone before this one starts, so the same product now leads to the other window.
  Detach(BuyProduct("labels_1", PurchaseWindowType::Default));
  game.WaitFor("NothingNewWindow");
}

// An event ends while somebody pays for what only it takes: gold comes, and thanks say so, home no more.
TEST(PurchaseWindows, SayThatGoldCameInPlaceOfTickets) {
  TestGame game;
  game.Advance(.5);
  auto& events = Get<live_events::EventsController>();
  struct {
    const char *event, *product;
    int gold;
  } cases[] = {{"LeftLuggage", "labels_1", 12 * 60},           {"CabinetOfNearly", "cabinet_tickets_2", 110 * 12},
               {"NineNearlyTen", "bag_from_the_sea", 30 * 12}, {"Nearly", "crates_1", 2 * 200},
               {"ElevenMinutes", "every_tram", 1200},          {"ButtonTin", "buttons", 60 * 20},
               {"StopMarket", "market_spins", 6 * 120},        {"ThirtyYears", "hat_boxes", 4 * 200}};
  for (auto& [event, product, gold] : cases) {
    events.RunAnyway(event);
    Get<model::InAppService>().Ask = [&](model::ProductMetadata) -> Task<bool> {
      events.GetEvent(event)->EndTime = 1;
      events.UpdateExisting();
      // Emptied after the event has ended, so that the check below sees only what the purchase
      // itself adds.
      Get<live_events::SettledEvents>().Events.clear();
      co_return true;
    };
    Detach(BuyProduct(product, PurchaseWindowType::Default));
    // The type asked for is Default; this window comes because a reward tagged Instead turns it
    // into Resource.
    game.WaitFor("RewardedPurchaseSuccessWindow/Rewards/0");
    auto& came = *Get<model::InAppsController>().GetLastBrought().at(0);
    EXPECT_EQ(GetIcon(came), "Icons/Rewards/gold") << product;
    EXPECT_EQ(came.GetAmount(), gold) << product;
    EXPECT_TRUE(Get<live_events::SettledEvents>().Events.empty()) << product;
    game.Tap("RewardedPurchaseSuccessWindow/Take");
    game.Advance(1);
  }
}

}  // namespace rewards
