/*
 * Components here wait for a message, a bound value turning true, an object being enabled or a
 * window coming or going, and then pass a node with its arguments to PlayNode. Message handlers
 * hand the task back to the events manager, so that later orders can wait for it, while the others
 * detach it. Arguments carry the message with its reflected type, so nodes read fields by name
 * without knowing what it is.
 */
#include "game/ui/tween_nodes/tween_node.h"

#include "engine/core/format.h"
#include "engine/core/time.h"
#include "engine/ui/text.h"
#include "game/binding/values/boolean_binding.h"
#include "game/foundation/events_manager.h"
#include "game/platform/localization.h"
#include "game/ui/motion/tween_target.h"
#include "game/ui/windows/window_observer.h"

namespace ui {

REFLECT(TweenNode, Component)
REFLECT(IntRef, void, fieldName, value)
REFLECT(TransformRef, void, transform, tweenTargetId)

Value TweenArgs::GetField(std::string_view fieldName) const {
  if (!obj) throw std::runtime_error("There is no message that could have a field " + std::string(fieldName));
  auto* info = obj.type->Info();
  auto* field = info ? info->FindField(fieldName) : nullptr;
  if (!field) throw std::runtime_error("Field " + std::string(fieldName) + " not found");
  // The pointer aims at the field but shares ownership of the whole message, so the value stays
  // good after these arguments are gone.
  return {field->type, {obj.data, field->In(obj.data.get())}};
}

Task<> PlayNode(Ref<TweenNode> node, TweenArgs arg) {
  if (!node) throw std::runtime_error("A tween node is missing");
  co_await node->Play(std::move(arg));
}

Node* TransformRef::Value() {
  // Looked up on first use and kept until the reference is empty again. An unknown id leaves it
  // null, and the next call asks anew.
  if (!transform) transform = TweenTarget::Get(tweenTargetId);
  return transform.Get();
}

// The legs last .05, .07 and .03, .15 seconds in all. The last one ends at scale 1, whatever the
// scale was before.
Tween TweenTaskUtils::DOBounce(Node& transform) {
  return Sequence(transform)
      .Append(Tween::Scale(transform, .93f, .05f))
      .Append(Tween::Scale(transform, 1.1f, .07f))
      .Append(Tween::Scale(transform, 1, .03f));
}

Task<> TweenUtils::TweenText(Text& text, int startValue, int endValue, float duration, std::string fmt,
                             bool localizeFormat) {
  if (localizeFormat) fmt = platform::Localize(fmt);
  // The first text is set before the first wait. A duration of 0 skips the loop, so nothing is
  // divided by it. Values in between are cut, not rounded: 4.8 shows as 4.
  for (double start = Time::Now(), passed; (passed = Time::Now() - start) < duration; co_await NextFrame())
    text.Value = Format(fmt, static_cast<int>(std::lerp(startValue, endValue, passed / duration)));
  // The loop stops short of the end, so the exact last number is written here.
  text.Value = Format(fmt, endValue);
}

// ---- what starts a graph ----

struct TweenEventHandler : Component {
  std::string eventName;
  int order = 0;  // those of a lower one end before this begins
  Ref<TweenNode> node;

  // Inactive objects hear it, too.
  void OnWake() override {
    // It captures this, so the subscription must end before the component does; OnDestroy sees to
    // that.
    auto play = [this](const Value& message) {
      TweenArgs arg{message};
      return IsForMe(arg) ? PlayNode(node, arg) : Task<>();
    };
    subscription = Container::Get<EventsManager>().Subscribe(eventName, play, order);
  }
  void OnDestroy() override { subscription.End(); }

protected:
  virtual bool IsForMe(const TweenArgs&) const { return true; }

private:
  Subscription subscription;
};
REFLECT(TweenEventHandler, Component, eventName, order, node)

// For one of many: plays only when the message's TargetId is `format` with the name of `idProvider`.
struct TweenTargetedEventHandler : TweenEventHandler {
  std::string format = "{0}";
  Ref<Node> idProvider;

protected:
  bool IsForMe(const TweenArgs& arg) const override {
    // The field is looked for first because GetString throws without it, and a message with no
    // TargetId is simply for nobody here. With "Cell.{0}" and a provider named 4, only "Cell.4"
    // matches.
    auto* info = arg.obj ? arg.obj.type->Info() : nullptr;
    return idProvider && info && info->FindField("TargetId") &&
           arg.GetString("TargetId") == Format(format, idProvider->Name);
  }
};
REFLECT(TweenTargetedEventHandler, TweenEventHandler, format, idProvider)

// Not for the first value, which only shows how things are.
struct BoolTweenNodeBinding : binding::BooleanBinding {
  Ref<TweenNode> node;
  void ApplyNewValue(bool value) override {
    // The exchange comes first, so that a first value of false counts as the first, too.
    if (std::exchange(isInited, true) && value)
      Detach(PlayNode(node, {{&valueType<bool>, std::make_shared<bool>(value)}}));
  }

private:
  bool isInited = false;
};
REFLECT(BoolTweenNodeBinding, binding::BooleanBinding, node)

struct PlayTweenNodeOnEnable : Component {
  Ref<TweenNode> Node;
  void OnEnable() override { Detach(PlayNode(Node, {})); }
};
REFLECT(PlayTweenNodeOnEnable, Component, Node)

// Each time that its window comes or goes; either may be missing.
struct PlayTweenNodeWithWindow : Component, IWindowObserver {
  Ref<TweenNode> Coming, Going;
  void AfterActivate() override {
    if (Coming) Detach(PlayNode(Coming, {}));
  }
  void AfterDeactivate() override {
    if (Going) Detach(PlayNode(Going, {}));
  }
};
REFLECT(PlayTweenNodeWithWindow, Component, Coming, Going)

}  // namespace ui
