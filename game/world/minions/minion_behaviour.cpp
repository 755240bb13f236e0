#include "engine/core/random.h"
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "engine/scene/scene.h"
#include "engine/walking/walk_mesh.h"
#include "game/story/plays/places.h"
#include "game/story/tutorial/lesson_word.h"
#include "game/world/heroes/behaviour/interactions.h"
#include "game/world/heroes/nav_mesh_utils.h"
#include "game/world/minions/minions.h"
#include "game/world/rooms/location_manager.h"

namespace world {
namespace {

constexpr float TELEPORT_DISTANCE_DELTA = 1;  // an owner who gets further in one frame has jumped
constexpr Vec3 HidePoint{0, 0, -1000};

// Walks after its owner, and rests near him.
struct MinionBehaviour : Component {
  float TeleportDistance = .8f;                      // so far behind him it appears
  float TargetDistance = .75f, WalkDistance = 1.3f;  // it stops below the one and sets out above the other
  Ref<Node> CalledTo;                                // it goes there instead, and stays

  bool IsEnabled() const { return agent && agent->IsEnabled(); }
  bool IsOnOffMeshLink() const { return agent && agent->IsCrossingGap(); }
  void EnableBehaviour() { agent->SetEnabled(true); }
  void DisableBehaviour() {
    StopWalking();
    if (agent) agent->SetEnabled(false);
  }

  void OnWake() override { agent = Get<Agent>(), view = Get<MinionView>(); }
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
    auto floor = Walking::Nearest(CalledTo ? CalledTo->Position() : lastTargetPosition, 2);  // he may sit
    if (!floor) return;
    float far = Distance(*floor, Object().Position());
    if (far >= (CalledTo ? .3f : WalkDistance)) StartWalking();
    else if (far < (CalledTo ? .15f : TargetDistance)) StopWalking();
    if (isWalking && (!agent->HasPath() || Distance(agent->Destination(), *floor) > .2f)) agent->SetDestination(*floor);
    if (isWalking && !agent->HasPath()) StopWalking();
    if (auto* animator = Get<Animator>(); animator && !isWalking) animator->Settle();
  }

private:
  Ref<Agent> agent;
  Ref<MinionView> view;
  Vec3 lastTargetPosition;
  bool isWalking = false;

  void WarpToTarget() {
    Node* target = view->Target.Get();
    if (!target) return;
    Vec3 ahead = target->DirectionToWorld({0, 0, 1});
    lastTargetPosition = target->Position();
    agent->Warp(GetClosestPointOnRadius(lastTargetPosition, {-ahead.x, -ahead.z}, TeleportDistance));
    Object().SetRotation(Quat::Euler({0, YawTo(lastTargetPosition - Object().Position()), 0}));
    StopWalking();
  }
  void StartWalking() { SetWalking(true); }
  void StopWalking() {
    if (agent) agent->ResetPath();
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
