#pragma once
#include "engine/device/testing.h"
#include "game/foundation/container.h"
#include "game/live_events/events_controller.h"

// For tests: events with content of their own, in a game that can be killed, on a clock that runs as fast as they like.
namespace live_events {

// "A2+ A2- ": a run of A began with two seconds to go, and ended. "A2! " was completed.
inline std::string trace;

struct GuestEventSave : EventSave {
  int Cups = 0;
};
struct GuestEventData : IEventData {
  int Cups = 0;
  using IEventData::IEventData;
  GuestEventSave Save() const { return {{}, Cups}; }
  void Restore(const GuestEventSave& save) { Cups = save.Cups; }
};

struct TestEvents {
  static constexpr std::int64_t Begin = 1'768'471'200;  // 15 January 2026, 10:00
  TempFolder folder;

  // The definitions as JSON, a member for each section.
  explicit TestEvents(std::string definitions);
  ~TestEvents();
  void Pass(double seconds);                   // in one frame
  void Restart(std::string definitions = {});  // killed, and started again: with other content, if there is any
  EventsController& Events() const { return Get<EventsController>(); }
  std::string Running() const;  // "A B"
  std::string Take();           // the trace so far

private:
  void Open();
  void Close();
  std::string definitions;
};

}  // namespace live_events
