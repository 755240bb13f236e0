#pragma once
#include <map>

#include "game/foundation/key_value_storage.h"
#include "game/meta/prompts/local_push_service.h"
#include "game/model/restrictions.h"
#include "game/model/values.h"

// Reminders for players who have put the game aside, by day only. They are set anew whenever the game is left: what was
// true then is what they tell.
namespace meta {

struct LocalNotificationDef {
  std::string Id;
  model::Restrictions Restriction;
  model::StringValue Title, Description;
  model::IntValue Time, Until;  // seconds from now: when it comes, and when it isn't true any more; none: it stays so
  std::vector<std::string> Tags;
  bool HasTag(const std::string& tag) const { return std::ranges::count(Tags, tag) > 0; }
};
struct LocalNotificationsDef {
  bool IsFeatureEnabled = false;
  int MinScheduleHour = 0, MaxScheduleHour = 0;  // from the one up to the other, by the player's clock
  model::Restrictions AskOnStartRestriction;     // then they are switched on at a start, without a question of ours
  std::vector<LocalNotificationDef> LocalNotifications, FirebaseNotifications;
};

struct NotificationScheduleSave {
  std::string Name, Identifier;
};
struct LocalNotificationsScheduleSave {  // of the device, not of the player's state
  bool WasAuthorizationResolved = false, AgreedToEnable = false, IsEnabled = false;
  std::vector<NotificationScheduleSave> ScheduledNotifications;
};

class LocalNotificationsController {
public:
  LocalNotificationsController(LocalNotificationsDef& def, LocalPushService& service,
                               ApplicationEventProvider& application);

  bool IsFeatureEnabled() const { return def.IsFeatureEnabled; }
  bool IsEnabled() const { return data.IsEnabled && IsFeatureEnabled(); }
  bool HasntAgreed() const { return IsFeatureEnabled() && !data.AgreedToEnable; }  // not even once
  bool CanAskOnStart() const { return HasntAgreed() && IsPasses(def.AskOnStartRestriction); }
  void Initialize();
  void SetEnabled(bool isEnabled);
  void RefreshNotifications();
  void ScheduleNotificationsWithTag(const std::string& tag);
  void ScheduleNotification(const LocalNotificationDef& notification);  // in place of the one that it had
  void CancelNotification(const std::string& id);

private:
  std::vector<LocalNotificationDef> GetNotifications() const;
  std::int64_t FiringTime(int seconds) const;
  void Save() const;
  void OnOpened(const std::string& identifier) const;

  LocalNotificationsDef& def;
  LocalPushService& service;
  LocalNotificationsScheduleSave data;
  std::vector<NotificationScheduleSave> earlier;  // what the last refresh has replaced: it may be on the screen now
  KeyValueStorage storage{"localNotifications"};
  std::vector<Subscription> subscriptions;
};

}  // namespace meta
