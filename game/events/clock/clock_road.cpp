/*
 * Hands meta::FindEvent itself, not its result, to the window examples.
 */
#include "game/events/clock/clock.h"
#include "game/meta/events/event_window.h"
#include "game/ui/windows/window_examples.h"

static const ui::Example<std::shared_ptr<events::DuziduvuEventData>> shared(meta::FindEvent<events::DuziduvuEventData>);
