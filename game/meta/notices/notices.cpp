#include "game/library/pine_window.h"
#include "game/ui/windows/window.h"

// Windows that say one thing. Others open them by their names:  ui::Window::Open("NoStarsWindow")
namespace meta {
namespace {

struct NoAdsWindow : ui::Window {
  NoAdsWindow() : Window("UI/NoAdsWindow/NoAdsWindow") {}
};
REFLECT(NoAdsWindow, ui::Window)

struct StarInfoWindow : ui::Window {
  explicit StarInfoWindow(std::string path = "UI/StarInfoWindow/StarInfoWindow") : Window(std::move(path)) {}
  void OnStartGameButtonClick() {
    library::ShowPineWindow();
    Destroy();
  }
};
REFLECT(StarInfoWindow, ui::Window, OnStartGameButtonClick)

struct NoStarsWindow : StarInfoWindow {
  NoStarsWindow() : StarInfoWindow("UI/NoStarsWindow/NoStarsWindow") {}
};
REFLECT(NoStarsWindow, StarInfoWindow)

}  // namespace
}  // namespace meta
