#include "engine/async/waits.h"
#include "engine/device/input.h"
#include "engine/motion/clip.h"
#include "game/world/rooms/tap_detector.h"

// Small things that rooms are written with.
namespace world {

REFLECT(TapDetector, Component)

bool TapDetector::IsTap(const PointerEvent& event) { return !event.Dragging && Input::Touches().size() <= 1; }

// Plays the clip beside it again and again, with a pause: a clock that strikes, a cat that stretches.
struct RepeatAnimationEffect : Component {
  float period = 10;
  void OnEnable() override { Run(Repeat()); }

private:
  Task<> Repeat() {
    auto* player = Get<ClipPlayer>();
    if (!player) co_return;
    for (;; co_await Delay(period))
      if (!player->IsPlaying()) player->Play();
  }
};
REFLECT(RepeatAnimationEffect, Component, period)

}  // namespace world
