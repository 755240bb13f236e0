#pragma once
#include "game/ui/windows/window.h"

namespace ui {

// Asks before the player loses or spends much. Its view is made of UI/Families/Ask, and says yes by
// OnAcceptButtonClick; whatever else closes it means no.
//
//   if (co_await Ask(Make<StartOverWindow>())) …
struct Question : Window {
  bool IsAccepted = false;
  using Window::Window;
  void OnAcceptButtonClick();
};
engine::Task<bool> Ask(std::shared_ptr<Question> question);

}  // namespace ui
