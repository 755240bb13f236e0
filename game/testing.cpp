/*
 * Runs the game without a window, frame by frame, and plays it as a hand and an eye would. Names
 * are looked up among the objects that cameras show, touches go in as input events, and texts are
 * read back from the scene. Waiting means making frames until something holds or a deadline in
 * game time has passed; a failure throws with a tree of what is on the screen. The screen size,
 * clock, input and workers are global, so one game must be closed before the next is made.
 */
#include "game/testing.h"

#include <cstdlib>
#include <map>

#include "engine/async/worker.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/device/input.h"
#include "engine/device/testing.h"
#include "engine/device/window.h"
#include "engine/loop.h"
#include "engine/render/camera.h"
#include "engine/render/player.h"
#include "engine/scene/scene.h"
#include "engine/ui/controls.h"
#include "engine/ui/text.h"
#include "game/analytics/analytics.h"
#include "game/live_events/events_controller.h"
#include "game/startup/game.h"
#include "game/ui/elements/tutorial_state.h"

struct TestGame::Folder : TempFolder {};

namespace {

// Set by the constructor, before any point is converted with it.
Int2 Size;                                                        // of the screen
constexpr double Patience = 2, TapTime = .05, BetweenTaps = .31;  // any sooner, and two taps would be a double one

// While Luck is set, the generator is seeded with it before each frame, so chance comes out alike
// in whichever of these frames it is asked. Press takes it away again.
void Frame() {
  if (TestGame::Luck) Random::Seed(*TestGame::Luck);
  FinishWorkers();  // game time must not run away from them
  Loop::Step(TestGame::FrameTime, false);
}

// Points count y from the top, input events from the bottom: on a screen 1080 high, y 300 goes in
// as 780. The event is only queued; a frame must follow.
void Finger(InputEvent::Type kind, Vec2 point, int finger = 0) {
  Input::Push({kind, {point.x, static_cast<float>(Size.y) - point.y}, finger});
}

template <class Step>
void Move(double seconds, Step step) {  // a frame each, up to 1
  // At least one frame, so that a move of 0 seconds still arrives. Four frames give the parts .25,
  // .5, .75 and 1.
  int frames = std::max(1, ToInt(static_cast<float>(seconds) / TestGame::FrameTime));
  for (int i = 1; i <= frames; ++i) step(static_cast<float>(i) / static_cast<float>(frames));
}

// ---- what is on the screen ----

struct Seen {
  // Kept together with its camera, since the place on the screen depends on which camera shows it.
  Renderer* renderer = nullptr;
  Camera* camera = nullptr;
};

// Where the two don't meet the size is 0, never negative: 0 to 10 and 20 to 30 give max(0, 10 -
// 20).
Rect Common(const Rect& a, const Rect& b) {
  Vec2 from{std::max(a.x, b.x), std::max(a.y, b.y)};
  Vec2 to{std::min(a.x + a.width, b.x + b.width), std::min(a.y + a.height, b.y + b.height)};
  return {from.x, from.y, std::max(0.f, to.x - from.x), std::max(0.f, to.y - from.y)};
}

// The upright rectangle around the points, with y from the top. Each y is turned over before it is
// compared, as turning swaps the highest and the lowest. It needs at least one point; without any
// the size would be negative.
Rect Around(const Camera& camera, std::span<const Vec3> points) {
  Vec2 from{1e9f, 1e9f}, to{-1e9f, -1e9f};
  for (auto& point : points) {
    Vec3 at = camera.WorldToScreen(point);
    at.y = static_cast<float>(Size.y) - at.y;
    from = {std::min(from.x, at.x), std::min(from.y, at.y)};
    to = {std::max(to.x, at.x), std::max(to.y, at.y)};
  }
  return {from.x, from.y, to.x - from.x, to.y - from.y};
}

// The part of an object that can be seen. One without a size of its own is as large as the renderer that shows it.
Rect Shown(const Node& node, const Seen& by) {
  // Begins with the whole screen and is cut by each active ClipArea above the node. One on the
  // node itself doesn't cut it.
  Rect shown{0, 0, static_cast<float>(Size.x), static_cast<float>(Size.y)};
  for (auto* above = node.Parent(); above; above = above->Parent())
    if (auto* mask = above->Get<ClipArea>(); mask && mask->IsActive())
      shown = Common(shown, Around(*by.camera, above->WorldCorners()));
  if (node.HasRect() && node.Size().x > 0 && node.Size().y > 0)
    return Common(shown, Around(*by.camera, node.WorldCorners()));
  Bounds box = by.renderer->WorldBounds();
  if (box.IsEmpty()) return {};
  // Seen at an angle, a box may reach farthest at any of its corners, so all eight are projected.
  // The bits of i choose the side: 5 is the greatest x, the least y and the greatest z.
  std::array<Vec3, 8> corners;
  for (int i = 0; i < 8; ++i)
    corners[i] = {i & 1 ? box.max.x : box.min.x, i & 2 ? box.max.y : box.min.y, i & 4 ? box.max.z : box.min.z};
  return Common(shown, Around(*by.camera, corners));
}

// The interface's camera doesn't look as far as the rooms.
bool IsInReach(const Seen& seen) {
  // Measured at the object's position, not at its edges.
  float away = seen.camera->WorldToViewport(seen.renderer->Object().Position()).z;
  return away >= seen.camera->Near && away <= seen.camera->Far;
}

bool IsShown(const Seen& seen) {
  if (!IsInReach(seen)) return false;
  auto* group = CanvasGroup::Above(seen.renderer->Object());
  if (group && group->ShownAlpha() < .01f) return false;
  // A HitArea counts as shown if some of it is left on the screen after clipping; other renderers
  // answer for themselves.
  if (!dynamic_cast<HitArea*>(seen.renderer)) return seen.renderer->IsVisible();
  Rect shown = Shown(seen.renderer->Object(), seen);
  return shown.width > 0 && shown.height > 0;
}

template <class Call>
void EachSeen(Call call) {  // the front-most first; until the call answers false
  // The camera with the greatest depth comes first, as it draws over the others. Those with a
  // Target draw into a texture instead of the screen. A multimap keeps cameras of equal depth.
  std::multimap<int, Camera*, std::greater<>> cameras;
  for (auto* camera : Scene::All<Camera>())
    if (camera->IsActive() && !camera->Target) cameras.emplace(camera->Depth, camera);
  for (auto& [depth, camera] : cameras)
    for (auto* renderer : camera->FrontToBack())
      if (Seen seen{renderer, camera}; IsShown(seen) && !call(seen)) return;
}

// ---- names ----

// Among its siblings of that name.
int NumberOf(const Node& node) {
  // Counts from 0 and leaves out inactive siblings, so a number changes when an earlier sibling is
  // switched off or destroyed. The node must have a parent.
  int number = 0;
  for (auto& sibling : node.Parent()->Children()) {
    if (sibling.get() == &node) break;
    number += sibling->IsActive() && sibling->Name == node.Name;
  }
  return number;
}

// "Cell[2]" is the third active child called Cell. The full name is compared first, so a node with
// brackets in its own name is found, too.
bool HasName(const Node& node, std::string_view name) {
  if (node.Name == name) return true;
  auto bracket = name.rfind('[');
  return bracket != name.npos && node.Name == name.substr(0, bracket) && node.Parent() &&
         name.substr(bracket) == "[" + std::to_string(NumberOf(node)) + "]";
}

// The last part must name the node and the parts before it nodes above, in that order but with
// others allowed between: "Window/Close" fits a Close in a Panel in a Window. Each ancestor is
// tried, since the nearest of that name may lack the rest of the path.
bool IsCalled(const Node& node, std::string_view path) {
  auto slash = path.rfind('/');
  // Without a slash rfind gives npos, and npos + 1 is 0: the whole path is the name.
  if (!HasName(node, path.substr(slash + 1))) return false;
  if (slash == path.npos) return true;
  for (auto* above = node.Parent(); above; above = above->Parent())
    if (IsCalled(*above, path.substr(0, slash))) return true;
  return false;
}

// Climbs from each visible renderer, the front-most first, to the nearest node of that name, so a
// window that draws nothing itself is found through its contents. When something is found, by
// tells which renderer and camera led to it.
Node* Look(std::string_view name, Seen& by) {
  Node* found = nullptr;
  EachSeen([&](const Seen& seen) {
    by = seen;
    found = &seen.renderer->Object();
    while (found && !IsCalled(*found, name)) found = found->Parent();
    return !found;
  });
  return found;
}

// With Tags on, "<b>Go</b> on" is read as "Go on"; with them off the brackets are ordinary text.
std::string TextIn(const Text& text) {
  std::string plain;
  bool tag = false;
  for (char c : text.Value) {
    if (text.Tags && c == '<') tag = true;
    if (!tag) plain += c;
    if (c == '>') tag = false;
  }
  return plain;
}

std::string TextBelow(const Node& node) {
  std::string all;
  for (auto* text : node.AllBelow<Text>())
    if (text->IsActive() && !text->Value.empty()) all += (all.empty() ? "" : " ") + TextIn(*text);
  return all;
}

// Searches the scene itself, not what cameras show, to tell a missing object from an inactive or
// unseen one. Of several that fit, the last one visited is named.
std::string WhyUnseen(const std::string& name) {
  std::string why = "there is no " + name;
  Scene::Root().EachBelow(
      [&](Node& node) {
        if (IsCalled(node, name)) why = node.Path() + (node.IsActive() ? " can't be seen" : " is not active");
      },
      true);
  return why;
}

// Empty if a touch at this point, with y from the bottom, would reach the object.
std::string ObstacleAt(const std::string& name, Node& object, Vec2 point) {
  auto hits = EventSystem::HitAll(point);
  if (hits.empty()) return name + " takes no touches";
  Node *front = hits.front().Object.Get(), *taker = EventSystem::ClickHandler(&object);
  // If something handles the object's clicks, the front-most hit must lead to that same handler,
  // so a label on a button doesn't cover it. Without a handler the hit must belong to the object.
  if (taker ? EventSystem::ClickHandler(front) != taker : !front->IsBelow(object)) {
    // Tells an object that lies under another from one that isn't hit here at all.
    bool touchable = std::ranges::any_of(hits, [&](const Hit& hit) { return hit.Object->IsBelow(object); });
    return name + (touchable ? " is covered by " : " takes no touches; they go to ") + front->Path();
  }
  auto* button = taker ? taker->Get<Button>() : nullptr;
  return button && !button->IsInteractable() ? name + " is switched off" : "";
}

}  // namespace

void TestGame::SetZone(const std::string& zone) {
  // The C library takes an unknown zone for UTC without complaint, so the name is checked here.
  if (zone != "UTC" && !std::filesystem::exists("/usr/share/zoneinfo/" + zone))
    throw std::runtime_error("there is no time zone " + zone);
  setenv("TZ", zone.c_str(), 1);
  tzset();
}

TestGame::TestGame(TestGameOptions options) {
  SetZone(options.Zone);
  setenv("LANG", "en_US.UTF-8", 1);
  if (options.Data.empty()) {
    // Without a folder in the options the game gets a temporary one, which is kept as long as this
    // object lives.
    folder = std::make_unique<Folder>();
    options.Data = folder->path;
  }
  Size = options.Size;
  // Time, luck and workers are settled before the game opens, so that its startup already runs
  // under them.
  Time::Reset();
  Time::SetUtc(options.Utc);
  Time::Advance(static_cast<float>(options.Passed));
  Random::Seed(options.Seed);
  HoldWorkers(true);
  ui::ITutorialController::AreOn = options.Lessons;
  live_events::EventsController::AreOn = options.Events;
  startup::Game::Open(
      {.Data = options.Data, .Content = options.Content, .Size = Size, .Draws = false, .View = options.View});
  Frame();
}

TestGame::~TestGame() {
  EventSystem::Use(std::make_unique<Pointers>());
  EventSystem::SetEnabled(true);
  startup::Game::Close();
  analytics::AnalyticsController::SetEnabled(true);  // a player's no is not the next one's
  HoldWorkers(false);
  Input::Reset();
  Time::Reset();
  // Set by OpenPlayer, and only when this game opened the window itself.
  if (!drawing) return;
  Player::Close();
  Window::Close();
}

void TestGame::Advance(double seconds) {
  // Aims half a frame short, so that rounding in the sum of the frames can't add another one. With
  // frames of .05 seconds, .1 would aim at .075 and make two. Zero or less makes none.
  for (double end = Time::Real() + seconds - FrameTime / 2; Time::Real() < end;) Frame();
}

// The whole absence passes in one long step while the scene is paused; a usual frame after it lets
// the game go on.
void TestGame::Away(double seconds) {
  Scene::Pause(true);
  Loop::Step(static_cast<float>(seconds), false);
  Scene::Pause(false);
  Frame();
}

Node* TestGame::Find(std::string_view name) const {
  Seen by;
  return Look(name, by);
}

// Looks before it asks the clock, so 0 seconds still means one try, and what comes in the last
// frame is found. Fail throws, which ends the loop.
Node& TestGame::WaitFor(std::string_view name, double seconds) {
  for (double end = Time::Real() + seconds;; Frame()) {
    if (auto* found = Find(name)) return *found;
    if (Time::Real() >= end) Fail(WhyUnseen(std::string(name)));
  }
}

void TestGame::Fail(const std::string& why) const { throw std::runtime_error(why + "\nOn the screen:\n" + Tree()); }

// ---- the hand ----

std::string TestGame::Obstacle(const std::string& name, Vec2& point) const {
  // Returns why a tap can't reach the object, or nothing, with the free spot in point. For a
  // visible object point is set even if it is covered, so that Reach can follow its movement.
  Seen by;
  Node* object = Look(name, by);
  if (!object) return WhyUnseen(name);
  auto shown = Shown(*object, by);
  point = shown.Center();
  if (!EventSystem::IsEnabled()) return name + " can't be touched: the game takes no touches now";
  std::string first;
  for (Vec2 aside : {Vec2{0, 0}, {-.25f, 0}, {.25f, 0}, {0, -.25f}, {0, .25f}}) {  // a player taps where it is free
    // Tries the middle, then a quarter of the size to each side: for a part 100 wide around x 200
    // these are 200, 175 and 225. Just the part that shows is measured, so a clipped object is
    // tapped where it can be seen.
    Vec2 at = shown.Center() + aside * shown.Size();
    auto obstacle = ObstacleAt(name, *object, {at.x, static_cast<float>(Size.y) - at.y});
    if (obstacle.empty()) {
      point = at;
      return "";
    }
    if (first.empty()) first = std::move(obstacle);
  }
  return first;
}

// Waits until the object is seen, free and at rest, which means that it moved no more than 5 since
// the last look. Once Patience is over, a free one is taken even if it moves, and a hindered one
// fails. A bare point is used as it is.
Vec2 TestGame::Reach(const Target& target) {
  if (target.Name.empty()) return target.Point;
  // So far away that the first look counts as movement; a second one is needed to know that the
  // object rests.
  Vec2 point, before{-1e9f, 0};
  for (double end = Time::Real() + Patience;; Frame()) {
    std::string obstacle = Obstacle(target.Name, point);
    bool flies = Distance(std::exchange(before, point), point) > 5;  // from under the finger
    if (obstacle.empty() && !flies) return point;
    if (Time::Real() < end) continue;
    if (obstacle.empty()) return point;
    Fail(obstacle);
  }
}

void TestGame::Press(Vec2 point, double seconds) {
  // Keeps the starts of two presses BetweenTaps apart: .1 seconds after the last one, another .21
  // pass first. Below 0 there is nothing to wait for.
  if (lastPress >= 0) Advance(lastPress + BetweenTaps - Time::Real());
  lastPress = Time::Real();
  Finger(InputEvent::TouchDown, point);
  Advance(seconds);
  Finger(InputEvent::TouchUp, point);
  Frame();
  Luck.reset();
}

void TestGame::Tap(const Target& target) { Press(Reach(target), TapTime); }
void TestGame::DoubleTap(const Target& target) {
  // Looked up once, so that both taps hit the same point even if the first one moves the object.
  Vec2 point = Reach(target);
  Press(point, TapTime);
  Advance(TapTime);
  // Cancels the wait in Press, which would pull the two taps too far apart to be a double one.
  lastPress = -1;
  Press(point, TapTime);
}
void TestGame::Hold(const Target& target, double seconds) { Press(Reach(target), seconds); }

// Touching, each step and letting go have a frame of their own, so the game sees the finger travel
// instead of jump.
void TestGame::Drag(Vec2 from, Vec2 to, double seconds) {
  Finger(InputEvent::TouchDown, from);
  Frame();
  Move(seconds, [&](float part) {
    Finger(InputEvent::TouchMove, Lerp(from, to, part));
    Frame();
  });
  Finger(InputEvent::TouchUp, to);
  Frame();
}

// The fingers lie level, each half the distance from the middle: 200 around x 960 puts them at 860
// and 1060. Both are moved before the frame is made, so the game sees them together.
void TestGame::Pinch(Vec2 middle, float from, float to, double seconds) {
  auto both = [&](InputEvent::Type kind, float distance) {
    Finger(kind, middle - Vec2{distance / 2, 0}, 0);
    Finger(kind, middle + Vec2{distance / 2, 0}, 1);
    Frame();
  };
  both(InputEvent::TouchDown, from);
  Move(seconds, [&](float part) { both(InputEvent::TouchMove, Lerp(from, to, part)); });
  both(InputEvent::TouchUp, to);
}

void TestGame::Wheel(Vec2 point, double notches) {
  // The mouse comes first, so that the wheel turns over this point.
  Input::Push({InputEvent::MouseMove, {point.x, static_cast<float>(Size.y) - point.y}});
  Input::Push({InputEvent::Wheel, {0, static_cast<float>(notches) * 10}});
  Frame();
}

void TestGame::Key(std::string_view name) {
  using K = engine::Key;
  static const std::map<std::string_view, int> keys = {
      {"Backspace", K::Backspace},
      {"Tab", K::Tab},
      {"Enter", K::Enter},
      {"Escape", K::Escape},
      {"Delete", K::Delete},
      {"Left", K::Left},
      {"Right", K::Right},
      {"Up", K::Up},
      {"Down", K::Down},
      {"Home", K::Home},
      {"End", K::End},
      {"PageUp", K::PageUp},
      {"PageDown", K::PageDown},
      {"F1", K::F1},
      {"F2", K::F2},
      {"F3", K::F3},
      {"F4", K::F4},
      {"F5", K::F5},
      {"F6", K::F6},
      {"F7", K::F7},
      {"F8", K::F8},
      {"F9", K::F9},
      {"F10", K::F10},
      {"F11", K::F11},
      {"F12", K::F12},
      {"Space", ' '},
  };
  auto known = keys.find(name);
  if (known == keys.end() && name.size() != 1) throw std::runtime_error("there is no key " + std::string(name));
  // A single character stands for its key, in lower case: "A" and "a" are the same. The cast is
  // needed because tolower isn't defined for negative values.
  int key = known == keys.end() ? std::tolower(static_cast<unsigned char>(name[0])) : known->second;
  for (auto kind : {InputEvent::KeyDown, InputEvent::KeyUp}) {
    Input::Push({kind, {}, key});
    Frame();
  }
}

void TestGame::Type(std::string text) {
  auto* selected = EventSystem::Selected();
  auto* field = selected ? selected->Get<InputField>() : nullptr;
  if (!field || !field->IsSelected()) Fail("no field is selected: tap one first");
  Input::Push({.Kind = InputEvent::Text, .Typed = std::move(text)});
  Frame();
}

// ---- reading ----

std::string TestGame::TextOf(std::string_view name) { return TextBelow(WaitFor(name, Patience)); }

// Waits for exactly this text. TextOf has a wait of its own for the object to appear, so the whole
// may take longer than Patience.
void TestGame::Expect(std::string_view name, std::string_view text) {
  for (double end = Time::Real() + Patience;; Frame()) {
    std::string now = TextOf(name);
    if (now == text) return;
    if (Time::Real() >= end) Fail(std::string(name) + " says \"" + now + "\", not \"" + std::string(text) + "\"");
  }
}

std::string TestGame::Tree() const {
  constexpr int MostOfOne = 40;
  std::map<const Node*, Seen> shown;
  EachSeen([&](const Seen& seen) {
    // The ancestors are noted, too, with the front-most renderer that led to them. The climb stops
    // at a node already noted, as those above it are then noted as well.
    for (auto* node = &seen.renderer->Object(); node; node = node->Parent())
      if (!shown.try_emplace(node, seen).second) break;
    return true;
  });
  std::string tree;
  // Takes itself as an argument, since a lambda has no name by which to call itself.
  auto print = [&](auto& self, const Node& parent, const std::string& indent) -> void {
    int count = 0;
    for (auto& child : parent.Children()) {
      auto seen = shown.find(child.get());
      // Unseen children are skipped without being counted. The count goes on beyond the limit, so
      // that 45 end with "and 5 more".
      if (seen == shown.end() || ++count > MostOfOne) continue;
      tree += indent + child->Name;
      // Adds the number by which HasName finds this one among siblings of its name.
      if (std::ranges::count(parent.Children(), child->Name, [](auto& node) { return node->Name; }) > 1)
        tree += "[" + std::to_string(NumberOf(*child)) + "]";
      if (child->HasRect() || child->Get<Renderer>()) {
        Vec2 middle = Shown(*child, seen->second).Center();
        tree += "  " + std::to_string(ToInt(Round(middle.x))) + " " + std::to_string(ToInt(Round(middle.y)));
      }
      auto* button = child->Get<Button>();
      if (button) tree += button->IsInteractable() ? "  button" : "  button, off";
      std::string text = button ? TextBelow(*child) : child->Get<Text>() ? TextIn(*child->Get<Text>()) : "";
      if (!text.empty()) tree += "  \"" + text + "\"";
      tree += "\n";
      // A button's line already holds the texts below it, so its inside is printed only if more
      // buttons are there.
      if (!button || child->AllBelow<Button>().size() > 1) self(self, *child, indent + "  ");
    }
    if (count > MostOfOne) tree += indent + "and " + std::to_string(count - MostOfOne) + " more\n";
  };
  print(print, Scene::Root(), "  ");
  return tree;
}

void TestGame::Picture(const std::string& file) {
  OpenPlayer();
  Loop::SavePicture(file);
}

void TestGame::Draw(RenderTexture& picture) {
  OpenPlayer();
  Camera::RenderAll(&picture);
}

// The game is opened without drawing; window and player come with the first picture. If a window
// is already open, drawing stays as it was, so the destructor doesn't close what this game didn't
// open.
void TestGame::OpenPlayer() {
  if (Window::IsOpen()) return;
  Window::Open("Vantorell", {64, 64}, false);
  Player::Open();
  drawing = true;
}
