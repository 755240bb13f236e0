#include "game/analytics/analytics.h"
#include "game/foundation/container.h"
#include "game/foundation/key_value_storage.h"
#include "game/foundation/moments.h"
#include "game/meta/settings/settings_window.h"
#include "game/play/links_controller.h"
#include "game/state/account/state_choice.h"
#include "game/ui/windows/window.h"

// What may leave the device: the player reads it, and may take it back.
namespace meta {
namespace {

constexpr auto Accepted = "GdprAccepted";  // 0 once the player has taken it back
bool IsAccepted() { return KeyValueStorage().GetBool(Accepted).value_or(true); }

AT(Connect, BeforeAll, "Consent", [] { analytics::AnalyticsController::SetEnabled(IsAccepted()); })

struct GdprWindow : ui::Window {
  bool IsGiven = IsAccepted();
  bool HasPages = play::LinksController::HasSite();

  void OnTermsOfUseButtonClick() { Get<play::LinksController>().OpenTermsOfUse(); }
  void OnPrivacyPolicyButtonClick() { Get<play::LinksController>().OpenPrivacyPolicy(); }
  void OnOkButtonClick() {
    if (!IsGiven) KeyValueStorage().SetInt(Accepted, 1);
    analytics::AnalyticsController::SetEnabled(true);
    Destroy();
  }
  void OnCancelGdprButtonClick() {
    analytics::AnalyticsController::SetEnabled(false);
    KeyValueStorage().SetInt(Accepted, 0);
    Emit(state::GameMustReload{});
  }
};
REFLECT(GdprWindow, ui::Window, IsGiven, HasPages, OnTermsOfUseButtonClick, OnPrivacyPolicyButtonClick, OnOkButtonClick,
        OnCancelGdprButtonClick)

SETTING("Privacy", .Icon = "Icons/umbrella", .Act = [] { ui::Window::Open("GdprWindow"); })

}  // namespace
}  // namespace meta
