#pragma once

// How a picture that is on the screen ends. Its parts are told first, then the lobby gives what it brings.
namespace paint_screen {

struct Level;

void FinishGame(Level& level);        // all is painted; the picture stays in sight. A second call changes nothing
void AbortGame(bool isLose = false);  // the player leaves. What is painted stays, unless the picture is lost
void SkipGame();                      // for another picture of the same mode

}  // namespace paint_screen
