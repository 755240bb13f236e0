#pragma once
#include "engine/render/particles.h"
#include "engine/ui/graphic.h"

namespace paint_screen {

// Drops of paint and a ring around the finger; gone in half a second.
struct Splash : Component {
  Ref<Image> Ring;
  Ref<Particles> Drops;

  static void Play(Node& parent, Vec3 at, engine::Color color, float size = 1);  // in the world
};

}  // namespace paint_screen
