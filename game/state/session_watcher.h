#pragma once
#include "game/foundation/application_event_provider.h"
#include "game/state/player_controller.h"

namespace state {

// A session ends when the player was away for a quarter of an hour. Whoever sends them away, to an ad or the store,
// says so first: then coming back goes on with the same session.
class SessionWatcher {
public:
  static constexpr int SessionChangeDelay = 900, UpdateInterval = 5;  // seconds

  SessionWatcher(PlayerController& playerController, ApplicationEventProvider& application, TimeProvider& timeProvider)
      : playerController(playerController), application(application), timeProvider(timeProvider) {}
  ~SessionWatcher() { Deactivate(); }

  void Activate();
  void Deactivate();

  void DontWatchOnce() { skippingPauses = 1; }
  void DontWatch() { skippingPauses = std::numeric_limits<int>::max(); }
  void WatchAgain() { skippingPauses = 0; }

private:
  void OnPause(bool isPaused);
  void OnTick();

  PlayerController& playerController;
  ApplicationEventProvider& application;
  TimeProvider& timeProvider;
  std::vector<Subscription> watching;
  int skippingPauses = 0;
  std::int64_t lastActive = 0;
  float timer = 0;
};

}  // namespace state
