#pragma once
#include "game/live_events/event_def.h"

// The large round button of an event at home, above the small icons of offers. It is there as long as a run is, unless
// the kind's IsAtHome says no; a tap calls the kind's Open. One line adds it, from the event's own file:
//
//   EVENT_BUTTON(TeaScreenComponent, TeaEventData)
//
// and its view, UI/TeaScreenComponent/TeaScreenComponent, says what it shows of the run:
//
//   <Use Template="UI/MainScreen/EventButton" Model="TeaScreenComponent" Icon="Items/Teapot" Count="Event.Cups"/>
//
// A button that tells more than the run does is a struct of its own below EventButton; EVENT_BUTTON_OF adds it.
namespace meta {

template <std::derived_from<live_events::IEventData> Data>
struct EventButton : Context, IPageContext {
  const std::string Id;  // roads find it by this
  const std::shared_ptr<Data> Event;
  EventButton(const std::string& name, std::shared_ptr<Data> run)
      : IPageContext("UI/" + name + "/" + name), Id(name), Event(std::move(run)) {}
  void OnEventButtonClick() { Event->RecordDef->Event->Open(Event); }
};

using MakeEventButton = std::shared_ptr<Context> (*)(const std::shared_ptr<live_events::IEventData>& run);
std::vector<MakeEventButton>& EventButtons();  // each answers null for runs of another kind

}  // namespace meta

#define EVENT_BUTTON(Name, Data)                                                     \
  struct Name : ::meta::EventButton<Data> {                                          \
    explicit Name(std::shared_ptr<Data> run) : EventButton(#Name, std::move(run)) {} \
  };                                                                                 \
  REFLECT(Name, Context, Id, Event, OnEventButtonClick)                              \
  EVENT_BUTTON_OF(Name, Data)

#define EVENT_BUTTON_OF(Name, Data)                                                                                \
  [[maybe_unused]] static const auto& ENGINE_JOIN(eventButton, __COUNTER__) = ::meta::EventButtons().emplace_back( \
      [](const std::shared_ptr<::live_events::IEventData>& run) -> std::shared_ptr<::binding::Context> {           \
        auto data = std::dynamic_pointer_cast<Data>(run);                                                          \
        return data ? std::make_shared<Name>(std::move(data)) : nullptr;                                           \
      });
