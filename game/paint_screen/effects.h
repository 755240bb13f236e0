#pragma once
#include "engine/render/particles.h"
#include "engine/ui/graphic.h"
#include "game/foundation/effect_manager.h"
#include "game/ui/motion/flight.h"

// What paint does on its way to the card. Each is a view in Effects/, lies on the parent that it is given and goes by
// itself. Places are in the world.
namespace paint_screen {

// Drops of paint and a ring around a point; gone in half a second.
struct TouchEffect : foundation::Effect {
  Ref<Image> Ring;
  Ref<Particles> Drops;

  static void Play(Node& parent, Vec3 at, engine::Color color, float size = 1);

private:
  int burst = 0;  // as drawn
};

// A drop that flies somewhere, and splashes there.
struct FlyFromToEffect : foundation::Effect {
  Ref<Image> Drop;
  ui::FlightPath Path;
  float Splash = 1;  // how large

  // The view is one with such an effect: "SegmentPaintedEffect", "BucketEffect".
  static void Play(const std::string& view, Node& parent, Vec3 from, std::function<Vec3()> target, engine::Color color);

private:
  Task<> ParticleMoving(std::function<Vec3()> target);
};

// Glitters behind a finger, and only while it moves.
struct MagicBrushEffect : foundation::Effect {
  float fadeDuration = 1, disableEmittersDelay = .1f;  // seconds

  static MagicBrushEffect* Play(Node& parent);
  void SetPosition(Vec3 at);
  void Stop();

private:
  void SwitchEmitters(bool enabled);
  Task<> DisableEmitters();
  Running disabling;
};

}  // namespace paint_screen
