#pragma once
#include "engine/scene/callbacks.h"
#include "engine/scene/node.h"
#include "engine/ui/pointers.h"

// What fingers operate. How it looks and sounds is told by neighbours on the same object.
namespace engine {

struct Button : Component {
  bool Interactable = true;  // else a click ends here
  Callbacks OnClick;
  Event<> Clicked;

  bool IsInteractable() const;                   // also the groups above
  void OnPointerDown(PointerEvent&) override {}  // a panel below must not take the press from it
  void OnPointerClick(PointerEvent&) override;
};

struct Slider : Component {
  Ref<Node> Fill, Handle;
  float Value = 0, Least = 0, Most = 1;
  Callbacks OnValue;
  Event<float> Changed;

  void SetValue(float value);
  void OnStart() override { Show(); }
  void OnPointerDown(PointerEvent& event) override { Follow(event); }
  void OnDrag(PointerEvent& event) override { Follow(event); }

private:
  void Follow(PointerEvent& event);
  void Show();
};

// Shows a part of its content, which can be dragged, thrown and wheeled. Content that leaves its bounds springs back.
struct ScrollView : Component {
  Ref<Node> Content, Viewport;  // without a viewport: its own object
  bool Horizontal = false, Vertical = true, Inertia = true;
  float WheelStep = 12;  // units for each of the 10 of a notch
  float Fade = 40;       // where a mask cuts off what goes on beyond an edge, that comes into view over so many units
  Vec2 Velocity;         // units a second
  Event<> Scrolled;      // inside whatever moves it

  Vec2 Position() const;  // x from left 0 to right 1, y from bottom 0 to top 1
  void SetPosition(Vec2 position);
  Vec2 PartInSight() const;  // 1 is all
  void Stop();
  bool IsGliding() const;  // as a finger has thrown it: who stops it presses nothing on it

  void OnStart() override;
  void OnLateUpdate() override;
  void OnDisable() override { dragging = false; }
  void OnDragPossible(PointerEvent&) override { Stop(); }
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent&) override { glides = thrown = std::exchange(dragging, false); }
  void OnScroll(PointerEvent& event) override;

private:
  Node& View() const { return Viewport ? *Viewport : Object(); }
  Rect InView(const Node& node) const;
  Rect ContentRect() const { return InView(*Content); }
  Vec2 Excess(Vec2 moved = {}) const;  // how far it has left its bounds, or would have
  void MoveTo(Vec2 position);
  void GlideByWheel(float delta);
  void SoftenEdges();
  Vec2 pressed, from, before, wheeled;  // the last: still to go
  bool dragging = false;                // also by code, with an event that no finger has made
  bool thrown = false;                  // let go in this frame, in which it may have moved
  bool glides = false;                  // since then
};

// Says which part of a scroll view is in sight, and moves it.
struct Scrollbar : Component {
  Ref<ScrollView> View;
  Ref<Node> Handle;
  bool Vertical = true;

  void OnLateUpdate() override;
  void OnPointerDown(PointerEvent& event) override { Follow(event); }
  void OnDrag(PointerEvent& event) override { Follow(event); }

private:
  void Follow(PointerEvent& event);
};

struct Text;

// A line of text that the player writes, by the system's input method.
struct InputField : Component {
  Ref<engine::Text> Shown, Placeholder;
  Ref<Node> Caret;
  int Limit = 0;  // in 16-bit units, as names are measured; 0 is none
  Event<const std::string&> Changed;
  Event<> Selected, Deselected;

  const std::string& Text() const { return text; }
  void SetText(std::string text);  // raises nothing
  void Select();
  void Deselect();
  bool IsSelected() const { return selected; }

  void OnPointerClick(PointerEvent&) override { Select(); }
  void OnUpdate() override;
  void OnStart() override { Show(); }
  void OnDisable() override { Deselect(); }

private:
  void Insert(std::string_view typed);
  void Show();
  std::string text;
  std::size_t caret = 0;  // in bytes
  bool selected = false;
};

}  // namespace engine
