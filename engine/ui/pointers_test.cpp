/*
 * Drives the whole pointer path with made-up mouse and touch input and compares the calls that
 * arrive, in order, with an expected string. Test components append their object's name and the
 * event to one shared log, which Said returns and empties. The fixture builds a camera and a page
 * that fills the screen; Box adds hittable objects to it, and Mouse, Touch and Click push input
 * and step the loop. The later tests watch scroll views and a scrollbar through their positions
 * instead of the log.
 */
#include "engine/ui/pointers.h"

#include <gtest/gtest.h>

#include "engine/assets/catalogue.h"
#include "engine/device/input.h"
#include "engine/loop.h"
#include "engine/render/camera.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/scene.h"
#include "engine/space/collider.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"
#include "engine/ui/graphic.h"

using namespace engine;

namespace {

// Shared by the components of a test; SetUp clears it, since the clean-up of the test before may
// have added to it.
std::string said;

// Tells all that it is sent, and takes only what its kind takes.
struct Teller : Component {
  void Say(const char* what) { said += Object().Name + "." + what + " "; }
};
// The name of an up shows whether Dragging was set, which is how a handler tells an up that is no
// tap.
struct Clickable : Teller {
  std::function<void()> onClick;
  void OnPointerDown(PointerEvent&) override { Say("down"); }
  void OnPointerUp(PointerEvent& event) override { Say(event.Dragging ? "up-dragging" : "up"); }
  void OnPointerClick(PointerEvent& event) override {
    Say(event.ClickCount == 2 ? "double" : "click");
    if (onClick) onClick();
  }
};
// Has no down handler, so it is pressed through the fallback to the nearest click handler and
// hears nothing but the click.
struct OnlyClickable : Teller {
  void OnPointerClick(PointerEvent&) override { Say("click"); }
};
struct Hoverable : Teller {
  void OnPointerEnter(PointerEvent&) override { Say("enter"); }
  void OnPointerExit(PointerEvent&) override { Say("exit"); }
};
struct Draggable : Teller {
  void OnBeginDrag(PointerEvent&) override { Say("begin"); }
  void OnDrag(PointerEvent&) override { Say("drag"); }
  void OnEndDrag(PointerEvent&) override { Say("end"); }
};
struct Taker : Teller {
  void OnDrop(PointerEvent&) override { Say("drop"); }
};

// A page of 1920 x 1080 with the objects of a test; points are measured from its middle.
class PointerRules : public testing::Test {
protected:
  void SetUp() override {
    said.clear();
    Catalogue::Open("build/content");
    Screen::SetSize({1920, 1080});
    Node& eye = Scene::Root().AddChild("Camera");
    eye.SetLocalPosition({0, 0, -50});
    eye.Add<Camera>()->Size = 5;
    page = &Scene::Root().AddChild("Page");
    page->SetRectAnchors({});
    page->Add<Canvas>()->FillsScreen = true;
  }
  // Input state outlives the scene, so it is restored here for the next test. Pointers are
  // released while their objects still exist, and only then is the scene cleared.
  void TearDown() override {
    EventSystem::SetEnabled(true);
    EventSystem::Pointers().ReleaseAll();
    Scene::Clear();
    Input::Reset();
  }
  Node& Box(std::string name, Vec2 at, Vec2 size, Node* parent = nullptr) {
    Node& node = (parent ? parent : page)->AddChild(std::move(name));
    node.SetRectAnchors({.Position = at, .Size = size});
    node.Add<HitArea>();
    return node;
  }
  static void Frame() { Loop::Step(.02f, false); }
  // Turns a point measured from the middle into screen pixels, (0, 0) becoming (960, 540), and
  // steps one frame, so each call is handled by itself.
  static void Mouse(InputEvent::Type kind, Vec2 at, int button = 0) {
    Input::Push({.Kind = kind, .Position = at + Vec2{960, 540}, .Id = button});
    Frame();
  }
  // Steps no frame, so that several touches, or a move and its up, can arrive in the same one.
  static void Touch(InputEvent::Type kind, Vec2 at, int id = 0) {
    Input::Push({.Kind = kind, .Position = at + Vec2{960, 540}, .Id = id});
  }
  // The default pause of half a second is longer than the double click time, so clicks count
  // singly; a pause of 0 makes the second of two a double.
  static void Click(Vec2 at, float pause = .5f) {
    for (; pause > 0; pause -= .1f) Loop::Step(.1f, false);
    Mouse(InputEvent::MouseMove, at);
    Mouse(InputEvent::MouseDown, at);
    Mouse(InputEvent::MouseUp, at);
  }
  static std::string Said() { return std::exchange(said, ""); }
  Node* page = nullptr;
};

}  // namespace

// Half the height is 20 and the outset adds 30, so touches reach up to 50: 45 hits and 55 misses.
TEST_F(PointerRules, SmallThingsTakeTouchesBesideThem) {
  Node& small = Box("small", {}, {100, 40});
  small.Add<Clickable>();
  small.Get<HitArea>()->Outset = 30;
  Frame();
  Click({0, 45});
  EXPECT_EQ(Said(), "small.down small.up small.click ");
  Click({0, 55});
  EXPECT_EQ(Said(), "");
}

// The picture ends at 960 and 540 from the middle while the veil reaches 1500 and 1000, so it
// covers these points too and nothing but the bar check keeps it silent. The background is there
// to show that drags don't fall through to it either.
TEST_F(PointerRules, BarsBesideThePictureTakeNoTouches) {
  Node& room = Scene::Root().AddChild("room");
  room.Add<Draggable>();
  EventSystem::SetBackground(&room);
  Box("veil", {}, {3000, 2000}).Add<Clickable>();
  Frame();
  for (Vec2 bar : {Vec2{0, 600}, {0, -600}, {1000, 0}, {-1000, 0}}) {
    Click(bar);
    Mouse(InputEvent::MouseDown, bar);
    Mouse(InputEvent::MouseMove, bar * 1.1f);
    Mouse(InputEvent::MouseUp, bar * 1.1f);
  }
  EXPECT_EQ(Said(), "");
  Click({950, 500});
  EXPECT_EQ(Said(), "veil.down veil.up veil.click ");
}

// The icon is hit first but handles nothing, so the click climbs to its parent. At x = 150 the
// point is outside the upper box, which ends at 100, and inside the lower one, which ends at 200.
TEST_F(PointerRules, AClickGoesToTheNearestHandlerOfTheTopmostObject) {
  Node& below = Box("below", {}, {400, 400});
  below.Add<Clickable>();
  Node& above = Box("above", {}, {200, 200});
  above.Add<Clickable>();
  Box("icon", {}, {50, 50}, &above);
  Frame();
  Click({0, 0});
  EXPECT_EQ(Said(), "above.down above.up above.click ");
  Click({150, 0});
  EXPECT_EQ(Said(), "below.down below.up below.click ");
  above.SetActive(false);
  Frame();
  Click({0, 0});
  // No pause before this one, so its press follows the last on the same object within 0.3 s and
  // counts as the second.
  Click({0, 0}, 0);
  EXPECT_EQ(Said(), "below.down below.up below.click below.down below.up below.double ");
}

TEST_F(PointerRules, ADragTakesTheClickFromAnotherAndEndsWithADrop) {
  Node& list = Box("list", {}, {800, 800});
  list.Add<Draggable>();
  Box("row", {}, {100, 100}, &list).Add<Clickable>();
  Box("basket", {300, 0}, {100, 100}, &list).Add<Taker>();
  Frame();
  Mouse(InputEvent::MouseMove, {0, 0});
  Mouse(InputEvent::MouseDown, {0, 0});
  // Five pixels are below the threshold of 10, so the row remains pressed and the list hears
  // nothing yet.
  Mouse(InputEvent::MouseMove, {5, 0});
  EXPECT_EQ(Said(), "row.down ");
  Mouse(InputEvent::MouseMove, {300, 0});
  // One move brings three calls: the list begins, the row loses its press, then the list gets the
  // drag itself.
  EXPECT_EQ(Said(), "list.begin row.up-dragging list.drag ");
  Mouse(InputEvent::MouseUp, {300, 0});
  EXPECT_EQ(Said(), "basket.drop list.end ");
}

// The other buttons send downs, ups and drags like the left one, but their presses may not click.
TEST_F(PointerRules, OnlyTheLeftButtonOfTheMouseClicks) {
  Node& list = Box("list", {}, {800, 800});
  list.Add<Draggable>();
  Box("row", {}, {100, 100}, &list).Add<Clickable>();
  Frame();
  for (int button : {1, 2}) {
    Mouse(InputEvent::MouseDown, {0, 0}, button);
    Mouse(InputEvent::MouseUp, {0, 0}, button);
    EXPECT_EQ(Said(), "row.down row.up ");
    Mouse(InputEvent::MouseDown, {0, 0}, button);
    // The move names no button; the event of the button held down follows the mouse anyway. The
    // point (0, 300) is off the row but still on the list.
    Mouse(InputEvent::MouseMove, {0, 300});
    Mouse(InputEvent::MouseUp, {0, 300}, button);
    EXPECT_EQ(Said(), "row.down list.begin row.up-dragging list.drag list.end ");
  }
}

// The button remains the nearest click handler when it can't be used, so the click ends there and
// doesn't climb to the panel.
TEST_F(PointerRules, AButtonThatCantBeUsedSwallowsTheClick) {
  Node& panel = Box("panel", {}, {400, 400});
  panel.Add<Clickable>();
  Node& node = Box("button", {}, {100, 100}, &panel);
  auto* button = node.Add<Button>();
  int clicks = 0;
  button->Clicked.Always([&] { ++clicks; });
  Frame();
  Click({0, 0});
  EXPECT_EQ(clicks, 1);
  button->Interactable = false;
  Said();
  Click({0, 0});
  EXPECT_EQ(clicks, 1);
  // The log is searched for a click alone, which leaves open whether the panel hears a down and an
  // up.
  EXPECT_EQ(Said().find("click"), std::string::npos);
}

TEST_F(PointerRules, EveryDownGetsItsUpWhenInputIsSwitchedOff) {
  auto* a = Box("a", {}, {100, 100}).Add<Clickable>();
  Frame();
  Mouse(InputEvent::MouseMove, {0, 0});
  Mouse(InputEvent::MouseDown, {0, 0});
  EventSystem::SetEnabled(false);
  // This frame finds input switched off and cancels the press, hence an up that is no tap. The
  // mouse's real up then comes while input is off and is not reported.
  Frame();
  EXPECT_EQ(Said(), "a.down a.up-dragging ");
  Mouse(InputEvent::MouseUp, {0, 0});
  EventSystem::SetEnabled(true);
  // The up was sent before the click, so switching off inside the click must not bring a second
  // one.
  a->onClick = [] { EventSystem::SetEnabled(false); };  // as a window does that closes
  Click({0, 0});
  EXPECT_EQ(Said(), "a.down a.up a.click ");
  EventSystem::SetEnabled(true);
  // The object dies inside its own click; what follows in the release has to cope with a target
  // that is gone.
  a->onClick = [&] { a->Object().DestroyNow(); };
  Click({0, 0});
  EXPECT_EQ(Said(), "a.down a.up a.click ");
}

// Nothing here can be dragged, so sliding off sends an exit but leaves the press in place. The
// cancel then sends the up before the exit, and no click.
TEST_F(PointerRules, AFingerEntersAndLeavesAndACancelledOneIsNoTap) {
  Node& a = Box("a", {}, {100, 100});
  a.Add<Clickable>();
  a.Add<Hoverable>();
  Frame();
  Touch(InputEvent::TouchDown, {0, 0});
  Frame();
  Touch(InputEvent::TouchMove, {200, 0});
  Frame();
  EXPECT_EQ(Said(), "a.enter a.down a.exit ");
  Touch(InputEvent::TouchMove, {0, 0});
  Frame();
  Touch(InputEvent::TouchCancel, {0, 0});
  Frame();
  EXPECT_EQ(Said(), "a.enter a.up-dragging a.exit ");
}

TEST_F(PointerRules, NothingIsClickedOnceInputIsSwitchedOffOrTouchesComeWhileTheMouseIsHeld) {
  Box("a", {-200, 0}, {100, 100}).Add<Clickable>()->onClick = [] { EventSystem::SetEnabled(false); };
  Box("b", {200, 0}, {100, 100}).Add<Clickable>();
  Frame();
  // Both fingers go down in one frame and up in another. The first one's click switches input off,
  // so the second isn't followed to its release but cancelled.
  for (auto kind : {InputEvent::TouchDown, InputEvent::TouchUp}) {
    Touch(kind, {-200, 0}, 0);
    Touch(kind, {200, 0}, 1);
    Frame();
  }
  EXPECT_EQ(Said(), "a.down b.down a.up a.click b.up-dragging ");
  EventSystem::SetEnabled(true);
  Frame();
  Mouse(InputEvent::MouseMove, {200, 0});
  Mouse(InputEvent::MouseDown, {200, 0});
  // Pushed without a frame of its own, so the touch and the mouse's up arrive together. The touch
  // comes first and cancels the mouse, whose up can then no longer click.
  Touch(InputEvent::TouchDown, {0, 300});
  Mouse(InputEvent::MouseUp, {200, 0});
  EXPECT_EQ(Said(), "b.down b.up-dragging ");
}

// The body has no HitArea and can be hit through its collider alone. Its sprite decides the order:
// drawn above the sheet it is hit first, and with Order -1 the sheet wins.
TEST_F(PointerRules, WhatIsDrawnAboveAGraphicIsHitBeforeIt) {
  Box("sheet", {}, {400, 400}).Add<OnlyClickable>();
  Node& body = page->AddChild("body");
  body.Add<BoxCollider>()->Size = {100, 100, 1};
  body.Add<OnlyClickable>();
  auto* sprite = body.Add<SpriteRenderer>();
  Scene::First<Camera>()->Object().Add<Picker>();
  Frame();
  Click({0, 0});
  Click({150, 0});
  EXPECT_EQ(Said(), "body.click sheet.click ");
  sprite->Order = -1;
  Frame();
  Click({0, 0});
  EXPECT_EQ(Said(), "sheet.click ");
}

// A group that takes no touches lets them through to the box below. A mask of 100 x 100 cuts its
// wide child off at 50, so x = 150 reaches the box below and the middle reaches the child.
TEST_F(PointerRules, GroupsAndMasksLetTouchesThrough) {
  Box("below", {}, {400, 400}).Add<Clickable>();
  Node& cover = Box("cover", {}, {400, 400});
  cover.Add<Clickable>();
  auto* group = cover.Add<CanvasGroup>();
  group->TakesTouches = false;
  Frame();
  Click({0, 0});
  EXPECT_EQ(Said(), "below.down below.up below.click ");
  Node& window = Box("window", {}, {100, 100});
  window.Add<Mask>();
  Box("wide", {}, {400, 400}, &window).Add<Clickable>();
  Frame();
  Click({150, 0});
  Click({0, 0});
  EXPECT_EQ(Said(), "below.down below.up below.click wide.down wide.up wide.click ");
}

TEST_F(PointerRules, AScrollViewFollowsTheFingerAndSpringsBack) {
  Node& view = Box("view", {}, {400, 400});
  Node& content = view.AddChild("content");
  // Anchored and pivoted at the top, so a Position.y of 0 shows the start, and 1000 - 400 = 600
  // shows the end.
  content.SetRectAnchors({.Min = {0, 1}, .Max = {1, 1}, .Pivot = {.5f, 1}, .Size = {0, 1000}});
  auto* scroll = view.Add<ScrollView>();
  scroll->Content = &content;
  auto* mask = view.Add<Mask>();
  Frame();
  EXPECT_FLOAT_EQ(scroll->Position().y, 1);
  EXPECT_EQ(mask->Soft, Vec4(0, scroll->Fade, 0, 0)) << "only where more of it waits";
  Mouse(InputEvent::MouseMove, {0, 0});
  Mouse(InputEvent::MouseDown, {0, 0});
  Mouse(InputEvent::MouseMove, {0, 20});
  Mouse(InputEvent::MouseMove, {0, 320});
  // The content has followed the whole way from the press, including the pixels spent on reaching
  // the threshold.
  EXPECT_NEAR(content.RectAnchors().Position.y, 320, 1);
  Mouse(InputEvent::MouseMove, {0, -300});  // far beyond its top
  EXPECT_LT(content.RectAnchors().Position.y, -50);
  // Following freely it would be at 320 - 620 = -300; past its edge it gives way less than the
  // finger moves.
  EXPECT_GT(content.RectAnchors().Position.y, -250);
  Mouse(InputEvent::MouseUp, {0, -300});
  for (int i = 0; i < 100; ++i) Frame();
  EXPECT_NEAR(content.RectAnchors().Position.y, 0, .1);
  Mouse(InputEvent::MouseMove, {0, 0});
  // Two notches of 10. The first frame covers part of the way, and the content comes to rest at
  // 240, which is 120 for a notch.
  Input::Push({InputEvent::Wheel, {0, -20}});
  Frame();
  float first = content.RectAnchors().Position.y;
  EXPECT_TRUE(first > 10 && first < 120) << first;
  for (int i = 0; i < 60; ++i) Frame();
  EXPECT_NEAR(content.RectAnchors().Position.y, 240, .1);
  int events = 0;
  scroll->Scrolled.Always([&] { ++events; });
  scroll->SetPosition({0, 0});
  EXPECT_EQ(events, 1);
  EXPECT_NEAR(content.RectAnchors().Position.y, 600, .1);
}

// The finger moves at 2000 pixels a second. The list must follow its 200 pixels and then glide at
// least as far again, whether the gesture spans many frames or one.
TEST_F(PointerRules, AQuickFlickThrowsAListHoweverSlowFramesAre) {
  Node& view = Box("view", {}, {400, 400});
  Node& content = view.AddChild("content");
  content.SetRectAnchors({.Min = {0, 1}, .Max = {1, 1}, .Pivot = {.5f, 1}, .Size = {0, 9000}});
  view.Add<ScrollView>()->Content = &content;
  Frame();
  auto y = [&] { return content.RectAnchors().Position.y; };
  for (float frame : {.01f, .05f, .15f}) {  // the finger takes 0.1 s for 200 pixels
    Touch(InputEvent::TouchDown, {0, -100});
    Loop::Step(frame, false);
    // Read after the finger has landed, so the glide left from the round before isn't counted.
    float from = y();
    for (float time = 0; time < .1f;) {
      time = std::min(time + frame, .1f);
      Touch(InputEvent::TouchMove, {0, -100 + 2000 * time});
      // The last move gets no frame of its own and arrives together with the up. With frames of
      // 0.15 s the whole movement falls into that single frame.
      if (time < .1f) Loop::Step(frame, false);
    }
    Touch(InputEvent::TouchUp, {0, 100});
    Loop::Step(frame, false);
    EXPECT_GE(y() - from, 199) << frame;
    for (int i = 0; i < 20; ++i) Frame();
    EXPECT_GT(y() - from, 400) << frame;
  }
}

TEST_F(PointerRules, AFingerThatStopsAListPressesNothingOnIt) {
  Node& view = Box("view", {}, {400, 400});
  Node& content = view.AddChild("content");
  content.SetRectAnchors({.Min = {0, 1}, .Max = {1, 1}, .Pivot = {.5f, 1}, .Size = {0, 9000}});
  auto* scroll = view.Add<ScrollView>();
  scroll->Content = &content;
  Box("row", {}, {400, 400}, &view).Add<Clickable>();
  Touch(InputEvent::TouchDown, {0, -100});
  Frame();
  Touch(InputEvent::TouchMove, {0, 100});
  Touch(InputEvent::TouchUp, {0, 100});
  Frame();
  EXPECT_GT(scroll->Velocity.y, 500);
  said.clear();
  // Without a pause the list is still gliding when the mouse goes down. That press stops it and
  // presses no row; the click after the next pause works as usual.
  Click({0, 0}, 0);
  EXPECT_EQ(Said(), "");
  EXPECT_EQ(scroll->Velocity, Vec2());
  Click({0, 0});
  EXPECT_EQ(Said(), "row.down row.up row.click ");
}

TEST_F(PointerRules, AFingerMaySlipOnAButtonAndMovesNothingBehindIt) {
  Node& room = Scene::Root().AddChild("room");
  room.Add<Draggable>();
  EventSystem::SetBackground(&room);
  Box("button", {}, {300, 100}).Add<OnlyClickable>();
  Frame();
  // A slip of 30 passes the threshold but stays on the button, which ends at 150. The button
  // covers the room, so nobody takes the drag and the click survives; at y = 300 nothing covers
  // the room and it is dragged.
  for (float y : {0.f, 300.f}) {  // on it, and beside it
    Mouse(InputEvent::MouseMove, {0, y});
    Mouse(InputEvent::MouseDown, {0, y});
    Mouse(InputEvent::MouseMove, {30, y});
    Mouse(InputEvent::MouseUp, {30, y});
    EXPECT_EQ(Said(), y == 0 ? "button.click " : "room.begin room.drag room.end ");
  }
}

TEST_F(PointerRules, AScrollViewLeavesClicksToItsRowsAndEndsADragWhenItIsHidden) {
  Node& view = Box("view", {}, {400, 400});
  Node& content = view.AddChild("content");
  content.SetRectAnchors({.Min = {0, 1}, .Max = {1, 1}, .Pivot = {.5f, 1}, .Size = {0, 1000}});
  auto* scroll = view.Add<ScrollView>();
  scroll->Content = &content;
  Box("row", {}, {400, 400}, &view).Add<OnlyClickable>();
  Frame();
  Click({0, 0});
  EXPECT_EQ(Said(), "row.click ");

  auto y = [&] { return content.RectAnchors().Position.y; };
  Mouse(InputEvent::MouseDown, {0, 0});
  Mouse(InputEvent::MouseMove, {0, -20});
  Mouse(InputEvent::MouseMove, {0, -300});
  EXPECT_LT(y(), -50);
  // Hidden in the middle of a drag, the view must let go by itself, or its content would stay
  // beyond the edge after it is shown again.
  view.SetActive(false);
  Mouse(InputEvent::MouseUp, {0, -300});
  view.SetActive(true);
  for (int i = 0; i < 100; ++i) Frame();
  EXPECT_NEAR(y(), 0, .1);

  // Code holds it, too: its content may leave the bounds until it lets go.
  PointerEvent event;
  // Begin without moves holds the content wherever code puts it; it springs back once the end is
  // told.
  scroll->OnBeginDrag(event);
  content.SetLocalPosition(content.LocalPosition() - Vec3{0, 100, 0});
  for (int i = 0; i < 10; ++i) Frame();
  EXPECT_NEAR(y(), -100, .1);
  scroll->OnEndDrag(event);
  for (int i = 0; i < 100; ++i) Frame();
  EXPECT_NEAR(y(), 0, .1);
}

TEST_F(PointerRules, AScrollbarShowsAndMovesItsView) {
  Node& view = Box("view", {}, {400, 400});
  Node& content = view.AddChild("content");
  content.SetRectAnchors({.Min = {0, 1}, .Max = {1, 1}, .Pivot = {.5f, 1}, .Size = {0, 1600}});
  auto* scroll = view.Add<ScrollView>();
  scroll->Content = &content;
  Node& rail = Box("rail", {300, 0}, {20, 400});
  auto* bar = rail.Add<Scrollbar>();
  bar->View = scroll;
  bar->Handle = &rail.AddChild("handle");
  // With no size of its own the handle's extent comes from its anchors alone, and those are what
  // the bar moves.
  bar->Handle->SetRectAnchors({.Size = {}});
  Frame();
  // The view shows 400 of 1600, so the handle takes a quarter of the rail, from 0.75 to 1 while
  // the list is at its top.
  EXPECT_FLOAT_EQ(bar->Handle->RectAnchors().Min.y, .75f);
  EXPECT_FLOAT_EQ(bar->Handle->RectAnchors().Max.y, 1);
  Mouse(InputEvent::MouseMove, {300, 0});
  Mouse(InputEvent::MouseDown, {300, 0});
  // Pressing the rail is enough to move the view. The handle is 100 long, so its centre runs from
  // -150 to 150: 0 is half way, and -190 already lies past the lower end.
  EXPECT_NEAR(scroll->Position().y, .5f, .01f);
  Mouse(InputEvent::MouseMove, {300, -190});
  EXPECT_NEAR(scroll->Position().y, 0, .01f);
  Mouse(InputEvent::MouseUp, {300, -190});
}
