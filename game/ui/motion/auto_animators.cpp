#include "engine/assets/template.h"
#include "engine/async/waits.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/motion/motion.h"
#include "engine/motion/tween.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/callbacks.h"
#include "engine/ui/graphic.h"
#include "game/foundation/random_generator.h"
#include "game/foundation/scene_utils.h"
#include "game/ui/motion/material_color.h"

// What keeps something moving by itself.
namespace ui {
namespace {

// Follows a sine of game time.
float Wave(float cycles, float offset) {
  return static_cast<float>(std::sin(2 * std::numbers::pi * cycles * Time::Now() + offset));
}

}  // namespace

// One image lights up after the other, `Range` seconds apart.
struct AutoBlinking : Component {
  std::vector<Ref<Image>> Images;
  float Range = 1;

  void OnEnable() override {
    startTime = Time::Now();
    for (auto& fade : fades) fade.Kill();
    fades.clear();
  }
  void OnUpdate() override {
    float cycle = Range * static_cast<float>(Images.size()), peak = 0;
    if (cycle <= 0) return;
    float now = static_cast<float>(std::fmod(Time::Now() - startTime, cycle));
    for (auto& image : Images) {
      peak += Range;
      float away = std::min(std::abs(now - peak), std::abs(now - (peak - cycle)));
      if (image) image->Color.a = Clamp01(1 - away / Range);
    }
  }
  void OnDisable() override {
    for (auto& image : Images)
      if (image) fades.push_back(Tween::Alpha(*image, 0, .1f));
  }

private:
  double startTime = 0;
  std::vector<Tween> fades;
};
REFLECT(AutoBlinking, Component, Images, Range)

// From colour to colour, in an order that is the same each time.
struct AutoChangeMaterialsColor : Component {
  std::vector<Ref<MeshRenderer>> meshRenderers;
  float duration = 1;
  std::vector<Color> colors;
  int startSeed = 0;

  void OnEnable() override {
    if (!colors.empty()) Run(Change());
  }

private:
  Task<> Change() {
    int seed = startSeed;
    RandomGenerator random([&] { return seed; }, [&](int to) { seed = to; });
    for (float seconds = 0;; seconds = duration) {
      Color next = random.GetRandom(colors);
      for (auto& renderer : meshRenderers)
        if (renderer) TweenMaterialColor(*renderer, next, seconds);
      if (seconds > 0) co_await Delay(seconds);
      else if (duration <= 0) co_return;
    }
  }
};
REFLECT(AutoChangeMaterialsColor, Component, meshRenderers, duration, colors, startSeed)

// Switches something on a little later than itself.
struct AutoEnable : Component {
  Ref<Component> component;
  float delay = 1;
  void OnEnable() override { Run(Enable()); }

private:
  Task<> Enable() {
    co_await Delay(delay);
    if (component) component->SetEnabled(true);
  }
};
REFLECT(AutoEnable, Component, component, delay)

// Calls methods again and again, the first time at once.
struct AutoTicker : Component {
  float tickPeriod = 1;
  Callbacks tick;
  void OnEnable() override { Run(Tick()); }

private:
  Task<> Tick() {
    for (;; co_await Delay(std::max(tickPeriod, .001f))) tick();
  }
};
REFLECT(AutoTicker, Component, tickPeriod, tick)

// Drifts across a strip and comes back from its other side.
struct AutoHorizontalMovement : Component {
  float Speed = 10;  // in world units a second
  Ref<Node> Bounds;
  float Offset = .1f;

  void OnUpdate() override {
    if (!Bounds) return;
    Rect strip = GetWorldRect(*Bounds);
    Vec3 at = Object().Position() + Vec3(Speed * Time::Delta(), 0);
    Object().SetPosition(at);
    Rect own = GetWorldRect(Object());
    bool overlaps = strip.Overlaps(own);
    if (std::exchange(hadOverlap, overlaps) && !overlaps) {
      float away = strip.width / 2 + own.width / 2 + Offset;
      at.x = strip.Center().x - std::copysign(away, Speed);
      Object().SetPosition(at);
    }
  }

private:
  bool hadOverlap = false;
};
REFLECT(AutoHorizontalMovement, Component, Speed, Bounds, Offset)

// The shine of a fire or a lamp, a body of the material RoomFading: without a beat, and still when nobody looks.
struct AutoLightFlickering : Component {
  float amplitude = 1, frequency = 3, offset = 0;

  void OnWake() override {
    light = Get<MeshRenderer>();
    if (light) originalIntensity = light->Value("_Alpha").x;
  }
  void OnUpdate() override {
    if (!light || Motion::Rests(0)) return;
    float at = static_cast<float>(Time::Now() * frequency) + offset;
    light->Set("_Alpha", originalIntensity + Noise(at, 0) * amplitude);
  }

private:
  Ref<MeshRenderer> light;
  float originalIntensity = 1;
};
REFLECT(AutoLightFlickering, Component, amplitude, frequency, offset)

// So many copies, each for a moment here and for a moment there.
struct SaluteAnimationView : Component {
  Asset<Template> SaluteTemplate;
  int NumSalutes = 1;
  float Duration = .5f, Delay = .1f;  // of each, and until the next copy begins
  Vec3 MinPosition, MaxPosition;

  void OnEnable() override { Run(Begin()); }
  void OnDisable() override {
    for (auto& salute : std::exchange(salutes, {}))
      if (salute) salute->Destroy();
  }

private:
  std::vector<Ref<Node>> salutes;

  Task<> Begin() {
    for (int i = 0; SaluteTemplate && i < NumSalutes; ++i) {
      Node& salute = Instantiate(*SaluteTemplate->Root, &Object());
      salutes.push_back(&salute);
      Run(Blink(&salute));
      co_await engine::Delay(Delay);
    }
  }
  Task<> Blink(Ref<Node> salute) {
    for (; salute; co_await NextFrame()) {
      auto within = [this](float Vec3::* axis) { return Random::Range(MinPosition.*axis, MaxPosition.*axis); };
      salute->SetLocalPosition({within(&Vec3::x), within(&Vec3::y), within(&Vec3::z)});
      salute->SetActive(true);
      co_await engine::Delay(Duration);
      if (salute) salute->SetActive(false);
    }
  }
};
REFLECT(SaluteAnimationView, Component, SaluteTemplate, NumSalutes, Duration, Delay, MinPosition, MaxPosition)

struct AutoSinColor : Component {
  float Frequency = 2, Offset = 0;  // in radians a second
  Color Color1, Color2{0, 0, 0, 1};
  void OnUpdate() override {
    float part = std::sin(static_cast<float>(Frequency * Time::Now()) + Offset) * .5f + .5f;
    Get<Graphic>()->Color = Lerp(Color1, Color2, part);
  }
};
REFLECT(AutoSinColor, Component, Frequency, Offset, Color1, Color2)

struct AutoSinMovement : Component {
  float Amplitude = .2f, Frequency = .5f, Offset = 0;  // in cycles a second
  void OnWake() override { startPosition = Object().LocalPosition(); }
  void OnUpdate() override { Object().SetLocalPosition(startPosition + Vec3(0, Amplitude * Wave(Frequency, Offset))); }

private:
  Vec3 startPosition;
};
REFLECT(AutoSinMovement, Component, Amplitude, Frequency, Offset)

struct AutoSinWobble : Component {
  Vec3 Amplitude{1, 1, 1}, Frequency{.5f, .5f, .5f}, Offset;  // in degrees, cycles a second
  void OnWake() override { startEulerAngles = Object().LocalRotation().ToEuler(); }
  void OnUpdate() override {
    Vec3 by{Wave(Frequency.x, Offset.x), Wave(Frequency.y, Offset.y), Wave(Frequency.z, Offset.z)};
    Object().SetLocalRotation(Quat::Euler(startEulerAngles + by * Amplitude));
  }

private:
  Vec3 startEulerAngles;
};
REFLECT(AutoSinWobble, Component, Amplitude, Frequency, Offset)

}  // namespace ui
