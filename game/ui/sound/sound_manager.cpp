/*
 * Plays the game's effects and music through pools of sources, one pool for each channel type,
 * which OnWake fills on the manager's own node. Effects take the sources of their pool in turn. A
 * theme takes a music source and fades in while the one before fades out. Volumes of whole groups
 * are changed apart from this, as named parameters of Audio. The static calls look the manager up
 * each time and do without it when there is none.
 */
#include "game/ui/sound/sound_manager.h"

#include "engine/scene/node.h"
#include "game/foundation/container.h"
#include "game/state/settings_data.h"

namespace ui {
namespace {

constexpr float MIN_VOLUME = -80;
SoundManager* Manager() { return Container::Find<SoundManager>(); }

}  // namespace

REFLECT_ENUM(SoundChannelType, UI, Gameplay, Music, Ambient, Effects, UIEffects)
REFLECT_ENUM(SoundType, Effects, Music)
REFLECT(SoundChannel, void, Type, Mixer, NumSimultaneousSounds)
REFLECT(SoundManager, Component, channels, switchDuration, themeDuration, MaxMasterVolume, MaxMusicVolume,
        MaxEffectsVolume)

void SoundManager::OnWake() {
  for (auto* parameter : {"MusicVolume", "EffectsVolume"}) Audio::SetVolume(parameter, MIN_VOLUME);
  // A Mute may be older than the manager; its count is already there, so the manager wakes up
  // silent.
  Audio::SetVolume("MasterVolume", Mute::count > 0 ? MIN_VOLUME : MaxMasterVolume);
  for (auto& channel : channels)
    for (int i = 0; i < channel.NumSimultaneousSounds; ++i) {
      auto* source = Object().Add<SoundSource>();
      source->Group = channel.Mixer;
      pools[channel.Type].sources.push_back(source);
    }
}

// ---- effects ----

void SoundManager::PlayEffect(const Clip& clip, SoundChannelType type) {
  auto* manager = Manager();
  // A type without a channel gets an empty pool here, and Get would divide by its size of 0.
  if (!clip || !manager || manager->pools[type].sources.empty()) return;
  auto& source = manager->pools[type].Get();
  source.Sound = clip;
  source.Play();
}

void SoundManager::PlayEffect(const std::string& clipPath, SoundChannelType type) {
  if (Manager()) PlayEffect(LoadNow<Sound>("Sounds/" + clipPath), type);
}

// ---- music ----

void SoundManager::PlayTheme(const Clip& clip) {
  if (auto* manager = Manager(); manager && clip) {
    // Makes a theme that is still loading fail the comparison in LoadTheme, so it can't replace
    // this one later.
    manager->wantedTheme = "";
    manager->ChangeTheme(clip);
  }
}

void SoundManager::PlayTheme(const std::string& clipPath) {
  if (auto* manager = Manager()) Detach(manager->LoadTheme(manager->wantedTheme = clipPath));
}

// Takes the path by value, since the task outlives the call. If A and then B are asked for,
// wantedTheme is B, and A is dropped even when it loads last. A failed load leaves the present
// theme playing.
Task<> SoundManager::LoadTheme(std::string clipPath) {
  auto clip = co_await Load<Sound>(clipPath);
  if (clip && wantedTheme == clipPath) ChangeTheme(clip);
}

void SoundManager::ChangeTheme(const Clip& clip) {
  auto& pool = pools[SoundChannelType::Music];
  if (pool.sources.empty() || (theme && theme->IsPlaying() && theme->Sound == clip)) return;
  // The old theme plays on at volume 0 and isn't stopped. That is how the search below can find it
  // again and go on from its place.
  if (theme) FadeTheme(*theme, false);
  auto left =
      std::ranges::find_if(pool.sources, [&](auto* source) { return source->IsPlaying() && source->Sound == clip; });
  if (left != pool.sources.end()) {
    theme = *left;
  } else {
    auto& next = pool.Get();
    // Keeps the theme that is just fading out from being overwritten. With two sources, A on the
    // first and B on the second, a return to A takes no turn; C is then offered A's source and
    // moves on to B's. With a single source it has to take that one.
    theme = &next == theme.Get() ? pool.Get() : next;
    theme->Sound = clip;
    theme->Loop = true;
    theme->Volume = 0;
    theme->Play();
  }
  FadeTheme(*theme, true);
}

// Both together are as loud as one.
void SoundManager::FadeTheme(SoundSource& source, bool in) {
  // One fade for each source, and the old one is killed first, or two would pull at the same
  // Volume. Halfway both sources are at 0.707, and the squares add up to 1.
  auto& fade = themeFades[&source];
  fade.Kill();
  fade = Tween::Volume(source, in ? 1 : 0, themeDuration).With(in ? Ease::OutSine : Ease::InSine).InRealTime();
}

// ---- switches ----

void SoundManager::SwitchChannel(SoundType type, bool enabled) {
  Console::Log("[SoundManager] Switch chanel: [ " + EnumName(type) + " ] to [ " + (enabled ? "True" : "False") + " ]");
  auto* manager = Manager();
  if (!manager) return;
  std::string parameter = EnumName(type) + "Volume";
  float most = type == SoundType::Music ? manager->MaxMusicVolume : manager->MaxEffectsVolume;
  auto& fade = manager->switchFades[type];
  fade.Kill();
  // Starts from the volume of this moment, so a switch in the middle of a fade turns around
  // without a jump. The callback keeps its own copy of the name, as it outlives this call.
  fade = Tween::Value(*manager, Audio::Volume(parameter), enabled ? most : MIN_VOLUME, manager->switchDuration,
                      [parameter](float volume) { Audio::SetVolume(parameter, volume); });
  fade.With(Ease::Linear).InRealTime();
}

void SoundManager::RefreshAudioSettings() {
  auto* manager = Manager();
  if (!manager) return;
  Audio::Reset();
  if (auto* wanted = Find<state::SettingsData>()) {  // whatever views have switched meanwhile
    SwitchChannel(SoundType::Music, wanted->IsMusicEnabled);
    SwitchChannel(SoundType::Effects, wanted->IsSfxEnabled);
  }
  // Only the theme is started again; effects that were cut off stay silent.
  if (manager->theme) manager->theme->Play();
}

std::string SoundManager::GetMixerGroupByType(SoundChannelType type) {
  if (auto* manager = Manager())
    for (auto& channel : manager->channels)
      if (channel.Type == type) return channel.Mixer;
  return "Effects";
}

void Mute::Change(int by) {
  // Counts even without a manager, for OnWake to read later. With two Mutes alive, the end of one
  // leaves 1, and the sound stays off.
  count += by;
  if (auto* manager = Manager()) Audio::SetVolume("MasterVolume", count > 0 ? MIN_VOLUME : manager->MaxMasterVolume);
}

}  // namespace ui
