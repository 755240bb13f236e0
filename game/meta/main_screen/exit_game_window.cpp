#include "engine/device/device.h"
#include "game/ui/windows/custom_window.h"

namespace meta {

// The back key at home.
struct ExitGameWindow : ui::CustomWindow {
  ExitGameWindow() : CustomWindow("ui.ExitCoreWindow.Title", "ui.ExitGameWindow.Message") {
    IsClosable = true;
    AddButton("ui.common.no", [this] { Destroy(); });
    AddButton("ui.common.yes", [] { Device::Quit(); });
  }
};
REFLECT(ExitGameWindow, ui::CustomWindow)

}  // namespace meta
