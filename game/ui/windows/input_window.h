#pragma once
#include "game/ui/windows/window.h"

namespace ui {

// Asks for a line of text. What is not valid can't be confirmed.
struct InputWindow : Window {
  using Check = std::function<bool(const std::string&)>;
  using OnDone = std::function<void(std::string)>;

  Property<std::string> Input;
  Property<bool> IsValid;

  InputWindow(Check check, OnDone onDone, std::string input = {});
  virtual void OnDoneButtonClick();

protected:
  void Validate() { IsValid = check(Input); }
  Check check;
  OnDone onDone;
};

// A name, for whoever needs one: it is asked until it is given.
struct InputNameWindow : InputWindow {
  explicit InputNameWindow(OnDone onDone);
  void SetMinLength(int length);
};

struct InputEmailWindow : InputWindow {
  explicit InputEmailWindow(OnDone onDone);
  void OnCloseButtonClick();  // the answer is empty
  bool OnBackButtonClick() override {
    OnCloseButtonClick();
    return true;
  }
};

}  // namespace ui
