#include "engine/device/device.h"
#include "game/ui/windows/window.h"

namespace meta {

// The back key at home.
struct ExitGameWindow : ui::Window {
  void OnYesButtonClick() { Device::Quit(); }
};
REFLECT(ExitGameWindow, ui::Window, OnYesButtonClick)

}  // namespace meta
