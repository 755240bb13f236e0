#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "engine/assets/asset.h"
#include "engine/core/event.h"
#include "engine/scene/component.h"

namespace engine {

struct SoundSource;
struct Voice;

// A recording, by its path below content/sounds: "Sounds/star-1", "Music/MetaMusic".
struct Sound {
  float Length = 0;  // in seconds
  struct Samples;

  explicit Sound(const ContentFile& file);  // throws when it is none
  std::shared_ptr<Samples> Decoded() const;

private:
  friend struct Voice;
  std::shared_ptr<const std::string> data;
  mutable std::shared_ptr<Samples> samples;
};

// Without a sound card, and in tests, everything plays in time and is silent: the frames are its clock.
struct Audio {
  static void Open();                           // the sound card; until then all is silent
  static void Record(const std::string& file);  // instead: what would be heard, in step with the frames, as WAV
  static void Close();                          // stops all sources
  static void Reset();                          // both: after others have used the card

  // In decibels, by the name of a group: "MusicVolume" is that of "Music" and of "Music/Radio" below it, "MasterVolume"
  // that of all. -80 is silent, 0 as recorded.
  static void SetVolume(std::string_view parameter, float decibels);
  static float Volume(std::string_view parameter);

  static Event<const SoundSource&>& Started();  // one begins to play
  static void Run();                            // for the frame loop

private:
  static void Listen();
};

// Plays one sound at a time: playing again cuts what it plays.
struct SoundSource : Component {
  Asset<engine::Sound> Sound;
  bool Loop = false;
  bool PlayOnEnable = false;
  float Volume = 1;
  std::string Group = "Effects";
  // In a room: full up to the one distance from the listener, nothing from the other on. 0: the same everywhere.
  float MinDistance = 0, MaxDistance = 0;

  void Play();
  void Stop();
  bool IsPlaying() const { return playing; }
  float Loudness() const;  // as it would be heard now, from 0; 1 is as recorded

  void OnEnable() override;
  void OnDisable() override { Stop(); }

private:
  friend struct Audio;
  bool MoveOn();  // false when it is over
  void BeHeard();
  std::shared_ptr<Voice> voice;
  float time = 0;
  std::int64_t started = 0;  // the frame
  bool playing = false, loops = false, listed = false;
};

// The ears in a room: of all that are enabled, the first with the highest priority.
struct AudioListener : Component {
  int Priority = 0;
};

}  // namespace engine
