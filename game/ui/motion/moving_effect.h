#pragma once
#include "engine/core/curve.h"
#include "engine/render/particles.h"

namespace ui {

// Something that flies from one place to another and ends there. Its root; features derive their own:
//
//   auto& coin = Instantiate(*view->Root->Get<MovingEffect>(), &HUD::GetFlights());
//   co_await coin.Play(from, to, HUD::GetFlights());
//   coin.Object().Destroy();
struct MovingEffect : engine::Component {
  // Over when it has arrived. Whoever made it removes it.
  virtual engine::Task<> Play(engine::Vec3 from, engine::Vec3 to, engine::Node& parent) = 0;
};

// Leads the particles beside it to a place, however it moves meanwhile, and tells of each that arrives.
struct MoveParticlesModule : engine::Component {
  engine::Curve movingCurve = engine::Curve::Linear();    // how far it is, by its age from 0 to 1
  engine::Curve accuracyCurve = engine::Curve::Linear();  // how closely it keeps to its way
  engine::Curve offsetCurve;                              // how far to the side
  engine::Vec3 offset, endPoint;                          // in the world
  engine::Ref<engine::Particles> particleSystem;          // none: the one beside it
  engine::Event<int> ParticleDead;                        // its slot

  void OnLateUpdate() override;
  void End() { flying.clear(); }  // the burst is over, whatever still flies

private:
  std::vector<char> flying;  // slots whose particle has not arrived
};

}  // namespace ui
