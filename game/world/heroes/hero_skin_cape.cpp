#include "engine/core/time.h"
#include "engine/scene/node.h"

namespace world {

// A cape, or the ends of a scarf, hung up at its own place: it lifts behind whoever goes ahead, and sinks when he
// stands. Who jumps to another place or steps back doesn't lift it.
struct HeroSkinCape : Component {
  float Lift = 80;  // in degrees, at full speed

  void OnStart() override {
    prevPosition = Object().Position();
    hanging = Object().LocalRotation();
  }
  void OnLateUpdate() override {
    constexpr float Jump = 2;  // metres in one frame
    Vec3 now = Object().Position(), delta = now - std::exchange(prevPosition, now);
    Vec3 ahead = Object().Parent()->DirectionToWorld({0, 0, 1}), direction = Normalized(delta);
    float distance = Length(delta);
    if (distance > 1e-5f && distance < Jump && Dot(ahead, direction) >= 0)
      velocity = Lerp(velocity, direction, std::min(distance, 1.f));
    velocity = Lerp(velocity, Vec3(), Clamp01(Time::Delta()));
    float lift = std::max(0.f, Dot(velocity, ahead)) * Lift;
    if (std::abs(lift - shown) < .2f) return;  // it comes to rest
    shown = lift;
    Object().SetLocalRotation(hanging * Quat::Euler({lift, 0, 0}));
  }

private:
  Vec3 prevPosition, velocity;
  Quat hanging;
  float shown = 0;
};
REFLECT(HeroSkinCape, Component, Lift)

}  // namespace world
