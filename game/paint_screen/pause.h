#pragma once

namespace paint_screen {

struct Level;

// The game stands still. The player sees how far the picture is, and goes on or leaves.
void OpenPause(Level& level);

}  // namespace paint_screen
