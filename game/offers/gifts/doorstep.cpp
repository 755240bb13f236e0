/*
 * Runs content actions one after another: AtStart from a Prepare step, OnReturn when the
 * application leaves its pause with the main screen free. Whether a return is worth anything is
 * not checked here; the actions decide.
 */
#include "game/foundation/application_event_provider.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/meta/main_screen/main_screen.h"
#include "game/model/actions.h"
#include "game/model/sections.h"
#include "game/ui/elements/tutorial_controller.h"
#include "game/ui/windows/history_window_manager.h"

// What waits for players who come home: when the game starts, and when they take it up again on another day.
namespace offers {
namespace {

struct DoorstepDef {
  std::vector<model::Action> AtStart, OnReturn;
};
REFLECT(DoorstepDef, void, AtStart, OnReturn)
SECTION(DoorstepDef, "Doorstep", 48.5)

class Doorstep {
public:
  explicit Doorstep(ApplicationEventProvider& application) {
    paused = application.ApplicationPaused.Subscribe([this](bool isPaused) {
      if (!isPaused && IsAtHome()) Detach(Run(Get<DoorstepDef>().OnReturn));
    });
  }
  // Takes the list by value, since it must outlive the waits. A call during another run is
  // dropped, not queued.
  Task<> Run(std::vector<model::Action> actions) {
    if (isBusy) co_return;
    auto lock = isBusy.Hold();
    for (auto& action : actions) try {
        // Each action has its own try, so one that throws is logged and the next still runs.
        co_await action->Execute(nullptr);
      } catch (...) {
        LogCurrentException("the doorstep");
      }
  }

private:
  static bool IsAtHome() {
    auto& windows = Get<ui::HistoryWindowManager>();
    // May be null, which counts as no tutorial playing.
    auto* tutorial = Find<ui::TutorialController>();
    return !windows.GetCurrentWindow() && dynamic_cast<meta::MainScreen*>(windows.GetCurrentScreen().get()) &&
           !(tutorial && tutorial->IsPlaying());
  }
  StackableBool isBusy;
  Subscription paused;

public:
  Scope scope;
};
SERVICE(Doorstep)
AT(Prepare, 75, "Doorstep", []() -> Task<> {
  auto& doorstep = Get<Doorstep>();
  auto* home = Find<meta::MainScreen>();
  if (home && !home->IsDestroyed()) co_await doorstep.Run(Get<DoorstepDef>().AtStart);
})

}  // namespace
}  // namespace offers
