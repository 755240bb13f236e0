#pragma once
#include "game/ui/windows/window.h"

namespace meta {

// All languages of the game; a tap on one switches to it.
void OpenLanguageWindow();

}  // namespace meta
