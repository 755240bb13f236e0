#pragma once
#include "game/foundation/container.h"
#include "game/story/quests/quests_controller.h"
#include "game/story/scenes/scenarios.h"
#include "game/world/rooms/decors.h"
#include "game/world/rooms/locations.h"
#include "game/world/slots/slots_controller.h"

namespace story {

// For games that are about something else: so many quests have been played, and nothing is told by itself. What they
// furnish can be chosen, and stands there in white.
inline void Tell(std::size_t quests = 0) {
  Get<ScenariosController>().SkipScheduledScenarios();
  auto& data = Get<QuestsData>();
  auto& controller = Get<QuestsController>();
  for (auto& quest : Get<QuestsDef>().Quests) {
    if (quests-- == 0) break;
    if (auto* active = data.FindActiveQuest(quest.Id)) active->State = QuestState::Finished;
    data.CompletedQuests.Add(quest.Id);
    for (auto& slot : quest.Scenarios.back().Slots) Get<world::SlotsController>().UnlockSlot(slot);
  }
  controller.RemoveFinishedQuests();
  controller.UpdateNewQuests();
  for (auto quest : data.ActiveQuests)
    if (quest->State == QuestState::New) quest->State = QuestState::Ready;
  for (auto* day = data.GetCurrentDayDef(); day; day = data.GetCurrentDayDef()) {
    if (controller.CalculateCompletedDayQuests(*day) < std::ssize(day->Quests)) break;
    data.CurrentDayIdx += 1;
  }
  Get<world::DecorsController>().UpdateDecors();
  Get<world::LocationsController>().MarkLocationsAsExplored();
  Get<state::GameStateController>().Save("Told");
}

}  // namespace story
