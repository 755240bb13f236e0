#pragma once
#include "engine/core/convert.h"
#include "engine/motion/tween.h"
#include "engine/scene/node.h"

namespace engine {
struct Text;
}

// Small reactions that views spell out: when a message comes, a graph of nodes plays.
//
//   <Object Name="GiftTaken"> <TweenEventHandler eventName="GiftTaken" node="."/> <SequenceTweenNode children="Wait
//   Bounce"/>
//     <Object Name="Wait"> <DelayTweenNode Delay="0.5"/> </Object>
//     <Object Name="Bounce"> <BounceTweenNode Icon="/Gift"/> </Object>
//   </Object>
namespace ui {

// What a run is about: mostly the message that has started it. Nodes read its fields by name.
struct TweenArgs {
  engine::Value obj;  // may be nothing

  engine::Value GetField(std::string_view fieldName) const;  // throws when there is none
  float GetFloat(std::string_view name) const { return Get<float>(name); }
  int GetInt(std::string_view name) const { return Get<int>(name); }
  bool GetBool(std::string_view name) const { return Get<bool>(name); }
  std::string GetString(std::string_view name) const { return Get<std::string>(name); }

  template <class T>
  const T* Cast() const {  // null for nothing; throws when it is of another type
    if (!obj) return nullptr;
    auto* info = obj.type->Info();
    if (!info || !info->Is<T>()) throw std::runtime_error("The message is no " + engine::ShortName(typeid(T)));
    return static_cast<const T*>(obj.data.get());
  }

private:
  template <class T>
  T Get(std::string_view name) const {
    auto field = GetField(name);
    return engine::Convert<T>(*field.type, field.data.get());
  }
};

// A run may begin while an earlier one is still going: they go side by side.
struct TweenNode : engine::Component {
  virtual engine::Task<> Play(TweenArgs arg) = 0;
};
// Whatever fails fails the task, also that there is no node.
engine::Task<> PlayNode(engine::Ref<TweenNode> node, TweenArgs arg);

// What a node works on. It fails where a view forgot to say.
template <class T>
T& Need(const engine::Ref<T>& target) {
  if (!target) throw std::runtime_error("It has no " + engine::ShortName(typeid(T)));
  return *target;
}

// A number: a constant, or a field of the message.
struct IntRef {
  std::string fieldName;
  int value = 0;
  int GetValue(const TweenArgs& args) const { return fieldName.empty() ? value : args.GetInt(fieldName); }
};

// An object: one of the view, or a tween target.
struct TransformRef {
  engine::Ref<engine::Node> transform;
  std::string tweenTargetId;
  engine::Node* Value();
};

namespace TweenTaskUtils {
engine::Tween DOBounce(engine::Node& transform);  // what was hit gives way and springs back
}
namespace TweenUtils {
// Counts from one number to the other. The format may be the key of a text.
engine::Task<> TweenText(engine::Text& text, int startValue, int endValue, float duration, std::string fmt = "{0}",
                         bool localizeFormat = false);
}  // namespace TweenUtils

}  // namespace ui
