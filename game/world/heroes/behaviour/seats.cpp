#include "game/world/heroes/behaviour/seats.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/motion/motion.h"
#include "engine/motion/tween.h"
#include "engine/scene/scene.h"
#include "engine/walking/walk_mesh.h"
#include "game/foundation/random_utils.h"
#include "game/foundation/ranges.h"
#include "game/world/heroes/behaviour/hero_action.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/heroes/sight.h"

namespace world {
namespace {

constexpr float Apart = .35f;  // seats that are nearer to each other are the same one

// Seats on which somebody sits, or to which he is on his way.
std::vector<Ref<Node>>& Taken() {
  static std::vector<Ref<Node>> taken;
  return taken;
}

// Where one stands before he sits down: at the object Front beside the seat, as there may be a table before a sofa, or
// just before it. Where something is in the way, he comes from the nearest floor ahead of the seat.
std::optional<Vec3> Before(const Node& seat) {
  auto* front = seat.Parent() ? seat.Parent()->Find("Front") : nullptr;
  Vec3 at = seat.Position(), ahead = seat.DirectionToWorld({0, 0, 1});
  Vec3 usual = front ? front->Position() : at + ahead * .75f;
  if (auto floor = Walking::Nearest({usual.x, 0, usual.z}, .35f)) return floor;
  for (float away = .8f; away < 1.9f; away += .2f)
    for (int turn : {0, 30, -30, 60, -60, 90, -90}) {
      Vec3 way = Quat::Euler({0, static_cast<float>(turn), 0}) * ahead * away;
      if (auto floor = Walking::Nearest({at.x + way.x, 0, at.z + way.z}, .2f)) return floor;
    }
  return std::nullopt;
}

bool IsFree(const Node& seat) {
  auto isThere = [&](const Node& node) { return Distance(node.Position(), seat.Position()) < Apart; };
  if (std::ranges::any_of(Taken(), [&](auto& one) { return one && isThere(*one); })) return false;
  return std::ranges::none_of(Scene::All<HeroView>(), [&](auto* hero) {  // a scene may have left him there
    return isThere(hero->Object()) && hero->Animator && hero->Animator->Value("IsSitting") != 0;
  });
}

template <class Call>
void EachSeat(const Node& thing, const Call& call) {
  thing.EachBelow([&](Node& node) {
    if (node.Name.starts_with("Seat")) call(node);
  });
}

}  // namespace

bool HasSeats(const Node& thing) {
  bool has = false;
  EachSeat(thing, [&](Node&) { has = true; });
  return has;
}

std::vector<Node*> FreeSeats(const Node& thing) {
  std::vector<Node*> free;
  EachSeat(thing, [&](Node& seat) {
    if (IsFree(seat) && Before(seat)) free.push_back(&seat);
  });
  return free;
}

// Takes a free seat on the action's own object, or anywhere in the place when that has none. Who is called to something
// else gets up for it.
struct SitHeroAction : HeroAction {
  FloatRange duration{6, 14};

  void OnEnter() override {
    seat = args.Hero && args.Hero->Agent ? Choose() : nullptr;
    if (!seat) return Finish();
    Taken().push_back(seat);
    calledTo = args.Hero->InteractingItem;
    Do(Sit());
  }
  void OnExit() override {
    std::erase_if(Taken(), [&](auto& one) { return !one || one == seat; });
    if (!args.Hero || !args.Hero->Agent) return;
    auto& agent = *args.Hero->Agent;
    args.Hero->Animator->Set("IsSitting", false);
    args.Hero->Animator->Set("IsWalking", false);
    agent.ResetPath();
    if (std::exchange(isSitting, false)) agent.Object().SetPosition(agent.FreePlace(front));
    agent.SetEnabled(true);
  }
  void OnDisable() override { Finish(); }  // the seat has gone

private:
  static constexpr float Hop = .42f, TurnSeconds = .2f;
  Ref<Node> seat, calledTo;
  Vec3 front;
  bool isSitting = false;

  Node* Choose() const {
    std::vector<Node*> free = FreeSeats(Object());
    if (!HasSeats(Object()))
      for (auto* place : Scene::All<WalkMesh>())
        std::ranges::copy(FreeSeats(place->Object()), std::back_inserter(free));
    if (free.empty()) return nullptr;
    // Where he hides nobody, and nobody him. Who is called to a thing comes in any case.
    std::map<Node*, float> hidden;
    float least = std::numeric_limits<float>::max();
    for (auto* one : free) least = std::min(least, hidden[one] = HiddenAt(args.Hero->Object(), one->Position()));
    if (least >= 1 && !HasSeats(Object())) return nullptr;
    std::erase_if(free, [&](auto* one) { return hidden[one] > least + .5f; });
    return *GetRandom(free);
  }
  // In an arc, while the clip brings him up or down.
  Task<> Jump(Vec3 to) {
    Vec3 from = args.Hero->Object().Position();
    float far = std::max(Distance(from, to) - 1, 0.f);  // more than usual
    for (float t = 0; t < 1; co_await NextFrame()) {
      t = std::min(1.f, t + Time::Delta() / (Hop + far * .2f));
      Vec3 at = Lerp(from, to, t);
      at.y = Lerp(from.y, to.y, std::min(1.f, t * 1.6f)) + std::sin(t * Pi) * (.06f + far * .3f);
      args.Hero->Object().SetPosition(at);
    }
  }
  Task<> Sit() {
    auto& agent = *args.Hero->Agent;
    auto& animator = *args.Hero->Animator;
    front = Before(*seat).value_or(agent.Object().Position());
    agent.IsStopped = false;
    // Somebody else may stand there: from beside him it is hardly further, and who only passed by has gone meanwhile.
    auto isNear = [&] { return Distance(agent.Object().Position(), front) <= .9f; };
    for (int tries = 0; tries < 3 && !(tries && isNear()); ++tries) {
      agent.SetDestination(front);
      for (; agent.HasPath(); co_await NextFrame()) animator.Set("IsWalking", agent.IsMoving());
      animator.Set("IsWalking", false);
    }
    if (!seat || !isNear()) co_return;
    Tween::Turn(agent.Object(), Quat::Euler({0, YawOf(*seat), 0}), TurnSeconds);
    co_await Delay(TurnSeconds);
    if (!seat) co_return;
    agent.SetEnabled(false);
    isSitting = true;
    animator.Set("IsSitting", true);
    co_await Jump(seat->Position());
    if (args.Hero->InteractingItem == calledTo) args.Hero->InteractingItem = nullptr;  // he can be called again
    double until = Time::Now() + Random::Range(duration.Min, duration.Max);
    co_await Until([&] {
      animator.Settle();  // and he stays while nobody touches the screen
      bool isOver = Time::Now() >= until && !Rests();
      return isOver || !seat || !seat->IsActive() || args.Hero->InteractingItem;
    });
    animator.Set("IsSitting", false);
    front = agent.FreePlace(front);
    co_await Jump(front);
    isSitting = false;
  }
};
REFLECT(SitHeroAction, HeroAction, duration)

}  // namespace world
