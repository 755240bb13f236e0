#pragma once
#include <algorithm>
#include <iterator>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/math.h"
#include "engine/scene/component.h"

namespace engine {

// Where a rectangle lies within that of its parent: the anchors are fractions of the parent's, position and size are
// measured against them.
struct Anchors {
  Vec2 Min{.5f, .5f}, Max{.5f, .5f}, Pivot{.5f, .5f}, Position, Size{100, 100};
  constexpr bool operator==(const Anchors&) const = default;
};

enum class Placement { KeepLocal, KeepWorld };

struct InstantiateOptions {
  bool Hidden = false;             // wakes the tree, but leaves its root inactive and enables nothing
  bool AtOrigin = false;           // local position 0, no rotation
  std::optional<Vec3> Position{};  // in the world
  std::optional<Quat> Rotation{};
};

// An object of the scene.
class Node : public Living {
public:
  std::string Name, Tag;

  explicit Node(std::string name = {}) : Name(std::move(name)) {}  // a template, until it has a parent
  Node& AddChild(std::string name) { return AddChild(std::make_unique<Node>(std::move(name))); }
  Node& AddChild(std::unique_ptr<Node> child);

  // ---- activity ----
  void SetActive(bool active);
  bool IsActiveSelf() const { return activeSelf; }
  bool IsActive() const { return active; }  // in the tree
  void Destroy();                           // at the end of the frame: until then it is a child and gets its hooks
  void Destroy(float seconds);              // of game time
  void DestroyNow();                        // inside this call, also from its own handler or task
  void Keep() { kept = true; }              // when the scene is reloaded

  // ---- the tree ----
  Node* Parent() const { return parent; }
  void SetParent(Node* parent, Placement placement = Placement::KeepWorld);  // null: the scene's root
  std::span<const std::unique_ptr<Node>> Children() const { return children; }
  int ChildCount() const { return static_cast<int>(children.size()); }
  Node* Child(int index) const { return index >= 0 && index < ChildCount() ? children[index].get() : nullptr; }
  Node* Find(std::string_view path) const;  // "Panel/Title", "..", ".", "/" for the top of its template
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  bool IsBelow(const Node& other) const;  // or the same
  std::string Path() const;
  int Layer() const { return layer; }
  void SetLayer(int layer, bool withChildren = true);

  // ---- components ----
  template <class T>
  T* Add();  // null when it has one of a type of which there is only one
  Component* Add(const TypeInfo& type);
  std::span<const std::unique_ptr<Component>> Components() const { return components; }
  template <class T>
  T* Get() const {
    for (auto& component : components)
      if (auto* found = dynamic_cast<T*>(component.get()); found && !component->IsDead()) return found;
    return nullptr;
  }
  Component* Get(const TypeInfo& type) const;  // or of a type below it
  template <class T>
  std::vector<T*> GetAll() const {
    std::vector<T*> all;
    for (auto& component : components)
      if (auto* found = dynamic_cast<T*>(component.get()); found && !component->IsDead()) all.push_back(found);
    return all;
  }
  template <class T>
  T* GetAbove(bool withItself = true) const {
    for (auto* node = withItself ? this : parent; node; node = node->parent)
      if (auto* found = node->Get<T>()) return found;
    return nullptr;
  }
  template <class T>
  T* GetBelow(bool alsoInactive = false) const {  // itself included, depth first
    if (!alsoInactive && !activeSelf) return nullptr;
    if (auto* found = Get<T>()) return found;
    for (auto& child : children)
      if (auto* found = child->GetBelow<T>(alsoInactive)) return found;
    return nullptr;
  }
  template <class T>
  std::vector<T*> AllBelow(bool alsoInactive = false) const {
    std::vector<T*> all;
    EachBelow([&](Node& node) { std::ranges::copy(node.GetAll<T>(), std::back_inserter(all)); }, alsoInactive);
    return all;
  }
  template <class Call>
  void EachBelow(const Call& call, bool alsoInactive = false) const {  // itself included, depth first
    if (!alsoInactive && !activeSelf) return;
    call(const_cast<Node&>(*this));
    for (auto& child : children) child->EachBelow(call, alsoInactive);
  }

  // ---- placement ----
  Vec3 LocalPosition() const;
  void SetLocalPosition(Vec3 position);
  Quat LocalRotation() const { return rotation; }
  void SetLocalRotation(Quat rotation);
  Vec3 LocalScale() const { return scale; }
  void SetLocalScale(Vec3 scale);
  Vec3 Position() const { return World().Position(); }
  void SetPosition(Vec3 position);
  Quat Rotation() const;
  void SetRotation(Quat rotation);
  Vec3 WorldScale() const;
  const Matrix& World() const;
  Vec3 ToWorld(Vec3 local) const { return World().Point(local); }
  Vec3 ToLocal(Vec3 world) const { return World().Inverse().Point(world); }
  Vec3 DirectionToWorld(Vec3 local) const { return Rotation() * local; }
  Vec3 DirectionToLocal(Vec3 world) const { return Rotation().Inverse() * world; }

  // ---- rectangle, of objects of the interface ----
  bool HasRect() const { return anchors != nullptr; }
  const Anchors& RectAnchors() const;
  void SetRectAnchors(const Anchors& anchors);  // gives it a rectangle if it has none
  Vec2 Size() const;
  void SetSize(int axis, float size);        // whatever the anchors are
  Rect LocalRect() const;                    // about the pivot
  std::array<Vec3, 4> WorldCorners() const;  // from lower left, clockwise

  // Grows with every change of placement or size, its parents' included.
  std::uint32_t Version() const { return version; }

private:
  friend struct Component;
  friend struct Scene;
  friend Node& Instantiate(const Node& original, Node* parent, const InstantiateOptions& options);

  Node* parent = nullptr;
  std::vector<std::unique_ptr<Node>> children;
  std::vector<std::unique_ptr<Component>> components;
  Vec3 position, scale{1, 1, 1};
  Quat rotation;
  std::unique_ptr<Anchors> anchors;
  mutable Matrix world;
  mutable Vec2 size;
  mutable bool stale = true;
  std::uint32_t version = 1;
  std::uint8_t layer = 0;
  bool activeSelf = true, active = false, kept = false, dying = false;
  bool top = false;     // of a copied template: where paths that begin with / lead
  bool waking = false;  // nothing is enabled before all of its tree have woken

  void Moved();
  Vec2 AnchorPoint() const;  // in the parent's space
  Component* Attach(std::unique_ptr<Component> component, unsigned hooks);
  std::unique_ptr<Node> Detach();
  void Refresh();  // after the tree or a flag has changed
  void MarkActive(bool active, std::vector<Ref<Node>>& changed);
  template <class Call>
  void EachComponent(const Call& call);
  void Wake(Component& component);
  void WakeComponents();
  void EnableComponents();
  void DisableComponents();
  void ChildrenChanged();
};

// Copies a template or a live object with all below it. Listed fields are copied, references into the tree point into
// the copy, everything else starts fresh.
Node& Instantiate(const Node& original, Node* parent = nullptr, const InstantiateOptions& options = {});
template <std::derived_from<Component> T>
T& Instantiate(const T& original, Node* parent = nullptr, const InstantiateOptions& options = {}) {
  auto all = original.Object().template GetAll<T>();
  auto index = std::ranges::find(all, &original) - all.begin();
  return *Instantiate(original.Object(), parent, options).template GetAll<T>()[index];
}

// Specialise to true for components of which an object has only one.
template <class T>
constexpr bool onlyOne = false;

template <class T>
T* Node::Add() {
  if (onlyOne<T> && Get<T>()) return nullptr;
  return static_cast<T*>(Attach(Create<T>(), detail::HooksOf(static_cast<T*>(nullptr))));
}

template <class T>
T* Component::Get() const {
  return object->Get<T>();
}

}  // namespace engine
