#pragma once
#include <map>
#include <memory>
#include <vector>

#include "engine/scene/node.h"

namespace engine {

struct Camera;

// What lies under a point of the screen.
struct Hit {
  Ref<Node> Object;
  Ref<Camera> By;
  Vec3 Point;  // in the world
  Vec2 Uv;     // of colliders with texture coordinates
};

struct PointerEvent {
  int Id = 0;                                   // of the touch; -1 to -3 are the mouse's buttons
  Vec2 Position, PressPosition, Delta, Scroll;  // in pixels from the lower left; a notch of the wheel is 10
  int ClickCount = 0;
  bool Dragging = false;  // an "up" with this set is no tap
  Ref<Camera> PressCamera;
  engine::Hit Hit;

  Ref<Node> Pressed, Dragged, Entered;  // who gets what follows
  bool MayClick = false;
};

// Whatever lets things be hit that are no interface graphics.
struct HitSource {
  virtual ~HitSource() = default;
  virtual void CollectHits(Camera& camera, Vec2 screen, std::vector<Hit>& hits) = 0;  // the nearest first
};

// Turns touches and the mouse into the events that components get. Derive to change the rules.
class Pointers {
public:
  virtual ~Pointers() = default;
  virtual void Process();  // once a frame
  // Every "down" gets its "up" and every begin its end. Whoever is switched off meanwhile gets OnDisable instead.
  virtual void ReleaseAll();

protected:
  // A drag begins at the threshold; it takes the click from whoever was pressed.
  virtual void Drag(PointerEvent& event);
  std::map<int, PointerEvent> pointers;  // by finger; below 0 are the buttons of the mouse

private:
  void Follow(PointerEvent& event, bool down, bool up, int taps);
  void Press(PointerEvent& event, int taps);
  void Release(PointerEvent& event);
  void Cancel(PointerEvent& event);  // an end that is no tap
  void Enter(PointerEvent& event, Node* object);
  struct {
    Ref<Node> object;
    double at = -1;
    int count = 0;
  } lastClick;
};

struct EventSystem {
  static bool IsEnabled();
  static void SetEnabled(bool enabled);  // also inside a click
  static int DragThreshold();            // in pixels
  static void SetDragThreshold(int pixels);
  static Node* Selected();
  static void Select(Node* object);
  static void SetBackground(Node* object);  // behind all graphics: gets drags, scrolls and pinches that begin there
  static Node* Background();
  static void Use(std::unique_ptr<engine::Pointers> pointers);
  static engine::Pointers& Pointers();

  static std::vector<Hit> HitAll(Vec2 screen);  // front to back
  static Node* ClickHandler(Node* object);      // the nearest at or above it

  static void Process();  // for the frame loop
};

// The nearest object at or above that has an enabled component with the hook; null when there is none.
Node* FindHandler(Node* from, unsigned hook);
template <class T>
Node* FindHandler(Node* from) {
  for (; from; from = from->Parent())
    for (auto* handler : from->GetAll<T>())
      if (auto* component = dynamic_cast<Component*>(handler); component && component->IsActive()) return from;
  return nullptr;
}

// Hands an event on to all handlers of the nearest object above that has some:
// PassUp(Object(), hook::OnDrag, &Component::OnDrag, event)
void PassUp(Node& from, unsigned hook, void (Component::*call)(PointerEvent&), PointerEvent& event);

// Sends an event of an interface's own to all its handlers on the nearest object at or above that has one.
template <class T, class Call>
Node* SendUp(Node* from, Call call) {
  Node* to = FindHandler<T>(from);
  if (!to) return nullptr;
  Ref<Node> keep = to;
  for (auto* handler : to->GetAll<T>()) {
    auto* component = dynamic_cast<Component*>(handler);
    if (!component || !component->IsActive()) continue;
    try {
      call(*handler);
    } catch (...) {
      LogCurrentException("pointer event");
    }
  }
  return keep.Get();
}

}  // namespace engine
