#include "game/analytics/funnel.h"
#include "game/foundation/cheats.h"
#include "game/foundation/moments.h"
#include "game/model/sections.h"
#include "game/platform/advertising_id.h"
#include "game/platform/device_settings.h"
#include "game/ui/windows/window.h"

// Some phones want the player to be asked whether ads may know him: first we say why, then the phone asks. A computer
// has no such question; testers play one.
namespace meta {
namespace {

using platform::TrackingStatus;

struct IdfaDef {
  bool ShowOnStart = false, ShowOnPlay = false;  // before the first ad, or in a picture
  model::Restrictions ShowOnStartRestrictions, ShowOnPlayRestrictions;
};
REFLECT(IdfaDef, void, ShowOnStart, ShowOnPlay, ShowOnStartRestrictions, ShowOnPlayRestrictions)
SECTION(IdfaDef, "Idfa")

TrackingStatus Status() { return Get<platform::DeviceSettingsProvider>().Tracking(); }

struct IsIdfaAcceptedRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override { return Status() == TrackingStatus::Accepted; }
};
REFLECT(IsIdfaAcceptedRestrictionDef, model::RestrictionDef)

struct AskIdfaWindow : ui::Window {};
REFLECT(AskIdfaWindow, ui::Window)

// The phone's own question.
struct IdfaRequestServiceWindow : ui::Window {
  void Allow() { Answer(TrackingStatus::Accepted); }
  void Deny() { Answer(TrackingStatus::Denied); }
  bool OnBackButtonClick() override { return true; }  // it wants an answer

private:
  void Answer(TrackingStatus status) {
    Get<platform::DeviceSettingsProvider>().SetTracking(status);
    Destroy();
  }
};
REFLECT(IdfaRequestServiceWindow, ui::Window, Allow, Deny)

// For whoever has said no, and may want to think again.
struct TrackingSettingsWindow : ui::Window {
  void OnOpenButtonClick() {
    Get<platform::DeviceSettingsProvider>().OpenSettings();
    Destroy();
  }
};
REFLECT(TrackingSettingsWindow, ui::Window, OnOpenButtonClick)

Task<> Ask(bool isWanted, const model::Restrictions& restrictions) {
  if (!isWanted || Status() != TrackingStatus::NotAsked || !IsPasses(restrictions)) co_return;
  co_await ui::Window::Open("AskIdfaWindow")->WhenDestroyed();
  co_await ui::Window::Open("IdfaRequestServiceWindow")->WhenDestroyed();
  Get<platform::AdvertisingIdProvider>().RefreshId();
}

void Register() { Get<analytics::FunnelController>().RegisterStep("IdfaAsked"); }

AT(Connect, After("AdvertisingId"), "Tracking", [] {
  if (Status() == TrackingStatus::NoQuestion) Register();  // it counts as answered
})
AT(Init, After("Consent"), "Tracking", []() -> Task<> {
  auto& def = Get<IdfaDef>();
  if (Status() == TrackingStatus::NoQuestion) co_return;
  co_await Ask(def.ShowOnStart, def.ShowOnStartRestrictions);
  Register();
})
AT(StartCore, After("Lessons"), "Tracking",
   [] { return Ask(Get<IdfaDef>().ShowOnPlay, Get<IdfaDef>().ShowOnPlayRestrictions); })

CHEATS("DEV",
       {"Ask about tracking at the next start",
        [] { Get<platform::DeviceSettingsProvider>().SetTracking(TrackingStatus::NotAsked); }},
       {"Open tracking settings", [] { ui::Window::Open("TrackingSettingsWindow"); }, true})

}  // namespace
}  // namespace meta
