#pragma once
#include "game/state/game_state_controller.h"

namespace state {

enum class AutoSaverType { Periodic = 0, Quit };

struct AutoSaverDef {
  AutoSaverType Type = AutoSaverType::Quit;
  int Period = 0;  // seconds of real time
};

// Saves what nobody has asked to save: when the game is paused or ends, and every few seconds if the definitions say
// so.
class AutoSaver {
public:
  AutoSaver(AutoSaverDef& def, GameStateController& gameStateController, ApplicationEventProvider& application)
      : def(def), gameStateController(gameStateController), application(application) {}

  void SetEnabled(bool isEnabled);

private:
  Task<> SavePeriodically();

  AutoSaverDef& def;
  GameStateController& gameStateController;
  ApplicationEventProvider& application;
  std::vector<Subscription> leaving;

public:
  Scope scope;
};

}  // namespace state
