#pragma once
#include "game/live_events/events_controller.h"
#include "game/ui/windows/window.h"

// What windows of events share. Views show the run itself, "Event.EndTime", and lead to others:
// <OpenEventOnClick Event="ButtonOffer"/>, whose object is there while that event runs.
namespace meta {

// The run of this kind that is on; null when there is none.
template <class Data>
std::shared_ptr<Data> FindEvent() {
  auto* events = Find<live_events::EventsController>();
  return events ? events->GetEvent<Data>() : nullptr;
}

// A window about a run. It closes when that ends.
//
//   struct TeaWindow : EventWindow<TeaEventData> {};
//   REFLECT(TeaWindow, ui::Window, Event)
template <std::derived_from<live_events::IEventData> Data>
struct EventWindow : ui::Window {
  std::shared_ptr<Data> Event = FindEvent<Data>();

  explicit EventWindow(std::string view = {}) : Window(std::move(view)) {
    if (!Event) throw std::logic_error(ShortName(typeid(Data)) + ": it does not run");
    ended = Get<live_events::EventsController>().Tree().EventFinished.Subscribe([this](const auto& event, bool) {
      if (event == Event) Destroy();
    });
  }

protected:
  template <class Kind>
  const Kind& Def() const {  // what content says of it
    return dynamic_cast<const Kind&>(*Event->RecordDef->Event);
  }

private:
  Subscription ended;
};

}  // namespace meta
