#pragma once
#include "engine/scene/component.h"
#include "engine/ui/pointers.h"

namespace ui {

// A finger that rests on its object, with its progress: what is short raises nothing, and a second finger or lifting
// interrupts. Lifting after the end interrupts, too.
struct LongTapDetector : Component {
  static inline float holdDuration = .5f;
  Event<PointerEvent> OnStarted;
  Event<float> OnHolding;  // 0 to 1, each frame
  Event<> OnInterrupted, OnFinished;

  void Interrupt();
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent&) override { Interrupt(); }
  void OnDisable() override { Interrupt(); }

private:
  Task<> Hold(PointerEvent event);
  Running hold;
  bool isStarted = false;
};

// Two quick taps at one place.
struct DoubleTapDetector : Component {
  float timeBetweenClicks = .15f, maxDistance = 150;  // in seconds and pixels
  Event<PointerEvent> OnDoubleTap;

  void OnPointerDown(PointerEvent& event) override;

private:
  double lastTap = -1;
  Vec2 lastTapPosition;
};

}  // namespace ui
