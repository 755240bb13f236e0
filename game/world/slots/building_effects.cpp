#include "engine/motion/tween.h"
#include "engine/space/body.h"
#include "game/ui/sound/sound_manager.h"
#include "game/world/slots/effects.h"

// How things come into a room.
namespace world {

REFLECT(BuildingEffect, Component)
REFLECT(DestroyEffect, Component)

// Paint floods it from under the finger.
struct PaintBuildingEffect : BuildingEffect {
  float duration = .9f;

  void Play(Vec3 from) override {
    Restore();
    float reach = 0;
    for (auto* body : Object().AllBelow<Body>()) {
      auto bounds = body->WorldBounds();
      reach = std::max(reach, Distance(from, bounds.Center()) + Length(bounds.Size()) / 2);
      parts.push_back({body, body->Material});
      body->Material = LoadNow<Material>("RoomFlood");
    }
    Globals::Set("_Touched", Vec4{from.x, from.y, from.z, reach});
    flood = Tween::Value(*this, 0.f, 1, duration, [this](float t) {
              for (auto& part : parts)
                if (part.body) part.body->Set("_Frame", t);
            }).OnEnd([this] { Restore(); });
  }
  void OnDisable() override { Restore(); }  // what is hidden half-way comes back whole

private:
  struct Part {
    Ref<Body> body;
    Asset<Material> own;
  };
  std::vector<Part> parts;
  Tween flood;

  void Restore() {
    flood.Kill();
    for (auto& part : std::exchange(parts, {}))
      if (part.body) part.body->Material = part.own;
  }
};
REFLECT(PaintBuildingEffect, BuildingEffect, duration)

struct SoundBuildingEffect : BuildingEffect {
  Asset<Sound> audioClip;
  void Play(Vec3) override { ui::SoundManager::PlayEffect(audioClip, ui::SoundChannelType::Gameplay); }
};
REFLECT(SoundBuildingEffect, BuildingEffect, audioClip)

}  // namespace world
