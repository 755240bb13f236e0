#include "game/library/pine_window.h"
#include "game/ui/windows/window.h"

// Windows that say one thing. Others open them by their names:  ui::Window::Open("NoStarsWindow")
namespace meta {
namespace {

struct NoAdsWindow : ui::Window {};
REFLECT(NoAdsWindow, ui::Window)

struct StarInfoWindow : ui::Window {
  void OnStartGameButtonClick() {
    library::ShowPineWindow();
    Destroy();
  }
};
REFLECT(StarInfoWindow, ui::Window, OnStartGameButtonClick)

struct NoStarsWindow : StarInfoWindow {};
REFLECT(NoStarsWindow, StarInfoWindow)

}  // namespace
}  // namespace meta
