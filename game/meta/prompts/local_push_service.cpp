/*
 * Keeps a list of dated messages in the device's settings, loads it at construction and writes it
 * back after each change. RingWhileAway hands the list to the system's Reminders. When the service
 * is built or a pause ends, ShowDue takes those back, removes what has come from the list and
 * shows up to three of them in a window. A tap there goes out through Opened with the same text id
 * that ScheduleNotification returned.
 */
#include "game/meta/prompts/local_push_service.h"

#include "engine/core/convert.h"
#include "engine/core/json.h"
#include "engine/core/time.h"
#include "engine/device/reminders.h"
#include "game/binding/lists/collection_binding.h"
#include "game/foundation/dates.h"
#include "game/foundation/key_value_storage.h"
#include "game/foundation/service.h"
#include "game/platform/device_settings.h"
#include "game/ui/windows/window.h"

namespace meta {

SERVICE(LocalPushService)
REFLECT(PushNotification, void, Id, Title, Text, Time, Until)

namespace {

struct PushItem : Context {
  std::string Title, Text;
  Event<> Clicked;
  explicit PushItem(const PushNotification& notification) : Title(notification.Title), Text(notification.Text) {}
  void OnClick() { Clicked(); }
};
REFLECT(PushItem, Context, Title, Text, OnClick)

struct PushNotificationsWindow : ui::Window {
  static constexpr int Most = 3;
  Collection<PushItem> Items;
  bool LocksInput() const override { return false; }  // the player goes on with what he does
};
REFLECT(PushNotificationsWindow, ui::Window, Items)

KeyValueStorage Kept() { return KeyValueStorage("Device"); }

}  // namespace

LocalPushService::LocalPushService(foundation::ApplicationEventProvider& application) {
  try {
    if (auto text = Kept().GetString("Notifications").value_or(""); !text.empty())
      FillValue(valueType<std::vector<PushNotification>>, &waiting, ParseJson(text));
  } catch (...) {
    // A stored text that can't be read is logged and doesn't keep the service from starting.
    LogCurrentException("notifications");
  }
  paused = application.ApplicationPaused.Subscribe([this](bool isPaused) {
    if (!isPaused) ShowDue();
  });
  ShowDue();
}

bool LocalPushService::IsAllowed() const { return Get<platform::DeviceSettingsProvider>().AllowsNotifications(); }

void LocalPushService::Save() const { Kept().SetString("Notifications", Write(waiting)); }

std::string LocalPushService::ScheduleNotification(const std::string& title, const std::string& text,
                                                   std::int64_t localTime, std::int64_t localEnd) {
  // The counter is stored apart from the list, so an id isn't given out again once its message is
  // gone: after 7 comes 8, even if nothing waits.
  int id = Kept().GetInt("LastNotification").value_or(0) + 1;
  Kept().SetInt("LastNotification", id);
  waiting.push_back({id, title, text, localTime, localEnd});
  Save();
  return std::to_string(id);
}

void LocalPushService::CancelNotification(const std::string& identifier) {
  // An unknown identifier removes nothing, and then nothing is written.
  if (std::erase_if(waiting, [&](auto& one) { return std::to_string(one.Id) == identifier; })) Save();
}

void LocalPushService::RingWhileAway() const {
  Reminders::Clear();  // a game that was put aside can be closed without being seen again
  // Asked only after the clearing, so that reminders set earlier are taken back even when the
  // player has since forbidden them.
  if (!IsAllowed()) return;
  // Time goes out as wall-clock text, Until as a converted moment. An Until of 0 means no end and
  // must skip the conversion, or the zone's shift could make a real moment of it.
  for (auto& one : waiting)
    Reminders::Set({.Id = one.Id,
                    .Time = FormatDate(one.Time, "%Y-%m-%d %H:%M:%S"),
                    .Until = one.Until ? Time::FromLocal(one.Until) : 0,
                    .Title = one.Title,
                    .Text = one.Text});
}

void LocalPushService::ShowDue() {
  Reminders::Clear();
  auto now = Time::ToLocal(Time::Utc());
  // What is still to come moves to the front in its old order; the returned range is the rest. A
  // Time equal to now is already due.
  auto due = std::ranges::stable_partition(waiting, [now](auto& one) { return one.Time > now; });
  if (due.empty()) return;
  // Copied first, because due points into waiting and the erasure ends it.
  std::vector<PushNotification> shown(due.begin(), due.end());
  waiting.erase(due.begin(), due.end());
  // Saved before the checks below: what has come leaves the list even if it is over or may not be
  // shown.
  Save();
  std::erase_if(shown, [now](auto& one) { return one.Until && one.Until <= now; });
  if (shown.empty() || !IsAllowed()) return;
  // The latest come first, so of five due messages the two oldest are left out.
  std::ranges::stable_sort(shown, std::greater(), &PushNotification::Time);
  auto window = ui::Make<PushNotificationsWindow>();
  for (auto& one : shown) {
    if (window->Items.Count() == PushNotificationsWindow::Most) break;
    auto item = std::make_shared<PushItem>(one);
    // The window owns the item and so this handler; a plain pointer keeps the two from holding
    // each other alive.
    item->Clicked.Always([this, window = window.get(), id = std::to_string(one.Id)] {
      Opened(id);
      window->Destroy();
    });
    window->Items.Add(std::move(item));
  }
  window->SetActive(true);
}

}  // namespace meta
