#include "game/meta/main_screen/event_bar.h"

#include "game/live_events/events_controller.h"
#include "game/ui/elements/tutorial_controller.h"

namespace meta {

REFLECT(EventBarComponent, Context, Items)
MAIN_SCREEN(EventBarComponent, Overlay, 50)

EventBarComponent::EventBarComponent(live_events::EventsController& controller)
    : MainScreenComponent("UI/MainScreen/EventBarComponent"), controller(controller) {
  for (auto* events : {&controller.GetEvents(), &controller.Ended}) {
    for (auto event : *events) eventsToAdd.push_back(event);
    subscriptions.push_back(events->OnItemInsert.Subscribe([this](int, const std::shared_ptr<Context>& event) {
      eventsToAdd.push_back(std::static_pointer_cast<live_events::IEventData>(event));
    }));
    subscriptions.push_back(events->OnItemRemove.Subscribe([this, events](int index) {
      auto event = (*events)[index];
      if (!std::erase(eventsToAdd, event)) RemoveEvent(event);
    }));
    subscriptions.push_back(events->OnItemsClear.Subscribe([this] {
      Items.Clear();
      eventsToAdd.clear();
      eventToItem.clear();
    }));
  }
}

void EventBarComponent::Update() {
  if (ui::IsNewcomer()) return;
  for (auto& event : std::exchange(eventsToAdd, {})) {
    if (HasItem && !HasItem(*event)) continue;
    if (IsBehindAnother(*event)) {
      eventsToAdd.push_back(event);
      continue;
    }
    if (auto item = event->RecordDef->Event->CreateEventItem(event)) {
      eventToItem[event] = item;
      Items.Add(item);
    } else if (!event->RecordDef->Icon.empty()) {
      eventsToAdd.push_back(event);  // the player hasn't been told of it yet
    }
  }
}

// The last one of its kind has ended, and the player has still something to open there.
bool EventBarComponent::IsBehindAnother(const live_events::IEventData& event) const {
  for (auto ended : controller.Ended)
    if (!event.IsEnded && ended->RecordDef->Kind() == event.RecordDef->Kind()) return true;
  return false;
}

void EventBarComponent::RemoveEvent(const std::shared_ptr<live_events::IEventData>& event) {
  if (auto item = eventToItem.extract(event)) Items.Remove(item.mapped());
}

}  // namespace meta
