#pragma once
#include <functional>
#include <typeinfo>
#include <vector>

#include "engine/scene/node.h"

namespace engine {

// All objects that live, and their part of the frame.
struct Scene {
  static Node& Root();
  static Node* FindByTag(std::string_view tag);  // an active one
  static std::vector<Node*> AllByTag(std::string_view tag);
  // Grows whenever objects or components come, go, move in the tree or are switched on or off.
  static std::uint32_t Version();

  // Components on active objects, from a list kept per type: cheap to ask each time. T may be an interface.
  template <class T>
  static std::vector<T*> All() {
    std::vector<T*> all;
    for (Component* component : ListOf(typeid(T), &Is<T>))
      if (auto* found = dynamic_cast<T*>(component)) all.push_back(found);
    return all;
  }
  template <class T>
  static T* First() {
    auto& list = ListOf(typeid(T), &Is<T>);
    return list.empty() ? nullptr : dynamic_cast<T*>(list.front());
  }

  // At the end of the frame: the run's tasks end, all objects go except those marked by Keep, then `load` runs.
  static void Reload(std::function<void()> load);

  // ---- for the frame loop ----
  static void RunStarts();
  static void RunRectChanges();
  static void RunUpdates();  // fixed ones first
  static void RunLateUpdates();
  static void EndFrame();  // destruction
  static void Pause(bool paused);
  static void Focus(bool focused);
  static void Quit();
  static void Clear();  // ends everything: between tests, and before the program ends

private:
  friend class Node;
  friend struct Component;
  template <class T>
  static bool Is(Component& component) {
    return dynamic_cast<T*>(&component) != nullptr;
  }
  static const std::vector<Component*>& ListOf(const std::type_info& type, bool (*is)(Component&));
  static void Enter(Component& component);  // its object has become active
  static void Leave(Component& component);
  static void Changed();
  static void BeginCalls(Component& component);  // every frame
  static void EndCalls(Component& component);
  template <class Call>
  static void CallEach(int which, const char* name, const Call& call);
  static void Bury(std::unique_ptr<Node> node);
  static void Bury(std::unique_ptr<Component> component);
  static void DestroyLater(Living& living, double at);
};

}  // namespace engine
