/*
 * Tells the player what leaving the open picture means, and passes on the answer. The constructor
 * works everything out once, from the game mode, the kept progress and the level, so later changes
 * don't show. Both buttons end in Answer, which calls back and destroys the window.
 */
#include "game/paint_screen/exit_core_window.h"

#include "game/foundation/container.h"
#include "game/paint_screen/saving.h"
#include "game/painting/levels_progress.h"
#include "game/platform/localization.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/ui/elements/tutorial_state.h"

namespace paint_screen {

REFLECT(ExitCoreWindow, ui::Window, EnergyCost, CanUseLevelProgress, Kept, IsPaidAgain, ProgressPercent,
        OnContinueButtonClick, OnExitButtonClick)

ExitCoreWindow::ExitCoreWindow(std::function<void()> onContinue, std::function<void()> onExit)
    : onContinue(std::move(onContinue)), onExit(std::move(onExit)) {
  auto* mode = Get<play::LobbyController>().GetGameMode();
  EnergyCost = mode ? mode->RequiredEnergy() : 0;
  CanUseLevelProgress = Get<painting::LevelsProgressController>().CanUseLevelProgress() && !ui::IsTutorialPlaying();
  auto loss = mode ? mode->LossByLeaving() : "";
  Kept = platform::Localize(loss.empty() ? "ui.ExitCoreWindow.Message" : loss);
  IsPaidAgain = !CanUseLevelProgress && EnergyCost > 0;
  auto* level = Get<play::LobbyController>().GetLevel();
  int painted = level ? ToInt(level->Get<Saving>().Saver.CompletionPercent() * 100) : 0;
  // With a quarter painted it says 75%, and without a level 100%.
  ProgressPercent = std::to_string(100 - painted) + "%";
}

void ExitCoreWindow::Answer(std::function<void()>& call) {
  // Taken out before it is called, so another tap on the same button can't run it twice.
  if (auto once = std::exchange(call, nullptr)) once();
  Destroy();
}

}  // namespace paint_screen
