#include "game/live_events/events_controller.h"

namespace meta {

static live_events::EventsController& Events() { return Get<live_events::EventsController>(); }

// On a button that leads to an event, such as the offer beside a page: it is there while that event runs.
struct OpenEventOnClick : Component {
  std::string Event;
  Subscription started, finished;

  void OnStart() override {
    started = Events().Tree().EventStarted.Subscribe([this](const auto&) { Update(); });
    finished = Events().Tree().EventFinished.Subscribe([this](const auto&, bool) { Update(); });
    Update();
  }
  void Update() { Object().SetActive(Events().GetEvent(Event) != nullptr); }
  void OnPointerClick(PointerEvent&) override {
    if (auto event = Events().GetEvent(Event)) event->RecordDef->Event->Open(event);
  }
};
REFLECT(OpenEventOnClick, Component, Event)

}  // namespace meta
