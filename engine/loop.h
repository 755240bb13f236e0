#pragma once
#include <string>

#include "engine/core/event.h"

namespace engine {

// What happens in a frame, in order.
struct Loop {
  static bool Step(float seconds, bool draw = true);  // true when the window has a new picture to show
  static void Run();                                  // frames until the program is to quit, with their real length
  // While something loads: for so many seconds updates run back to back, and only pictures keep their pace.
  static void Hurry(double seconds);

  static Event<>& FrameEnded();                      // after destruction: what was asked for once a frame is done here
  static void SavePicture(const std::string& file);  // of what is on the screen, as PNG
};

}  // namespace engine
