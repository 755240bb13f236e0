#pragma once
#include "game/live_events/event_def.h"
#include "game/meta/main_screen/main_screen.h"

namespace live_events {
class EventsController;
}

namespace meta {

// A large button or a small icon for each live event that has one, and for what others add. New ones come when the
// player is back home.
struct EventBarComponent : MainScreenComponent {
  Collection<Context> Items;
  // Whether an event has its icon here, as most do. A feature that shows some of them elsewhere answers.
  static inline bool (*HasItem)(const live_events::IEventData& event) = nullptr;

  explicit EventBarComponent(live_events::EventsController& events);
  void AddItem(std::shared_ptr<Context> item) { Items.Add(std::move(item)); }
  void RemoveItem(const std::shared_ptr<Context>& item) { Items.Remove(item); }
  void Update() override;

private:
  bool IsItsTurn(const live_events::IEventData& event) const;
  void RemoveEvent(const std::shared_ptr<live_events::IEventData>& event);
  live_events::EventsController& controller;
  std::vector<std::shared_ptr<live_events::IEventData>> eventsToAdd;
  std::map<std::shared_ptr<live_events::IEventData>, std::shared_ptr<Context>> eventToItem;
  std::vector<Subscription> subscriptions;
};

}  // namespace meta
