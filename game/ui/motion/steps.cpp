#include "game/ui/motion/steps.h"

#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "engine/device/input.h"
#include "game/binding/input_lock.h"

namespace ui {

static constexpr double Longest = 2;

static bool IsPressed() {
  return Input::MouseDown(0) ||
         std::ranges::any_of(Input::Touches(), [](auto& touch) { return touch.Phase == TouchPhase::Began; });
}

// A task of its own, so that also what fails at its first word is only logged.
static Task<> Show(const Step& step) { co_await step(); }

Task<> ShowInTurn(std::vector<Step> steps) {
  binding::InputLock lock;
  for (auto& step : steps) {
    auto showing = Guard(Show(step));
    showing.Own();
    auto from = Time::Frame();  // the touch that has begun all this skips nothing
    double end = Time::Real() + Longest;
    co_await Until([&] { return showing.IsOver() || Time::Real() >= end || (Time::Frame() > from && IsPressed()); });
    showing.Stop();
  }
}

}  // namespace ui
