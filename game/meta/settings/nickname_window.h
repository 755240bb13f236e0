#pragma once
#include "game/foundation/container.h"
#include "game/meta/settings/nickname.h"
#include "game/platform/social_service.h"
#include "game/ui/windows/input_window.h"

namespace meta {

// An account that may know the player's name.
struct NicknameProviderItem : Context {
  std::string Id;
  Event<> Clicked;
  void OnClick() { Clicked(); }
};

// Asks for the player's name. Each place that does derives its own.
struct NicknameWindow : ui::InputWindow {
  PlayerNicknameController& names = Get<PlayerNicknameController>();
  Collection<NicknameProviderItem> Items;
  Property<int> MaxLength{names.MaxNicknameLength()};

  NicknameWindow();
  bool OnBackButtonClick() override;  // leaving is agreeing, unless the name is none

private:
  Task<> TakeNameFrom(std::shared_ptr<platform::ISocialService> service);
  Task<> asking;
};

}  // namespace meta
