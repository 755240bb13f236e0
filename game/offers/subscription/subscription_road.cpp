#include "game/ui/windows/window_examples.h"

// Those that are made of it are seen.
static const ui::WindowExample offer("SubscriptionOfferWindow", nullptr);
