/*
 * Leads one region through blank, pressed, painted and sparkled: the flags hold its state, Shape
 * shows colour and glitter, and Segment the number. Construct has to come first. Most changes go
 * through std::exchange, so repeating one does nothing. ResetView and RestoreView change only the
 * looks and leave IsPainted and IsSparkled alone.
 */
#include "game/painting/drawing_segment.h"

namespace painting {
namespace {

constexpr Color Ink{.184f, .137f, .314f}, Muted{.459f, .4f, .561f};  // of chosen and other numbers
constexpr Color Card{1, .992f, .976f}, Pressed{.93f, .88f, .93f};
constexpr float Touch = .3f;                             // of its colour that a region keeps when it only looks blank
constexpr float ShortestFill = .35f, LongestFill = .7f;  // in seconds, by size
constexpr float LargeSide = 4;                           // in the world
constexpr float Hidden = -1;                             // below every distance
constexpr Vec2 Middle{.5f, .5f};

}  // namespace

REFLECT(DrawingSegment, Component)

void DrawingSegment::Construct(int id, painting::Segment& segment, int colorId, float overlapping) {
  Id = id;
  ColorId = colorId;
  Segment = segment;
  Shape.Construct(*segment.Shape, overlapping);
}

Vec3 DrawingSegment::Center() const { return Object().ToWorld(MeshBounds().Center()); }

// A region with a side of 2 is halfway to LargeSide and fills in .35 + .5 * .35 = .525 seconds.
float DrawingSegment::Duration() const { return Lerp(ShortestFill, LongestFill, Shape.Side() / LargeSide); }

void DrawingSegment::ShowNumber(bool shown) {
  // The alpha of the text holds the distance at which the number shows. It is put aside before
  // hiding, but not when hidden already, or Hidden itself would be restored later.
  float distance = Segment->Text->Color.a;
  if (shown) {
    Segment->SetVisibilityDistance(numberDistance);
  } else if (distance != Hidden) {
    numberDistance = distance;
    Segment->SetVisibilityDistance(Hidden);
  }
}

void DrawingSegment::Paint(Vec3 from, float delay) {
  if (std::exchange(IsPainted, true)) return;
  SetPressed(false);
  Fill(Shape.UvOf(from), delay);
}

void DrawingSegment::Fill(Vec2 uv, float delay) {
  ShowNumber(false);
  // AtOnce is a mark and not a time, so it must not reach Shape as a delay.
  bool immediate = delay == AtOnce;
  Shape.Paint(Segment->Color, uv, immediate ? 0 : Duration(), immediate ? 0 : delay);
}

void DrawingSegment::Unpaint(Vec3 to) {
  if (!std::exchange(IsPainted, false)) return;
  ShowNumber(true);
  // SetSelected leaves a painted region's looks alone, so a choice made meanwhile is shown only
  // now.
  Shape.SetSelected(isSelected);
  Segment->SetTextColor(isSelected ? Ink : Muted);
  Shape.Unpaint(Shape.UvOf(to), Duration() / 4);
}

void DrawingSegment::Sparkle(Vec3 from, bool immediate) {
  if (!std::exchange(IsSparkled, true)) Shape.Sparkle(Shape.UvOf(from), immediate ? 0 : Duration());
}

void DrawingSegment::Unsparkle(Vec3 to) {
  if (std::exchange(IsSparkled, false)) Shape.Unsparkle(Shape.UvOf(to), Duration() / 5);
}

void DrawingSegment::ResetView(float seconds) {
  ShowNumber(false);
  Shape.SetUnpaintedColor(Lerp(Card, Segment->Color, Touch));
  Shape.ResetView(seconds);
}

void DrawingSegment::RestoreView(bool immediate) {
  // Calls Fill directly, since Paint returns at once for a region that is painted already. Paint
  // spreads from the middle, as there is no touch to start from.
  if (IsPainted) Fill(Middle, immediate ? AtOnce : 0);
  if (IsSparkled) Shape.Sparkle(Middle, immediate ? 0 : Duration());
}

void DrawingSegment::SetSelected(bool selected) {
  if (std::exchange(isSelected, selected) == selected) return;
  if (IsPainted) return;  // paint may still be running over it
  Shape.SetSelected(selected);
  Segment->SetTextColor(selected ? Ink : Muted);
}

void DrawingSegment::SetPressed(bool pressed) {
  // Only a press is refused. A release has to pass, since Paint calls it after setting IsPainted.
  if (pressed && (!isSelected || IsPainted)) return;
  if (std::exchange(isPressed, pressed) == pressed) return;
  Shape.SetUnpaintedColor(pressed ? Pressed : Card);
}

}  // namespace painting
