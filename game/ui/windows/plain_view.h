#pragma once
#include "game/ui/windows/window.h"

namespace ui {

// For a window whose own view is missing: its title, its values and a button for each of its commands.
engine::Node& MakePlainView(Window& window, engine::Node& parent);

}  // namespace ui
