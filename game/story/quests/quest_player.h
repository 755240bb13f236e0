#pragma once
#include "game/story/quests/quests.h"

namespace story {

class QuestsController;

// A scene of a quest that is to be played.
struct QuestScenario {
  std::string QuestId, Path;  // without a path there is nothing to see
  bool IsPrehistory = false;
  std::vector<std::string> RequiredResources;
};

// Plays the scenes of quests that are due, one after the other: the step that was just paid for, and what comes before
// each new quest.
class QuestPlayer {
public:
  QuestPlayer(QuestsData& data, QuestsController& quests);

  std::vector<QuestScenario> GetScheduledScenarios() const;
  bool HasScheduledScenarios() const { return !GetScheduledScenarios().empty(); }
  bool IsPlaying() const { return !playingQuest.empty(); }
  const std::string& GetPlayingQuest() const { return playingQuest; }  // its id; empty when none is played

  engine::Task<> PlayNextScenarioAsync();
  engine::Task<> PlayAllScenariosAsync();  // what follows them are the steps of Moment::QuestCompleted

private:
  engine::Task<> Begin();
  engine::Task<> Play(QuestScenario scenario);
  QuestsData& data;
  std::string playingQuest;
  engine::Subscription started;

public:
  engine::Scope scope;
};

}  // namespace story
