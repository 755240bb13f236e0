/*
 * Lets a player confirm a line of text only while its check accepts it. Each change of the input
 * runs the check again and stores the result in IsValid, which the done button reads. Closing the
 * email window still calls onDone, with an empty text.
 */
#include "game/ui/windows/input_window.h"

#include "engine/core/text.h"
#include "engine/ui/controls.h"

namespace ui {

REFLECT(InputWindow, Window, Input, IsValid, OnDoneButtonClick)
REFLECT(InputNameWindow, InputWindow)
REFLECT(InputEmailWindow, InputWindow, OnCloseButtonClick)

// Empties the field that it stands in, and is there while there is something to empty.
struct ClearsField : Component {
  Ref<Node> Shown;

  void OnUpdate() override { Shown->SetActive(!Object().Get<InputField>()->Text().empty()); }
  void Clear() {
    auto& field = *Object().Get<InputField>();
    field.SetText("");
    field.Select();
    field.Changed("");
  }
};
REFLECT(ClearsField, Component, Shown, Clear)

InputWindow::InputWindow(Check check, OnDone onDone, std::string input)
    : Input(std::move(input)), check(std::move(check)), onDone(std::move(onDone)) {
  Input.OnChange.Always([this] { Validate(); });
  // The text that the window opens with needs its verdict before anyone types.
  Validate();
}

void InputWindow::OnDoneButtonClick() {
  if (!IsValid) return;
  if (onDone) onDone(Input);
  Destroy();
}

namespace {

InputWindow::Check HasLength(std::size_t length) {
  return [length](auto& text) { return CodePoints(text) >= length; };
}

bool IsEmail(const std::string& text) {
  auto point = text.find('.');
  return CodePoints(text) >= 6 && text.find('@') != text.npos && point < text.size() - 1;
}

}  // namespace

InputNameWindow::InputNameWindow(OnDone onDone) : InputWindow(HasLength(3), std::move(onDone)) {}

void InputNameWindow::SetMinLength(int length) {
  // A negative length counts as 0; cast as it is, it would become a huge one that no text reaches.
  check = HasLength(static_cast<std::size_t>(std::max(0, length)));
  Validate();
}

InputEmailWindow::InputEmailWindow(OnDone onDone) : InputWindow(IsEmail, std::move(onDone)) {}

void InputEmailWindow::OnCloseButtonClick() {
  if (onDone) onDone("");
  Destroy();
}

}  // namespace ui
