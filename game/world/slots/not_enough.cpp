#include "game/world/slots/not_enough.h"

#include "game/foundation/container.h"
#include "game/play/shop_controller.h"
#include "game/ui/windows/window.h"

namespace world {

struct NotEnoughWindow : ui::Window {
  int Missing;
  NotEnoughWindow(const std::string& resource, int missing)
      : Window("UI/NotEnoughWindow/" + resource), Missing(missing) {}
  NotEnoughWindow() : NotEnoughWindow("Gold", 0) {}
  void OnShopButtonClick() {
    Destroy();
    play::OpenShop(model::ResourceType::Gold, "SlotSelectorWindow");
  }
};
REFLECT(NotEnoughWindow, ui::Window, Missing, OnShopButtonClick)

void ShowNotEnoughResources(model::ResourceType type, int price) {
  int missing = price - Get<model::ResourcesController>().Get(type);
  if (missing > 0) ui::Make<NotEnoughWindow>(EnumName(type), missing)->SetActive(true);
}

}  // namespace world
