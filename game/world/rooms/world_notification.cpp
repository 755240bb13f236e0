/*
 * Puts one short localized message at a point of the room, and lets a thing of the room say one
 * when it is tapped. The tap hands its hit point, colour and delay to the function, which fills an
 * instance of the asset and destroys it after that time.
 */
#include "game/world/rooms/world_notification.h"

#include "engine/motion/clip.h"
#include "game/platform/asset_service.h"
#include "game/platform/localized_views.h"
#include "game/ui/elements/hud.h"
#include "game/world/rooms/tap_detector.h"
#include "game/world/rooms/widget_target_follower.h"

namespace world {

void ShowWorldNotification(const std::string& key, Vec3 at, Color color, float seconds) {
  static Ref<Node> shown;
  // Nothing here resets the reference: the next message can come once the destroyed node leaves it
  // empty.
  if (shown) return;
  shown = &platform::AssetService::GetAssetInstanceSync("UI/WorldNotification/WorldNotification",
                                                        ui::HUD::GetFlights().Parent());
  shown->Add<WidgetTargetFollower>()->point = at;
  auto& words = *shown->GetBelow<platform::LocalizeText>();
  words.Show(key);
  words.Get<Text>()->Color = color;
  auto& player = *shown->Get<ClipPlayer>();
  // With 6 seconds the clip plays at half speed, with the default Delay of 1 at three times its
  // speed.
  if (auto* saying = player.Find("Saying")) saying->Speed = 3 / seconds;  // it is made for three
  shown->Destroy(seconds);
}

// Says something when it is tapped.
struct ShowMessageOnClick : TapDetector {
  std::string Message;
  engine::Color Color{1, 1, 1, 1};
  float Delay = 1;  // before it goes
  void OnPointerUp(PointerEvent& event) override {
    if (IsTap(event)) ShowWorldNotification(Message, event.Hit.Point, Color, Delay);
  }
};
REFLECT(ShowMessageOnClick, Component, Message, Color, Delay)

}  // namespace world
