#pragma once
#include <string>
#include <vector>

#include "engine/core/math.h"

namespace engine {

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

struct Touch {
  int Id = 0;
  TouchPhase Phase = TouchPhase::Began;
  Vec2 Position, Delta;  // in pixels from the lower left corner
  int TapCount = 1;      // of quick taps in a row at one place
};

// Keys that write a character have its code, letters in lower case.
struct Key {
  enum : int { Backspace = 8, Tab = 9, Enter = 13, Escape = 27, Delete = 127 };  // Escape is also the back key
  enum : int { Left = 0x10000000, Right, Up, Down, Home, End, PageUp, PageDown, Shift, Control, Alt };
  enum : int { F1 = 0x10000100, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12 };
};

// What fingers, mouse and keys do, or a test or script in their place.
struct InputEvent {
  enum Type {
    TouchDown,
    TouchMove,
    TouchUp,
    TouchCancel,
    MouseMove,
    MouseDown,
    MouseUp,
    Wheel,
    KeyDown,
    KeyUp,
    Text,         // typed
    Composition,  // what the input method has not settled yet; empty when it has
    ReleaseAll,   // nothing is held any more, as when the window loses the focus
  };
  Type Kind = MouseMove;
  Vec2 Position;  // in pixels from the lower left corner; of the wheel how far it turned, 10 a notch
  int Id = 0;     // of the touch, the key or the mouse button: 0 left, 1 right, 2 middle
  std::string Typed;
};

// What is held and what has happened in this frame.
struct Input {
  static const std::vector<Touch>& Touches();  // with those that have just ended
  static bool HasMouse();                      // once it has been used
  static Vec2 MousePosition();
  static bool MouseDown(int button);  // in this frame
  static bool MouseUp(int button);
  static bool MouseHeld(int button);
  static Vec2 Wheel();
  static bool KeyDown(int key);  // in this frame
  static bool KeyHeld(int key);

  // For text fields, which take these keys first and then the text.
  static const std::vector<int>& Keys();  // down in this frame, in order, and again and again while held
  static const std::string& Text();
  static const std::string& Composition();
  static double LastUse();  // in real time: when anything of all this last happened

  static void Push(InputEvent event);
  // Takes what was pushed, up to an event that would hide an earlier one: that begins the next frame.
  static void BeginFrame();
  static void Reset();  // for tests
};

}  // namespace engine
