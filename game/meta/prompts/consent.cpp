#include "engine/device/device.h"
#include "game/analytics/analytics.h"
#include "game/foundation/container.h"
#include "game/foundation/key_value_storage.h"
#include "game/foundation/moments.h"
#include "game/meta/settings/settings_window.h"
#include "game/platform/advertising_id.h"
#include "game/platform/release_settings.h"
#include "game/play/links_controller.h"
#include "game/state/account/state_choice.h"
#include "game/state/profile_deletion.h"
#include "game/ui/windows/window.h"

// What may leave the device: the player reads it, and may take it back.
namespace meta {
namespace {

constexpr auto Accepted = "GdprAccepted";  // 0 once the player has said no
constexpr auto WasCounted = "WasCounted";  // before that

// Nothing leaves before he has answered. Where nobody would be told, there is nothing to ask.
bool IsAnswered() {
  return KeyValueStorage().GetBool(Accepted) ||
         std::ranges::all_of(std::array{"Servers.Analytics", "Servers.Segmentation", "Servers.Predictions"},
                             [](auto* server) { return platform::ReleaseSetting(server).empty(); });
}
bool Is(const char* answer) { return KeyValueStorage().GetBool(answer) == true; }
bool IsAccepted() { return KeyValueStorage().GetBool(Accepted).value_or(IsAnswered()); }

void Apply() {
  analytics::AnalyticsController::SetEnabled(IsAccepted());
  Get<platform::AdvertisingIdProvider>().IsAllowed = Is(Accepted);
}

KNOWN_AS("adid", [] { return Is(Accepted) || Is(WasCounted) ? Device::Id() : ""; })

AT(Connect, BeforeAll, "Consent", Apply)
// On the launch screen: a curtain closes behind it, and a new player's first picture opens.
AT(Init, After("RemoteState"), "Consent", []() -> Task<> {
  if (IsAnswered()) co_return;
  co_await ui::Window::Open("GdprWindow")->WhenDestroyed();
  co_await NextFrame();  // there is none when the whole game was closed: then he is asked again
  if (!IsAnswered()) KeyValueStorage().SetInt(Accepted, 0);  // closed: the settings have it for who thinks again
})

struct GdprWindow : ui::Window {
  bool IsGiven = IsAccepted();
  bool HasPages = play::LinksController::HasSite();

  void OnTermsOfUseButtonClick() { Get<play::LinksController>().OpenTermsOfUse(); }
  void OnPrivacyPolicyButtonClick() { Get<play::LinksController>().OpenPrivacyPolicy(); }
  void OnOkButtonClick() {
    KeyValueStorage().SetInt(Accepted, 1);
    Apply();
    Destroy();
  }
  void OnCancelGdprButtonClick() {
    if (Is(Accepted)) KeyValueStorage().SetInt(WasCounted, 1);
    KeyValueStorage().SetInt(Accepted, 0);
    Apply();
    if (IsGiven) Emit(state::GameMustReload{});
    else Destroy();
  }
};
REFLECT(GdprWindow, ui::Window, IsGiven, HasPages, OnTermsOfUseButtonClick, OnPrivacyPolicyButtonClick, OnOkButtonClick,
        OnCancelGdprButtonClick)

SETTING("Privacy", .Icon = "Icons/umbrella", .Act = [] { ui::Window::Open("GdprWindow"); })

}  // namespace
}  // namespace meta
