#include "game/events/battle_pass/windows.h"
#include "game/live_events/events_controller.h"
#include "game/ui/windows/window_examples.h"

namespace events {
namespace {

// Which of them opens depends on the season and its offer: lantern_season.road sees the others.
const ui::WindowExample purchase("BattlePassPurchaseWindow", [] { ShowBattlePassPurchaseWindow(); });
const ui::WindowExample shown("BattlePassRewardsPurchaseWindow", nullptr);
const ui::WindowExample offer("BattlePassOfferWindow", [] {
  Get<live_events::EventsController>().RunAnyway("TenMoreLanterns");
  Get<BattlePassController>().GetOffer(true)->IsStarted = true;
  ShowBattlePassPurchaseWindow();
});
const ui::WindowExample shownOffer("BattlePassRewardsOfferWindow", nullptr);

}  // namespace
}  // namespace events
