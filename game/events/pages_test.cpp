#include <gtest/gtest.h>

#include "game/live_events/events_controller.h"
#include "game/model/actions.h"
#include "game/model/testing.h"
#include "game/testing.h"

namespace events {
namespace {

// Nobody is invited to what is over, nor pays for it.
TEST(EventPages, CloseWhenTheirTimeIsOver) {
  struct Case {
    const char *event, *page, *action = nullptr;  // none: a tap at home opens it
  } cases[] = {{"Receipts", "CashbackEventWindow"},
               {"CashboxEvent", "PiggyBankWindow"},
               {"Day16Offer", "Day16Offer"},
               {"LeftLuggage", "CreamStartWindow", "ShowCreamStartWindowDef"},
               {"ThirtyYears", "BoscaStartWindow", "ShowBoscaStartWindowActionDef"}};
  TestGame game({.Events = true});
  game.Advance(.1);
  auto& events = Get<live_events::EventsController>();
  for (auto& [id, page, action] : cases) {
    events.RunAnyway(id);
    auto run = events.GetEvent(id);
    auto step = action ? model::Read<model::ActionDef>(std::string("{\"$Type\": \"") + action + "\"}") : nullptr;
    if (step) Detach(step->Execute(nullptr));
    else run->RecordDef->Event->Open(run);
    game.WaitFor(page);
    game.Advance(1);
    run->EndTime = 1;
    events.UpdateExisting();
    game.Advance(1);
    EXPECT_FALSE(game.Find(page)) << page;
    EXPECT_FALSE(game.Find("CreamEventWindow") || game.Find("BoscaEventWindow")) << "it hasn't begun";
  }
}

// What one buys is told, although nothing is left to be sold in its offer by then.
TEST(EventPages, SayThanksForTheLastThingInAnOffer) {
  TestGame game({.Events = true});
  game.Advance(.1);
  auto& events = Get<live_events::EventsController>();
  events.RunAnyway("Day16Offer");
  auto run = events.GetEvent("Day16Offer");
  run->RecordDef->Event->Open(run);
  game.Tap("Day16Offer/Buy");
  game.Tap("StoreWindow/Buy");
  game.WaitFor("RewardedPurchaseSuccessWindow");
  EXPECT_FALSE(events.GetEvent("Day16Offer"));
  EXPECT_EQ(events.History().GetLastExpiredTime("Day16Offer"), 0) << "it was completed";
}

}  // namespace
}  // namespace events
