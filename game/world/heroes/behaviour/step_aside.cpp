#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/device/input.h"
#include "engine/motion/motion.h"
#include "engine/motion/tween.h"
#include "engine/walking/walk_mesh.h"
#include "game/world/heroes/behaviour/hero_action.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/heroes/sight.h"

namespace world {
namespace {

// Everybody has it: whoever stands where the player misses something of him or of somebody else goes to a better place,
// as when buttons have come, or a talk has ended before a sofa.
struct StepAsideHeroAction : HeroAction {
  void OnUpdate() override {
    if (Time::Now() < next) return;
    next = Time::Now() + Random::Range(.8f, 1.6f);
    auto* hero = Get<HeroView>();
    auto* life = Get<HeroAgent>();
    if (!hero || !hero->Agent || !life || !life->IsActive() || IsRunning() || !IsIdle(*hero)) return;
    Vec3 here = Object().Position();
    float hidden = HiddenNow(Object());
    if (hidden < 1) return;
    there = PlaceInSight(Object(), here);
    if (HiddenAt(Object(), there) > hidden - .5f) return;  // nowhere is better
    if (IsLate() || Walking::IsShutIn(here)) Object().SetPosition(there);
    else life->Do(*this);
  }
  void OnEnter() override { Do(Go()); }
  void OnExit() override {
    args.Hero->Agent->ResetPath();
    args.Hero->Animator->Set("IsWalking", false);
  }

private:
  double next = 0;
  Vec3 there;

  static bool IsIdle(const HeroView& hero) {
    auto is = [&](const char* state) { return hero.Animator->Value(state) != 0; };
    return hero.Agent->IsEnabled() && !hero.Agent->HasPath() && !hero.InteractingItem && !is("IsSitting") &&
           !is("IsWalking") && !is("IsTalking") && !is("IsListening");
  }
  // Nobody has touched the screen for so long that it shall become a still picture, however slowly pictures come.
  static bool IsLate() { return Motion::Rests(Input::LastUse() + 10); }

  Task<> Go() {
    auto& agent = *args.Hero->Agent;
    agent.IsStopped = false;
    agent.SetDestination(there);
    args.Hero->Animator->Set("IsWalking", true);
    co_await Until([&] { return !agent.HasPath() || IsLate(); });
    if (agent.HasPath()) agent.Warp(there);
    Tween::Turn(agent.Object(), Quat::Euler({0, Random::Range(140.f, 220.f), 0}), .2f);
  }
};
REFLECT(StepAsideHeroAction, HeroAction)

}  // namespace
}  // namespace world
