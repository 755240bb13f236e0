/*
 * Runs the program's one window through SDL, with an OpenGL ES 3.0 context. Update takes SDL's
 * events from the queue and turns them into Input, into the pause, focus and exposure events, or
 * into a wish to quit; Swap shows a picture and Rest keeps the frame rate. The state is shared by
 * the whole file, and without a display the same code runs offscreen. SDL counts points from the
 * top left, while everything passed on is in pixels from the lower left corner of the picture,
 * which may be smaller than the window.
 */
#include "engine/device/window.h"

#include <GLES3/gl3.h>
#include <SDL.h>

#include <chrono>
#include <iostream>
#include <stdexcept>
#include <thread>

#include "engine/device/device.h"
#include "engine/device/haptics.h"
#include "engine/device/input.h"

namespace engine {
namespace {

SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
std::string renderer;
// What Open asked for is not enough for visible: it is true only with a real display behind the
// window, and decides whether frames are paced and the picture's shape is limited.
bool visible = false, paused = false, focused = true;
Event<bool> pausedEvent, focusedEvent;
Event<> exposedEvent;
std::chrono::steady_clock::time_point lastSwap;
std::vector<SDL_FingerID> fingers;  // their places are the ids of the touches; 0 is free

constexpr std::pair<SDL_Keycode, int> keys[] = {
    {SDLK_LEFT, Key::Left},    {SDLK_RIGHT, Key::Right},  {SDLK_UP, Key::Up},          {SDLK_DOWN, Key::Down},
    {SDLK_HOME, Key::Home},    {SDLK_END, Key::End},      {SDLK_PAGEUP, Key::PageUp},  {SDLK_PAGEDOWN, Key::PageDown},
    {SDLK_LSHIFT, Key::Shift}, {SDLK_RSHIFT, Key::Shift}, {SDLK_LCTRL, Key::Control},  {SDLK_RCTRL, Key::Control},
    {SDLK_LALT, Key::Alt},     {SDLK_RALT, Key::Alt},     {SDLK_KP_ENTER, Key::Enter}, {SDLK_AC_BACK, Key::Escape},
};

// Answers 0 for a key that has no code here, and TakeInput then drops it. The Cyrillic letter on
// the V key has a code above 0x7F, but its place is 21 after that of A, so it becomes 'a' + 21,
// which is 'v'.
int KeyOf(const SDL_Keysym& key) {
  int code = key.sym, letter = key.scancode - SDL_SCANCODE_A;
  bool isForeign = code > 0x7F && code < SDLK_SCANCODE_MASK && letter >= 0 && letter < 26;
  if (isForeign) return 'a' + letter;  // a Cyrillic keyboard has Control and V, too
  if (code < SDLK_SCANCODE_MASK) return code;
  if (code >= SDLK_F1 && code <= SDLK_F12) return Key::F1 + code - SDLK_F1;
  auto found = std::ranges::find(keys, code, &std::pair<SDL_Keycode, int>::first);
  return found == std::end(keys) ? 0 : found->second;
}

Int2 WholeSize() {
  Int2 size;
  if (window) SDL_GL_GetDrawableSize(window, &size.x, &size.y);
  return size;
}

// 2880 pixels on a window 1440 points wide give 2. The width stays 0 without a window, and the
// answer is then 1, so callers may divide by it.
float PixelsPerPoint() {
  int width = 0;
  SDL_GetWindowSize(window, &width, nullptr);
  return width > 0 ? static_cast<float>(WholeSize().x) / static_cast<float>(width) : 1;
}

// From the lower left corner of what is drawn.
Vec2 WithinPicture(Vec2 place) {
  auto corner = Window::Corner();
  return place - Vec2{static_cast<float>(corner.x), static_cast<float>(corner.y)};
}

// In a window 600 points high, row 599 becomes 0 and row 0 becomes 599. The flip is done in
// points, before scaling, because the height is known in points here.
Vec2 FromPoints(int x, int y) {
  int height = 0;
  SDL_GetWindowSize(window, nullptr, &height);
  return WithinPicture(Vec2{static_cast<float>(x), static_cast<float>(height - 1 - y)} * PixelsPerPoint());
}

void PushTouch(InputEvent::Type type, const SDL_TouchFingerEvent& finger) {
  // SDL's ids may be 0, so they are kept one higher. With {5, 0, 9} in the list, a new finger 3
  // takes the free place 1 as a 4, and its touch has the id 1 until it is lifted.
  auto place = std::ranges::find(fingers, finger.fingerId + 1);
  if (place == fingers.end() && type == InputEvent::TouchDown) {
    place = std::ranges::find(fingers, 0);
    if (place == fingers.end()) place = fingers.insert(place, 0);
    *place = finger.fingerId + 1;
  }
  // A finger that was not seen coming down, or was forgotten when the focus went, is ignored until
  // it touches again.
  if (place == fingers.end()) return;
  // SDL gives parts from 0 to 1, and a part of 1 would be just outside: with 1000 pixels it is
  // held at 999.
  auto at = [](float part, int size) {
    return std::min(part * static_cast<float>(size), static_cast<float>(size - 1));
  };
  auto size = WholeSize();
  Vec2 position{at(finger.x, size.x), at(1 - finger.y, size.y)};  // at its edge, too, a finger is on the screen
  Input::Push({type, WithinPicture(position), static_cast<int>(place - fingers.begin())});
  // The place is freed only after its number has been passed on.
  if (type == InputEvent::TouchUp) *place = 0;
}

// Several events may report the same change; listeners hear of it once. Keys and fingers are
// released here because their own release may never arrive: Update passes on no input without
// focus.
void SetFocused(bool now) {
  if (std::exchange(focused, now) == now) return;
  if (!now) {
    Input::Push({InputEvent::ReleaseAll});
    fingers.clear();
  }
  focusedEvent(now);
}

void TakeWindowEvent(const SDL_WindowEvent& event) {
  if (event.event != SDL_WINDOWEVENT_ENTER && event.event != SDL_WINDOWEVENT_LEAVE) exposedEvent();
  switch (event.event) {
    case SDL_WINDOWEVENT_FOCUS_GAINED: return SetFocused(true);
    case SDL_WINDOWEVENT_FOCUS_LOST: return SetFocused(false);
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_HIDDEN:
      // Listeners hear of the lost focus before the pause, and on the way back of the end of the
      // pause before the focus.
      SetFocused(false);
      if (!std::exchange(paused, true)) pausedEvent(true);
      return;
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_SHOWN:
      // A window is also shown or restored without having been paused, and then there is nothing
      // to end.
      if (!std::exchange(paused, false)) return;
      pausedEvent(false);
      SetFocused(true);
      return;
    default: return;
  }
}

// As desktops have it: F11, or Alt and Enter.
bool IsForFullScreen(const SDL_KeyboardEvent& key) {
  return key.keysym.sym == SDLK_F11 || (key.keysym.sym == SDLK_RETURN && key.keysym.mod & KMOD_ALT);
}

void TurnFullScreen() {
  bool isFull = SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN;
  // This kind of full screen keeps the desktop's resolution instead of switching the display to
  // another one.
  SDL_SetWindowFullscreen(window, isFull ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
}

void TakeInput(const SDL_Event& event) {
  switch (event.type) {
    case SDL_FINGERDOWN: return PushTouch(InputEvent::TouchDown, event.tfinger);
    case SDL_FINGERMOTION: return PushTouch(InputEvent::TouchMove, event.tfinger);
    case SDL_FINGERUP: return PushTouch(InputEvent::TouchUp, event.tfinger);
    case SDL_MOUSEMOTION: return Input::Push({InputEvent::MouseMove, FromPoints(event.motion.x, event.motion.y)});
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
      // SDL counts left, middle, right as 1, 2, 3; here left is 0, right 1 and middle 2. Further
      // buttons have been left out before the table is read.
      constexpr int ids[] = {-1, 0, 2, 1};
      auto& button = event.button;
      if (button.button > 3) return;
      return Input::Push({event.type == SDL_MOUSEBUTTONDOWN ? InputEvent::MouseDown : InputEvent::MouseUp,
                          FromPoints(button.x, button.y), ids[button.button]});
    }
    case SDL_MOUSEWHEEL: {
      // One notch counts as 10, and half a notch of a fine wheel as 5. Where the system has
      // flipped the direction, the sign turns it back.
      float notch = event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -10.f : 10.f;
      return Input::Push({InputEvent::Wheel, Vec2{event.wheel.preciseX, event.wheel.preciseY} * notch});
    }
    case SDL_KEYDOWN:
      if (IsForFullScreen(event.key)) {
        // Repeats are swallowed as well, or holding the key would switch back and forth.
        if (!event.key.repeat) TurnFullScreen();
        return;
      }
      if (event.key.keysym.mod & KMOD_CTRL) SDL_FlushEvent(SDL_TEXTINPUT);  // a Cyrillic letter comes with it
      [[fallthrough]];
    case SDL_KEYUP:
      if (int key = KeyOf(event.key.keysym))
        Input::Push({event.type == SDL_KEYDOWN ? InputEvent::KeyDown : InputEvent::KeyUp, {}, key});
      return;
    case SDL_TEXTINPUT: return Input::Push({InputEvent::Text, {}, 0, event.text.text});
    case SDL_TEXTEDITING: return Input::Push({InputEvent::Composition, {}, 0, event.edit.text});
    case SDL_TEXTEDITING_EXT:
      Input::Push({InputEvent::Composition, {}, 0, event.editExt.text});
      // The long form of this event, asked for by a hint in Open, hands over memory that the
      // receiver has to free.
      SDL_free(event.editExt.text);
      return;
    default: return;
  }
}

void Raise() {
  if (SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED) SDL_RestoreWindow(window);
  SDL_RaiseWindow(window);
  // With the focus already here, SDL reports no gain of it, so listeners are told directly.
  if (focused) focusedEvent(true);  // what the caller has left, as a link, is looked for then
}

// On a small display the whole window is to be seen, with its frame and the desktop's bars.
Int2 FitDisplay(Int2 size) {
  SDL_Rect free;
  if (SDL_GetDisplayUsableBounds(0, &free) != 0) return size;
  constexpr float Most = .9f;
  // Both sides shrink by the same factor, so the shape stays. For 1600 by 900, a free area of the
  // same size gives .9 and thus 1440 by 810, while 2000 by 1200 gives 1.125 and changes nothing.
  float scale = Most * std::min(static_cast<float>(free.w) / static_cast<float>(size.x),
                                static_cast<float>(free.h) / static_cast<float>(size.y));
  return scale >= 1 ? size : Int2{ToInt(static_cast<float>(size.x) * scale), ToInt(static_cast<float>(size.y) * scale)};
}

}  // namespace

// Replaces a window that is open, and throws when there can be none. The order matters: hints come
// before SDL connects to the display, the attributes of the context before the window is made, and
// everything that needs a current context at the end.
void Window::Open(const std::string& title, Int2 size, bool seen) {
  Close();
  // Otherwise the connection to the display is kept: drivers leak when they are started again and again.
  if (seen != visible && SDL_WasInit(SDL_INIT_VIDEO)) SDL_QuitSubSystem(SDL_INIT_VIDEO);
  visible = seen;
  bool display = SDL_getenv("DISPLAY") || SDL_getenv("WAYLAND_DISPLAY");
  // The override wins over a driver named in the environment, so that a window not meant to be
  // seen stays unseen; the plain hint gives way to such a name.
  if (!seen) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
  else if (!display) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, seen ? "0" : "1");  // an interrupt closes the window, but ends a test
  // Without these two, SDL would report a finger as a mouse as well, or a mouse as a finger, and
  // one press would count twice.
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");  // else the computer never sleeps, nor locks, while it is open
  SDL_SetHint(SDL_HINT_ORIENTATIONS, "LandscapeLeft LandscapeRight");  // of phones and tablets
  auto fail = [] {
    // The reason is fetched first, as the calls in Close may replace it. Close copes with whatever
    // part has been made so far.
    std::string reason = SDL_GetError();
    Close();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);  // or no signal would end the program while it says why
    throw std::runtime_error("No window with OpenGL ES 3.0: " + reason);
  };
  bool connected = SDL_WasInit(SDL_INIT_VIDEO);
  if (!connected && SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) fail();
  std::string_view driver = SDL_GetCurrentVideoDriver();
  visible = seen && (driver == "x11" || driver == "wayland");  // a display that is named may not answer
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
  SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
  if (!connected && SDL_GL_LoadLibrary(nullptr) != 0) fail();  // else it would go with each window
  // Offscreen the size stays exactly as asked for.
  if (visible) size = FitDisplay(size);
  window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y,
                            SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  if (!window) fail();
  context = SDL_GL_CreateContext(window);
  if (!context) fail();
  // Waiting for the display's refresh makes sense only with a display; offscreen, pictures follow
  // each other without delay.
  SDL_GL_SetSwapInterval(visible ? 1 : 0);
  // SDL may begin with text input switched on; here it is on only between StartText and StopText.
  SDL_StopTextInput();
  renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
}

// The pixels are side times side, row by row, with the bytes in the order red, green, blue, alpha.
// The surface only borrows them, while SDL keeps a copy for the window, so both may go at the end.
void Window::SetIcon(int side, std::vector<std::uint32_t> pixels) {
  auto* icon = SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), side, side, 32, side * 4, SDL_PIXELFORMAT_RGBA32);
  if (window && icon) SDL_SetWindowIcon(window, icon);
  SDL_FreeSurface(icon);
}

// The context goes before the window it was made for. Events still waiting belong to the old
// window and are dropped, and the flags are reset without telling listeners, so that the next
// window starts afresh.
void Window::Close() {
  if (context) SDL_GL_DeleteContext(std::exchange(context, nullptr));
  if (window) SDL_DestroyWindow(std::exchange(window, nullptr));
  SDL_FlushEvents(SDL_FIRSTEVENT, SDL_LASTEVENT);
  paused = false;
  focused = true;
  fingers.clear();
}

void Window::Hide() {
  if (window) SDL_HideWindow(window);
}
// Only leaves an event in the queue, which SDL allows from any thread. Update does the rest, and
// is woken by it if it waits in a pause.
void Window::ComeForward() {
  SDL_Event event{.type = SDL_USEREVENT};
  SDL_PushEvent(&event);
}

bool Window::IsOpen() { return window != nullptr; }
bool Window::IsVisible() { return window && visible; }

// The picture is kept between 4:3 and 5:2. Of 5120 by 1440 pixels it uses 3600 by 1440, of 2000 by
// 2000 it uses 2000 by 1500; Corner puts it in the middle.
Int2 Window::Size() {
  Int2 size = WholeSize();
  if (!visible) return size;                  // whoever opened it has chosen its shape
  size.x = std::min(size.x, size.y * 5 / 2);  // a wide monitor
  size.y = std::min(size.y, size.x * 3 / 4);  // a tablet
  return size;
}
Int2 Window::Corner() {
  Int2 whole = WholeSize(), size = Size();
  return {(whole.x - size.x + 1) / 2, (whole.y - size.y + 1) / 2};
}
float Window::Dpi() {
  float dpi = 0;
  bool known = window && SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(window), &dpi, nullptr, nullptr) == 0;
  // A display may also answer with 0, which is no more use than a failure.
  return known && dpi > 0 ? dpi : 160;
}
const std::string& Window::Renderer() { return renderer; }

void Window::Update() {
  if (!window) return;
  SDL_Event event;
  // While paused, this waits for events instead of returning, so the whole loop of the caller
  // rests without using the processor. The state is looked at again before each event: a restored
  // window or the wish to quit lets the queue run empty and the method return.
  while (paused && !Device::WantsToQuit() ? SDL_WaitEvent(&event) : SDL_PollEvent(&event)) {
    Haptics::Take(event);
    if (event.type == SDL_QUIT) Device::Quit();
    else if (event.type == SDL_WINDOWEVENT) TakeWindowEvent(event.window);
    else if (event.type == SDL_USEREVENT) Raise();
    else if (focused) TakeInput(event);
  }
}

Event<bool>& Window::Paused() { return pausedEvent; }
Event<bool>& Window::Focused() { return focusedEvent; }
Event<>& Window::Exposed() { return exposedEvent; }

void Window::Swap() {
  if (!window) return;
  SDL_GL_SwapWindow(window);
  Rest();
}

void Window::Rest(float seconds) {
  if (!visible) return;
  // Any event ends this wait early and stays in the queue for Update.
  if (seconds > 0) SDL_WaitEventTimeout(nullptr, ToInt(seconds * 1000));
  // A little less than a frame, or this and the display's own rhythm would get in each other's way.
  auto next = lastSwap + std::chrono::duration<double>(.95 / std::max(1, Device::FrameRate()));
  // At 60 frames a second, this is 15.8 ms after the last time. If that has passed already, there
  // is no wait, and as the next frame is counted from now, lost time is not made up for.
  std::this_thread::sleep_until(next);
  lastSwap = std::chrono::steady_clock::now();
}

// Needs no open window, so it can also tell why Open failed. The text goes to the error stream in
// any case, and a box is tried only where a display is named.
void Window::Say(const std::string& title, const std::string& text) {
  std::cerr << text << "\n";
  if (SDL_getenv("DISPLAY") || SDL_getenv("WAYLAND_DISPLAY"))
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), text.c_str(), nullptr);
}

void Window::StartText(const Rect& field) {
  if (!window) return;
  float scale = 1 / PixelsPerPoint();
  auto corner = Corner();
  float left = static_cast<float>(corner.x) + field.x;
  // The input method wants its distance from the top. With a corner at 50, a picture 1500 high and
  // a field at 100 that is 40 high, it is 50 + 1500 - 100 - 40 = 1410 pixels, or 705 points at 2
  // pixels each. The corner's height serves for the upper bar, too, as both are equal but for an
  // odd pixel.
  float top = static_cast<float>(corner.y + Size().y) - field.y - field.height;
  SDL_Rect area{ToInt(left * scale), ToInt(top * scale), ToInt(field.width * scale), ToInt(field.height * scale)};
  SDL_SetTextInputRect(&area);
  SDL_StartTextInput();
}
void Window::StopText() {
  if (window) SDL_StopTextInput();
}

}  // namespace engine
