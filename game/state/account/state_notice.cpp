/*
 * Shows a window for a StateProblem as it comes in: a plain message for trouble with saving or
 * reading, a demand to update for a state from a newer game. The handler hangs on the returned
 * Subscription, so the caller has to keep it.
 */
#include "game/state/account/state_notice.h"

#include "game/ui/windows/blocking_windows.h"
#include "game/ui/windows/custom_window.h"

namespace state {

Subscription TellOfProblems() {
  return Subscribe([](const StateProblem& problem) {
    using enum StateProblemType;
    auto say = [](const char* title, const char* message) {
      ui::Make<ui::MessageWindow>(title, message, ui::BannerType::Failture)->SetActive(true);
    };
    switch (problem.Type) {
      case NotSaved: return say("ui.common.error", "ui.StateProblem.NotSaved");
      case Unreadable: return say("ui.common.error", "ui.StateProblem.Unreadable");
      case OtherFromFuture:
      case FromFuture: {
        bool canBeClosed = problem.Type == OtherFromFuture;  // the player has another one here
        return ui::Make<ui::ForceUpdateWindow>(canBeClosed, "ui.StateProblem.FromFuture")->SetActive(true);
      }
      // Nothing the player must know, so no window opens.
      case SavedAgain: return;
    }
  });
}

}  // namespace state
