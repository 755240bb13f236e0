#include "game/state/account/absence.h"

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

Task<> Absence::AskServer() {
  constexpr int Patience = 3;  // seconds
  co_await ui::RunWithLockScreen(server.Await(Patience), .2, 0);
  if (server.GetStatus() == StateSaverStatus::NeedToReload) Emit(GameMustReload());
  if (server.GetStatus() == StateSaverStatus::NeedToResolve) Get<model::ContinualQueueWatcher>().Restart();  // it asks
}

}  // namespace state
