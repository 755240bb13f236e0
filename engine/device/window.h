#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/math.h"

namespace engine {

// The one window, with its OpenGL ES 3.0 context. Without a display, or when nobody is to see it, it draws into memory.
struct Window {
  static void Open(const std::string& title, Int2 size, bool visible = true);  // throws when there is no OpenGL ES 3.0
  static void SetIcon(int side, std::vector<std::uint32_t> pixels);  // RGBA in bytes, from the upper left corner
  static void Close();
  static void Hide();         // the player has done with it; what it has drawn with can still be let go
  static void ComeForward();  // from any thread, also while it is minimised
  static bool IsOpen();
  static bool IsVisible();  // on a display

  // In pixels, of what is drawn. Views have room from a tablet's shape to a wide monitor's; in a window that is
  // narrower or wider there are bars beside them.
  static Int2 Size();
  static Int2 Corner();  // the lower left one, from the window's own
  static float Dpi();    // 160 when unknown
  static const std::string& Renderer();

  // Takes what the system has to say: input goes to Input, closing the window to Device::Quit, the rest is raised here.
  // While the window is minimised or hidden, this waits: no frame runs.
  static void Update();
  static Event<bool>& Paused();
  static Event<bool>& Focused();  // whoever follows pointers has to let them go when it is lost

  static Event<>& Exposed();  // what it showed may be lost, and has to be drawn again

  // Each ends a frame; a window that can be seen keeps to Device::FrameRate.
  static void Swap();  // shows what was drawn
  // It goes on showing what it shows. With a time this waits as long, but not longer than until the system has
  // something to say.
  static void Rest(float seconds = 0);

  // Before the window opens: what keeps it from opening. Waits until it was read, where there is a display.
  static void Say(const std::string& title, const std::string& text);

  static void StartText(const Rect& field);  // the input method shows itself beside it
  static void StopText();
};

}  // namespace engine
