/*
 * Keeps the items of live events on the main screen in step with the controller's two collections,
 * current and ended. Inserted events only join the queue eventsToAdd; Update turns them into items
 * once their turn has come. The makers in EventButtons are tried first, and the event's own
 * definition makes the item if none of them fits. eventToItem remembers which item belongs to
 * which event, so that it can be removed later.
 */
#include "game/meta/main_screen/event_bar.h"

#include "game/foundation/moments.h"
#include "game/live_events/events_controller.h"
#include "game/meta/main_screen/event_button.h"
#include "game/platform/asset_loading.h"
#include "game/ui/elements/tutorial_state.h"

namespace meta {

REFLECT(EventBarComponent, Context, Items)
MAIN_SCREEN(EventBarComponent, Overlay)

static std::shared_ptr<Context> NewButton(const std::shared_ptr<live_events::IEventData>& event) {
  for (auto make : EventButtons())
    if (auto button = make(event)) return button;
  return nullptr;
}

// Home shows them with its first frame.
AT(Init, Before("MainScreen"), "EventComponents", []() -> Task<> {
  // Update adds nothing for newcomers either, so there is nothing to load for them.
  if (ui::IsNewcomer()) co_return;
  std::vector<std::string> views;
  for (auto event : Get<live_events::EventsController>().GetEvents()) {
    auto item = NewButton(event);
    if (!item) item = event->RecordDef->Event->CreateEventItem(event);
    // These items are made only to learn the paths of their views; Update makes its own later, by
    // the same choice.
    if (auto page = std::dynamic_pointer_cast<IPageContext>(item)) views.push_back(page->TemplatePath);
  }
  co_await platform::WarmUpAssets(std::move(views));
})

EventBarComponent::EventBarComponent(live_events::EventsController& controller)
    : MainScreenComponent("UI/MainScreen/EventBarComponent"), controller(controller) {
  for (auto* events : {&controller.GetEvents(), &controller.Ended}) {
    for (auto event : *events) eventsToAdd.push_back(event);
    subscriptions.push_back(events->OnItemInsert.Subscribe([this](int, const std::shared_ptr<Context>& event) {
      eventsToAdd.push_back(std::static_pointer_cast<live_events::IEventData>(event));
    }));
    subscriptions.push_back(events->OnItemRemove.Subscribe([this, events](int index) {
      // Relies on being told while the event is still at its index.
      auto event = (*events)[index];
      // An event is either still waiting in the queue or has been dealt with; only in the second
      // case can there be an item to remove.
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
  // The queue is emptied first, so that events whose turn hasn't come can be put back while the
  // old list is walked.
  for (auto& event : std::exchange(eventsToAdd, {})) {
    // An event refused here leaves the queue for good, unlike one that waits for its turn.
    if (HasItem && !HasItem(*event)) continue;
    if (!IsItsTurn(*event)) {
      eventsToAdd.push_back(event);
      continue;
    }
    auto item = NewButton(event);
    // A new large button goes to the front, before earlier ones; a small icon goes to the end.
    int place = item ? 0 : Items.Count();  // the large ones are above
    if (!item) item = event->RecordDef->Event->CreateEventItem(event);
    if (!item) continue;
    eventToItem[event] = item;
    Items.Insert(place, item);
  }
}

std::vector<MakeEventButton>& EventButtons() {
  static std::vector<MakeEventButton> all;
  return all;
}

// Not while the last one of its kind has ended, and the player has still something to open there.
bool EventBarComponent::IsItsTurn(const live_events::IEventData& event) const {
  // An ended event isn't held back by this check, only a new one of the same kind.
  for (auto ended : controller.Ended)
    if (!event.IsEnded && ended->RecordDef->Kind() == event.RecordDef->Kind()) return false;
  // A no here only postpones: the event is asked again at the next Update.
  return event.RecordDef->Event->IsAtHome(event);
}

void EventBarComponent::RemoveEvent(const std::shared_ptr<live_events::IEventData>& event) {
  // Events that never got an item give an empty node, and nothing is removed.
  if (auto item = eventToItem.extract(event)) Items.Remove(item.mapped());
}

}  // namespace meta
