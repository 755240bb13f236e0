/*
 * Finds what lies under each finger or the mouse and turns presses, moves and releases into calls
 * on component hooks. Once a frame EventSystem::Process lets the current Pointers update one
 * PointerEvent per finger or mouse button: Front finds the hit, Follow runs Press, Drag and
 * Release, and Enter keeps hovering up to date. Press decides who gets the later up, click and
 * drag, and those Refs stay in the event until Release or Cancel clears them. Handlers may destroy
 * objects or switch input off at any point, so targets are held as Refs and the enabled flag is
 * read again after calls.
 */
#include "engine/ui/pointers.h"

#include "engine/core/time.h"
#include "engine/device/input.h"
#include "engine/render/camera.h"
#include "engine/scene/guarded.h"
#include "engine/scene/scene.h"
#include "engine/ui/controls.h"
#include "engine/ui/graphic.h"

namespace engine {
namespace {

// In seconds, from one press to the next; a gap of exactly this length is already too long.
constexpr double DoubleClickTime = .3;

struct System {
  bool enabled = true;
  bool hasClicked = false;  // a button, in this frame: what it opens takes touches from the next one on
  int dragThreshold = 10;
  Ref<Node> selected, background;
  std::unique_ptr<Pointers> pointers = std::make_unique<Pointers>();
} system_;

using Hook = void (Component::*)(PointerEvent&);

// Every handler of that kind on one object gets it.
void Send(const Ref<Node>& to, unsigned hook, Hook call, PointerEvent& event) {
  if (!to) return;
  // Gathered before the first call, since a handler may add, remove or destroy components. One
  // that is gone by its turn yields null and is skipped.
  std::vector<Ref<Component>> handlers;
  for (auto& component : to->Components())
    if (component->hooks & hook && component->IsActive()) handlers.emplace_back(component.get());
  for (auto& handler : handlers)
    if (Component* component = handler.Get()) Guarded(*component, NameOfHook(hook), [&] { (component->*call)(event); });
}

// Beside the picture, where much goes on unseen.
bool IsOnBar(Vec2 screen) {
  auto [width, height] = Screen::Size();
  return !Rect{0, 0, static_cast<float>(width), static_cast<float>(height)}.Contains(screen);
}

// What lies behind a window or a button gets nothing through it.
Node* FindOrBackground(const PointerEvent& event, unsigned hook) {
  Node* from = event.Hit.Object.Get();
  Node* handler = FindHandler(from, hook);
  // Covered means the hit object itself has a Graphic, or the point is on a bar; then a missing
  // handler stays null. A hit without a Graphic, such as a bare collider, still lets the
  // background have the event.
  bool isCovered = IsOnBar(event.Position) || (from && from->Get<Graphic>());
  return handler || isCovered ? handler : FindHandler(system_.background.Get(), hook);
}

// Lists hits front to back, camera by camera. With onlyFirst it stops early, but the list may
// still hold more than one hit, so callers take the first.
std::vector<Hit> Collect(Vec2 screen, bool onlyFirst) {
  std::vector<Hit> hits;
  if (IsOnBar(screen)) return hits;
  std::multimap<int, Camera*, std::greater<>> cameras;  // the last drawn first
  for (auto* camera : Scene::All<Camera>())
    if (camera->IsActive() && !camera->Target) cameras.emplace(camera->Depth, camera);
  for (auto& [depth, camera] : cameras) {
    std::vector<Hit> bodies;
    for (auto* source : Scene::All<HitSource>()) source->CollectHits(*camera, screen, bodies);
    std::vector<char> isAbove(bodies.size());  // the graphic that comes next
    // Moves bodies over to the result in the order their sources gave. The exchange empties the
    // slot, so a body taken before one graphic isn't listed again later.
    auto takeBodies = [&](bool all) {
      for (std::size_t i = 0; i < bodies.size(); ++i)
        if (bodies[i].Object && (all || isAbove[i])) hits.push_back(std::exchange(bodies[i], {}));
    };
    for (auto* renderer : camera->FrontToBack()) {
      // Marks bodies whose own renderer has been passed on the way from front to back. They are
      // drawn above the next graphic and so have to be listed before it.
      for (std::size_t i = 0; i < bodies.size(); ++i) isAbove[i] |= bodies[i].Object == &renderer->Object();
      auto* graphic = dynamic_cast<Graphic*>(renderer);
      Vec3 at;
      if (!graphic || !graphic->TakesTouches || !camera->PointOn(graphic->Object(), screen, at) ||
          !graphic->Contains(at))
        continue;
      takeBodies(false);
      hits.push_back({&graphic->Object(), camera, at, {}});
      if (onlyFirst) return hits;
    }
    // Bodies still left were not seen in front of a graphic that was hit, so they come after this
    // camera's graphics.
    takeBodies(true);
    if (onlyFirst && !hits.empty()) return hits;
  }
  return hits;
}

Hit Front(Vec2 screen) {
  auto hits = Collect(screen, true);
  return hits.empty() ? Hit{} : hits.front();
}

}  // namespace

Node* FindHandler(Node* from, unsigned hook) {
  for (; from; from = from->Parent())
    for (auto& component : from->Components())
      if (component->hooks & hook && component->IsActive()) return from;
  return nullptr;
}

// The search starts at the parent, so a handler that passes its event on isn't called again by its
// own call.
void PassUp(Node& from, unsigned hook, void (Component::*call)(PointerEvent&), PointerEvent& event) {
  Send(FindHandler(from.Parent(), hook), hook, call, event);
}

void Pointers::Process() {
  system_.hasClicked = false;
  auto touches = Input::Touches();
  for (auto& touch : touches) {
    // Fingers not yet handled stay in the map; EventSystem::Process then cancels them through
    // ReleaseAll.
    if (!system_.enabled) return;  // by what the one before did
    PointerEvent& event = pointers[touch.Id];
    event.Id = touch.Id;
    event.Delta = touch.Position - event.Position;
    event.Position = touch.Position;
    bool down = touch.Phase == TouchPhase::Began;
    bool up = touch.Phase == TouchPhase::Ended || touch.Phase == TouchPhase::Cancelled;
    event.Hit = Front(event.Position);
    if (touch.Phase == TouchPhase::Cancelled) Cancel(event);
    else Follow(event, down, up, touch.TapCount);
    // A lifted finger hovers over nothing, so it leaves whatever it had entered before its event
    // is erased.
    Enter(event, up ? nullptr : event.Hit.Object.Get());
    if (up) pointers.erase(touch.Id);
  }
  if (!touches.empty())  // the mouse rests meanwhile
    for (int button : {0, 1, 2})
      if (auto mouse = pointers.extract(-1 - button)) Cancel(mouse.mapped());
  if (!touches.empty() || !Input::HasMouse()) return;
  // One search serves the three buttons, as they share the position.
  Hit under = Front(Input::MousePosition());
  for (int button : {0, 1, 2}) {
    PointerEvent& event = pointers[-1 - button];
    event.Id = -1 - button;
    event.Hit = under;
    event.Delta = Input::MousePosition() - event.Position;
    event.Position = Input::MousePosition();
    Follow(event, Input::MouseDown(button), Input::MouseUp(button), 0);
    // Hovering and scrolling belong to the left button's event alone; otherwise one movement would
    // be told three times.
    if (button != 0) continue;
    Enter(event, event.Hit.Object.Get());
    event.Scroll = Input::Wheel();
    if (event.Scroll != Vec2())
      Send(FindOrBackground(event, hook::OnScroll), hook::OnScroll, &Component::OnScroll, event);
  }
}

void Pointers::Follow(PointerEvent& event, bool down, bool up, int taps) {
  if (down) Press(event, taps);
  if (event.Delta != Vec2() && !down) Drag(event);
  if (up) Release(event);
}

void Pointers::Enter(PointerEvent& event, Node* object) {
  if (event.Entered == object) return;
  // Those above both stay entered.
  Ref<Node> to = object;
  // Climbs from the object left behind, innermost first, and stops at the first one that also
  // holds the new object. The new object is kept as a Ref because an exit handler may destroy it.
  for (Ref<Node> left = event.Entered; left && !(to && to->IsBelow(*left)); left = left->Parent())
    Send(left, hook::OnPointerExit, &Component::OnPointerExit, event);
  // The list is made while event.Entered still names the old object, which marks where to stop,
  // and before enter handlers can change the tree.
  std::vector<Ref<Node>> entered;
  for (Node* node = to.Get(); node && !(event.Entered && event.Entered->IsBelow(*node)); node = node->Parent())
    entered.emplace_back(node);
  event.Entered = to;
  for (auto& node : entered) Send(node, hook::OnPointerEnter, &Component::OnPointerEnter, event);
}

void Pointers::Press(PointerEvent& event, int taps) {
  Node* hit = event.Hit.Object.Get();
  event.MayClick = event.Id >= -1;  // the mouse's other buttons only drag
  event.Dragging = false;
  event.Delta = {};
  event.PressPosition = event.Position;
  event.PressCamera = event.Hit.By;
  if (system_.selected && !(hit && hit->IsBelow(*system_.selected))) EventSystem::Select(nullptr);
  // A finger has no hover before it lands, so its enter is sent here to come before the down. The
  // mouse passes 0 taps and gets its enter from Process.
  if (taps > 0) Enter(event, hit);
  event.Dragged = FindOrBackground(event, hook::OnDrag);
  auto* list = event.Dragged ? event.Dragged->Get<ScrollView>() : nullptr;
  // Dragged stays set, so the same finger can go on to drag the list it has stopped.
  if (list && list->IsGliding()) hit = nullptr;  // whoever stops it presses nothing on it
  // An object that takes downs is preferred; without one the nearest click handler counts as
  // pressed, though it gets no down.
  Ref<Node> down = FindHandler(hit, hook::OnPointerDown);
  event.Pressed = down ? down : Ref<Node>(FindHandler(hit, hook::OnPointerClick));
  double now = Time::Real();
  // The time runs from the previous press, not from the first: presses at 0, 0.2 and 0.4 s on one
  // object count 1, 2 and 3. A finger's own tap count overrides this.
  bool again = lastClick.object && lastClick.object == event.Pressed && now - lastClick.at < DoubleClickTime;
  lastClick = {event.Pressed, now, again ? lastClick.count + 1 : 1};
  event.ClickCount = taps > 0 ? taps : lastClick.count;
  if (down) Send(down, hook::OnPointerDown, &Component::OnPointerDown, event);
  Send(event.Dragged, hook::OnDragPossible, &Component::OnDragPossible, event);
}

void Pointers::Drag(PointerEvent& event) {
  if (!event.Dragged) return;
  if (!event.Dragging) {
    // Measured straight from the press, not along the path: with the default of 10 pixels, a slip
    // of 5 begins nothing and one of 10 does.
    if (Length(event.Position - event.PressPosition) < static_cast<float>(system_.dragThreshold)) return;
    event.Dragging = true;
    Send(event.Dragged, hook::OnBeginDrag, &Component::OnBeginDrag, event);
  }
  // Whoever is both pressed and dragged keeps its press and may still be clicked. On later moves
  // Pressed is null, and Send returns at once.
  if (event.Pressed != event.Dragged) {
    Send(event.Pressed, hook::OnPointerUp, &Component::OnPointerUp, event);
    event.Pressed = nullptr;
    event.MayClick = false;
  }
  // With two fingers down the drag stays begun but sends no moves.
  if (Input::Touches().size() < 2) Send(event.Dragged, hook::OnDrag, &Component::OnDrag, event);
}

void Pointers::Release(PointerEvent& event) {
  Node* hit = event.Hit.Object.Get();
  Send(event.Pressed, hook::OnPointerUp, &Component::OnPointerUp, event);
  // The click handler under the release point must be the one that was pressed, so letting go
  // elsewhere clicks nothing.
  if (event.MayClick && event.Pressed && event.Pressed == FindHandler(hit, hook::OnPointerClick)) {
    auto* button = event.Pressed->Get<Button>();
    // The frame's one button click is claimed after the interactable check, so a button that can't
    // be used doesn't spend it.
    if (!button || (button->IsInteractable() && !std::exchange(system_.hasClicked, true)))
      Send(event.Pressed, hook::OnPointerClick, &Component::OnPointerClick, event);
  } else if (event.Dragging) Send(FindHandler(hit, hook::OnDrop), hook::OnDrop, &Component::OnDrop, event);
  if (event.Dragging) Send(event.Dragged, hook::OnEndDrag, &Component::OnEndDrag, event);
  event.MayClick = event.Dragging = false;
  event.Pressed = event.Dragged = nullptr;
}

void Pointers::Cancel(PointerEvent& event) {
  // Dragging is set so that the up isn't taken for a tap; the old value tells whether a begin was
  // sent and an end is owed.
  bool dragging = std::exchange(event.Dragging, true);
  Send(std::exchange(event.Pressed, nullptr), hook::OnPointerUp, &Component::OnPointerUp, event);
  if (dragging) Send(event.Dragged, hook::OnEndDrag, &Component::OnEndDrag, event);
  event.Dragged = nullptr;
  Enter(event, nullptr);
}

void Pointers::ReleaseAll() {
  // The map is emptied first, so a handler that calls this again finds nothing to cancel twice.
  auto all = std::exchange(pointers, {});
  for (auto& [id, event] : all) Cancel(event);
}

bool EventSystem::IsEnabled() { return system_.enabled; }
void EventSystem::SetEnabled(bool enabled) { system_.enabled = enabled; }
int EventSystem::DragThreshold() { return system_.dragThreshold; }
void EventSystem::SetDragThreshold(int pixels) { system_.dragThreshold = pixels; }
Node* EventSystem::Selected() { return system_.selected.Get(); }
void EventSystem::Select(Node* object) { system_.selected = object; }
void EventSystem::SetBackground(Node* object) { system_.background = object; }
Node* EventSystem::Background() { return system_.background.Get(); }
// The old pointers pay their outstanding ups and ends before they go. The new ones must not be
// null, as Process dereferences them.
void EventSystem::Use(std::unique_ptr<engine::Pointers> pointers) {
  system_.pointers->ReleaseAll();
  system_.pointers = std::move(pointers);
}
Pointers& EventSystem::Pointers() { return *system_.pointers; }
Node* EventSystem::ClickHandler(Node* object) { return FindHandler(object, hook::OnPointerClick); }

std::vector<Hit> EventSystem::HitAll(Vec2 screen) { return Collect(screen, false); }

void EventSystem::Process() {
  if (system_.enabled) system_.pointers->Process();
  // Asked again rather than as an else, since a handler may have switched input off during
  // Process.
  if (!system_.enabled) system_.pointers->ReleaseAll();
}

}  // namespace engine
