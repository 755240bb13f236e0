#pragma once
#include "engine/audio/audio.h"

namespace ui {

enum class SoundChannelType { UI = 0, Gameplay, Music, Ambient, Effects, UIEffects };

// Plays what is short. Each channel has a few sources that take turns, so that the oldest sound gives way.
struct SoundManager : engine::Component {
  static void PlayEffect(const engine::Asset<engine::Sound>& clip, SoundChannelType type);

private:
  static SoundManager& Instance();
  struct Pool {
    std::vector<engine::SoundSource*> sources;
    std::size_t lastUsed = 0;
  };
  std::map<SoundChannelType, Pool> pools;
};

}  // namespace ui
