/*
 * Lets a tester switch the painters of this device off and on, and gives examples of the race's
 * windows. Three of them first set the LongFence event going, so that there is a race to show; the
 * prizes are shown from content alone.
 */
#include "game/events/race/race.h"
#include "game/live_events/events_controller.h"
#include "game/rewards/sequental_rewards.h"
#include "game/ui/windows/window_examples.h"
#include "tools/player/command.h"

namespace events {
namespace {

// Whether the leagues server can be reached. The painters of this device keep silent with it.
const ::Command offline("offline", [](TestGame&, Words&) { ArePaintersThere = false; });
const ::Command online("online", [](TestGame&, Words&) { ArePaintersThere = true; });

void OpenInRace(const char* window) {
  Get<live_events::EventsController>().RunAnyway("LongFence");
  ui::Window::Open(window);
}
const ui::WindowExample start("CreativeRaceStartWindow", [] { OpenInRace("CreativeRaceStartWindow"); });
const ui::WindowExample info("CreativeRaceInfoWindow", [] { OpenInRace("CreativeRaceInfoWindow"); });
const ui::WindowExample page("CreativeRaceEventWindow", [] { OpenInRace("CreativeRaceEventWindow"); });
const ui::WindowExample prizes("SequentalRewardWindow", [] {
  // Needs a LongFence record in content whose event is a race with at least one bonus reward, as
  // neither the cast nor the index is checked.
  auto& def = *dynamic_cast<CreativeRaceEventDef*>(Get<live_events::EventsDef>().GetRecord("LongFence")->Event.get());
  ui::Make<rewards::SequentalRewardWindow>(rewards::SingleRewards(def.BonusRewards[0].Reward), "Items/GoldenPost",
                                           "The Long Fence")
      ->SetActive(true);
});

}  // namespace
}  // namespace events
