/*
 * Bends living particles towards an end point after they have moved by themselves, and reports
 * each slot once when its particle arrives. ParticlesMovingEffect sets that end point, starts the
 * burst and waits until the system no longer plays.
 */
#include "game/ui/motion/moving_effect.h"

#include "engine/async/waits.h"

namespace ui {

using engine::Particles;
REFLECT(MovingEffect, Component)
REFLECT(MoveParticlesModule, Component, movingCurve, accuracyCurve, offsetCurve, offset, endPoint, particleSystem)

void MoveParticlesModule::OnLateUpdate() {
  constexpr float Arrived = .99f;
  auto* system = particleSystem ? particleSystem.Get() : Get<Particles>();
  if (!system) return;
  auto particles = system->Live();
  flying.resize(particles.size());
  Vec3 start = Object().Position();
  for (std::size_t i = 0; i < particles.size(); ++i) {
    auto& one = particles[i];
    // With 2 seconds of life and .5 remaining the age is .75. A dead particle, or one without a
    // lifetime, counts as 1 and so as arrived.
    float age = one.Alive && one.Lifetime > 0 ? 1 - one.Remaining / one.Lifetime : 1;
    if (one.Alive) {
      Vec3 way = Lerp(start, endPoint, movingCurve.At(age)) + offset * offsetCurve.At(age);
      // At accuracy 0 the particle keeps its own motion, at 1 it sits exactly on its way.
      one.Position = Lerp(one.Position, way, accuracyCurve.At(age));
    }
    // One that died within a slow frame has arrived, too.
    if (age < Arrived) flying[i] = 1;
    else if (std::exchange(flying[i], 0)) ParticleDead(static_cast<int>(i));
  }
}

// A burst of things that gather where they are going.
struct ParticlesMovingEffect : MovingEffect {
  Ref<Particles> particles;
  Ref<MoveParticlesModule> moveModule;
  Task<> Play(Vec3 from, Vec3 to, Node& parent) override {
    Object().SetParent(&parent);
    Object().SetLocalScale({1, 1, 1});
    Object().SetPosition(from);
    moveModule->endPoint = to;
    particles->Play();
    // The particles may be destroyed meanwhile, which ends the wait too.
    co_await Until([this] { return !particles || !particles->IsPlaying(); });
    // Forgets slots still marked as flying, so they aren't reported in the next burst.
    if (moveModule) moveModule->End();
  }
};
REFLECT(ParticlesMovingEffect, MovingEffect, particles, moveModule)

}  // namespace ui
