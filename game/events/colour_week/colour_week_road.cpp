#include "game/events/colour_week/colour_week.h"
#include "game/meta/events/event_window.h"
#include "game/ui/windows/window_examples.h"

static const ui::Example<events::CascadeEventData> week([] { return meta::FindEvent<events::CascadeEventData>(); });
