/*
 * Plays what is seen and heard when a thing comes into its slot or goes: paint that floods it,
 * drops that spring from points, or a sound. The effects with drops share the coroutine Spring and
 * differ in how they pick their points. On arrival the flood and the drops are held in a member,
 * so that playing again replaces them; on leaving they are detached.
 */
#include "engine/assets/template.h"
#include "engine/async/waits.h"
#include "engine/core/random.h"
#include "engine/render/particles.h"
#include "engine/space/body.h"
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

// Drops of paint that spring from one point after the other.
static Task<> Spring(Asset<Template> drops, std::vector<Vec3> points, float seconds) {
  static const std::vector<Color> Paints{
      {1, .77f, .24f}, {.07f, .64f, .61f}, {.94f, .34f, .5f}, {1, .55f, .26f}, {.42f, .35f, .75f}};
  // The arguments are copies, as the coroutine runs on after its caller has returned. Filling in
  // the default here leaves the effect's own field empty.
  if (!drops) drops = LoadNow<Template>("Furniture/Salute");
  for (Vec3 point : points) {
    auto& some = Instantiate(*drops->Root, nullptr, {.Position = point});
    some.SetLayer(PeopleLayer);
    for (auto* one : some.AllBelow<Particles>()) one->StartColor = *GetRandom(Paints);
    // The time is shared out over the points: 7 of them in .5 seconds come about .07 seconds
    // apart. Without points the loop body never runs, so nothing is divided by zero.
    co_await Delay(seconds / static_cast<float>(points.size()));
  }
}

struct ParticleBuildingEffect : BuildingEffect {
  Asset<Template> effect;  // none: paint
  int count = 7;
  float duration = .5f;

  void Play(Vec3) override {
    springing.Stop();
    springing = Run(Spring(effect, Points(), duration));
  }

protected:
  // Asked once for each Play. The drops spring in the order of the list, and an empty list springs
  // none.
  virtual std::vector<Vec3> Points() const = 0;

private:
  Running springing;
};
REFLECT(ParticleBuildingEffect, BuildingEffect, effect, count, duration)

// Here and there before the thing.
struct BoxParticleBuildingEffect : ParticleBuildingEffect {
  std::vector<Vec3> Points() const override {
    auto box = BoundsOf(Object());
    std::vector<Vec3> points(count);
    // The 0 keeps all points at the box's least z: a box from (0, 0, 2) to (2, 1, 3) gives x up to
    // 2, y up to 1 and a z of 2.
    for (auto& point : points) point = box.min + box.Size() * Vec3{Random::Value(), Random::Value(), 0};
    return points;
  }
};
REFLECT(BoxParticleBuildingEffect, ParticleBuildingEffect)

// Particles below each of its parts: for several things that come together.
struct CenterParticleBuildingEffect : ParticleBuildingEffect {
  std::vector<Vec3> Points() const override {
    std::vector<Vec3> points;
    for (auto* body : Object().AllBelow<Body>()) {
      auto box = body->WorldBounds();
      // One point for each body with bounds, whatever count says.
      if (!box.IsEmpty()) points.push_back({box.Center().x, box.min.y, box.Center().z});
    }
    return points;
  }
};
REFLECT(CenterParticleBuildingEffect, ParticleBuildingEffect)

// On its surface, from the ground up: for what grows.
struct RandomParticleBuildingEffect : ParticleBuildingEffect {
  std::vector<Vec3> Points() const override {
    auto* body = Object().GetBelow<Body>();
    if (!body || !body->Mesh) {
      Console::Error(Object().Path() + ": Can't find any mesh filter");
      return {};
    }
    auto corners = Shuffle(body->Mesh->vertices);
    // A mesh with 4 corners and a count of 7 gives 4 points; resizing to 7 would add empty
    // corners.
    corners.resize(std::min(corners.size(), static_cast<std::size_t>(count)));
    std::vector<Vec3> points;
    for (auto& corner : corners) points.push_back(body->Object().ToWorld(corner.position));
    // Sorted after the change to world space, so the drops climb even where the body is turned.
    std::ranges::sort(points, {}, &Vec3::y);
    return points;
  }
};
REFLECT(RandomParticleBuildingEffect, ParticleBuildingEffect)

// Where it was; the drops outlive it.
struct RandomParticleDestroyEffect : DestroyEffect {
  Asset<Template> effect;  // none: paint
  int count = 7;
  float duration = .5f;

  void Play() override {
    auto bodies = Object().AllBelow<Body>();
    std::vector<Vec3> points;
    while (std::ssize(points) < count && !bodies.empty()) {
      auto& body = **GetRandom(bodies);
      // A body without corners leaves the draw, so the loop also ends when none has any. One
      // corner may be drawn twice.
      if (auto* corner = GetRandom(body.Mesh->vertices)) points.push_back(body.Object().ToWorld(corner->position));
      else std::erase(bodies, &body);
    }
    Detach(Spring(effect, points, duration));
  }
};
REFLECT(RandomParticleDestroyEffect, DestroyEffect, effect, count, duration, Play)

struct SoundBuildingEffect : BuildingEffect {
  Asset<Sound> audioClip;
  void Play(Vec3) override { ui::SoundManager::PlayEffect(audioClip, ui::SoundChannelType::Gameplay); }
};
REFLECT(SoundBuildingEffect, BuildingEffect, audioClip)

}  // namespace world
