/*
 * Lets the player type a name or take it over from an account. The typed text is checked by the
 * rules for nicknames, except that bad words pass, and is saved with the game state when it is
 * accepted. Each social service gets an item; a tap on it asks that service and puts the answer
 * into the field, where it still has to be confirmed.
 */
#include "game/meta/settings/nickname_window.h"

#include "engine/core/text.h"
#include "game/meta/settings/settings_window.h"
#include "game/state/account/social_service_controller.h"
#include "game/state/game_state_controller.h"
#include "game/ui/windows/custom_window.h"

namespace meta {

REFLECT(NicknameProviderItem, Context, Id, OnClick)
REFLECT(NicknameWindow, ui::InputWindow, Items, MaxLength)

static constexpr auto OwnAffair = NicknameValidationError::HasBadWords;

// Without a nickname each call makes up a new default one, which is not stored until the player
// agrees to it.
static std::string Present(const PlayerNicknameController& names) {
  return names.HasNickname() ? names.GetNickname() : names.GetDefaultNickname();
}

// The callbacks fetch the controller themselves: the base is built before the member names, which
// therefore can't be used here.
NicknameWindow::NicknameWindow()
    : InputWindow([&names = Get<PlayerNicknameController>()](
                      auto& text) { return names.ValidateNickname(text, OwnAffair) == NicknameValidationError::None; },
                  [](auto text) {
                    Get<PlayerNicknameController>().SetNickname(text, OwnAffair);
                    Get<state::GameStateController>().Save("NicknameChanged");
                  },
                  Present(Get<PlayerNicknameController>())) {
  for (auto& service : Get<state::SocialServiceController>().GetSocialServices()) {
    auto item = std::make_shared<NicknameProviderItem>();
    item->Id = service->Id;
    item->Clicked.Always([this, service] {
      // One question at a time: taps are ignored while an account is still being asked.
      if (asking.IsOver()) asking = TakeNameFrom(service);
    });
    Items.Add(std::move(item));
  }
}

bool NicknameWindow::OnBackButtonClick() {
  // With "ab" in the field and the nickname "Mira", going back restores and saves "Mira". Only if
  // the restored name breaks the rules as well does the window close without saving.
  if (!IsValid) Input = Present(names);
  if (IsValid) OnDoneButtonClick();
  else Destroy();
  return true;
}

// The account may want the player to sign in: a lock screen would lie over its question.
Task<> NicknameWindow::TakeNameFrom(std::shared_ptr<state::ISocialService> service) {
  std::string name(Trim(co_await service->GetName()));
  // A longer name is cut to the allowed length, and trimmed once more because the cut may leave a
  // space at its end.
  if (name.empty())
    ui::Make<ui::MessageWindow>("ui.common.error", "ui.NoNicknameWindow.Message", ui::BannerType::Failture)
        ->SetActive(true);
  else Input = std::string(Trim(FirstUtf16(name, static_cast<std::size_t>(names.MaxNicknameLength()))));
}

namespace {

struct SettingsNicknameWindow : NicknameWindow {};
REFLECT(SettingsNicknameWindow, NicknameWindow)

SETTING(
    "Nickname", .Place = BeforeAll, .Icon = "Icons/person", .Act = [] { ui::Window::Open("SettingsNicknameWindow"); },
    .Value = [] { return Get<PlayerNicknameController>().GetNickname(); })

}  // namespace
}  // namespace meta
