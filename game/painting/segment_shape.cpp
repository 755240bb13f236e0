/*
 * Drives the look of a region through shader values, set at once or moved by a tween. Painting,
 * unpainting and resetting share one tween and sparkling has another, so a new change replaces the
 * last of its kind while both kinds can run side by side. The SPREADS keyword and its end time are
 * shared by all shapes: each flow of paint can only prolong that time, and RestWhenDry switches
 * the keyword off once it has passed.
 */
#include "game/painting/segment_shape.h"

#include "engine/core/time.h"
#include "engine/render/shader.h"
#include "engine/scene/node.h"

namespace painting {
namespace {
constexpr float FirstDrop = .06f;
double spreadsUntil = 0;  // in game time
}  // namespace

void SegmentShape::SpreadFor(float seconds) {
  spreadsUntil = std::max(spreadsUntil, Time::Now() + seconds);
  Globals::SetKeyword("SPREADS", true);
}
void SegmentShape::RestWhenDry() {
  if (Time::Now() > spreadsUntil) Rest();
}
void SegmentShape::Rest() {
  Globals::SetKeyword("SPREADS", false);
  spreadsUntil = 0;
}

void SegmentShape::Construct(MeshRenderer& of, float overlapping) {
  full = 1 + overlapping;
  renderer = of;
  bounds = of.Mesh->Bounds();
  renderer->Set("_UvScale", Side());
}

Vec2 SegmentShape::UvOf(Vec3 world) const {
  Vec3 size = bounds.Size();
  // Both axes are divided by the longer side, so distances keep their proportions. In a region 40
  // wide and 20 high, the top edge is at 10 / 40 + .5 = .75.
  Vec2 uv = (Vec2(renderer->Object().ToLocal(world)) - Vec2(bounds.Center())) / std::max(size.x, size.y);
  return {Clamp01(uv.x + .5f), Clamp01(uv.y + .5f)};
}

float SegmentShape::Side() const {
  Vec3 size = bounds.Size();
  return std::max(size.x, size.y) * renderer->Object().WorldScale().x;
}

void SegmentShape::Run(const char* value, float to, float seconds, float delay, Tween& tween) {
  tween.Kill();
  if (seconds > 0) tween = Tween::Set(*renderer, value, to, seconds).After(delay);
  else renderer->Set(value, to);
}

void SegmentShape::Paint(Color color, Vec2 from, float seconds, float delay) {
  renderer->Set("_UvScale", Side());  // the picture may have been zoomed
  renderer->Set("_PaintedColor", color);
  renderer->Set("_FillingCenterUv", Vec4{from.x, from.y});
  // Progress that is already beyond the first drop stays: .5 remains .5 and doesn't fall back to
  // .06.
  if (delay == 0) renderer->Set("_PaintProgress", std::max(FirstDrop, renderer->Value("_PaintProgress").x));
  // Includes the delay, or the keyword could go off before this paint has finished.
  SpreadFor(delay + seconds);
  Run("_PaintProgress", full, seconds, delay, filling);
}

void SegmentShape::Unpaint(Vec2 to, float seconds) {
  renderer->Set("_FillingCenterUv", Vec4{to.x, to.y});
  SpreadFor(seconds);
  Run("_PaintProgress", 0, seconds, 0, filling);
}

void SegmentShape::Sparkle(Vec2 from, float seconds) {
  Globals::SetKeyword("SPARKLES", true);
  renderer->Set("_FillingCenterUv", Vec4{from.x, from.y});
  Run("_SparklesProgress", 1, seconds, 0, sparkling);
}

void SegmentShape::Unsparkle(Vec2 to, float seconds) {
  renderer->Set("_FillingCenterUv", Vec4{to.x, to.y});
  Run("_SparklesProgress", 0, seconds, 0, sparkling);
}

void SegmentShape::ResetView(float seconds) {
  sparkling.Kill();
  for (auto* value : {"_SparklesProgress", "_SelectionProgress"}) renderer->Set(value, 0.f);
  SpreadFor(seconds);
  Run("_PaintProgress", 0, seconds, 0, filling);
}

}  // namespace painting
