#pragma once
#include "engine/motion/tween.h"
#include "engine/render/mesh_renderer.h"

namespace painting {

// The look of one region: blank, hatched while its number is chosen, filled from a point, glittering. Points are in its
// texture coordinates: a square around it is 0 to 1.
class SegmentShape {
public:
  static constexpr float Overlap = .3f;  // of pictures whose neighbours cover each other's edge

  void Construct(MeshRenderer& renderer, float overlapping = 0);  // how far beyond its own edge paint runs
  const engine::Bounds& Bounds() const { return bounds; }         // around its object
  Vec2 UvOf(Vec3 world) const;
  float Side() const;  // the longer one, in the world

  void SetSelected(bool selected) { renderer->Set("_SelectionProgress", selected ? 1.f : 0.f); }
  void SetUnpaintedColor(Color color) { renderer->Set("_UnpaintedColor", color); }
  // 0 seconds: at once. Without a delay its first drop is there before the next frame is drawn.
  void Paint(Color color, Vec2 from, float seconds, float delay = 0);
  void Unpaint(Vec2 to, float seconds);
  void Sparkle(Vec2 from, float seconds);  // only what is painted shows it
  void Unsparkle(Vec2 to, float seconds);
  void ResetView(float seconds);  // blank; what is painted flows back

  // Where paint spreads, every pixel of the board takes longer: the shader only knows how while some does.
  static void SpreadFor(float seconds);
  static void RestWhenDry();  // each frame
  static void Rest();         // the picture has gone

private:
  void Run(const char* value, float to, float seconds, float delay, Tween& tween);
  Ref<MeshRenderer> renderer;
  engine::Bounds bounds;
  float full = 1;  // of what is painted
  Tween filling, sparkling;
};

}  // namespace painting
