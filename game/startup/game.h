#pragma once
#include <optional>
#include <string>

#include "engine/core/math.h"

namespace startup {

struct GameOptions {
  std::string Data;                       // the player's folder; empty: the system's place for it
  std::string Content = "build/content";  // below the current folder
  Int2 Size{1600, 900};
  bool Visible = true;
  bool Draws = true;                // else there is no window
  std::optional<std::string> View;  // shows this one alone, or none: for those who build it, and for tests
};

// The whole game between start and end. The program, the player made of text and the tests all begin here.
struct Game {
  static std::string DataFolder();  // the system's place for the player's
  static void Open(const GameOptions& options);
  static void Close();
  static void Show(const std::string& view);       // alone; or a window, by the name of its class
  static void Reload(const std::string& content);  // views and words, after they were built anew
  static void Restart();                           // at the end of the frame, with what lies on the device now
  static Node& Canvas();                           // where the interface stands

  // ---- for the start ----
  static bool IsStarted();  // all is loaded, and the player has gone on from the launch screen
  static void ShowFirst();  // the launch screen, or what was asked for in its place
  static void FadeSplash();
};

}  // namespace startup
