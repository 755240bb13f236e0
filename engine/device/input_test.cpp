/*
 * Pushes events and checks what Input shows of them, frame by frame. Frame moves the clock on by a
 * sixtieth of a second, begins a frame and writes touches and the first button as one string, so
 * each expected string stands for one frame. Where many events are pushed at once, the strings
 * show which of them had to wait.
 */
#include "engine/device/input.h"

#include <gtest/gtest.h>

#include "engine/core/time.h"

using namespace engine;

namespace {

struct Inputs : testing::Test {
  // Clock and input are global, so each test has to start from nothing.
  Inputs() {
    Time::Reset();
    Input::Reset();
  }
  ~Inputs() override { Input::Reset(); }

  // What one frame shows, as "id phase x" of each touch and "mouse x" with its first button.
  static std::string Frame() {
    Time::Advance(1 / 60.f);
    Input::BeginFrame();
    std::string seen;
    // In the order of TouchPhase, whose value is the index.
    constexpr const char* phases[] = {"began", "moved", "still", "ended", "cancelled"};
    for (auto& touch : Input::Touches())
      seen += std::to_string(touch.Id) + " " + phases[static_cast<int>(touch.Phase)] + " " +
              std::to_string(ToInt(touch.Position.x)) + " ";
    if (Input::MouseDown(0)) seen += "down ";
    if (Input::MouseUp(0)) seen += "up ";
    return seen;
  }
  static void Touch(InputEvent::Type type, float x, int id = 0) { Input::Push({type, {x, 5}, id}); }
  static void Tap(float x) {
    Touch(InputEvent::TouchDown, x);
    Touch(InputEvent::TouchUp, x);
  }
};

}  // namespace

TEST_F(Inputs, NothingOfAQuickSwipeIsLostAndOrderIsKept) {
  Touch(InputEvent::TouchDown, 10);
  Touch(InputEvent::TouchMove, 20);
  Touch(InputEvent::TouchMove, 30);
  Touch(InputEvent::TouchUp, 30);
  Touch(InputEvent::TouchDown, 70, 1);  // after the first has left: this is no pinch
  Tap(90);
  EXPECT_EQ(Frame(), "0 began 10 ");
  // Both moves and the end fit into one frame, as only a beginning or an end holds events back.
  // The new touch 0 must wait until the old one, ended here, is gone.
  EXPECT_EQ(Frame(), "0 ended 30 1 began 70 ");
  EXPECT_EQ(Input::Touches()[0].Delta.x, 20);
  EXPECT_EQ(Frame(), "1 still 70 0 began 90 ");
  EXPECT_EQ(Frame(), "1 still 70 0 ended 90 ");
  EXPECT_EQ(Frame(), "1 still 70 ");
}

TEST_F(Inputs, QuickTapsAtOnePlaceAreCounted) {
  std::vector<int> counts;
  // 105 is near enough to 100 for a second tap; 300 is too far and starts over. Each round takes
  // two frames, about .03 seconds, since the end of a tap waits for the second.
  for (float x : {100, 105, 300, 300}) {
    Tap(x);
    Frame();
    counts.push_back(Input::Touches()[0].TapCount);
    Frame();
  }
  // Half a second, more than the .3 within which taps are counted together.
  for (int i = 0; i < 30; ++i) Frame();
  Tap(300);
  Frame();
  counts.push_back(Input::Touches()[0].TapCount);
  EXPECT_EQ(counts, (std::vector{1, 2, 1, 2, 1}));
}

TEST_F(Inputs, AClickWithinAFrameIsSeenWhereItWas) {
  EXPECT_FALSE(Input::HasMouse());
  Input::Push({InputEvent::MouseMove, {10, 5}});
  Input::Push({InputEvent::MouseDown, {20, 5}});
  Input::Push({InputEvent::MouseUp, {20, 5}});
  Input::Push({InputEvent::MouseMove, {90, 5}});
  EXPECT_EQ(Frame(), "down ");
  // The move to 90 still waits, since the button changed in this frame.
  EXPECT_EQ(Frame(), "up ");
  EXPECT_EQ(Input::MousePosition(), Vec2(20, 5));
  EXPECT_EQ(Frame(), "");
  EXPECT_EQ(Input::MousePosition(), Vec2(90, 5));
}

TEST_F(Inputs, ControlAndDragAreTwoFingers) {
  Input::Push({InputEvent::KeyDown, {}, Key::Control});
  Input::Push({InputEvent::MouseDown, {100, 5}});
  Input::Push({InputEvent::MouseMove, {105, 5}});
  // 5 pixels from the centre are under the 10 that start a pinch, and the press itself isn't
  // reported as a click.
  EXPECT_EQ(Frame(), "");
  Input::Push({InputEvent::MouseMove, {120, 5}});
  EXPECT_EQ(Frame(), "1000 began 120 1001 began 80 ");
  Input::Push({InputEvent::MouseMove, {150, 5}});
  EXPECT_EQ(Frame(), "1000 moved 150 1001 moved 50 ");
  Input::Push({InputEvent::MouseUp, {150, 5}});
  Input::Push({InputEvent::KeyUp, {}, Key::Control});
  // The button went up as two fingers, which is why no "up " is seen.
  EXPECT_EQ(Frame(), "1000 ended 150 1001 ended 50 ");
  Input::Push({InputEvent::MouseDown, {10, 5}});
  EXPECT_EQ(Frame(), "down ");
}

TEST_F(Inputs, TypedKeysAndTextsKeepTheirOrder) {
  std::string text;  // as a text field would write it
  for (int key : std::initializer_list<int>{'a', 'b', Key::Backspace, Key::Backspace, 'c'}) {
    Input::Push({InputEvent::KeyDown, {}, key});
    // Backspace is 8 and a space 32, so Backspace gets neither a text nor a release: the second
    // one is a repeat.
    if (key >= ' ') Input::Push({InputEvent::Text, {}, 0, std::string(1, static_cast<char>(key))});
    if (key >= ' ') Input::Push({InputEvent::KeyUp, {}, key});
  }
  int downs = 0;
  for (int frame = 0; frame < 10; ++frame) {
    // The third frame brings both Backspaces and 'c' together: "ab" becomes empty and then "c".
    // Taking the text before the keys would lose the 'c' instead.
    Frame();
    for (int key : Input::Keys())
      if (key == Key::Backspace) text.pop_back();
    text += Input::Text();
    downs += Input::KeyDown(Key::Backspace);
  }
  EXPECT_EQ(text, "c");
  EXPECT_EQ(downs, 1);  // the second came from holding it
  EXPECT_TRUE(Input::KeyHeld(Key::Backspace));
}

TEST_F(Inputs, WhatIsHeldEndsWithTheFocus) {
  Touch(InputEvent::TouchDown, 10);
  Input::Push({InputEvent::KeyDown, {}, 'a'});
  Input::Push({InputEvent::MouseDown, {20, 5}});
  // Waits a frame, as touch, key and button are all new in the first one.
  Input::Push({InputEvent::ReleaseAll});
  EXPECT_EQ(Frame(), "0 began 10 down ");
  EXPECT_EQ(Frame(), "0 cancelled 10 up ");
  EXPECT_FALSE(Input::KeyHeld('a'));
  EXPECT_EQ(Frame(), "");
}
