#include "game/ui/sound/sound_manager.h"
#include "game/world/camera/building_animation.h"
#include "game/world/slots/effects.h"

// How things come into a room.
namespace world {

REFLECT(BuildingEffect, Component)
REFLECT(DestroyEffect, Component)

struct PaintBuildingEffect : BuildingEffect {
  float duration = .9f;
  void Play(Vec3 from) override {
    flood.Stop();
    flood = Run(FloodWithPaint(Object(), from, duration));
  }

private:
  Running flood;
};
REFLECT(PaintBuildingEffect, BuildingEffect, duration)

struct SoundBuildingEffect : BuildingEffect {
  Asset<Sound> audioClip;
  void Play(Vec3) override { ui::SoundManager::PlayEffect(audioClip, ui::SoundChannelType::Gameplay); }
};
REFLECT(SoundBuildingEffect, BuildingEffect, audioClip)

}  // namespace world
