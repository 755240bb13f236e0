#pragma once
#include "game/painting/segment.h"
#include "game/painting/segment_shape.h"

namespace painting {

// What the player has made of a region: blank, hatched while its colour is chosen, or painted.
struct DrawingSegment : Component {
  int Id = 0;  // from 1
  int ColorId = 0;
  bool IsPainted = false;
  bool IsSparkled = false, IsPaintedBySparkle = false;
  Ref<painting::Segment> Segment;
  SegmentShape Shape;

  void Construct(int id, painting::Segment& segment, int colorId, float overlapping = 0);
  static constexpr float AtOnce = -1;
  void Paint(Vec3 from, float delay = 0);  // colour runs out from a point of the world
  void Unpaint(Vec3 to);
  void Sparkle(Vec3 from, bool immediate);
  void Unsparkle(Vec3 to);
  void ResetView(float seconds);      // looks blank, with a touch of its colour
  void RestoreView(bool immediate);   // and painted again if it is; colour runs from its middle
  void SetSelected(bool isSelected);  // its colour is chosen
  void SetPressed(bool isPressed);    // while a finger is on it

  Vec3 Center() const;  // of its box, in the world
  float WorldSize() const { return Length(MeshBounds().Size()) * Object().WorldScale().x; }
  const Bounds& MeshBounds() const { return Shape.Bounds(); }  // around its position

private:
  void Fill(Vec2 uv, float delay);
  void ShowNumber(bool shown);
  float Duration() const;
  float numberDistance = 0;
  bool isSelected = false, isPressed = false;
};

}  // namespace painting
