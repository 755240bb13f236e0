#pragma once
#include <type_traits>

#include "engine/async/task.h"
#include "engine/core/math.h"
#include "engine/core/reflect.h"

namespace engine {

class Node;
struct PointerEvent;
struct Collider;

// What gives a scene object looks and behaviour: a struct with fields that templates fill and hooks that the engine
// calls. Only the hooks that a type overrides are ever called, so the others cost nothing.
//
//   struct Spinner : Component {
//     float Speed = 90;
//     void OnUpdate() override {
//       auto turn = Quat::Around({0, 0, 1}, Speed * Time::Delta());
//       Object().SetLocalRotation(Object().LocalRotation() * turn);
//     }
//   };
//   REFLECT(Spinner, Component, Speed)
struct Component : Living {
  virtual void OnWake() {}         // once, when its object is active for the first time
  virtual void OnEnable() {}       // each time that it becomes active and enabled
  virtual void OnStart() {}        // once, before its first update and before it is first drawn
  virtual void OnFixedUpdate() {}  // every 0.02 s of game time
  virtual void OnUpdate() {}
  virtual void OnLateUpdate() {}
  virtual void OnDisable() {}
  virtual void OnDestroy() {}  // only if it has woken

  virtual void OnPause(bool paused) {}  // the application's
  virtual void OnFocus(bool focused) {}
  virtual void OnQuit() {}

  virtual void OnChildrenChanged() {}
  virtual void OnRectChanged() {}   // its rectangle has another size; also once at first
  virtual void OnGroupChanged() {}  // a canvas group above has other values
  virtual void OnVisible() {}       // some camera draws it
  virtual void OnInvisible() {}
  virtual void OnTriggerEnter(Collider& other) {}
  virtual void OnTriggerLeave(Collider& other) {}

  virtual void OnPointerEnter(PointerEvent& event) {}
  virtual void OnPointerExit(PointerEvent& event) {}
  virtual void OnPointerDown(PointerEvent& event) {}
  virtual void OnPointerUp(PointerEvent& event) {}
  virtual void OnPointerClick(PointerEvent& event) {}
  virtual void OnDragPossible(PointerEvent& event) {}
  virtual void OnBeginDrag(PointerEvent& event) {}
  virtual void OnDrag(PointerEvent& event) {}
  virtual void OnEndDrag(PointerEvent& event) {}
  virtual void OnDrop(PointerEvent& event) {}
  virtual void OnScroll(PointerEvent& event) {}

  Node& Object() const { return *object; }
  bool IsEnabled() const { return enabled; }
  void SetEnabled(bool enabled);
  bool IsActive() const { return active; }  // enabled, on an object that is active in the tree
  void Destroy();                           // at the end of the frame
  void Destroy(float seconds);              // of game time
  void DestroyNow();

  // A task that ends when the object is deactivated, too. Detach(task) goes on while the object is hidden.
  struct Running {
    detail::StatePointer<detail::TaskState> task;
    void Stop() const {
      if (task) task->Stop();
    }
    bool IsOver() const { return !task || task->done; }
  };
  template <class T>
  Running Run(Task<T> task) {
    Running running{detail::StatePointer<detail::TaskState>(task.Get())};
    EnterActivity(running);
    return running;
  }
  void StopTasks() { activity.Stop(); }  // all that Run has started

  template <class T>
  T* Get() const;  // of the same object

  unsigned hooks = ~0u;  // which ones its type overrides; set when it is made
  Scope scope;

private:
  friend class Node;
  friend struct Scene;
  void EnterActivity(Running& running);
  void Enable();
  void Disable();
  Node* object = nullptr;
  Scope activity;
  bool enabled = true, woken = false, started = false, active = false, listed = false;
  std::array<int, 4> places{-1, -1, -1, -1};  // in the lists of those that are called each frame
  Vec2 seenSize{-1, -1};
};

// clang-format off
#define ENGINE_HOOKS(X) \
  X(OnWake) X(OnEnable) X(OnStart) X(OnFixedUpdate) X(OnUpdate) X(OnLateUpdate) X(OnDisable) X(OnDestroy) \
  X(OnPause) X(OnFocus) X(OnQuit) \
  X(OnChildrenChanged) X(OnRectChanged) X(OnGroupChanged) X(OnVisible) X(OnInvisible) \
  X(OnTriggerEnter) X(OnTriggerLeave) \
  X(OnPointerEnter) X(OnPointerExit) X(OnPointerDown) X(OnPointerUp) X(OnPointerClick) \
  X(OnDragPossible) X(OnBeginDrag) X(OnDrag) X(OnEndDrag) X(OnDrop) X(OnScroll)
// clang-format on

namespace hook {
enum Index {
#define ENGINE_HOOK(name) name##Index,
  ENGINE_HOOKS(ENGINE_HOOK)
#undef ENGINE_HOOK
};
#define ENGINE_HOOK(name) constexpr unsigned name = 1u << name##Index;
ENGINE_HOOKS(ENGINE_HOOK)
#undef ENGINE_HOOK
}  // namespace hook

namespace detail {
template <std::derived_from<Component> T>
constexpr unsigned HooksOf(const T*) {
  unsigned hooks = 0;
#define ENGINE_HOOK(name) \
  if constexpr (!std::is_same_v<decltype(&T::name), decltype(&Component::name)>) hooks |= hook::name;
  ENGINE_HOOKS(ENGINE_HOOK)
#undef ENGINE_HOOK
  return hooks;
}
}  // namespace detail

}  // namespace engine
