#pragma once
#include "engine/audio/audio.h"
#include "engine/motion/tween.h"

namespace ui {

enum class SoundChannelType { UI = 0, Gameplay, Music, Ambient, Effects, UIEffects };
enum class SoundType { Effects, Music };  // what players switch on and off

struct SoundChannel {
  SoundChannelType Type{};
  std::string Mixer = "Effects";  // a group of volumes
  int NumSimultaneousSounds = 1;  // one more cuts the oldest
};

// All sound of the game goes through it: SoundManager::PlayEffect("star-1", SoundChannelType::UI). Its settings are
// those of content/views/Settings/SoundManager.xml. Without a manager, as in tests of single views, all of this is
// silent.
struct SoundManager : engine::Component {
  using Clip = engine::Asset<engine::Sound>;

  static void PlayEffect(const Clip& clip, SoundChannelType type);
  static void PlayEffect(const std::string& clipPath, SoundChannelType type);  // below content/sounds/Sounds
  // The music fades into another one. A theme that comes back goes on where it was left.
  static void PlayTheme(const Clip& clip);
  static void PlayTheme(const std::string& clipPath);  // "Music/MetaMusic"

  static void SwitchChannel(SoundType type, bool enabled);  // silent until it is called
  static void RefreshAudioSettings();                       // after others have used the sound card
  static std::string GetMixerGroupByType(SoundChannelType type);

  void OnWake() override;

  std::vector<SoundChannel> channels;
  float switchDuration = .5f, themeDuration = 2;
  float MaxMasterVolume = 0, MaxMusicVolume = 0, MaxEffectsVolume = 0;  // in decibels

private:
  friend class Mute;
  struct AudioSourcePool {
    std::vector<engine::SoundSource*> sources;
    std::size_t next = 0;
    engine::SoundSource& Get() { return *sources[next++ % sources.size()]; }
  };
  void ChangeTheme(const Clip& clip);
  void FadeTheme(engine::SoundSource& source, bool in);
  engine::Task<> LoadTheme(std::string clipPath);
  std::map<SoundChannelType, AudioSourcePool> pools;
  std::map<SoundType, engine::Tween> switchFades;
  std::map<engine::SoundSource*, engine::Tween> themeFades;
  engine::Ref<engine::SoundSource> theme;
  std::string wantedTheme;
};

// While one of these lives, nothing is heard.
class [[nodiscard]] Mute {
public:
  Mute() { Change(1); }
  ~Mute() { Change(-1); }
  Mute(const Mute&) = delete;
  Mute& operator=(const Mute&) = delete;

private:
  friend struct SoundManager;
  static void Change(int by);
  static inline int count = 0;
};

}  // namespace ui
