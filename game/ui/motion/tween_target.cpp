/*
 * Keeps one table from ids to nodes, through which flights find their targets. The lifetime
 * decides which of the component's events enter the node and which take it out again; a binding
 * can set the id from the model.
 */
#include "game/ui/motion/tween_target.h"

#include "engine/core/format.h"
#include "engine/core/id_table.h"
#include "game/binding/binding.h"

namespace ui {
namespace {

IdTable<Node>& Targets() {
  // Made at first use, so it is there however early a target wakes.
  static IdTable<Node> targets;
  return targets;
}

}  // namespace

REFLECT_ENUM(TweenTargetLifetime, WhileExist, WhileVisible, WhileRendering)
REFLECT(TweenTarget, Component, id, lifetime)

Node* TweenTarget::Get(std::string_view id) { return Targets().Find(id); }
void TweenTarget::Register() { Targets().Add(id, Object()); }
void TweenTarget::Unregister() { Targets().Remove(id, Object()); }

void TweenTarget::SetId(std::string value) {
  // Has to come before the id changes, or the old name would stay in the table.
  Unregister();
  id = std::move(value);
  Register();
}

void TweenTarget::OnWake() {
  if (lifetime == TweenTargetLifetime::WhileExist) Register();
}
void TweenTarget::OnEnable() {
  // WhileRendering first registers in OnStart, which sets isStarted; from then on each enabling
  // does it here, since OnStart doesn't come again.
  if (lifetime == TweenTargetLifetime::WhileVisible || isStarted) Register();
}
void TweenTarget::OnStart() {
  if (lifetime != TweenTargetLifetime::WhileRendering) return;
  isStarted = true;
  Register();
}
void TweenTarget::OnDisable() {
  if (lifetime != TweenTargetLifetime::WhileExist) Unregister();
}

// The name comes from the model.
struct TweenTargetBinding : ValueBinding<std::string> {
  std::string Format = "{0}";

protected:
  void OnChange() override {
    if (Value()) Own<TweenTarget>().SetId(engine::Format(Format, *Value()));
  }
};
REFLECT(TweenTargetBinding, Binding, Format)

}  // namespace ui
