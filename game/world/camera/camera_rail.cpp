#include "game/world/camera/compound_camera.h"

namespace world {
namespace {

// A line through the objects below it, whose x grow. It and whoever follows it stand beside each other.
struct CameraRail : Component {
  Vec3 GetPosition(float x) const {
    auto points = Object().Children();
    auto next = std::ranges::find_if(points, [x](auto& point) { return point->LocalPosition().x > x; });
    if (next == points.end()) return points.back()->LocalPosition();
    if (next == points.begin()) return points.front()->LocalPosition();
    Vec3 from = (*std::prev(next))->LocalPosition(), to = (*next)->LocalPosition();
    return Lerp(from, to, (x - from.x) / (to.x - from.x));
  }
};
REFLECT(CameraRail, Component)

// Brings a camera's stand up and down, nearer and further, as the camera on it goes from side to side.
struct CameraRailMover : Component {
  Ref<CameraRail> rail;
  Ref<Node> positionProvider;
  float lerpFactor = 10;

  void OnUpdate() override {
    if (!rail || !rail->Object().ChildCount() || !positionProvider) return;
    Vec3 on = rail->GetPosition(Object().Parent()->ToLocal(positionProvider->Position()).x);
    Vec3 now = Object().LocalPosition(), target{0, on.y, on.z};
    if (now == target) return;
    Vec3 next = Approach(now, target, lerpFactor);
    Object().SetLocalPosition(Distance(next, target) < .001f ? target : next);  // so that the picture comes to rest
  }
};
REFLECT(CameraRailMover, Component, rail, positionProvider, lerpFactor)

}  // namespace
}  // namespace world
