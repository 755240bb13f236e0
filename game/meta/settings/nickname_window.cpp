#include "engine/core/text.h"
#include "game/binding/lists/collection_binding.h"
#include "game/foundation/container.h"
#include "game/meta/settings/nickname.h"
#include "game/meta/settings/settings_window.h"
#include "game/state/game_state_controller.h"
#include "game/state/social_service_controller.h"
#include "game/ui/windows/custom_window.h"
#include "game/ui/windows/input_window.h"
#include "game/ui/windows/loading_screen.h"

namespace meta {
namespace {

using ui::Trim;

constexpr auto OwnAffair = NicknameValidationError::HasBadWords;

std::string Present(const PlayerNicknameController& names) {
  return names.HasNickname() ? names.GetNickname() : names.GetDefaultNickname();
}

// An account that may know the player's name.
struct NicknameProviderItem : Context {
  std::string Id;
  Event<> Clicked;
  void OnClick() { Clicked(); }
};
REFLECT(NicknameProviderItem, Context, Id, OnClick)

struct SettingsNicknameWindow : ui::InputWindow {
  PlayerNicknameController& names;
  Collection<NicknameProviderItem> Items;
  Property<int> MaxLength{names.MaxNicknameLength()};

  SettingsNicknameWindow(PlayerNicknameController& names, state::SocialServiceController& accounts)
      : InputWindow(
            "UI/SettingsNicknameWindow/SettingsNicknameWindow",
            [&names](auto& text) { return names.ValidateNickname(text, OwnAffair) == NicknameValidationError::None; },
            [&names](auto text) {
              names.SetNickname(text, OwnAffair);
              Get<state::GameStateController>().Save("NicknameChanged");
            },
            Present(names)),
        names(names) {
    for (auto& service : accounts.GetSocialServices()) {
      auto item = std::make_shared<NicknameProviderItem>();
      item->Id = service->Id;
      item->Clicked.Always([this, service] { Detach(TakeNameFrom(service)); });
      Items.Add(std::move(item));
    }
  }
  // Leaving is agreeing, unless the name is none.
  bool OnBackButtonClick() override {
    if (!IsValid) Input = Present(names);
    if (IsValid) OnDoneButtonClick();
    else Destroy();
    return true;
  }

private:
  Task<> TakeNameFrom(std::shared_ptr<state::ISocialService> service) {
    auto name = Trim(co_await ui::RunWithLockScreen(service->GetName(), .2, .5));
    if (name.empty())
      ui::Make<ui::MessageWindow>("ui.common.error", "ui.NoNicknameWindow.Message", ui::BannerType::Failture)
          ->SetActive(true);
    else Input = Trim(FirstUtf16(name, static_cast<std::size_t>(names.MaxNicknameLength())));
  }
};
REFLECT(SettingsNicknameWindow, ui::InputWindow, Items, MaxLength)

SETTING(
    110, .Name = "Nickname", .Icon = "Icons/person", .Act = [] { ui::Window::Open("SettingsNicknameWindow"); },
    .Value = [] { return Get<PlayerNicknameController>().GetNickname(); })

}  // namespace
}  // namespace meta
