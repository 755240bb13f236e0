#pragma once
#include "game/state/game_state_controller.h"
#include "game/story/quests/quests.h"

namespace story {

// Offers quests, takes their price and gives what they bring. Their scenes are the QuestPlayer's, which begins as soon
// as a step is started. Until that has ended nothing is saved: whoever leaves in the middle has paid nothing.
class QuestsController {
public:
  engine::Event<> QuestStarted;

  QuestsController(QuestsData& data, QuestsDef& def, model::ResourcesController& resources,
                   model::RewardsController& rewards, state::GameStateController& state)
      : data(data), def(def), resources(resources), rewards(rewards), state(state) {}

  void UpdateNewQuests();  // offers those whose conditions hold now
  void RemoveFinishedQuests();
  // Pets and clothes: whoever comes from an older version was further before days had them.
  void GiveWhatPastDaysBring();

  // These throw, and change nothing, when it isn't the time for it.
  void StartQuest(const std::string& questId);
  model::Rewards FinishCurrentQuest();  // the step; answers what the player has got
  void AbandonCurrentQuest();           // it could not be played: its price comes back

  bool IsPlaying() const { return static_cast<bool>(data.CurrentQuest); }
  bool IsQuestCompleted(const std::string& questId) const { return data.CompletedQuests.Contains(questId); }
  const std::string& GetCurrentQuestId() const { return data.CurrentQuest->Id; }
  const QuestScenarioDef* GetCurrentScenarioDef() const;  // null when none is played

  void SetDayIndexForQuest(const std::string& questId);
  int CalculateCompletedDayQuests(const DayDef& day) const;

  int CalculateTotalNeededStars() const;  // until the end of the story
  bool CanCompleteAllQuest() const;       // any of those that wait
  bool CanCompleteAnyQuest() const;       // the cheapest one

private:
  QuestData& Current() const;
  void UpdateCurrentDay(model::Rewards& given);
  void Give(const model::Reward& reward, model::ResourceChangedReason reason, model::Rewards& given);
  std::vector<int> StarCosts() const;
  QuestsData& data;
  QuestsDef& def;
  model::ResourcesController& resources;
  model::RewardsController& rewards;
  state::GameStateController& state;
  engine::Subscription savingLock;
};

}  // namespace story
