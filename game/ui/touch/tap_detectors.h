#pragma once
#include "engine/scene/callbacks.h"
#include "engine/ui/controls.h"
#include "engine/ui/pointers.h"

namespace ui {

// A finger that rests on its object, with its progress: what is short raises nothing, and a second finger or lifting
// interrupts. Lifting after the end interrupts, too.
struct LongTapDetector : Component {
  static inline float holdDuration = .5f;
  float Duration = 0;   // in seconds; 0: as long as everywhere
  Callbacks OnLongTap;  // at the end, for views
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

// Whether a tap follows another one quickly, and at the same place.
class DoubleTap {
public:
  bool Next(Vec2 at, double seconds, float pixels);  // each of them is told; true for a second one
  void Forget() { last = -1; }

private:
  double last = -1;
  Vec2 place;
};

struct DoubleTapDetector : Component {
  float timeBetweenClicks = .15f, maxDistance = 150;  // in seconds and pixels
  Event<PointerEvent> OnDoubleTap;
  Callbacks OnTwice;  // the same for views

  void OnPointerDown(PointerEvent& event) override;

private:
  DoubleTap taps;
};

}  // namespace ui
