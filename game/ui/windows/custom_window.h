#pragma once
#include "game/ui/windows/window.h"

namespace ui {

enum class BannerType { Success = 0, Failture };

struct ButtonItem : Context {
  Property<std::string> Text;
  engine::Event<> Clicked;
  void OnClick() { Clicked(); }
};

// A dialog with the buttons that its caller adds. Until it is closable only they close it. Its texts may be keys.
struct CustomWindow : Window {
  Property<std::string> Title, Message;
  Property<BannerType> Banner;
  Collection<ButtonItem> Buttons;
  Property<bool> IsClosable;

  CustomWindow(std::string title, std::string message, BannerType banner = BannerType::Success);
  void AddButton(std::string text, std::function<void()> action = {});
  bool TryClose();
  void OnCloseButtonClick() { TryClose(); }
  bool OnBackButtonClick() override { return TryClose(); }
};

// Says one thing:  Make<MessageWindow>(title, message)->SetActive(true);
struct MessageWindow : CustomWindow {
  MessageWindow(const std::string& title, std::string message, BannerType banner = BannerType::Success);

private:
  engine::Subscription language;
};

}  // namespace ui
