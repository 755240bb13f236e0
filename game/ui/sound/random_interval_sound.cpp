#include "engine/async/waits.h"
#include "engine/core/random.h"
#include "game/ui/sound/sound_manager.h"

namespace ui {

// Sounds again and again for as long as it can be seen, never in the same rhythm.
struct RandomIntervalSoundOnActivate : Component {
  SoundManager::Clip Clip;
  SoundChannelType Channel{};
  float MinIntervalTime = 0, MaxIntervalTime = 1;
  float Delay = 0;  // after each

  void OnEnable() override { Run(Play()); }

private:
  Task<> Play() {
    for (;;) {
      co_await engine::Delay(std::max(Random::Range(MinIntervalTime, MaxIntervalTime), .02f));
      SoundManager::PlayEffect(Clip, Channel);
      if (Delay > 0) co_await engine::Delay(Delay);
    }
  }
};
REFLECT(RandomIntervalSoundOnActivate, Component, Clip, Channel, MinIntervalTime, MaxIntervalTime, Delay)

}  // namespace ui
