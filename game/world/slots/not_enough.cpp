#include "game/world/slots/not_enough.h"

#include "game/foundation/container.h"
#include "game/play/shop_controller.h"
#include "game/ui/windows/window.h"

namespace world {

struct NotEnoughWindow : ui::Window {
  int Missing;
  explicit NotEnoughWindow(int missing = 0) : Window("UI/NotEnoughWindow/Gold"), Missing(missing) {}
  void OnShopButtonClick() {
    Destroy();
    play::OpenShop(model::ResourceType::Gold, "SlotSelectorWindow");
  }
};
REFLECT(NotEnoughWindow, ui::Window, Missing, OnShopButtonClick)

void ShowNotEnoughResources(model::ResourceType type, int price) {
  int missing = price - Get<model::ResourcesController>().Get(type);
  if (missing <= 0) return;
  if (type != model::ResourceType::Gold)
    return play::OpenShop(type, "SlotSelectorWindow");  // which says where to get it
  ui::Make<NotEnoughWindow>(missing)->SetActive(true);
}

}  // namespace world
