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
  void operator()() const;  // each failure is logged, the next call is made
};

// Paths start at `from`. Throws with a message that says what is missing.
Callbacks ParseCallbacks(std::string_view text, Node& from);

}  // namespace engine
