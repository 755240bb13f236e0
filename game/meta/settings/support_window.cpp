#include "game/meta/settings/support_window.h"

#include "engine/core/text.h"
#include "game/foundation/container.h"
#include "game/meta/settings/settings_window.h"
#include "game/platform/support_service.h"
#include "game/state/game_state_controller.h"
#include "game/state/player_data.h"
#include "game/ui/windows/custom_window.h"
#include "game/ui/windows/input_window.h"
#include "game/ui/windows/lock_screen.h"

namespace meta {
namespace {

// A letter to those who help. It stays open, and keeps its words, until it has gone.
struct SupportWindow : ui::InputWindow {
  SupportWindow() : InputWindow([](auto& text) { return !Trim(text).empty(); }, {}) {}
  void OnDoneButtonClick() override {
    if (IsValid) Detach(Send());
  }

private:
  Task<> Send() {
    bool isSent = co_await ui::RunWithLockScreen(Get<platform::SupportService>().Send(Input), .2, .5);
    auto answer =
        isSent ? ui::Make<ui::MessageWindow>("ui.SupportWindow.Sent", "ui.SupportWindow.SentMessage")
               : ui::Make<ui::MessageWindow>("ui.common.error", "ui.SupportWindow.Failed", ui::BannerType::Failture);
    answer->SetActive(true);
    if (isSent) Destroy();
  }
};
REFLECT(SupportWindow, ui::InputWindow)

}  // namespace

// Nobody can answer without an address. It is asked for each time, for whoever has misspelt it.
void OpenSupport() {
  if (platform::SupportService::OpenMail()) return;
  auto window = ui::Make<ui::InputEmailWindow>([](std::string email) {
    if (email.empty()) return;
    auto& known = Get<state::PlayerData>().Email;
    if (std::exchange(known, email) != email) Get<state::GameStateController>().Save("EmailChanged");
    ui::Window::Open("SupportWindow");
  });
  window->Input = Get<state::PlayerData>().Email;
  window->SetActive(true);
}

namespace {

struct OpenSupportOnClick : Component {
  void OnPointerClick(PointerEvent&) override { OpenSupport(); }
};
REFLECT(OpenSupportOnClick, Component)

SETTING("Support", .Place = After("Language"), .Icon = "Icons/mail", .Act = OpenSupport, .Closes = true)

}  // namespace
}  // namespace meta
