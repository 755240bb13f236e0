#pragma once
#include "game/binding/binding.h"

namespace binding {

struct OnClickBinding : CommandBinding {
  engine::Event<> OnClick;  // after the command

  void Click();                                               // for code that presses in place of a finger
  void OnPointerClick(engine::PointerEvent& event) override;  // unless a button beside it is off
};

struct OnAnimationEventBinding : CommandBinding {
  void OnAnimationEvent() { Invoke(); }  // clips call it
};

}  // namespace binding
