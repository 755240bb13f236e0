#include "game/world/rooms/world_notification.h"

#include "game/platform/asset_service.h"
#include "game/platform/localized_views.h"
#include "game/ui/elements/hud.h"
#include "game/world/rooms/tap_detector.h"
#include "game/world/rooms/widget_target_follower.h"

namespace world {

void ShowWorldNotification(const std::string& key, Vec3 at) {
  static Ref<Node> shown;
  if (shown) return;
  shown = &platform::AssetService::GetAssetInstanceSync("UI/WorldNotification/WorldNotification",
                                                        ui::HUD::GetFlights().Parent());
  shown->Add<WidgetTargetFollower>()->point = at;
  shown->GetBelow<platform::LocalizeText>()->Show(key);
  shown->Destroy(3);
}

// Says something when it is tapped.
struct ShowMessageOnClick : TapDetector {
  std::string Message;
  void OnPointerUp(PointerEvent& event) override {
    if (IsTap(event)) ShowWorldNotification(Message, event.Hit.Point);
  }
};
REFLECT(ShowMessageOnClick, Component, Message)

}  // namespace world
