#pragma once
#include "game/ui/windows/window.h"

namespace paint_screen {

// Asks whoever leaves a picture before it is finished, and says what becomes of it. Closed without an answer, all stays
// as it was.
struct ExitCoreWindow : ui::Window {
  Property<int> EnergyCost;            // of beginning it again
  Property<bool> CanUseLevelProgress;  // what is painted is kept …
  std::string Kept;                    // … and what going on costs, in words
  Property<bool> IsPaidAgain;
  Property<std::string> ProgressPercent;  // that is still to paint

  ExitCoreWindow(std::function<void()> onContinue, std::function<void()> onExit);
  void OnContinueButtonClick() { Answer(onContinue); }
  void OnExitButtonClick() { Answer(onExit); }

private:
  void Answer(std::function<void()>& call);
  std::function<void()> onContinue, onExit;
};

}  // namespace paint_screen
