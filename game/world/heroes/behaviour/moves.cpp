#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/motion/tween.h"
#include "engine/walking/walk_mesh.h"
#include "game/foundation/ranges.h"
#include "game/world/heroes/behaviour/hero_action.h"
#include "game/world/heroes/hero_view.h"

namespace world {
namespace {

constexpr double STUCK_TIMER = 3, UNSTUCK_DURATION = 1;
constexpr float TurnSeconds = .2f;

// Walks to a place and turns as it says. Who gets no further for three seconds looks for another way, and for one
// second past others.
struct MoveHeroAction : HeroAction {
  Ref<Node> target;  // else what the variables hold
  std::string positionVariable, rotationVariable;
  float speed = -1;  // negative: his own

  void OnEnter() override {
    if (!args.Hero || !args.Hero->Agent) return Finish();
    avoids = args.Hero->Agent->Avoids;
    ownSpeed = args.Hero->Agent->Speed;
    Do(Move());
  }
  void OnExit() override {
    if (!args.Hero || !args.Hero->Agent) return;
    auto& agent = *args.Hero->Agent;
    agent.Avoids = avoids;
    agent.Speed = ownSpeed;
    agent.ResetPath();
    SetWalking(false);
  }

private:
  Agent::Avoidance avoids = Agent::AvoidOthers;
  float ownSpeed = 0;

  void SetWalking(bool walks) {
    if (args.Hero->Animator) args.Hero->Animator->Set("IsWalking", walks);
  }
  std::optional<Vec3> GetPosition() const {
    return Walking::Nearest(target ? target->Position() : args.Blackboard->Get<Vec3>(positionVariable), 999);
  }
  std::optional<Quat> GetRotation() const {
    if (target) return target->Rotation();
    if (args.Blackboard->Has(rotationVariable)) return args.Blackboard->Get<Quat>(rotationVariable);
    return std::nullopt;
  }
  Task<> Move() {
    auto& agent = *args.Hero->Agent;
    co_await Until([&] { return agent.IsOnMesh(); });
    auto goal = GetPosition();
    if (!goal) co_return;
    if (speed >= 0) agent.Speed = speed;
    agent.IsStopped = false;
    agent.SetDestination(*goal);
    double progress = Time::Now();
    float best = std::numeric_limits<float>::max();
    for (; agent.HasPath(); co_await NextFrame()) {
      SetWalking(true);
      if (float left = agent.RemainingDistance(); left < best - .01f) best = left, progress = Time::Now();
      double stuck = Time::Now() - progress;
      if (agent.Avoids != avoids && stuck >= UNSTUCK_DURATION) agent.Avoids = avoids;
      if (stuck < STUCK_TIMER) continue;
      agent.SetDestination(*goal);
      agent.Avoids = Agent::NoAvoidance;
      progress = Time::Now();
      best = std::numeric_limits<float>::max();
    }
    SetWalking(false);
    auto rotation = GetRotation();
    if (!rotation) co_return;
    Tween::Turn(agent.Object(), Quat::Euler({0, YawTo(*rotation * Vec3{0, 0, 1}), 0}), TurnSeconds);
    co_await Delay(TurnSeconds);
  }
};
REFLECT(MoveHeroAction, HeroAction, target, positionVariable, rotationVariable, speed)

// By chance between two directions. Players see people at 180 from the front.
struct TurnHeroAction : HeroAction {
  FloatRange yaw{130, 230};
  void OnEnter() override {
    if (!args.Hero) return Finish();
    Tween::Turn(args.Hero->Object(), Quat::Euler({0, Random::Range(yaw.Min, yaw.Max), 0}), TurnSeconds);
    Finish();
  }
};
REFLECT(TurnHeroAction, HeroAction, yaw)

}  // namespace
}  // namespace world
