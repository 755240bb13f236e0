#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/motion/tween.h"
#include "engine/scene/scene.h"
#include "engine/walking/walk_mesh.h"
#include "game/foundation/random_utils.h"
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
    Do(Move());
  }
  void OnExit() override {
    if (!args.Hero || !args.Hero->Agent) return;
    auto& agent = *args.Hero->Agent;
    agent.Avoids = avoids;
    agent.ResetPath();
    SetWalking(false);
  }

private:
  Agent::Avoidance avoids = Agent::AvoidOthers;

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

// Takes a free seat: objects called Seat, Seat1 … on what stands in the place, or on the action's own object.
struct SitHeroAction : HeroAction {
  FloatRange duration{6, 14};

  void OnEnter() override {
    seat = args.Hero && args.Hero->Agent ? Choose() : nullptr;
    if (!seat) return Finish();
    Taken().push_back(seat);
    Do(Sit());
  }
  void OnExit() override {
    std::erase_if(Taken(), [&](auto& one) { return !one || one == seat; });
    if (!args.Hero || !args.Hero->Agent) return;
    auto& agent = *args.Hero->Agent;
    args.Hero->Animator->Set("IsSitting", false);
    args.Hero->Animator->Set("IsWalking", false);
    agent.ResetPath();
    if (std::exchange(isSitting, false)) agent.Object().SetPosition(front);
    agent.SetEnabled(true);
  }

private:
  static constexpr float Hop = .42f;
  Ref<Node> seat;
  Vec3 front;
  bool isSitting = false;

  static std::vector<Ref<Node>>& Taken() {
    static std::vector<Ref<Node>> taken;
    return taken;
  }
  static Vec3 Before(const Node& seat) {
    auto* front = seat.Parent() ? seat.Parent()->Find("Front") : nullptr;  // there may be a table before a sofa
    if (front) return {front->Position().x, 0, front->Position().z};
    Vec3 ahead = seat.DirectionToWorld({0, 0, 1});
    Vec3 floor = seat.Position() + ahead * .75f;
    return {floor.x, 0, floor.z};
  }
  Node* Choose() const {
    std::vector<Node*> free;
    bool hasOwn = false;
    auto look = [&](Node& node) {
      if (!node.Name.starts_with("Seat")) return;
      hasOwn = true;
      if (std::ranges::count(Taken(), &node, &Ref<Node>::Get)) return;
      if (Walking::Nearest(Before(node), .35f)) free.push_back(&node);
    };
    Object().EachBelow(look);
    if (!hasOwn)
      for (auto* place : Scene::All<WalkMesh>()) place->Object().EachBelow(look);
    auto* chosen = GetRandom(free);
    return chosen ? *chosen : nullptr;
  }
  // In an arc, while the clip brings him up or down.
  Task<> Jump(Vec3 to) {
    Vec3 from = args.Hero->Object().Position();
    for (float t = 0; t < 1; co_await NextFrame()) {
      t = std::min(1.f, t + Time::Delta() / Hop);
      Vec3 at = Lerp(from, to, t);
      at.y = Lerp(from.y, to.y, std::min(1.f, t * 1.6f)) + std::sin(t * Pi) * .06f;
      args.Hero->Object().SetPosition(at);
    }
  }
  Task<> Sit() {
    auto& agent = *args.Hero->Agent;
    auto& animator = *args.Hero->Animator;
    front = Walking::Nearest(Before(*seat), .35f).value_or(agent.Object().Position());
    agent.IsStopped = false;
    agent.SetDestination(front);
    for (; agent.HasPath(); co_await NextFrame()) animator.Set("IsWalking", true);
    animator.Set("IsWalking", false);
    if (!seat || Distance(agent.Object().Position(), front) > .3f) co_return;
    Tween::Turn(agent.Object(), Quat::Euler({0, YawOf(*seat), 0}), TurnSeconds);
    co_await Delay(TurnSeconds);
    if (!seat) co_return;
    agent.SetEnabled(false);
    isSitting = true;
    animator.Set("IsSitting", true);
    co_await Jump(seat->Position());
    double until = Time::Now() + Random::Range(duration.Min, duration.Max);
    co_await Until([&] { return Time::Now() >= until || !seat || !seat->IsActive(); });
    animator.Set("IsSitting", false);
    co_await Jump(front);
    isSitting = false;
  }
};
REFLECT(SitHeroAction, HeroAction, duration)

}  // namespace
}  // namespace world
