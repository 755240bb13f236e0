#pragma once
#include "engine/scene/component.h"
#include "engine/ui/pointers.h"

namespace world {

// A tap on something in a room: not the end of a drag, and no second finger.
struct TapDetector : engine::Component {
  engine::Event<engine::PointerEvent> OnTap;
  void OnPointerDown(engine::PointerEvent&) override {}  // so that the end comes here, too
  void OnPointerUp(engine::PointerEvent& event) override {
    if (IsTap(event)) OnTap(event);
  }
  static bool IsTap(const engine::PointerEvent& event);
};

}  // namespace world
