#pragma once
#include "engine/device/testing.h"
#include "game/foundation/container.h"
#include "game/state/game_state_controller.h"
#include "game/state/player_data.h"

// For tests: a feature with a saved section, and the services of the state over a folder of their own.
namespace state {

struct PurseSave {
  int Coins = 0;
  std::string Note;
};
struct PurseData {
  int Coins = 100;
  std::string Note;
  bool IsBroken = false;
  PurseSave Save() const;
  void Restore(const PurseSave& save);
};

struct TestState {
  TempFolder folder;
  std::vector<StateProblemType> problems;

  explicit TestState(const std::string& server = {});
  ~TestState();
  void Start();  // as the game does
  void End(bool isKilled = false);
  void Restart() {
    End(true);
    Start();
  }
  void Advance(double seconds);  // a frame at least

  PurseData& Purse() { return Get<PurseData>(); }
  GameStateController& Controller() { return Get<GameStateController>(); }
  std::string Stored() const { return KeyValueStorage("stateSaver").GetString("localState").value_or(""); }

private:
  Subscription listening;
  std::string server;
};

}  // namespace state
