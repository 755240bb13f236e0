/*
 * Feeds made-up SDL events to the window and checks what reaches Input, Device and the
 * subscribers. Each test has a hidden window of 320 by 200 pixels of its own, and Say puts events
 * into SDL's queue. Window::Update takes them from there, and Input::BeginFrame follows before a
 * test asks Input about them.
 */
#include "engine/device/window.h"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <gtest/gtest.h>

#include <cstring>

#include "engine/device/device.h"
#include "engine/device/input.h"

using namespace engine;

namespace {

struct Windows : testing::Test {
  Windows() {
    Input::Reset();
    Window::Open("Test", {320, 200}, false);
  }
  ~Windows() override {
    Window::Close();
    Input::Reset();
  }

  // The type goes in last: the members of SDL_Event share their memory, and a fill that assigns a
  // whole member, as with event.button, sets the type to zero.
  static void Say(Uint32 type, auto fill) {
    SDL_Event event{};
    fill(event);
    event.type = type;
    SDL_PushEvent(&event);
  }
  static void Say(SDL_WindowEventID what) {
    Say(SDL_WINDOWEVENT, [&](auto& event) { event.window.event = static_cast<Uint8>(what); });
  }
};

}  // namespace

TEST_F(Windows, DrawWithOpenGlEs3AlsoUnseen) {
  EXPECT_FALSE(Window::IsVisible());
  EXPECT_EQ(Window::Size(), (Int2{320, 200}));
  std::string version = reinterpret_cast<const char*>(glGetString(GL_VERSION));
  EXPECT_TRUE(version.starts_with("OpenGL ES 3")) << version;
  glClearColor(1, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
  unsigned char pixel[4] = {};
  glReadPixels(319, 199, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
  EXPECT_EQ(pixel[0], 255);
  EXPECT_EQ(pixel[1], 0);
  EXPECT_GT(Window::Dpi(), 0);
}

TEST_F(Windows, WhatTheSystemSaysBecomesInput) {
  Say(SDL_MOUSEBUTTONDOWN, [](auto& event) { event.button = {.button = SDL_BUTTON_RIGHT, .x = 10, .y = 0}; });
  // SDL gives fingers as fractions, with y from the top: .5 * 320 is 160, and 200 - .25 * 200 is
  // 150. The id does not fit into 32 bits, yet the touch is to be number 0.
  Say(SDL_FINGERDOWN, [](auto& event) { event.tfinger = {.fingerId = 7'000'000'000, .x = .5f, .y = .25f}; });
  // The far edge would be 320 and 200, one beyond the last pixel, so 319 and 199 are expected.
  Say(SDL_FINGERDOWN, [](auto& event) { event.tfinger = {.fingerId = 7, .x = 1, .y = 0}; });
  Say(SDL_KEYDOWN, [](auto& event) { event.key.keysym.sym = SDLK_AC_BACK; });
  // The key counts by its place: on a Cyrillic layout the V key gives another letter, and with
  // Ctrl it still has to arrive as v.
  Say(SDL_KEYDOWN,
      [](auto& event) { event.key.keysym = {.scancode = SDL_SCANCODE_V, .sym = 0x43C, .mod = KMOD_LCTRL}; });
  Say(SDL_TEXTINPUT, [](auto& event) { std::strcpy(event.text.text, "м"); });
  Say(SDL_MOUSEWHEEL, [](auto& event) { event.wheel.preciseY = 2; });
  Window::Update();
  Input::BeginFrame();
  EXPECT_TRUE(Input::MouseDown(1));
  EXPECT_EQ(Input::MousePosition(), Vec2(10, 199));
  ASSERT_EQ(Input::Touches().size(), 2u);
  EXPECT_EQ(Input::Touches()[0].Id, 0);
  EXPECT_EQ(Input::Touches()[0].Position, Vec2(160, 150));
  EXPECT_EQ(Input::Touches()[1].Position, Vec2(319, 199));
  EXPECT_TRUE(Input::KeyDown(Key::Escape));
  EXPECT_TRUE(Input::KeyDown('v'));
  EXPECT_EQ(Input::Text(), "");
  EXPECT_EQ(Input::Wheel(), Vec2(0, 20));
}

TEST_F(Windows, NoFrameRunsWhileMinimisedAndNoInputComesWithoutTheFocus) {
  std::string said;
  auto paused = Window::Paused().Subscribe([&](bool now) { said += now ? "pause " : "go on "; });
  auto focused = Window::Focused().Subscribe([&](bool now) { said += now ? "focus " : "no focus "; });
  Say(SDL_WINDOWEVENT_FOCUS_LOST);
  Say(SDL_KEYDOWN, [](auto& event) { event.key.keysym.sym = 'a'; });
  Window::Update();
  Input::BeginFrame();
  EXPECT_EQ(said, "no focus ");
  EXPECT_FALSE(Input::KeyHeld('a'));

  Say(SDL_WINDOWEVENT_MINIMIZED);
  // SDL runs this on a thread of its own while Update blocks the test's, so it has to be set going
  // before that. Returning 0 keeps the timer from firing again.
  auto restore = [](Uint32, void*) -> Uint32 {
    Say(SDL_WINDOWEVENT_RESTORED);
    return 0;
  };
  auto timer = SDL_AddTimer(20, restore, nullptr);
  Window::Update();  // waits for it
  Say(SDL_WINDOWEVENT_FOCUS_GAINED);
  Window::Update();
  Window::ComeForward();  // where it is already
  Window::Update();
  EXPECT_EQ(said, "no focus pause go on focus focus ");
  SDL_RemoveTimer(timer);
}

// SDL holds the screen saver off by default, so the window has to allow it.
TEST_F(Windows, LetTheComputerSleep) { EXPECT_TRUE(SDL_IsScreenSaverEnabled()); }

TEST_F(Windows, TheClipboardKeepsText) {
  Device::SetClipboard("Grüße, 世界");
  EXPECT_EQ(Device::Clipboard(), "Grüße, 世界");
}

TEST_F(Windows, GamePadsMoveWhileTheyAreInSomebodysHands) {
  SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
  Device::Haptic(HapticStrength::Light);
  // Static, because SDL takes Rumble as a plain function pointer, which a lambda with captures
  // cannot become. It keeps the strongest force, so a later 0 does not wipe it out.
  static int force = 0;
  SDL_VirtualJoystickDesc pad{.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION, .type = SDL_JOYSTICK_TYPE_GAMECONTROLLER};
  pad.naxes = SDL_CONTROLLER_AXIS_MAX;
  pad.nbuttons = SDL_CONTROLLER_BUTTON_MAX;
  pad.Rumble = [](void*, Uint16 low, Uint16) { return force = std::max<int>(force, low), 0; };
  int place = SDL_JoystickAttachVirtualEx(&pad);
  ASSERT_GE(place, 0);
  Window::Update();
  Device::Haptic(HapticStrength::Heavy);
  EXPECT_EQ(force, 0) << "it lies on the table";
  // SDL finds only joysticks that are open, so this also shows that Update has opened the new one.
  auto* held = SDL_JoystickFromInstanceID(SDL_JoystickGetDeviceInstanceID(place));
  ASSERT_TRUE(held);
  SDL_JoystickSetVirtualButton(held, SDL_CONTROLLER_BUTTON_A, 1);
  Window::Update();
  Window::Update();
  Device::Haptic(HapticStrength::Heavy);
  EXPECT_EQ(force, 0xFFFF);
  SDL_JoystickDetachVirtual(place);
  Window::Update();
}
