/*
 * Closes the replacement window before its answer is sent; presses after that are ignored.
 */
#include "game/library/older/slot_windows.h"

namespace library {

REFLECT(PineNoNextLevelWindow, ui::Window)
REFLECT(PineReplacementWindow, ui::Window, Preview, OnYesButtonClick, OnNoButtonClick)

void PineReplacementWindow::Answer(bool isYes) {
  if (IsDestroyed()) return;
  Destroy();
  Answered(isYes);
}

}  // namespace library
