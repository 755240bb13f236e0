#include "game/ui/windows/window_examples.h"

// It needs the gift that waits beside a picture: roads/beside_a_picture.road.
static const ui::WindowExample gift("UnexpectedGiftWindow", nullptr);
