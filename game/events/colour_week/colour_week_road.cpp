#include "game/events/colour_week/colour_week.h"
#include "game/meta/events/event_window.h"
#include "game/ui/windows/window_examples.h"

static const ui::Example<events::CascadeEventData> week([] {
  auto week = meta::FindEvent<events::CascadeEventData>();
  week->CurrentStage = 2;  // so that there is more in the jar than was shown
  return week;
});
