#include "engine/assets/template.h"
#include "engine/async/waits.h"
#include "engine/core/random.h"
#include "engine/render/particles.h"
#include "engine/space/world_picture.h"
#include "game/foundation/random_utils.h"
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

// Drops that spring from the thing, here and there.
struct BoxParticleBuildingEffect : BuildingEffect {
  Asset<Template> effect;  // none: paint
  int count = 7;
  float duration = .5f;

  void Play(Vec3) override {
    if (!effect) effect = LoadNow<Template>("Furniture/Salute");
    springing.Stop();
    springing = Run(Spring());
  }

private:
  Running springing;
  Task<> Spring() {
    for (int i = 0; i < count; ++i) {
      auto box = BoundsOf(Object());
      Vec3 part{Random::Value(), Random::Value(), 0};  // before it
      auto& drops = Instantiate(*effect->Root, nullptr, {.Position = box.min + box.Size() * part});
      drops.SetLayer(PeopleLayer);
      for (auto* one : drops.AllBelow<Particles>()) one->StartColor = *GetRandom(Paints);
      co_await Delay(duration / static_cast<float>(count));
    }
  }
  static const std::vector<Color> Paints;
};
const std::vector<Color> BoxParticleBuildingEffect::Paints{
    {1, .77f, .24f}, {.07f, .64f, .61f}, {.94f, .34f, .5f}, {1, .55f, .26f}, {.42f, .35f, .75f}};
REFLECT(BoxParticleBuildingEffect, BuildingEffect, effect, count, duration)

struct SoundBuildingEffect : BuildingEffect {
  Asset<Sound> audioClip;
  void Play(Vec3) override { ui::SoundManager::PlayEffect(audioClip, ui::SoundChannelType::Gameplay); }
};
REFLECT(SoundBuildingEffect, BuildingEffect, audioClip)

}  // namespace world
