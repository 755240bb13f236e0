#pragma once
#include "engine/device/input.h"
#include "engine/ui/pointers.h"

namespace ui {

// Two fingers that move together, turn or part, since the event before.
struct PinchEventData {
  Vec2 Position, DeltaPosition;  // of the middle between them, in pixels
  float DeltaZoom = 0;           // how many pixels they came closer
  float Scale = 1;               // how many times farther apart they are
  float DeltaAngle = 0;          // in degrees, to the left
};

struct IPinchEventHandler {
  virtual ~IPinchEventHandler() = default;
  virtual void OnPinch(const PinchEventData& event) = 0;
};

// How far a finger may slip before it drags, in pixels of a screen with 160 to the inch.
struct DragThresholdUtil {
  static void Set(int value);
  static int Get();
};

std::string ToFullString(const Touch& touch);  // all that is known of a finger

// The game's pointers know pinches, too.
struct InputModule : Pointers {
  void Process() override;

private:
  // Where the fingers were, as far as handlers know. Both moving and parting count only when they are meant; then the
  // first event makes up for it, so that whatever lies below the fingers stays there.
  Vec2 middle, between;
  std::pair<int, int> fingers;  // whose places these are
  bool isMoving = false, isZooming = false;
};

}  // namespace ui
