/*
 * Moves heroes: one action walks to a goal and takes up a direction there, the other only turns.
 * The goal comes from a node or from blackboard variables that an earlier action has filled. The
 * walk borrows the hero's agent, so OnEnter notes its speed before the task may change it, and
 * OnExit restores it and drops the path even if he never arrived.
 */
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/motion/tween.h"
#include "engine/walking/walk_mesh.h"
#include "game/foundation/ranges.h"
#include "game/world/heroes/behaviour/hero_action.h"
#include "game/world/heroes/hero_view.h"

namespace world {
namespace {

// Used for the tween and for the delay after it, so that a move ends when the turn does.
constexpr float TurnSeconds = .2f;

// Walks to a place and turns as it says.
struct MoveHeroAction : HeroAction {
  Ref<Node> target;  // else what the variables hold
  std::string positionVariable, rotationVariable;
  float speed = -1;  // negative: his own

  void OnEnter() override {
    if (!args.Hero || !args.Hero->Agent) return Finish();
    ownSpeed = args.Hero->Agent->Speed;
    Do(Move());
  }
  void OnExit() override {
    if (!args.Hero || !args.Hero->Agent) return;
    auto& agent = *args.Hero->Agent;
    agent.Speed = ownSpeed;
    agent.ResetPath();
    SetWalking(false);
  }

private:
  float ownSpeed = 0;

  void SetWalking(bool walks) {
    if (args.Hero->Animator) args.Hero->Animator->Set("IsWalking", walks);
  }
  std::optional<Vec3> GetPosition() const {
    // The reach is so wide that a goal off the floor becomes the nearest point on it. If there is
    // none, the move ends where he stands.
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
    // Asked each frame, so that he doesn't step on the spot while he has a path but is held up.
    for (; agent.HasPath(); co_await NextFrame()) SetWalking(agent.IsMoving());
    SetWalking(false);
    auto rotation = GetRotation();
    if (!rotation) co_return;
    // Only the yaw of the rotation is kept, so a tilted target doesn't tilt him.
    Tween::Turn(agent.Object(), Quat::Euler({0, YawTo(*rotation * Vec3{0, 0, 1}), 0}), TurnSeconds);
    co_await Delay(TurnSeconds);
  }
};
REFLECT(MoveHeroAction, HeroAction, target, positionVariable, rotationVariable, speed)

// Turns by chance between two directions. Players see people at 180 from the front.
struct TurnHeroAction : HeroAction {
  FloatRange yaw{130, 230};
  void OnEnter() override {
    if (!args.Hero) return Finish();
    Tween::Turn(args.Hero->Object(), Quat::Euler({0, Random::Range(yaw.Min, yaw.Max), 0}), TurnSeconds);
    // Doesn't wait for the tween: what comes next may begin while he still turns.
    Finish();
  }
};
REFLECT(TurnHeroAction, HeroAction, yaw)

}  // namespace
}  // namespace world
