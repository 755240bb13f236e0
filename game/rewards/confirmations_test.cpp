#include "game/rewards/confirmations.h"

#include <gtest/gtest.h>

#include "game/live_events/events_controller.h"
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
  Detach(BuyProduct("labels_1", PurchaseWindowType::Default));
  game.WaitFor("NothingNewWindow");
}

}  // namespace rewards
