#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/motion/animator.h"
#include "engine/motion/motion.h"
#include "engine/motion/tween.h"
#include "engine/scene/scene.h"
#include "engine/walking/walk_mesh.h"
#include "game/story/plays/places.h"
#include "game/story/tutorial/lesson_word.h"
#include "game/world/heroes/behaviour/interactions.h"
#include "game/world/heroes/nav_mesh_utils.h"
#include "game/world/heroes/sight.h"
#include "game/world/minions/minions.h"
#include "game/world/rooms/location_manager.h"

namespace world {
namespace {

constexpr float TELEPORT_DISTANCE_DELTA = 1;  // an owner who gets further in one frame has jumped
constexpr Vec3 HidePoint{0, 0, -1000};

// Walks after its owner, and rests near him where it is seen.
struct MinionBehaviour : Component {
  float TeleportDistance = .8f;                      // so far behind him it appears
  float TargetDistance = .75f, WalkDistance = 1.3f;  // it rests at the one, and sets out above the other
  Ref<Node> CalledTo;                                // it goes there instead, and stays

  bool IsEnabled() const { return agent && agent->IsEnabled(); }
  bool IsOnOffMeshLink() const { return agent && agent->IsCrossingGap(); }
  void EnableBehaviour() { agent->SetEnabled(true); }
  void DisableBehaviour() {
    StopWalking();
    if (agent) agent->SetEnabled(false);
  }

  void OnWake() override {
    agent = Get<Agent>();
    view = Get<MinionView>();
  }
  void OnEnable() override {
    EnableBehaviour();
    WarpToTarget();
  }
  void OnDisable() override { DisableBehaviour(); }
  void OnUpdate() override {
    Node* target = view->Target.Get();
    if (!target || !target->IsActive()) {
      StopWalking();
      Object().SetPosition(lastTargetPosition = HidePoint);
      return;
    }
    if (Distance(lastTargetPosition, target->Position()) > TELEPORT_DISTANCE_DELTA) return WarpToTarget();
    lastTargetPosition = target->Position();
    if (!IsEnabled()) return;
    auto* owner = target->Get<Agent>();
    Vec3 wish = owner && owner->HasPath() ? owner->Destination() : lastTargetPosition;
    auto floor = Walking::Nearest(CalledTo ? CalledTo->Position() : wish, 2);  // he may sit
    if (!floor) return;
    bool isFar = Distance(*floor, Object().Position()) >= (CalledTo ? .3f : WalkDistance);
    if (isFar && Distance(*floor, followed) > .2f) Follow(*floor);
    else if (!isWalking && !CalledTo && IsHidden()) Follow(*floor);
    if (isWalking && !agent->HasPath()) StopWalking();
    if (auto* animator = Get<Animator>(); animator && !isWalking) animator->Settle();
  }

private:
  Ref<Agent> agent;
  Ref<MinionView> view;
  Vec3 lastTargetPosition, followed;  // the latter is where it has gone, or is going
  bool isWalking = false;
  double looksAgain = 0;

  void WarpToTarget() {
    Node* target = view->Target.Get();
    if (!target) return;
    Vec3 ahead = target->DirectionToWorld({0, 0, 1});
    lastTargetPosition = target->Position();
    agent->Warp(GetClosestPointOnRadius(lastTargetPosition, {-ahead.x, -ahead.z}, TeleportDistance));
    Object().SetPosition(PlaceInSight(Object(), Object().Position()));
    Object().SetRotation(Quat::Euler({0, YawTo(lastTargetPosition - Object().Position()), 0}));
    StopWalking();
  }
  void Follow(Vec3 to) {
    followed = to;
    Vec3 here = Object().Position(), beside = to + Normalized(here - to) * TargetDistance;
    Vec3 goal = CalledTo ? to : PlaceInSight(Object(), beside);
    if (Distance(goal, here) > .1f) SetWalking(agent->SetDestination(goal));
  }
  bool IsHidden() {
    if (Time::Now() < looksAgain || Motion::Rests(0)) return false;
    looksAgain = Time::Now() + 1;
    return HiddenNow(Object()) >= 1;
  }
  void StopWalking() {
    if (agent && agent->HasPath()) {
      agent->ResetPath();
      followed = HidePoint;
    }
    SetWalking(false);
  }
  void SetWalking(bool walks) {
    if (std::exchange(isWalking, walks) == walks) return;
    if (auto* animator = Get<Animator>()) animator->Set("IsWalking", walks);
    if (!walks) Tween::Turn(Object(), Quat::Euler({0, Random::Range(135.f, 225.f), 0}), .3f);  // to see who looks
  }
};
REFLECT(MinionBehaviour, Component, TeleportDistance, TargetDistance, WalkDistance)

// Its owner plays with it: meanwhile it stays where it is.
struct MinionHeroInteraction : HeroInteraction {
  Ref<MinionBehaviour> minion;  // none: the one of which it is a part
  Ref<Node> target;             // has to be on the floor; none: where the minion is

  void OnWake() override {
    if (!minion) minion = Object().GetAbove<MinionBehaviour>();
    if (!target && minion) target = minion->Object();
  }
  bool CanBeStarted() const override {
    return minion && minion->IsEnabled() && !minion->IsOnOffMeshLink() && target &&
           Walking::Nearest(target->Position(), .1f);
  }
  void OnInteractionStarted() override {
    minion->DisableBehaviour();
    ended = action->Finished.Subscribe([this] {
      if (minion) minion->EnableBehaviour();
      ended = {};
    });
  }

private:
  Subscription ended;
};
REFLECT(MinionHeroInteraction, HeroInteraction, minion, target)

// The pet goes to where everybody sees it.
const story::LessonWord comes("pet comes Place", [](story::LessonCall call) {
  Ref minion = Scene::First<MinionBehaviour>();
  auto* room = Get<LocationManager>().Location();
  if (minion && room) minion->CalledTo = story::FindPlace(*room, call.Get(0));
  return story::Afterwards([minion] {
    if (minion) minion->CalledTo = nullptr;
  });
});

}  // namespace

void MinionView::SetAi(bool isEnabled) {
  if (auto* behaviour = Get<MinionBehaviour>()) behaviour->SetEnabled(isEnabled);
}

}  // namespace world
