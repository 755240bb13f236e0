#pragma once
#include "engine/async/task.h"
#include "game/foundation/stackable_bool.h"
#include "game/model/actions.h"

namespace foundation {
struct ApplicationEventProvider;
}
namespace ui {
class HistoryWindowManager;
struct ITutorialController;
}  // namespace ui

// What players find at home: gifts, letters, questions, offers, in the order of content/definitions/
// ContinualQueue.json. One pass through it begins with the game, after each picture, and when the player was away.
namespace model {

struct ContinualActionDef {
  std::string Id;
  model::Action Action;
  float Irritability = 0;  // how much it bothers the player
  bool AlwaysRun = false;  // even when that is too much
};
struct ContinualQueueDef {
  float MaxIrritability = 0;  // of one pass
  std::vector<ContinualActionDef> Queue;
};

class ContinualQueueController {
public:
  Event<> ActionCompleted;

  explicit ContinualQueueController(ContinualQueueDef& def) : def(def) {}
  // Goes on to the next action that does something, and is over with it. The first arguments of a pass count.
  Task<> TryRunNextAction(std::any args = {});
  bool IsCompleted() const { return lastVisitedActionIdx >= static_cast<int>(def.Queue.size()) - 1; }
  void Reset();  // a new pass begins

private:
  Task<bool> RunNextAction();

  ContinualQueueDef& def;
  int lastVisitedActionIdx = -1;
  float irritability = 0;
  std::any firstArgsAfterReset;
  std::map<std::string, std::any> bag;
  StackableBool isLocked;

public:
  Scope scope;
};

// The screen on which the queue may run derives from this, too.
struct IMainScreen {
  virtual ~IMainScreen() = default;
};

// Lets the next action run whenever the player idles on the main screen, a frame after anything has ended there.
class ContinualQueueWatcher {
public:
  // Held by whatever must not be interrupted: a scenario, a quest, a level, the loading screen.
  StackableBool IsBusy;

  ContinualQueueWatcher(ContinualQueueController& continualQueueController,
                        ui::HistoryWindowManager& historyWindowManager, ui::ITutorialController* tutorialController,
                        foundation::ApplicationEventProvider& application);
  void Activate(std::any args = {});
  void Deactivate() { isActive = false; }
  void Restart();  // something new is there for the player: a new pass, about nothing

private:
  static constexpr double LongAbsence = 900;  // seconds
  void OnPause(bool isPaused);
  void TryUpdate();
  void TryUpdateAfterFrame();
  Task<> UpdateAfterFrame();

  ContinualQueueController& continualQueueController;
  ui::HistoryWindowManager& historyWindowManager;
  ui::ITutorialController* tutorialController;
  bool isActive = false;
  std::any args;  // of this pass, until the first action can run
  double pausedAt = 0;
  Task<> pending;
  std::vector<Subscription> subscriptions;

public:
  Scope scope;
};

}  // namespace model
