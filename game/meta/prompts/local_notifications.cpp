/*
 * Plans the reminders that come while the player is away, and keeps a saved list of those handed
 * to the push service. Initialize loads that list and the player's choice; nothing is refreshed
 * before it. After that, leaving the game, quitting and a change of the switch cancel all of them
 * and plan them anew from the definitions, while a change of energy does so for those with its
 * tag. Each goes through the same checks of restriction, delay, hour and end. Number definitions
 * for times and a window that asks for consent follow for the content.
 */
#include "game/meta/prompts/local_notifications.h"

#include "engine/core/json.h"
#include "engine/core/time.h"
#include "game/analytics/analytics.h"
#include "game/analytics/funnel.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/foundation/time_provider.h"
#include "game/meta/letters/remote_push_rewards.h"
#include "game/meta/settings/settings_window.h"
#include "game/model/actions.h"
#include "game/model/economy/resources.h"
#include "game/model/section_files.h"
#include "game/model/sections.h"
#include "game/platform/device_settings.h"
#include "game/ui/elements/tutorial_state.h"
#include "game/ui/windows/window.h"

namespace meta {

SERVICE(LocalNotificationsController)
REFLECT(LocalNotificationDef, void, Id, Restriction, Title, Description, Time, Until, Tags)
REFLECT(LocalNotificationsDef, void, IsFeatureEnabled, MinScheduleHour, MaxScheduleHour, AskOnStartRestriction,
        LocalNotifications, FirebaseNotifications)
SECTION(LocalNotificationsDef, "LocalNotifications")
SECTION_FILES(.Section = "LocalNotifications", .Folder = "notificationdefs", .Keys = {{"LocalNotifications", "Id"}})
REFLECT(NotificationScheduleSave, void, Name, Identifier)
REFLECT(LocalNotificationsScheduleSave, void, WasAuthorizationResolved, AgreedToEnable, IsEnabled,
        ScheduledNotifications)

namespace {

LocalNotificationsController& Reminders() { return Get<LocalNotificationsController>(); }

AT(Init, "Notifications", [] {
  // Loads the saved choice first, since SetEnabled compares with it and does nothing when it is
  // the same.
  Reminders().Initialize();
  if (Reminders().CanAskOnStart()) Reminders().SetEnabled(true);
})
AT(QuitCore, "Notifications", [] { Reminders().RefreshNotifications(); })

bool AreHeard() { return Reminders().IsEnabled() && Get<LocalPushService>().IsAllowed(); }
void SwitchOn() {
  Reminders().SetEnabled(true);
  // If the game's switch is on but the device still keeps them silent, only its own settings can
  // help. This also happens when the switch was on before and SetEnabled had nothing to do.
  if (!AreHeard()) Get<platform::DeviceSettingsProvider>().OpenSettings();
}
SETTING(
    "Notifications", .Place = After("Sound"), .Act = [] { AreHeard() ? Reminders().SetEnabled(false) : SwitchOn(); },
    .IsOn = AreHeard, .IsThere = [] { return Reminders().IsFeatureEnabled(); })

struct NotificationOpenedEvent {
  std::string NotificationId;
};
REFLECT(NotificationOpenedEvent, void, NotificationId)

}  // namespace

LocalNotificationsController::LocalNotificationsController(LocalNotificationsDef& def, LocalPushService& service,
                                                           ApplicationEventProvider& application)
    : def(def), service(service) {
  subscriptions.push_back(service.Opened.Subscribe([this](auto& identifier) { OnOpened(identifier); }));
  // The list is brought up to date before the service is told that the player leaves. this-> is
  // needed, as the constructor's parameter hides the field of the same name.
  auto leave = [this] {
    RefreshNotifications();
    this->service.RingWhileAway();
  };
  subscriptions.push_back(application.ApplicationPaused.Subscribe([leave](bool isPaused) {
    if (isPaused) leave();
  }));
  subscriptions.push_back(application.ApplicationQuit.Subscribe(leave));
  subscriptions.push_back(Get<model::ResourcesData>().Energy->Amount.OnChange.Subscribe(
      [this] { ScheduleNotificationsWithTag("Energy"); }));
}

void LocalNotificationsController::Save() const { storage.SetString("scheduleData", Write(data)); }

void LocalNotificationsController::Initialize() {
  try {
    if (auto text = storage.GetString("scheduleData").value_or(""); !text.empty()) Fill(data, ParseJson(text));
  } catch (...) {
    LogCurrentException("notifications");
  }
  // True only on the first start. Reminders then begin switched on where no permission has to be
  // asked for, and otherwise stay off until SetEnabled. Later starts keep the saved choice.
  if (!std::exchange(data.WasAuthorizationResolved, true)) {
    data.AgreedToEnable = data.IsEnabled = !service.NeedToAuthorize();
    Save();
  }
  RefreshNotifications();
}

void LocalNotificationsController::OnOpened(const std::string& identifier) const {
  // A refresh gives out new identifiers, so the one that was opened may belong to the list before
  // it. Only that one list is kept; an identifier in neither of them sends nothing.
  for (auto* list : {&data.ScheduledNotifications, &earlier})
    if (auto found = std::ranges::find(*list, identifier, &NotificationScheduleSave::Identifier); found != list->end())
      return analytics::Send(NotificationOpenedEvent{found->Name}, {.Attribution = {.Token = "notopn"}});
}

void LocalNotificationsController::SetEnabled(bool isEnabled) {
  if (data.IsEnabled == isEnabled) return;
  data.IsEnabled = isEnabled;
  if (isEnabled) {
    // Stays true when the reminders are switched off again: it tells that the player has once
    // agreed, not what is set now.
    data.AgreedToEnable = true;
    Get<analytics::FunnelController>().RegisterStep(service.IsAllowed() ? "LocalNotificationsGranted"
                                                                        : "LocalNotificationsDenied");
  }
  // This also saves the new choice, so there is no Save of its own here.
  RefreshNotifications();
}

void LocalNotificationsController::RefreshNotifications() {
  if (!data.WasAuthorizationResolved) return;  // what is set is not known yet
  // The old list is moved aside, which empties the current one before new entries are added, and
  // serves OnOpened later.
  earlier = std::exchange(data.ScheduledNotifications, {});
  for (auto& one : earlier) service.CancelNotification(one.Identifier);
  // Saved here too, because with reminders switched off no later step would store the empty list.
  Save();
  if (IsEnabled())
    for (auto& notification : GetNotifications()) ScheduleNotification(notification);
}

std::vector<LocalNotificationDef> LocalNotificationsController::GetNotifications() const {
  auto all = def.LocalNotifications;
  all.insert(all.end(), def.FirebaseNotifications.begin(), def.FirebaseNotifications.end());
  return all;
}

void LocalNotificationsController::ScheduleNotificationsWithTag(const std::string& tag) {
  // Those with the tag replace their earlier selves, as ScheduleNotification cancels first; the
  // others are left alone.
  for (auto& notification : GetNotifications())
    if (notification.HasTag(tag)) ScheduleNotification(notification);
}

// Too early in the day or too late, it comes when the next day of reminders begins.
std::int64_t LocalNotificationsController::FiringTime(int seconds) const {
  constexpr std::int64_t Hour = 3600, Day = 24 * Hour;
  // All in local seconds, so that the remainder of a day is the player's own hour. With hours from
  // 9 to 21, 07:15 becomes 9:00 the same day, 14:20 stays, and 21:00 already moves to 9:00 the
  // next day.
  auto time = Time::ToLocal(Time::Utc() + seconds), day = time - time % Day, hour = time % Day / Hour;
  if (hour >= def.MaxScheduleHour) return day + Day + def.MinScheduleHour * Hour;
  return hour < def.MinScheduleHour ? day + def.MinScheduleHour * Hour : time;
}

void LocalNotificationsController::ScheduleNotification(const LocalNotificationDef& notification) {
  // Comes before the checks, so a reminder that no longer fits is taken back and not just left
  // unplanned.
  CancelNotification(notification.Id);
  if (!IsEnabled() || !IsPasses(notification.Restriction)) return;
  int seconds = Read(notification.Time);
  // Zero or less means that there is nothing to wait for.
  if (seconds < 1) return;
  auto time = FiringTime(seconds), end = notification.Until ? Time::ToLocal(Time::Utc() + Read(notification.Until)) : 0;
  // Compared after the shift to a fitting hour: one moved from 22:00 to 9:00 is dropped if it
  // should end at 8:00. An end of 0 means none.
  if (end && time >= end) return;
  auto identifier = service.ScheduleNotification(Read(notification.Title), Read(notification.Description), time, end);
  data.ScheduledNotifications.push_back({notification.Id, identifier});
  Save();
}

void LocalNotificationsController::CancelNotification(const std::string& id) {
  auto found = std::ranges::find(data.ScheduledNotifications, id, &NotificationScheduleSave::Name);
  if (found == data.ScheduledNotifications.end()) return;
  // The identifier is needed before the entry is erased, as found is no longer valid afterwards.
  service.CancelNotification(found->Identifier);
  data.ScheduledNotifications.erase(found);
  Save();
}

// ---- for content ----

struct SpecificTimeDef : model::IntDef {
  std::int64_t Time = 0;  // in UTC
  int Get() const override {
    // A time that has passed gives -1, which ScheduleNotification skips; the upper bound of about
    // 34 years keeps the result within an int. The namespace is written out because this class has
    // a Get of its own.
    return static_cast<int>(std::clamp<std::int64_t>(Time - foundation::Get<TimeProvider>().GetUtcTime(), -1, 1 << 30));
  }
};
REFLECT(SpecificTimeDef, model::IntDef, Time)

// An hour of the day before something, by the player's clock: what happens "tomorrow" is told at 18, and so it is up to
// 24. Nothing to wait for when there isn't.
struct DayBeforeTimeDef : model::IntDef {
  model::IntValue Time;
  int Hour = 0;
  int Get() const override {
    constexpr std::int64_t Day = 86400;
    int seconds = Read(Time);
    if (seconds < 1) return -1;
    auto now = engine::Time::Utc(), then = engine::Time::ToLocal(now + seconds);
    // On Monday at 12:00, with something 30 hours ahead on Tuesday at 18:00 and an Hour of 18,
    // Tuesday's midnight less a day plus 18 hours is Monday 18:00, so 21600 seconds. At 20:00 on
    // Monday the same event gives -7200, and no reminder is planned.
    return static_cast<int>(engine::Time::FromLocal(then - then % Day - Day + Hour * 3600) - now);
  }
};
REFLECT(DayBeforeTimeDef, model::IntDef, Time, Hour)

struct AskNotificationsWindow : ui::Window {
  void OnOkButtonClick() {
    // The window is closed first, and nothing of it is used afterwards. Agreeing covers both
    // remote and local reminders.
    Destroy();
    Get<RemotePushController>().SetEnabled(true);
    SwitchOn();
  }
  void OnCancelButtonClick() {
    Destroy();
    Detach(Get<ui::ITutorialController>().Play("EnergyTutorial"));  // he takes it well
  }
};
REFLECT(AskNotificationsWindow, ui::Window, OnOkButtonClick, OnCancelButtonClick)

struct ShowAskNotificationsWindowActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показать окно влючения пушей"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    // Whoever has agreed before isn't asked again, and the action reports that it was skipped.
    if (!Reminders().HasntAgreed()) co_return model::ActionResult::Skipped;
    // Completed once the window is gone, whichever answer was given.
    co_await ui::Window::Open("AskNotificationsWindow")->WhenDestroyed();
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowAskNotificationsWindowActionDef, model::ActionDef)

}  // namespace meta
