#pragma once
#include "engine/audio/audio.h"

namespace paint_screen {

// Swells up when its object appears.
struct Music : Component {
  std::string Key;
  float Volume = .5f;
  void OnEnable() override { Run(Begin()); }

private:
  Task<> Begin();
};

// What one hears while painting.
struct PaintingSounds : Component {
  void OnStart() override { Detach(Prepare()); }
  void Play(const std::string& name, float volume = 1);  // "locked": of content/sounds/Sounds
  void PlayColor(int place);                             // in the palette, from the left
  void PlayPaint();                                      // climbs while regions follow quickly
  void StartLoop(const std::string& name);
  void StopLoop();

private:
  SoundSource& Free();
  Task<> Prepare();  // the first touch must not wait for a file
  std::vector<Asset<Sound>> ready;
  Ref<SoundSource> loop;
  double lastPaint = -1;
  int run = 0, take = 0;
};

}  // namespace paint_screen
