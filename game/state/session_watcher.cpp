/*
 * Turns the application's events into sessions of the player. Activate subscribes and starts a
 * session; from then on pauses decide whether it goes on, and ticks add up the time played.
 * Deactivate undoes this and ends the session.
 */
#include "game/state/session_watcher.h"

#include "engine/core/time.h"
#include "game/foundation/container.h"
#include "game/foundation/service.h"
#include "game/foundation/web_browser.h"
#include "game/model/economy/purchases.h"

namespace state {

SERVICE(SessionWatcher)

void SessionWatcher::Activate() {
  // The list of subscriptions doubles as the flag, so a second call starts no second session.
  if (!watching.empty()) return;
  watching.push_back(application.ApplicationPaused.Subscribe([this](bool isPaused) { OnPause(isPaused); }));
  watching.push_back(application.ApplicationQuit.Subscribe([this] { playerController.EndSession(0); }));
  watching.push_back(application.ApplicationTick.Subscribe([this] { OnTick(); }));
  watching.push_back(Get<WebBrowser>().BeforeOpen.Subscribe([this] { DontWatchOnce(); }));
  playerController.StartSession();
  lastActive = timeProvider.GetUtcTime();
}

void SessionWatcher::Deactivate() {
  if (watching.empty()) return;
  watching.clear();
  playerController.EndSession(0);
  timer = 0;
}

void SessionWatcher::OnPause(bool isPaused) {
  auto now = timeProvider.GetUtcTime();
  auto* store = Find<model::InAppsController>();
  if (isPaused || (store && store->IsProcessing)) {
    // During a purchase coming back also lands here, so that absence never counts and uses up no
    // skip.
    lastActive = now;
  } else if (skippingPauses > 0) {
    --skippingPauses;
  } else if (now - lastActive >= SessionChangeDelay) {
    // The old session ends when the player left, not when they came back.
    playerController.EndSession(lastActive);
    playerController.StartSession();
  }
}

void SessionWatcher::OnTick() {
  timer += Time::RealDelta();
  if (timer < UpdateInterval) return;
  // Keeps the remainder, so that uneven frames lose no time.
  timer -= UpdateInterval;
  playerController.UpdateTotalGameDuration(UpdateInterval);
}

}  // namespace state
