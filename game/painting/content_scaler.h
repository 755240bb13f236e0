#pragma once
#include "engine/motion/tween.h"
#include "engine/scene/node.h"
#include "game/foundation/ranges.h"
#include "game/foundation/stackable_bool.h"

namespace painting {

// Zooms and pans its object within that of its parent. What a finger or the pointer holds stays under it; what is let
// go outside the ranges springs back. Points are pixels of the screen.
struct ContentScaler : Component {
  FloatRange SoftRange{1, 6};    // of the scales in which it rests
  FloatRange HardRange{.6f, 9};  // of those that fingers can reach
  foundation::StackableBool StaysNear;

  void Pinch(Vec2 middle, Vec2 moved, float scale);
  void Wheel(Vec2 at, float times);  // larger
  void Hold();                       // a finger: what moves by itself stands still
  void BeginDrag() {
    Hold();
    held = !locked;
  }
  void Drag(Vec2 from, Vec2 to);
  void EndDrag() { held = false; }

  // Without a scale it keeps its own. Can be awaited.
  Tween FocusOn(Vec3 world, std::optional<float> scale, float seconds);
  Tween FocusOut(float seconds) {  // the whole picture, unless somebody wants it to stay near
    return StaysNear ? Tween() : FocusOut({}, SoftRange.Min, seconds);
  }
  Tween FocusOut(Vec2 position, float scale, float seconds);  // from its place in the middle
  float CurrentScale() const { return Object().LocalScale().x; }
  Vec2 Home() const { return home; }  // within its parent, from where positions are measured
  bool IsLocked() const { return locked; }
  void SetLocked(bool locked);  // for fingers and the wheel; it rests wherever it was put

  void OnWake() override;
  void OnUpdate() override;

private:
  void Halt();
  Vec2 ToParent(Vec2 screen) const;
  Vec2 Position() const { return Vec2(Object().LocalPosition()) - home; }
  void Place(Vec2 position, float scale);
  void Zoom(Vec2 pivot, float scale);  // what lies at the pivot, in the parent, stays there
  Vec2 Excess(Vec2 position, float scale) const;

  Vec2 home, velocity, pivot;
  float wheelTo = 0;  // the scale to which the wheel has turned; 0: it rests
  float sinceMove = 0;
  bool held = false, locked = false, pinched = false;
  Tween focus;
};

}  // namespace painting
