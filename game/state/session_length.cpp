#include "game/analytics/analytics.h"
#include "game/foundation/key_value_storage.h"
#include "game/foundation/moments.h"
#include "game/foundation/time_provider.h"

// How long players stay. Every few seconds the device notes the time; after a gap the visit before it is told.
namespace state {

struct SessionLengthDef {
  int TimeOut = 0;     // seconds away that end a visit; 0: nobody counts
  int UpdateTime = 0;  // seconds between two notes
};
REFLECT(SessionLengthDef, void, TimeOut, UpdateTime)
SECTION(SessionLengthDef, "SessionLength")

struct SessionEndTimeOutEvent {
  int SessionStart = 0, SessionEnd = 0, SessionTime = 0;
};
REFLECT(SessionEndTimeOutEvent, void, SessionStart, SessionEnd, SessionTime)

static void Note() {
  KeyValueStorage kept("SessionLength");
  int now = static_cast<int>(Get<TimeProvider>().GetUtcTime());
  auto start = kept.GetInt("SessionStart"), end = kept.GetInt("SessionEnd");
  bool isOver = start && end && now - *end >= Get<SessionLengthDef>().TimeOut;
  if (isOver) analytics::Send(SessionEndTimeOutEvent{*start, *end, *end - *start}, {.WithCommonParams = false});
  if (isOver || !start) kept.SetInt("SessionStart", now);
  kept.SetInt("SessionEnd", now);
}

// The container ends it with the game.
struct SessionLengthController {
  SessionLengthController() { Detach(Run()); }
  Task<> Run() {
    while (true) {
      auto& def = Get<SessionLengthDef>();
      if (def.TimeOut > 0) Note();
      co_await DelayReal(std::max(1, def.UpdateTime));
    }
  }
  Scope scope;
};
SERVICE(SessionLengthController)
AT(Init, "SessionLength", [] {
  if (Get<SessionLengthDef>().TimeOut > 0) Get<SessionLengthController>();
})

}  // namespace state
