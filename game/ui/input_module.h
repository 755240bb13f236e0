#pragma once
#include "engine/ui/pointers.h"

namespace ui {

// Two fingers that move together, turn or part. In pixels, since the frame before.
struct PinchEventData {
  Vec2 Position, DeltaPosition;  // of the middle between them
  float Scale = 1;               // how much farther apart they are
};

struct IPinchEventHandler {
  virtual ~IPinchEventHandler() = default;
  virtual void OnPinch(const PinchEventData& event) = 0;
};

// The game's pointers know pinches, too.
struct InputModule : Pointers {
  void Process() override;
};

}  // namespace ui
