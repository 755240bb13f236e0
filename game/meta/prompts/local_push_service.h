#pragma once
#include <string>
#include <vector>

#include "engine/core/event.h"
#include "game/foundation/application_event_provider.h"

namespace meta {

struct PushNotification {
  int Id = 0;
  std::string Title, Text;
  std::int64_t Time = 0,
               Until = 0;  // by the wall clock: when it comes, and when it isn't true any more; 0: it stays so
};

// What a device does for a game that is put aside: at a set time it shows a few words. They wait in the settings here.
// The desktop shows them while the player is away, if it can, and whoever comes back finds on a slip what has come.
class LocalPushService {
public:
  engine::Event<const std::string&> Opened;  // the player has tapped it

  explicit LocalPushService(foundation::ApplicationEventProvider& application);
  bool NeedToAuthorize() const { return true; }  // the player is asked first
  bool IsAllowed() const;                        // by the page of the device's settings
  std::string ScheduleNotification(const std::string& title, const std::string& text, std::int64_t localTime,
                                   std::int64_t localEnd = 0);
  void CancelNotification(const std::string& identifier);
  void RingWhileAway() const;  // the player leaves

private:
  void Save() const;
  void ShowDue();
  std::vector<PushNotification> waiting;
  engine::Subscription paused;

public:
  engine::Scope scope;
};

}  // namespace meta
