/*
 * Builds dialogs from a title, a message and buttons added by the caller; MessageWindow is the
 * ready form with one button that closes it.
 */
#include "game/ui/windows/custom_window.h"

#include "engine/core/text.h"
#include "game/foundation/container.h"
#include "game/platform/localization.h"

namespace ui {

REFLECT_ENUM(BannerType, Success, Failture)
REFLECT(ButtonItem, Context, Text, OnClick)
REFLECT(CustomWindow, Window, Title, Message, Banner, Buttons, IsClosable, OnCloseButtonClick)
REFLECT(MessageWindow, CustomWindow)

CustomWindow::CustomWindow(std::string title, std::string message, BannerType banner)
    : Window("UI/CustomWindow/CustomWindow"), Title(std::move(title)), Message(std::move(message)), Banner(banner) {}

void CustomWindow::AddButton(std::string text, std::function<void()> action) {
  auto item = std::make_shared<ButtonItem>();
  item->Text = std::move(text);
  if (action) item->Clicked.Always(std::move(action));
  Buttons.Add(std::move(item));
}

// The result also answers the back key: false means that the dialog stays and the press was not
// used.
bool CustomWindow::TryClose() {
  if (IsClosable) Destroy();
  return IsClosable;
}

MessageWindow::MessageWindow(const std::string& title, std::string message, BannerType banner)
    : CustomWindow("", std::move(message), banner) {
  // The key is copied into the lambda because it is needed again at each change of language, long
  // after the constructor's argument is gone.
  auto write = [this, title] { Title = ToUpper(platform::Localize(title)); };
  write();
  if (auto* words = Find<platform::LocalizationService>()) language = words->OnCurrentLanguageChanged.Subscribe(write);
  AddButton("ui.common.ok", [this] { Destroy(); });
}

}  // namespace ui
