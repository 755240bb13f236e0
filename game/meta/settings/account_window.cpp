/*
 * Lists the sign-in services and signs the player in or out when one is tapped. A tap on the
 * current service signs out; a tap on another runs Connect, which goes on after the window has
 * closed. Both ways save the state and end with CheckRemoteState. The entry in the settings opens
 * the window and shows the user's name.
 */
#include "game/analytics/analytics.h"
#include "game/binding/lists/collection_binding.h"
#include "game/foundation/container.h"
#include "game/meta/settings/settings_window.h"
#include "game/state/account/social_service_controller.h"
#include "game/state/account/state_choice.h"
#include "game/state/game_state_controller.h"
#include "game/ui/windows/custom_window.h"
#include "game/ui/windows/lock_screen.h"

// The account under which the player's progress is kept.
namespace meta {

struct SocialServiceConnectedEvent {};
REFLECT(SocialServiceConnectedEvent, void)

namespace {

struct SocialServiceItem : Context {
  Property<std::string> SocialServiceId;
  Property<bool> IsSelected;
  Event<> Clicked;
  void OnClick() { Clicked(); }
};
REFLECT(SocialServiceItem, Context, SocialServiceId, IsSelected, OnClick)

struct SocialServiceConnectedWindow : ui::Window {};
REFLECT(SocialServiceConnectedWindow, ui::Window)

Task<> Connect(std::string id) {
  // The id is taken by value, because this task outlives the window and the item that held it.
  auto& state = Get<state::GameStateController>();
  // A sign-in that fails ends here with a message, before anything is saved or reported.
  if (!co_await Get<state::SocialServiceController>().SignIn(std::move(id))) {
    ui::Make<ui::MessageWindow>("ui.common.error", "ui.SocialServiceConnectedWindow.ErrorMessage",
                                ui::BannerType::Failture)
        ->SetActive(true);
    co_return;
  }
  // Saved before the wait, so that the new state is there when the cloud saver is awaited behind
  // the lock screen.
  state.Save("LoginSet", true);
  co_await ui::RunWithLockScreen(Get<state::CloudStateSaver>().Await(), .2, .5);
  analytics::Send(SocialServiceConnectedEvent{});
  auto window = ui::Make<SocialServiceConnectedWindow>();
  window->SetActive(true);
  co_await window->WhenDestroyed();
  co_await state::CheckRemoteState();  // another progress may wait there
}

struct SocialServiceStatusWindow : ui::Window {
  Collection<SocialServiceItem> Items;
  VariableContext<SocialServiceItem> SelectedItem;
  Property<bool> HasSelectedItem;

  explicit SocialServiceStatusWindow(state::SocialServiceController& accounts) {
    for (auto& service : accounts.GetSocialServices()) {
      auto item = std::make_shared<SocialServiceItem>();
      item->SocialServiceId = service->Id;
      // Current is compared only when someone is signed in; otherwise no item is selected.
      item->IsSelected = accounts.IsSignedIn() && accounts.Current() == service.get();
      // The same item as in the list, not a copy.
      if (item->IsSelected) SelectedItem = item;
      item->Clicked.Always([this, id = service->Id] { OnSocialServiceButtonClick(id); });
      Items.Add(std::move(item));
    }
    // Set once: a tap closes the window, so the selection needn't follow later changes.
    HasSelectedItem = SelectedItem.Value() != nullptr;
  }

private:
  void OnSocialServiceButtonClick(const std::string& id) {
    // The selection may be empty, so it is checked before its id is read.
    if (SelectedItem && SelectedItem->SocialServiceId == id) {
      Get<state::SocialServiceController>().SignOut();
      Get<state::GameStateController>().Save("LoginCleared", true);
      Detach(state::CheckRemoteState());
    } else {
      Detach(Connect(id));
    }
    // Comes last, because id belongs to the handler of an item that the window owns.
    Destroy();
  }
};
REFLECT(SocialServiceStatusWindow, ui::Window, Items, SelectedItem, HasSelectedItem)

SETTING(
    "Account", .Place = After("Nickname"), .Icon = "Icons/cloud",
    .Act = [] { ui::Window::Open("SocialServiceStatusWindow"); },
    .Value =
        [] {
          auto& accounts = Get<state::SocialServiceController>();
          return accounts.IsSignedIn() ? accounts.Current()->UserName() : "";
        })

}  // namespace
}  // namespace meta
