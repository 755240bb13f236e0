#pragma once
#include "game/binding/context.h"
#include "game/foundation/sorted_hash_set.h"
#include "game/model/economy/resources.h"
#include "game/model/rewards.h"

// The story as a list of quests. Each step of one is paid for, mostly with stars, and is a scene in which the player
// furnishes something. Quests make up days, which have a reward of their own.
namespace story {

struct QuestPremiumChoiceDef {
  int ChoicePrice = 0;  // of the second answer in its scene, in gold
};
struct QuestScenarioDef {
  std::string Path;                // of the scene
  std::vector<std::string> Slots;  // what is furnished in it
  std::vector<std::string> RequiredResources;
  std::optional<QuestPremiumChoiceDef> QuestPremiumChoice;
};
struct QuestDef {
  std::string Id, Icon, Name;
  std::optional<model::CostDef> Cost;  // of each step
  model::Reward Reward;
  std::string Prehistory;  // the scene that is played when the quest is new; it may have none
  std::vector<QuestScenarioDef> Scenarios;
  model::Restrictions Restriction;
  std::vector<std::string> RequiredResources;
  bool IsSideQuest = false;
  int GetCostIn(model::ResourceType type) const { return Cost && Cost->Type == type ? Cost->Amount : 0; }
};
struct DayDef {
  std::vector<std::string> Quests;
  model::Reward Reward;
};
struct QuestsDef {
  std::vector<DayDef> Days;
  std::vector<QuestDef> Quests;  // in the order in which they are offered
  const QuestDef* GetQuestDef(std::string_view id) const;
  const QuestDef* GetQuestForSlot(std::string_view slotId) const;  // the last one in which it is furnished
  std::optional<int> GetDayIndexForQuest(std::string_view questId) const;
};

struct QuestCompletedRestrictionDef : model::RestrictionDef {
  std::string QuestId;
  bool IsPasses() const override;
};

// New: what comes before it wasn't seen yet. Ready: the next step can be started.
enum class QuestState { New, Ready, Started, Finished };

struct QuestSave {
  std::string DefId;
  QuestState State{};
  int CurrentScenario = 0;
  bool IsViewed = false;
};
struct QuestData : Context {
  std::string Id;
  Property<QuestState> State;
  Property<int> CurrentScenario;  // the next step
  Property<bool> IsViewed;        // in the list of quests

  explicit QuestData(const QuestSave& save = {})
      : Id(save.DefId), State(save.State), CurrentScenario(save.CurrentScenario), IsViewed(save.IsViewed) {}
  const QuestDef& Def() const;
  QuestSave Save() const { return {Id, State, CurrentScenario, IsViewed}; }
};

struct QuestsSave {
  int CurrentDayIdx = 0, CrossPromoShowCount = 0;
  std::vector<std::string> CompletedQuests;
  std::vector<QuestSave> ActiveQuests;
  std::string CurrentQuestId;
};
struct QuestsData : Context {
  Property<int> CurrentDayIdx;
  int CrossPromoShowCount = 0;
  foundation::SortedHashSet<std::string> CompletedQuests;
  Collection<QuestData> ActiveQuests;       // in the order in which they were offered
  VariableContext<QuestData> CurrentQuest;  // whose step is being played

  explicit QuestsData(QuestsDef& def) : def(def) {}
  QuestData* FindActiveQuest(std::string_view id) const;
  const DayDef* GetCurrentDayDef() const;  // null when the story is told
  QuestsSave Save() const;
  void Restore(const QuestsSave& save);

private:
  QuestsDef& def;
};

}  // namespace story
