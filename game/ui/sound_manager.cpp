/*
 * Plays short sounds through one SoundManager, made on first use and kept on its own node. Each
 * channel gets its eight sources with its first sound, and later sounds take them in turn.
 */
#include "game/ui/sound_manager.h"

#include "engine/scene/scene.h"

namespace ui {

REFLECT_ENUM(SoundChannelType, UI, Gameplay, Music, Ambient, Effects, UIEffects)
REFLECT(SoundManager, Component)

SoundManager& SoundManager::Instance() {
  static Ref<SoundManager> instance;
  if (instance) return *instance;
  Node& object = Scene::Root().AddChild("SoundManager");
  object.Keep();
  return *(instance = object.Add<SoundManager>());
}

void SoundManager::PlayEffect(const Asset<Sound>& clip, SoundChannelType type) {
  if (!clip) return;
  auto& manager = Instance();
  auto& pool = manager.pools[type];
  if (pool.sources.empty())
    for (int i = 0; i < 8; ++i) {
      auto* source = manager.Object().Add<SoundSource>();
      source->Group = (type == SoundChannelType::Music ? "Music" : "Effects/" + EnumName(type));
      pool.sources.push_back(source);
    }
  // lastUsed starts at 0, so the first sound takes source 1 and the eighth wraps round to 0. A
  // ninth takes source 1 again and replaces what it held.
  auto& source = *pool.sources[pool.lastUsed = (pool.lastUsed + 1) % pool.sources.size()];
  source.Sound = clip;
  source.Play();
}

}  // namespace ui
