/*
 * Runs the configured actions one at a time, in order, while the player idles on the main screen.
 * The watcher decides when: window, tutorial and busy changes make it check the screen a frame
 * later and call the controller. The controller decides which: it walks on from its last index
 * until one action completes, then raises ActionCompleted, which brings the watcher back for the
 * next. Index, irritability, first arguments and bag belong to one pass and live until Reset.
 */
#include "game/model/continual_queue.h"

#include "engine/core/format.h"
#include "engine/core/time.h"
#include "game/foundation/application_event_provider.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/section_files.h"
#include "game/model/sections.h"
#include "game/ui/elements/tutorial_state.h"
#include "game/ui/windows/history_window_manager.h"

namespace model {

SERVICE(ContinualQueueController)
SERVICE(ContinualQueueWatcher)
AT(Prepare, AfterAll, "ContinualQueue", [] { Get<ContinualQueueWatcher>().Activate(); })
AT(StartCore, "ContinualQueue", [] { Get<ContinualQueueWatcher>().Deactivate(); })
AT(QuitCore, After("Curtain"), "ContinualQueueReset", [] { Get<ContinualQueueController>().Reset(); })
AT(QuitCore, After("StashedWindows"), "ContinualQueue",
   [](const std::any& result) { Get<ContinualQueueWatcher>().Activate(result); })

REFLECT(ContinualActionDef, void, Id, Action, Irritability, AlwaysRun)
REFLECT(ContinualQueueDef, void, MaxIrritability, Queue)
SECTION(ContinualQueueDef, "ContinualQueue")
SECTION_FILES(.Section = "ContinualQueue", .Folder = "queuedefs")

void ContinualQueueController::Reset() {
  firstArgsAfterReset.reset();
  // The index is raised before it is used, so -1 leads to entry 0.
  lastVisitedActionIdx = -1;
  irritability = 0;
  bag.clear();
}

Task<> ContinualQueueController::TryRunNextAction(std::any args) {
  if (isLocked || IsCompleted()) co_return;
  // Empty arguments leave this without a value, so a later call in the same pass can still supply
  // them.
  if (!firstArgsAfterReset.has_value()) firstArgsAfterReset = std::move(args);
  // Raised after RunNextAction has returned and its lock is gone; under the lock, a listener that
  // asks for the next action would be turned away.
  if (co_await RunNextAction()) ActionCompleted();
}

Task<bool> ContinualQueueController::RunNextAction() {
  auto lock = isLocked.Hold();
  ActionContext context{firstArgsAfterReset, &bag};
  auto head = [this] {
    return "[ContinualQueue] [" + NumberText(irritability) + "/" + NumberText(def.MaxIrritability) + "] ";
  };
  while (!IsCompleted()) {
    // Moves on before the action runs, so one that is skipped or throws does not come again in
    // this pass.
    auto next = def.Queue[++lastVisitedActionIdx];
    if (!next.Action) continue;
    auto description = "'" + next.Action->GetDescription() + "'";
    // With a maximum of 1 and .5 used up, a further .5 makes exactly 1 and may run, while .7 makes
    // 1.2 and is passed over.
    if (!next.AlwaysRun && def.MaxIrritability < irritability + next.Irritability) {
      Console::Log(head() + "SKIPPED IRRITABILITY: " + description);
      continue;
    }
    try {
      auto running = next.Action->Execute(&context);
      if (!running.IsOver()) Console::Log(head() + "RUNNING: " + description);
      if (co_await running == ActionResult::Completed) {
        Console::Log(head() + "COMPLETED: " + description);
        // Counts for AlwaysRun actions too, so they can leave the sum above the maximum.
        irritability += next.Irritability;
        co_return true;
      }
      Console::Log(head() + "SKIPPED: " + description);
    } catch (...) {
      LogCurrentException("the continual queue");
      Console::Error(head() + "ERROR: Id '" + next.Id + "' " + description);
    }
  }
  co_return false;
}

ContinualQueueWatcher::ContinualQueueWatcher(ContinualQueueController& continualQueueController,
                                             ui::HistoryWindowManager& historyWindowManager,
                                             ui::ITutorialController* tutorialController,
                                             ApplicationEventProvider& application)
    : continualQueueController(continualQueueController),
      historyWindowManager(historyWindowManager),
      tutorialController(tutorialController) {
  for (auto* event : {&historyWindowManager.HistoryCleared, &historyWindowManager.ScreenChanged,
                      &continualQueueController.ActionCompleted})
    subscriptions.push_back(event->Subscribe([this] { TryUpdateAfterFrame(); }));
  auto whenFree = [this](bool isBusy) {
    if (!isBusy) TryUpdateAfterFrame();
  };
  subscriptions.push_back(IsBusy.OnChange().Subscribe(whenFree));
  if (tutorialController) subscriptions.push_back(tutorialController->Playing.OnChange().Subscribe(whenFree));
  subscriptions.push_back(application.ApplicationPaused.Subscribe([this](bool isPaused) { OnPause(isPaused); }));
}

void ContinualQueueWatcher::Activate(std::any about) {
  // While active, a further call is ignored together with its arguments.
  if (std::exchange(isActive, true)) return;
  args = std::move(about);
  TryUpdate();
}

void ContinualQueueWatcher::OnPause(bool isPaused) {
  if (isPaused) pausedAt = Time::UtcExact();
  else if (Time::UtcExact() - pausedAt >= LongAbsence) Restart();
}

void ContinualQueueWatcher::Restart() {
  args.reset();
  continualQueueController.Reset();
  TryUpdateAfterFrame();
}

void ContinualQueueWatcher::TryUpdate() {
  if (!isActive || historyWindowManager.GetCurrentWindow()) return;
  auto screen = historyWindowManager.GetCurrentScreen();
  // The cast also gives null when there is no screen.
  if (!dynamic_cast<IMainScreen*>(screen.get()) || !screen->IsActive()) return;
  if (historyWindowManager.IsLocked() || (tutorialController && tutorialController->IsPlaying()) || IsBusy) return;
  Detach(continualQueueController.TryRunNextAction(args));
}

void ContinualQueueWatcher::TryUpdateAfterFrame() {
  // Several events in one frame end in a single try, since the newer wait replaces the older.
  pending.Stop();
  pending = UpdateAfterFrame();
}
Task<> ContinualQueueWatcher::UpdateAfterFrame() {
  co_await NextFrame();
  TryUpdate();
}

}  // namespace model
