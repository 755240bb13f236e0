#include "game/events/clock/clock.h"
#include "game/meta/events/event_window.h"
#include "game/ui/windows/window_examples.h"

static const ui::Example<events::DuziduvuEventData> run([] { return meta::FindEvent<events::DuziduvuEventData>(); });
