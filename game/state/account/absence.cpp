#include "game/state/account/absence.h"

#include "engine/async/at_most.h"
#include "engine/device/input.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/continual_queue.h"
#include "game/platform/release_settings.h"
#include "game/state/account/state_choice.h"
#include "game/ui/windows/lock_screen.h"

namespace state {

SERVICE(Absence)
AT(Init, After("RemoteState"), "Absence", [] {
  if (platform::RequestManager(platform::ReleaseSetting("Servers.UserState")).HasAddress()) Get<Absence>();
})

Absence::Absence(ApplicationEventProvider& application, TimeProvider& time, CloudStateSaver& server)
    : time(time), server(server), seenAt(time.GetUtcTime()) {
  tick = application.ApplicationTick.Subscribe([this] {
    if (lastUse != Input::LastUse()) See();
  });
  paused = application.ApplicationPaused.Subscribe([this](bool isPaused) {
    if (!isPaused) See();
  });
}

void Absence::See() {
  constexpr int Long = 120;  // seconds: a small picture takes no more
  lastUse = Input::LastUse();
  auto now = time.GetUtcTime();
  if (now - std::exchange(seenAt, now) >= Long) Detach(AskServer());
}

// The server may still be busy with what was sent when the player left: nobody waits for that.
Task<> Absence::AskServer() {
  constexpr double ATouch = .3, Patience = 3;  // seconds
  Completion<> answer;
  Detach(Ask(answer, static_cast<int>(Patience)));
  co_await AtMost(ATouch, answer);  // the one by which he is back counts, too
  if (!answer.IsOver()) co_await ui::RunWithLockScreen(AtMost(Patience, answer), .2, 0);
}

Task<> Absence::Ask(Completion<> answer, int patience) {
  co_await server.Await(patience);
  answer.Complete();
  if (server.GetStatus() == StateSaverStatus::NeedToReload) Emit(GameMustReload());
  if (server.GetStatus() == StateSaverStatus::NeedToResolve) Get<model::ContinualQueueWatcher>().Restart();  // it asks
}

}  // namespace state
