/*
 * Gives testers a window with one entry for each event profile of the service, and cheats to open
 * it, to forget funnels and to take in other tables. A click goes from the entry's Clicked to the
 * panel's Send, which has the entry build a trial report and hand it to the service. Send then
 * locks the whole window for SendEventCooldown seconds.
 */
#include "engine/core/time.h"
#include "engine/device/files.h"
#include "game/analytics/profiles/analytics_service.h"
#include "game/binding/lists/collection_binding.h"
#include "game/foundation/cheats.h"

// For testers: a button for each report that a table describes, which sends one for a try.
namespace analytics {
namespace {

// Holds its own copy of the profile, so it doesn't depend on the service's list staying as it was.
struct EventView : Context {
  EventProfile Profile;
  Property<std::string> EventId;
  Property<bool> IsInteractable{true};
  Event<> Clicked;
  explicit EventView(EventProfile profile = {}) : Profile(std::move(profile)), EventId(Profile.eventId) {}
  void OnClick() { Clicked(); }
  void SendEvent() const {
    auto& service = Get<AnalyticsService>();
    // A funnel report needs a funnel and a step, so it borrows the first of each; without funnels
    // nothing is sent. The step then counts as told on this device until the funnels are cleared.
    if (Profile.eventType == EventType::Funnel) {
      auto& funnels = service.FunnelProfiles();  // any will do
      if (funnels.empty()) return;
      auto& steps = funnels[0].funnelSteps;
      return service.SendFunnelEvent(EventId, funnels[0].funnelId,
                                     steps.empty() ? "diagnostic panel step" : steps[0].step);
    }
    EventParams values;
    // One number stands in for whatever the parameter would really hold; only the names come from
    // the table.
    for (auto& name : Profile.parameters) values[name] = 3.141592653589793;
    service.SendEvent(EventId, values);
  }
};
REFLECT(EventView, Context, EventId, IsInteractable, OnClick)

struct AnalyticServiceDiagnosticPanel : ui::Window {
  static constexpr float SendEventCooldown = 1;
  Collection<EventView> Events;
  Property<bool> IsInteractable{true};

  AnalyticServiceDiagnosticPanel() : Window("UI/AnalyticsDiagnosticsPanel/AnalyticsDiagnosticsPanel") {
    for (auto& profile : Get<AnalyticsService>().EventProfiles()) {
      auto view = std::make_shared<EventView>(profile);
      // The handler is kept inside the view's own event, so it holds a bare pointer: a shared one
      // would make the view own itself and never end. The collection keeps the view alive.
      view->Clicked.Always([this, view = view.get()] { Send({view}); });
      Events.Add(std::move(view));
    }
  }
  void SendAll() {
    std::vector<EventView*> all;
    for (auto view : Events) all.push_back(&*view);
    Send(all);
  }

private:
  // Each report has its own try, so one that the service refuses is logged and the rest still go
  // out.
  void Send(const std::vector<EventView*>& views) {
    for (auto* view : views) {
      try {
        view->SendEvent();
      } catch (const std::exception& error) {
        Console::Log("[AnalyticsService] " + std::string(error.what()));
      }
    }
    Detach(CoolDown());
  }
  Task<> CoolDown() {
    SetInteractable(false);
    co_await Delay(SendEventCooldown);
    SetInteractable(true);
  }
  // The panel and each entry have a property of their own, so both levels must be set for one
  // press to lock everything.
  void SetInteractable(bool value) {
    IsInteractable = value;
    for (auto view : Events) view->IsInteractable = value;
  }
};
REFLECT(AnalyticServiceDiagnosticPanel, ui::Window, Events, IsInteractable, SendAll)

CHEATS("ANALYTICS", {"Open Diagnostics Panel", [] { ui::Window::Open("AnalyticServiceDiagnosticPanel"); }, true},
       {"Clear Funnels", [] { Get<AnalyticsService>().ClearFunnel(); }},
       {"Take in AnalyticsEvents.zip", [] {
          auto archive = Files::ReadBytes("AnalyticsEvents.zip");
          if (!archive) throw std::runtime_error("The player's folder has no AnalyticsEvents.zip");
          // The archive is read in full before Register is called, so one that can't be read
          // throws and leaves the registered tables untouched.
          Get<AnalyticsService>().Register(ReadEventTables(*archive));
        }})

}  // namespace
}  // namespace analytics
