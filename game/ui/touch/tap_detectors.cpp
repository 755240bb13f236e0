/*
 * Recognises long and double taps, and holds helpers to block input and to try out drag
 * thresholds. A long tap runs as a task: after Grace it reports its start, then its progress each
 * frame, then its end, unless Interrupt or a second finger stops it. isStarted is shared between
 * the two, so that an interruption is told only after a start was.
 */
#include "game/ui/touch/tap_detectors.h"

#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "engine/device/input.h"
#include "engine/ui/text.h"
#include "game/binding/input_lock.h"
#include "game/ui/touch/input_module.h"

namespace ui {
namespace {
constexpr float Grace = .08f;  // seconds in which it may still be a tap
bool HasSeveralTouches() { return Input::Touches().size() > 1; }
}  // namespace

REFLECT(LongTapDetector, Component, Duration, OnLongTap)
REFLECT(DoubleTapDetector, Component, timeBetweenClicks, maxDistance, OnTwice)

void LongTapDetector::OnPointerDown(PointerEvent& event) {
  if (HasSeveralTouches()) return;
  hold.Stop();
  isStarted = false;
  hold = Run(Hold(event));
}

void LongTapDetector::Interrupt() {
  hold.Stop();
  if (std::exchange(isStarted, false)) OnInterrupted();
}

// The event is taken by value, since the task outlives the call that passed it.
Task<> LongTapDetector::Hold(PointerEvent event) {
  co_await Delay(Grace);
  if (HasSeveralTouches()) co_return;
  isStarted = true;
  OnStarted(event);
  const float whole = Duration > 0 ? Duration : holdDuration;
  // Time counts from the end of Grace, so a Duration of 1 finishes about 1.08 seconds after the
  // touch.
  for (double start = Time::Now();; co_await NextFrame()) {
    // A handler may have called Interrupt meanwhile, which clears this.
    if (!isStarted) co_return;
    auto elapsed = static_cast<float>(Time::Now() - start);
    if (elapsed >= whole) break;
    if (HasSeveralTouches()) {
      isStarted = false;
      OnInterrupted();
      co_return;
    }
    OnHolding(elapsed / whole);
  }
  OnFinished();
  OnLongTap();
}

void DoubleTapDetector::OnPointerDown(PointerEvent& event) {
  if (HasSeveralTouches()) return;
  if (!taps.Next(event.Position, timeBetweenClicks, maxDistance)) return;
  OnDoubleTap(event);
  OnTwice();
}

bool DoubleTap::Next(Vec2 at, double seconds, float pixels) {
  // Each tap replaces the last time and place, even when it comes too late or too far away, so the
  // next is compared with it. With limits of .3 seconds and 20 pixels, a second tap after .2
  // seconds and 10 pixels away counts. A negative time before counts as no tap.
  double now = Time::Real(), before = std::exchange(last, now);
  float way = Distance(std::exchange(place, at), at);
  return before >= 0 && now - before < seconds && way <= pixels;
}

// While its object is there, nothing can be touched.
struct InputBlocker : Component {
  // Holding the lock in a pointer ties it to being enabled: disabling gives it back, even if the
  // object stays.
  void OnEnable() override { lock = std::make_unique<binding::InputLock>(); }
  void OnDisable() override { lock.reset(); }

private:
  std::unique_ptr<binding::InputLock> lock;
};
REFLECT(InputBlocker, Component)

// How far a finger may slip before it drags, as a slider says: for testers.
struct InputTresholdTester : Component {
  Ref<engine::Slider> Slider;
  Ref<engine::Text> Text;
  void OnStart() override {
    // Get gives the value as it was set, before scaling for the screen, so Apply can pass it to
    // Set without scaling it twice.
    if (Slider) Slider->SetValue(static_cast<float>(DragThresholdUtil::Get()));
  }
  void Apply() {
    int value = ToInt(Slider->Value);
    if (Text) Text->Value = std::to_string(value);
    DragThresholdUtil::Set(value);
  }
};
REFLECT(InputTresholdTester, Component, Slider, Text, Apply)

}  // namespace ui
