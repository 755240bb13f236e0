#pragma once
#include <string>

#include "engine/core/math.h"

namespace startup {

struct GameOptions {
  std::string Data;                       // the player's folder; empty: the system's place for it
  std::string Content = "build/content";  // below the current folder
  Int2 Size{1600, 900};
  bool Visible = true;
  std::string View;  // shows this view alone, for those who build it
};

// The whole game between start and end. The program, the player made of text and the tests all begin here.
struct Game {
  static void Open(const GameOptions& options);
  static void Close();
  static Node& Canvas();  // where the interface stands
};

}  // namespace startup
