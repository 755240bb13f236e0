#pragma once
#include "engine/scene/component.h"
#include "game/startup/state_machine.h"

namespace startup {

// The start of the game: 30 states from the first picture to the moment when the player is at home, and one that begins
// anew. The table in application.cpp says what each of them does. A state takes a frame of its own only if it waits for
// something. Features take part from their own files: AT(Connect, …), AT(Init, …), AT(Prepare, …).
struct Application : Component {
  bool IsOver() const { return isOver; }  // the player plays

  void OnWake() override;
  void OnUpdate() override;
  void OnDestroy() override;

private:
  struct Step;
  static const Step chain[];
  Task<> Run(const Step& step);
  void ShowProgress(float progress) const;
  void TellOfConnection();

  Task<> Start();
  Task<> SetupAssets();
  Task<> LoadWords();
  Task<> SetupSound();
  Task<> SetupInterface();
  Task<> InitLaunchScreen();
  Task<> LoadRemoteConfig();
  Task<> UpdateCatalogs();
  Task<> LoadEvents();
  Task<> WarmUp();
  Task<> Connect();
  Task<> LoadDefs();
  Task<> LoadState();
  Task<> InitCore();
  Task<> PrepareCore();
  Task<> Reload();

  StateMachine stateMachine;
  std::vector<Subscription> subscriptions;
  bool isOver = false, isConnectionTold = false;
};

}  // namespace startup
