#include "game/library/library_controller.h"
#include "game/library/library_window.h"
#include "game/ui/windows/window.h"

// Windows that say one thing. Others open them by their names:  ui::Window::Open("NoStarsWindow")
namespace meta {
namespace {

struct NoAdsWindow : ui::Window {};
REFLECT(NoAdsWindow, ui::Window)

struct StarInfoWindow : ui::Window {
  // Pictures bring none any more to whoever has all that the rest of the story costs.
  const bool IsNeeded = Get<library::IStarsNeeds>().CalculateTotalNeededStars() >
                        Get<model::ResourcesController>().Get(model::ResourceType::Star);
  void OnStartGameButtonClick() {
    library::ShowLibrary();
    Destroy();
  }
};
REFLECT(StarInfoWindow, ui::Window, IsNeeded, OnStartGameButtonClick)

struct NoStarsWindow : StarInfoWindow {};
REFLECT(NoStarsWindow, StarInfoWindow)

}  // namespace
}  // namespace meta
