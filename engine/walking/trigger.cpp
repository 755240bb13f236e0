#include "engine/scene/guarded.h"
#include "engine/scene/scene.h"
#include "engine/space/collider.h"

namespace engine {
namespace {

struct Trigger;

// Stands beside each collider that is inside some trigger: it knows first when the collider goes.
struct Visit : Component {
  std::vector<Ref<Trigger>> triggers;
  void OnDisable() override;
};

// Tells the components of its object which boxes come into the one beside it and leave it. Each that came leaves once,
// also when one of the two is switched off or destroyed. What has a mesh to be touched by stands still.
struct Trigger : Component {
  void OnLateUpdate() override {
    auto* box = Get<BoxCollider>();
    if (!box) return;
    Bounds own = box->Bounds();
    for (auto* other : Scene::All<BoxCollider>()) {
      if (&other->Object() == &Object() || other->Get<Trigger>()) continue;
      bool isInside = other->IsActive() && own.Overlaps(other->Bounds()), wasInside = Has(*other);
      if (isInside && !wasInside) Enter(*other);
      if (!isInside && wasInside) Leave(*other);
      if (!IsActive()) return;
    }
  }
  void OnDisable() override {
    for (auto& one : std::vector(inside))
      if (one) Leave(*one);
    inside.clear();
  }
  void LeaveAll(const Node& object) {
    for (auto& one : std::vector(inside))
      if (one && &one->Object() == &object) Leave(*one);
  }

private:
  std::vector<Ref<Collider>> inside;

  bool Has(const Collider& other) const {
    return std::ranges::any_of(inside, [&](auto& one) { return one.Get() == &other; });
  }
  void Enter(Collider& other) {
    inside.emplace_back(other);
    auto* visit = other.Get<Visit>();
    if (!visit) visit = other.Object().Add<Visit>();
    std::erase(visit->triggers, nullptr);
    visit->triggers.emplace_back(this);
    CallHooks(Object(), hook::OnTriggerEnter, [&](Component& one) { one.OnTriggerEnter(other); });
  }
  void Leave(Collider& other) {
    if (!std::erase_if(inside, [&](auto& one) { return one.Get() == &other; })) return;
    CallHooks(Object(), hook::OnTriggerLeave, [&](Component& one) { one.OnTriggerLeave(other); });
  }
};

void Visit::OnDisable() {
  for (auto& trigger : std::exchange(triggers, {}))
    if (trigger) trigger->LeaveAll(Object());
}

REFLECT(Visit, Component)
REFLECT(Trigger, Component)

}  // namespace
}  // namespace engine
