/*
 * Adds entries to the cheat menu for finishing or forgetting tutorials and for jumping to the last
 * quest of a day. A jump collects the quests required before it, marks them completed, furnishes
 * their slots and then lets the quest controllers go on from there. The target quest itself stays
 * open to be played.
 */
#include "game/foundation/cheats.h"

#include "game/story/quests/quest_player.h"
#include "game/story/quests/quests_controller.h"
#include "game/story/scenes/scenarios.h"
#include "game/story/tutorial/tutorial_controller.h"
#include "game/world/rooms/decors.h"
#include "game/world/slots/slots_controller.h"

namespace story {
namespace {

CHEATS_AT(BeforeAll, "FAVORITES|TUTORIAL", {"Skip Tutorial", [] { Get<TutorialController>().FinishTutorial(); }})
CHEATS("TUTORIAL", CheatsFor(Get<TutorialsData>().CompletedTutorials, [](auto& id) {
         // Copies the id, as the entry is used long after the loop over the list.
         return Cheat{"Forget Tutorial " + id, [id] { Get<TutorialController>().ForgetTutorial(id); }, true};
       }))

// All that comes before a quest has been done and stands in the rooms; the quest itself waits.
void Complete(const std::string& questId, std::vector<std::string>& done) {
  auto* quest = Get<QuestsDef>().GetQuestDef(questId);
  if (!quest) throw std::runtime_error("Can't find quest=" + questId);
  if (std::ranges::count(done, questId)) return;
  // Noted before going deeper, so that quests which share a condition, or require each other, are
  // visited once.
  done.push_back(questId);
  for (auto& condition : quest->Restriction)
    if (auto* before = dynamic_cast<QuestCompletedRestrictionDef*>(condition.get())) Complete(before->QuestId, done);
}
// Takes the first item that is free for quests and not hidden. Without one the slot is unlocked
// but stays as it is.
void Furnish(const std::string& slotId) {
  auto& slots = Get<world::SlotsController>();
  slots.UnlockSlot(slotId);
  auto* slot = slots.GetDef().Find(slotId);
  auto item = std::ranges::find_if(slot->Items, [](auto& it) { return it.IsFreeForQuest && !it.IsHidden; });
  if (item == slot->Items.end()) return;
  Get<world::SlotsData>().GetSlot(slotId)->AcquiredItems.insert(item->Id);
  slots.IntallSlotItem(item->Id);
}
void Unlock(const std::string& questId) {
  std::vector<std::string> before;
  Complete(questId, before);
  auto& data = Get<QuestsData>();
  Get<ScenariosController>().SkipScheduledScenarios();
  data.ActiveQuests.Clear();
  for (auto& quest : Get<QuestsDef>().Quests) {  // in their order, so that what came later stands there
    // Quests that the player has really completed are left out, and so the furniture chosen for
    // them stays.
    if (quest.Id == questId || !std::ranges::count(before, quest.Id) || data.CompletedQuests.Contains(quest.Id))
      continue;
    data.CompletedQuests.Add(quest.Id);
    for (auto& scenario : quest.Scenarios)
      for (auto& slot : scenario.Slots) Furnish(slot);
  }
  Get<world::DecorsController>().UpdateDecors();
  auto& quests = Get<QuestsController>();
  // Only now, when CompletedQuests holds all that came before.
  quests.UpdateNewQuests();
  quests.SetDayIndexForQuest(questId);
  Get<state::GameStateController>().Save("QuestUnlocked");
  Detach(Get<QuestPlayer>().PlayAllScenariosAsync());
}
std::vector<Cheat> Days() {
  std::vector<Cheat> all;
  for (auto& day : Get<QuestsDef>().Days)
    if (!day.Quests.empty())
      all.push_back({Format("Unlock Day {0} End {1}", all.size(), day.Quests.back()),
                     [id = day.Quests.back()] { Unlock(id); }, true});
  return all;
}
CHEATS("META", Days())

}  // namespace
}  // namespace story
