/*
 * Turns a queue of events into a picture of the input that holds still for a whole frame. Push
 * only queues. BeginFrame clears what belonged to the last frame and hands the waiting events in
 * order to Take, until one answers false; that one stays in front and is tried first in the next
 * frame. So a press and a release that arrive together are seen in two frames, and the queries
 * merely read state.
 */
#include "engine/device/input.h"

#include <deque>
#include <optional>

#include "engine/core/time.h"
#include "engine/device/window.h"

namespace engine {
namespace {

constexpr double TapTime = .3;
constexpr float PinchStart = 10;  // pixels: two fingers at one point have no distance to compare with
// The second finger has the next number, 1001. A real touch with one of these ids would be mixed
// up with them.
constexpr int PinchId = 1000;

struct Button {
  // changed means that held became different in this frame; while it is set for one button,
  // TakeMouse lets no mouse event through.
  bool held = false, changed = false;
};
struct State {
  std::vector<Touch> touches;
  bool hasMouse = false;
  Vec2 mouse, wheel;
  Button buttons[3];
  std::vector<int> down, held, typedKeys;
  std::string text, composition;

  double lastUse = 0;
  Touch lastTap;
  double lastTapTime = -1;
  std::optional<Vec2> pinch;  // around this point, while the mouse drags with Control
  std::deque<InputEvent> waiting;
} state;

bool Contains(const std::vector<int>& keys, int key) { return std::ranges::find(keys, key) != keys.end(); }

bool IsNew(const Touch& touch) { return touch.Phase == TouchPhase::Began; }
bool IsOver(const Touch& touch) { return touch.Phase == TouchPhase::Ended || touch.Phase == TouchPhase::Cancelled; }

int CountTaps(Vec2 position) {
  double now = Time::Real();
  // Each tap is compared with the one just before: at 0, .2 and .4 seconds in one place they count
  // 1, 2 and 3, and one at .8 begins again with 1. The place may differ by less than a quarter of
  // an inch.
  bool again = state.lastTapTime >= 0 && now - state.lastTapTime < TapTime &&
               Distance(position, state.lastTap.Position) < Window::Dpi() / 4;
  state.lastTap = {.Position = position, .TapCount = again ? state.lastTap.TapCount + 1 : 1};
  state.lastTapTime = now;
  return state.lastTap.TapCount;
}

// These answer false when the event has to wait for the next frame.
bool TakeTouch(const InputEvent& event) {
  auto touch = std::ranges::find(state.touches, event.Id, &Touch::Id);
  // Only a finger that comes down makes a new touch. Moves and ends of an unknown one are dropped,
  // as after a touch was cancelled by ReleaseAll.
  if (touch == state.touches.end()) {
    if (event.Kind == InputEvent::TouchDown)
      state.touches.push_back({event.Id, TouchPhase::Began, event.Position, {}, CountTaps(event.Position)});
    return true;
  }
  // Another phase would hide that the touch began or ended in this frame, so the event waits.
  if (IsNew(*touch) || IsOver(*touch)) return false;
  // Adds up over all moves of a frame and needs the old position: from 10 over 20 to 30 makes 20.
  touch->Delta += event.Position - touch->Position;
  touch->Position = event.Position;
  touch->Phase = event.Kind == InputEvent::TouchUp       ? TouchPhase::Ended
                 : event.Kind == InputEvent::TouchCancel ? TouchPhase::Cancelled
                                                         : TouchPhase::Moved;
  return true;
}

// Control and drag are two fingers, so that a pinch can be tried with a mouse.
bool TakePinch(const InputEvent& event) {
  bool pinching = std::ranges::find(state.touches, PinchId, &Touch::Id) != state.touches.end();
  auto kind = event.Kind == InputEvent::MouseUp ? InputEvent::TouchUp
              : pinching                        ? InputEvent::TouchMove
                                                : InputEvent::TouchDown;
  // Nearer than PinchStart to the centre no finger appears, and a mouse button that is let go
  // there only ends the attempt.
  if (pinching || (kind == InputEvent::TouchDown && Distance(event.Position, *state.pinch) >= PinchStart)) {
    // The second finger follows only when the first has taken the event, so that both go through
    // the same phases together.
    if (!TakeTouch({kind, event.Position, PinchId})) return false;
    // The point opposite the mouse: with the centre at 100 and the mouse at 120 it is 80.
    TakeTouch({kind, *state.pinch * 2 - event.Position, PinchId + 1});
  }
  if (event.Kind == InputEvent::MouseUp) state.pinch.reset();
  state.mouse = event.Position;
  return true;
}

bool TakeMouse(const InputEvent& event) {
  state.hasMouse = true;
  // Even moves wait after a click, so MousePosition still tells where it was.
  if (std::ranges::any_of(state.buttons, &Button::changed)) return false;
  if (state.pinch && (event.Kind == InputEvent::MouseMove || event.Id == 0)) return TakePinch(event);
  state.mouse = event.Position;
  if (event.Kind == InputEvent::MouseMove || event.Id < 0 || event.Id > 2) return true;
  bool down = event.Kind == InputEvent::MouseDown;
  // No button changes here, so the program sees no click besides the pinch.
  if (down && event.Id == 0 && Contains(state.held, Key::Control)) {
    state.pinch = event.Position;
    return true;
  }
  auto& button = state.buttons[event.Id];
  // A second press without a release between them is no change.
  button.changed = button.held != down;
  button.held = down;
  return true;
}

bool TakeKey(const InputEvent& event) {
  if (event.Kind == InputEvent::KeyUp) {
    // Let go at once, a key pressed in this frame would never be seen as held.
    if (Contains(state.down, event.Id)) return false;
    std::erase(state.held, event.Id);
    return true;
  }
  if (!state.text.empty()) return false;  // text fields take the keys first
  state.typedKeys.push_back(event.Id);
  // A key that repeats counts as typed again, but not as down again.
  if (Contains(state.held, event.Id)) return true;
  state.down.push_back(event.Id);
  state.held.push_back(event.Id);
  return true;
}

bool ReleaseAll() {
  // What is new in this frame has to be seen before it is cancelled.
  if (std::ranges::any_of(state.touches, IsNew) || std::ranges::any_of(state.buttons, &Button::changed) ||
      !state.down.empty())
    return false;
  for (auto& touch : state.touches)
    if (!IsOver(touch)) touch.Phase = TouchPhase::Cancelled;
  // exchange gives the old value, so just the buttons that were held report MouseUp.
  for (auto& button : state.buttons) button.changed = std::exchange(button.held, false);
  state.held.clear();
  state.composition.clear();
  state.pinch.reset();
  return true;
}

bool Take(InputEvent& event) {
  switch (event.Kind) {
    case InputEvent::TouchDown:
    case InputEvent::TouchMove:
    case InputEvent::TouchUp:
    case InputEvent::TouchCancel: return TakeTouch(event);
    case InputEvent::MouseMove:
    case InputEvent::MouseDown:
    case InputEvent::MouseUp: return TakeMouse(event);
    case InputEvent::Wheel: state.wheel += event.Position; return true;
    case InputEvent::KeyDown:
    case InputEvent::KeyUp: return TakeKey(event);
    case InputEvent::Text: state.text += event.Typed; return true;
    // Moving it out is fine because the answer is true and BeginFrame then drops the event.
    case InputEvent::Composition: state.composition = std::move(event.Typed); return true;
    case InputEvent::ReleaseAll: return ReleaseAll();
  }
  return true;
}

}  // namespace

const std::vector<Touch>& Input::Touches() { return state.touches; }
bool Input::HasMouse() { return state.hasMouse; }
Vec2 Input::MousePosition() { return state.mouse; }
// button has to be 0, 1 or 2, as it is an index into the array.
bool Input::MouseDown(int button) { return state.buttons[button].changed && state.buttons[button].held; }
bool Input::MouseUp(int button) { return state.buttons[button].changed && !state.buttons[button].held; }
bool Input::MouseHeld(int button) { return state.buttons[button].held; }
Vec2 Input::Wheel() { return state.wheel; }
bool Input::KeyDown(int key) { return Contains(state.down, key); }
bool Input::KeyHeld(int key) { return Contains(state.held, key); }
const std::vector<int>& Input::Keys() { return state.typedKeys; }
const std::string& Input::Text() { return state.text; }
const std::string& Input::Composition() { return state.composition; }
double Input::LastUse() { return state.lastUse; }

void Input::Push(InputEvent event) { state.waiting.push_back(std::move(event)); }

void Input::BeginFrame() {
  // Has to come before the loop, which would make an ended touch stationary and keep it for good.
  std::erase_if(state.touches, IsOver);
  for (auto& touch : state.touches) {
    touch.Phase = TouchPhase::Stationary;
    touch.Delta = {};
  }
  state.wheel = {};
  for (auto& button : state.buttons) button.changed = false;
  state.down.clear();
  state.typedKeys.clear();
  state.text.clear();
  if (!state.waiting.empty()) state.lastUse = Time::Real();
  while (!state.waiting.empty() && Take(state.waiting.front())) state.waiting.pop_front();
}

void Input::Reset() { state = {}; }

}  // namespace engine
