/*
 * Turns the tilt of the device, or curves, into small shifts and turns of layers.
 * ParallaxController enables and disables its behaviours along with itself. In each update it asks
 * the first one able to give a value and passes that value to all its components, which scale it
 * by their own power.
 */
#include "engine/core/curve.h"
#include "engine/core/time.h"
#include "engine/device/gyroscope.h"
#include "engine/motion/motion.h"

// Layers of a view that shift or turn a little, as if one looked past them. The value comes from the first source that
// there is: where no gyroscope is, curves play by themselves.
namespace world {
namespace {

struct ParallaxBehaviour : Component {
  virtual bool CanGetValue() const { return false; }
  virtual std::optional<Vec3> GetParallaxValue() { return std::nullopt; }
  virtual void EnableBehaviour() {}
  virtual void DisableBehaviour() {}
  // Covers a behaviour destroyed without its controller being disabled. DisableBehaviour may
  // therefore run twice and has to bear it.
  void OnDestroy() override { DisableBehaviour(); }
};
REFLECT(ParallaxBehaviour, Component)

// Follows how the device is held. A view always begins level.
struct GyroParallaxBehaviour : ParallaxBehaviour {
  // Must be above 0, since it is both the range of the clamp and a divisor.
  float AngleLimitDegrees = 30;  // at this tilt a value is 1

  bool CanGetValue() const override { return isGyroAvailable; }
  void EnableBehaviour() override {
    angles = {};
    // Asked only here, so a gyroscope that turns up later counts from the next enabling on.
    isGyroAvailable = isEnabled = Gyroscope::IsThere();
    if (isEnabled) Gyroscope::SetEnabled(true);
  }
  void DisableBehaviour() override {
    // Releases the gyroscope once for each time it was taken, however often this is called.
    if (std::exchange(isEnabled, false)) Gyroscope::SetEnabled(false);
  }
  void OnUpdate() override {
    if (!isEnabled) return;
    auto limit = [this](float angle) { return std::clamp(angle, -AngleLimitDegrees, AngleLimitDegrees); };
    Vec3 now = angles - Gyroscope::Rate() * (ToDegrees * Time::Delta());
    // The sum itself is limited, not just the value given out. After turning 50 degrees and 10
    // back it stands at 20, where an unlimited sum would still be at 40 and show no change.
    angles = {limit(now.x), limit(now.y), limit(now.z)};
  }
  std::optional<Vec3> GetParallaxValue() override {
    return isEnabled ? std::optional(angles / AngleLimitDegrees) : std::nullopt;
  }

private:
  Vec3 angles;
  bool isGyroAvailable = false, isEnabled = false;
};
REFLECT(GyroParallaxBehaviour, ParallaxBehaviour, AngleLimitDegrees)

struct AnimatedParallaxBehaviour : ParallaxBehaviour {
  Curve XCurve, YCurve, ZCurve;

  bool CanGetValue() const override { return true; }
  // Curves start from their beginning whenever the view is enabled.
  void EnableBehaviour() override { start = Time::Now(); }
  std::optional<Vec3> GetParallaxValue() override { return Vec3{At(XCurve), At(YCurve), At(ZCurve)}; }

private:
  double start = 0;
  float At(const Curve& curve) const {
    // An empty curve gives 0, and the remainder below is never taken by a length of 0.
    if (curve.Length() <= 0) return 0;
    // Each curve repeats by its own length: 5 seconds into a curve of 2 it is read at 1.
    return curve.At(static_cast<float>(std::fmod(Time::Now() - start, curve.Length())));
  }
};
REFLECT(AnimatedParallaxBehaviour, ParallaxBehaviour, XCurve, YCurve, ZCurve)

struct ParallaxComponent : Component {
  virtual void ApplyParallax(Vec3 value) {}
};
REFLECT(ParallaxComponent, Component)

struct ParallaxDisplacementComponent : ParallaxComponent {
  Vec2 DisplacementPower;

  void ApplyParallax(Vec3 value) override {
    // Measured at the first value and then kept, so a later change of the parent's size has no
    // effect.
    if (reach == Vec2()) reach = Object().Parent()->Size() / 2;
    // A turn about y shifts sideways, one about x up or down. With y at .5, a parent 400 wide and
    // a power of .1, the shift is .5 * 200 * .1 = 10. It replaces the layer's position instead of
    // adding to it.
    Object().SetLocalPosition({value.y * reach.x * DisplacementPower.x, value.x * reach.y * DisplacementPower.y});
  }

private:
  Vec2 reach;
};
REFLECT(ParallaxDisplacementComponent, ParallaxComponent, DisplacementPower)

struct ParallaxRotationComponent : ParallaxComponent {
  Vec3 RotationPower;
  void ApplyParallax(Vec3 value) override { Object().SetLocalRotation(Quat::Euler(value * RotationPower)); }
};
REFLECT(ParallaxRotationComponent, ParallaxComponent, RotationPower)

struct ParallaxController : Component {
  std::vector<Ref<ParallaxComponent>> Components;
  std::vector<Ref<ParallaxBehaviour>> Behaviours;  // the first that can give a value does

  void OnEnable() override {
    // All are enabled, not just the first, because the gyroscope behaviour can't tell before this
    // whether it has a value.
    for (auto& behaviour : Behaviours)
      if (behaviour) behaviour->EnableBehaviour();
  }
  void OnDisable() override {
    for (auto& behaviour : Behaviours)
      if (behaviour) behaviour->DisableBehaviour();
  }
  void OnUpdate() override {
    // Meanwhile the layers stay where they were last put.
    if (Motion::Rests(0)) return;
    auto source = std::ranges::find_if(Behaviours, [](auto& one) { return one && one->CanGetValue(); });
    // If the chosen source gives nothing after all, the next one isn't tried and the layers stay
    // as they are.
    auto value = source != Behaviours.end() ? (*source)->GetParallaxValue() : std::nullopt;
    if (!value) return;
    for (auto& component : Components)
      if (component) component->ApplyParallax(*value);
  }
};
REFLECT(ParallaxController, Component, Components, Behaviours)

}  // namespace
}  // namespace world
