#pragma once
#include "game/ui/sound/sound_manager.h"

namespace ui {

// A sound of three parts: its beginning, a middle that repeats until it is stopped, and its end.
struct TileableSound : engine::Component {
  class PlayingControl {
  public:
    bool KeepPlaying = true;
    void Stop() { KeepPlaying = false; }
  };
  SoundManager::Clip Start, Loop, End;
  SoundChannelType Channel = SoundChannelType::UI;

  std::shared_ptr<PlayingControl> Play();

private:
  engine::Task<> PlayAll(std::shared_ptr<PlayingControl> control);
};

}  // namespace ui
