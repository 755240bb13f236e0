/*
 * Derives from the conditions of quests which quest opens which, and uses that to queue the
 * loading of content that will soon be needed. CacheNextQuests runs at Init, at QuitCore and at
 * QuestCompleted. It builds the graph anew each time, walks a few levels down from the active
 * quests and gathers the keys in a set, so that a key shared by several quests is queued once per
 * run.
 */
#include "game/story/quests/quest_graph.h"

#include "game/foundation/container.h"
#include "game/foundation/moments.h"
#include "game/platform/asset_loading.h"
#include "game/world/slots/slots.h"

namespace story {

// An edge leads from the quest that must be completed to the one that waits. If C waits for A and
// B, it is entered under both. Conditions of other types add nothing.
QuestGraph::QuestGraph(const std::vector<QuestDef>& quests) {
  for (auto& quest : quests)
    for (auto& restriction : quest.Restriction)
      if (auto* completed = dynamic_cast<QuestCompletedRestrictionDef*>(restriction.get()))
        graph.emplace(completed->QuestId, quest.Id);
}

QuestGraph::Ids QuestGraph::GetChildren(const Ids& roots) const {
  Ids children;
  for (auto& root : roots)
    for (auto [at, end] = graph.equal_range(root); at != end; ++at) children.insert(at->second);
  return children;
}

QuestGraph::Ids QuestGraph::GetDependencies(const Ids& roots, int depth) const {
  if (depth < 0) throw std::invalid_argument("A depth is 0 or more");
  Ids all = roots;
  // merge takes out of its source what it adds, so it gets a copy and level stays whole for the
  // next round. With A before B before C, depth 1 from A gives A and B, depth 2 all three. A
  // circle of conditions ends with the depth.
  for (Ids level = roots; depth > 0 && !level.empty(); --depth) all.merge(Ids(level = GetChildren(level)));
  return all;
}

// What the next quests furnish and tell is fetched while nobody waits for it, and what content lists for these days:
// the labels "day0", "day1" …
static void CacheNextQuests() {
  constexpr int Ahead = 4;
  auto& def = Get<QuestsDef>();
  auto& data = Get<QuestsData>();
  QuestGraph::Ids active, keys;
  for (auto quest : data.ActiveQuests) active.insert(quest->Id);
  for (auto& id : QuestGraph(def.Quests).GetDependencies(active, Ahead)) {
    auto* quest = def.GetQuestDef(id);
    if (!quest) continue;
    keys.insert(quest->Prehistory);
    keys.insert(quest->RequiredResources.begin(), quest->RequiredResources.end());
    for (auto& step : quest->Scenarios) {
      keys.insert(step.Path);
      keys.insert(step.RequiredResources.begin(), step.RequiredResources.end());
      for (auto& slotId : step.Slots)
        if (auto* slot = Get<world::SlotsDef>().Find(slotId))
          for (auto& item : slot->Items)
            if (!item.IsHidden) keys.insert("Furniture/" + item.Id);
    }
  }
  // next is fixed before the loop moves day, so this covers today and tomorrow: "day3" and "day4"
  // when the index is 3, or just "day3" if there are four days.
  for (int day = data.CurrentDayIdx, next = day + 1; day <= next && day < std::ssize(def.Days); ++day)
    keys.insert("day" + std::to_string(day));
  keys.erase("");  // not every quest has a scene
  if (!keys.empty()) Get<platform::LoadAddressablesQueueManager>().AddLoadRemoteToQueue({keys.begin(), keys.end()});
}
AT(Init, "NextQuests", CacheNextQuests)
AT(QuitCore, After("Wardrobe"), "NextQuests", CacheNextQuests)
AT(QuestCompleted, "NextQuests", CacheNextQuests)

}  // namespace story
