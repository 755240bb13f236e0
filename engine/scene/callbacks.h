#pragma once
#include "engine/scene/component.h"

namespace engine {

// Calls of component methods that a template or clip names: "Panel:Fader.Show(0.3)". Several are parted by ";".
struct Callback {
  Ref<Component> Target;
  std::string Method;
  Value Argument;
};

struct Callbacks {
  std::vector<Callback> Calls;
  void operator()() const { Call(nullptr, nullptr); }  // each failure is logged, the next call is made

protected:
  void Call(const ValueType* type, const void* value) const;
};

// Calls that pass a value on, unless they name a constant of their own: "Bar:Fader.SetAlpha".
struct ValueCallbacks : Callbacks {
  template <class T>
  void operator()(const T& value) const {
    Call(&valueType<T>, &value);
  }
};

// Paths start at `from`. Throws with a message that says what is missing.
Callbacks ParseCallbacks(std::string_view text, Node& from, bool givesValue = false);

}  // namespace engine
