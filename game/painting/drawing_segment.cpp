#include "game/painting/drawing_segment.h"

namespace painting {
namespace {

constexpr Color Ink{.184f, .137f, .314f}, Muted{.459f, .4f, .561f};  // of chosen and other numbers
constexpr Color Card{1, .992f, .976f}, Pressed{.93f, .88f, .93f};
constexpr float ShortestFill = .35f, LongestFill = .7f;  // in seconds, by size
constexpr float LargeSide = 4;                           // in the world
constexpr float FirstDrop = .06f;                        // is there before the next frame is drawn

constexpr float Hidden = -1;  // below every distance

}  // namespace

REFLECT(DrawingSegment, Component)

void DrawingSegment::Construct(int id, painting::Segment& segment, int colorId) {
  Id = id;
  ColorId = colorId;
  Segment = segment;
  bounds = segment.Shape->Mesh->Bounds();
}

Vec3 DrawingSegment::Center() const { return Object().ToWorld(bounds.Center()); }

void DrawingSegment::Paint(Vec3 from, float delay) {
  if (std::exchange(IsPainted, true)) return;
  SetPressed(false);
  Vec3 size = bounds.Size();
  Vec2 uv = (Vec2(Object().ToLocal(from)) - Vec2(bounds.Center())) / std::max(size.x, size.y) + Vec2{.5f, .5f};
  Fill({Clamp01(uv.x), Clamp01(uv.y)}, delay);
}

void DrawingSegment::Fill(Vec2 uv, float delay) {
  bool immediate = delay == AtOnce;
  auto& shape = *Segment->Shape;
  Vec3 size = bounds.Size();
  float side = std::max(size.x, size.y) * Object().WorldScale().x;
  Segment->SetVisibilityDistance(Hidden);
  shape.Set("_UvScale", side);
  shape.Set("_PaintedColor", Segment->Color);
  shape.Set("_FillingCenterUv", Vec4{uv.x, uv.y});
  filling.Kill();
  shape.Set("_PaintProgress", immediate ? 1 : delay > 0 ? 0 : FirstDrop);
  if (!immediate)
    filling = Tween::Set(shape, "_PaintProgress", 1, Lerp(ShortestFill, LongestFill, side / LargeSide)).After(delay);
}

void DrawingSegment::ResetView() {
  filling.Kill();
  Segment->SetVisibilityDistance(Hidden);
  Segment->Shape->Set("_PaintProgress", 0.f);
  Segment->Shape->Set("_SelectionProgress", 0.f);
}

void DrawingSegment::RestoreView(bool immediate) {
  if (IsPainted) Fill({.5f, .5f}, immediate ? AtOnce : 0);
}

void DrawingSegment::SetSelected(bool selected) {
  if (std::exchange(isSelected, selected) == selected) return;
  if (IsPainted) return;  // paint may still be running over it
  Segment->Shape->Set("_SelectionProgress", selected ? 1.f : 0.f);
  Segment->SetTextColor(selected ? Ink : Muted);
}

void DrawingSegment::SetPressed(bool pressed) {
  if (pressed && (!isSelected || IsPainted)) return;
  if (std::exchange(isPressed, pressed) == pressed) return;
  Segment->Shape->Set("_UnpaintedColor", pressed ? Pressed : Card);
}

}  // namespace painting
