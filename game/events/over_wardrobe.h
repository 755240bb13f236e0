#pragma once
#include "game/platform/asset_service.h"
#include "game/ui/windows/window_manager.h"
#include "game/world/wardrobe/wardrobe_window.h"

namespace events {

// How much the player has of what an event takes for clothes, over the wardrobe, where he spends it. A service of the
// event's own file, which hands it to the window manager:
//
//   struct TicketsOverWardrobe : OverWardrobe { … };
//   SERVICE(TicketsOverWardrobe)
//   AT(Init, After("MainScreen"), "Tickets", [] { Get<ui::WindowManager>().AddResolver(Get<TicketsOverWardrobe>()); })
struct OverWardrobe : ui::IWindowResolver, Living {
  const std::string Name;  // of its view: UI/Name/Name
  explicit OverWardrobe(std::string name) : Name(std::move(name)) {}

  virtual std::shared_ptr<Context> MakeModel() const = 0;  // null: nothing is sold there now

  void OnWindowVisibilityChanged(ui::Window& window, bool isVisible) override {
    auto* wardrobe = typeid(window) == typeid(world::WardrobeWindow) ? window.SceneObject() : nullptr;
    if (!isVisible || !wardrobe || wardrobe->Find(Name)) return;
    if (auto model = MakeModel())
      platform::AssetService::GetAssetInstanceSync("UI/" + Name + "/" + Name, wardrobe)
          .Add<ItemDataContext>()
          ->SetContext(std::move(model));
  }
};

}  // namespace events
