#include "game/ui/touch/tap_detectors.h"

#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "engine/device/input.h"

namespace ui {
namespace {
constexpr float Grace = .08f;  // seconds in which it may still be a tap
bool HasSeveralTouches() { return Input::Touches().size() > 1; }
}  // namespace

REFLECT(LongTapDetector, Component)
REFLECT(DoubleTapDetector, Component, timeBetweenClicks, maxDistance)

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

Task<> LongTapDetector::Hold(PointerEvent event) {
  co_await Delay(Grace);
  if (HasSeveralTouches()) co_return;
  isStarted = true;
  OnStarted(event);
  for (double start = Time::Now();; co_await NextFrame()) {
    if (!isStarted) co_return;
    auto elapsed = static_cast<float>(Time::Now() - start);
    if (elapsed >= holdDuration) break;
    if (HasSeveralTouches()) {
      isStarted = false;
      OnInterrupted();
      co_return;
    }
    OnHolding(elapsed / holdDuration);
  }
  OnFinished();
}

void DoubleTapDetector::OnPointerDown(PointerEvent& event) {
  if (HasSeveralTouches()) return;
  double now = Time::Real();
  bool isSecond = lastTap >= 0 && now - lastTap < timeBetweenClicks;
  if (isSecond && Distance(event.Position, lastTapPosition) <= maxDistance) OnDoubleTap(event);
  lastTap = now;
  lastTapPosition = event.Position;
}

}  // namespace ui
