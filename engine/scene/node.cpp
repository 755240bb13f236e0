/*
 * Keeps a tree of nodes with their components, and drives hooks, activity, destruction and
 * placement. A node is active when its own switch and those above it are on; Refresh works this
 * out, marks the branch and then runs the hooks, which may change the tree meanwhile. Placement is
 * lazy: setters call Moved, which marks the branch stale, and World computes matrix and size when
 * someone asks. Parents own their children and nodes their components; what is destroyed is taken
 * out of these lists and handed to Scene::Bury.
 */
#include "engine/scene/node.h"

#include "engine/core/time.h"
#include "engine/scene/guarded.h"
#include "engine/scene/scene.h"

namespace engine {

REFLECT(Component, void)

namespace {

template <class Call>
void CallHook(Component& component, unsigned hook, const char* name, Call call) {
  if (component.hooks & hook) Guarded(component, name, call);
}
#define CALL_HOOK(component, name) CallHook(component, hook::name, #name, [&] { (component).name(); })

}  // namespace

// ---- components ----

void Component::SetEnabled(bool value) {
  // The flag is stored even when nothing else happens here; Enable looks at it once the object
  // becomes active.
  if (std::exchange(enabled, value) == value || !object || !object->active || !woken) return;
  if (value) Enable();
  else Disable();
}

void Component::Enable() {
  // `waking` holds back OnEnable while OnWake hooks of the branch still run; EnableComponents
  // clears it and comes back here.
  if (active || !enabled || !object->active || object->waking || IsDead()) return;
  active = true;
  Scene::BeginCalls(*this);
  CALL_HOOK(*this, OnEnable);
}

void Component::Disable() {
  if (!std::exchange(active, false)) return;
  Scene::EndCalls(*this);
  CALL_HOOK(*this, OnDisable);
}

void Component::EnterActivity(Running& running) {
  if (!running.task || running.task->done) return;
  if (!object->active) {
    Console::Error(object->Path() + ": " + TypeName(*this) + " runs a task while it is inactive");
    running.Stop();
    return;
  }
  running.task->activity.Enter(activity);
}

void Component::Destroy() { Scene::DestroyLater(*this, 0); }
void Component::Destroy(float seconds) { Scene::DestroyLater(*this, Time::Now() + seconds); }

void Component::DestroyNow() {
  if (IsDead()) return;
  auto& siblings = object->components;
  auto own = std::ranges::find(siblings, this, &std::unique_ptr<Component>::get);
  if (own == siblings.end()) return;
  Disable();
  if (listed) Scene::Leave(*this);
  if (std::exchange(woken, false)) CALL_HOOK(*this, OnDestroy);
  Die();
  scope.End();
  activity.End();
  // OnDisable and OnDestroy may have changed the list, so the old iterator can't be used.
  own = std::ranges::find(siblings, this, &std::unique_ptr<Component>::get);
  if (own == siblings.end()) return;
  auto grave = std::move(*own);
  siblings.erase(own);
  Scene::Bury(std::move(grave));
}

Component* Node::Add(const TypeInfo& type) {
  auto* made = static_cast<Component*>(MakeAs(type, typeid(Component)));
  return made ? Attach(std::unique_ptr<Component>(made), type.hooks) : nullptr;
}

Component* Node::Get(const TypeInfo& type) const {
  for (auto& component : components)
    if (auto* own = FindType(typeid(*component)); own && own->Is(*type.type) && !component->IsDead())
      return component.get();
  return nullptr;
}

Component* Node::Attach(std::unique_ptr<Component> component, unsigned hooks) {
  Component* added = components.emplace_back(std::move(component)).get();
  // Both are needed before Wake: hooks call Object(), and the mask decides which hooks run.
  added->object = this;
  added->hooks = hooks;
  if (active) {
    Wake(*added);
    if (!added->IsDead()) added->Enable();
  }
  return added;
}

// ---- activity ----

void Node::SetActive(bool value) {
  activeSelf = value;
  Refresh();
}

void Node::Refresh() {
  // A node without a parent counts as inactive unless it is the scene's root, so SetActive can't
  // switch on a detached tree.
  bool now = activeSelf && !dying && (parent ? parent->active : this == &Scene::Root());
  if (now == active) return;
  std::vector<Ref<Node>> changed;
  // The branch is marked before the first hook, so hooks see its new state. The list holds weak
  // references since hooks may destroy nodes on it.
  MarkActive(now, changed);
  // Hooks may switch branches off and on again: each step asks anew.
  if (now) {
    // Two rounds, so that OnEnable can count on the OnWake of other objects in the branch.
    for (auto& node : changed)
      if (node && node->active) node->WakeComponents();
    for (auto& node : changed)
      if (node && node->active) node->EnableComponents();
  } else {
    for (auto& node : changed)
      if (node && !node->active) node->DisableComponents();
  }
}

void Node::MarkActive(bool value, std::vector<Ref<Node>>& changed) {
  // Switching on stops at a node that is itself off, and what is below it stays unmarked.
  if (active == value || (value && (!activeSelf || dying))) return;
  active = waking = value;
  changed.emplace_back(this);
  for (auto& child : children) child->MarkActive(value, changed);
}

// Hooks may add components and end some. What has been done to one is not done again.
template <class Call>
void Node::EachComponent(const Call& call) {
  for (std::size_t i = 0; i < components.size();) {
    auto count = components.size();
    call(*components[i]);
    // After a removal the indices have shifted, so it starts over: with 4 before and 3 after, `i`
    // goes back to 0. `call` must bear being repeated.
    i = components.size() < count ? 0 : i + 1;
  }
}

void Node::Wake(Component& component) {
  // A hidden copy has woken but isn't listed; when it becomes active it enters the scene without a
  // second OnWake.
  if (active && !std::exchange(component.listed, true)) Scene::Enter(component);
  if (!std::exchange(component.woken, true)) CALL_HOOK(component, OnWake);
}

void Node::WakeComponents() {
  EachComponent([this, wakes = active](Component& component) {
    if (active == wakes) Wake(component);
  });
}

void Node::EnableComponents() {
  waking = false;
  EachComponent([](Component& component) {
    if (component.woken) component.Enable();
  });
}

void Node::DisableComponents() {
  EachComponent([this](Component& component) {
    if (active) return;
    component.Disable();
    // OnDisable may have switched the object on again; it then stays listed and its tasks go on.
    if (active) return;
    if (std::exchange(component.listed, false)) Scene::Leave(component);
    component.activity.Stop();
  });
}

void Node::Destroy() { Scene::DestroyLater(*this, 0); }
void Node::Destroy(float seconds) { Scene::DestroyLater(*this, Time::Now() + seconds); }

void Node::DestroyNow() {
  if (dying || this == &Scene::Root()) return;
  std::vector<Node*> all;
  EachBelow(
      [&](Node& node) {
        all.push_back(&node);
        // Marked before any hook runs: Refresh then sees the branch as off, and a DestroyNow that
        // a hook calls on one of these nodes returns at once, so it can't pull them from under
        // `all`.
        node.dying = true;
      },
      true);
  Refresh();
  for (Node* node : all) node->DisableComponents();  // a hook may end a branch that is just being switched off
  // OnDestroy runs throughout the branch before Die is called on its nodes, so hooks can still use
  // each other's objects.
  for (Node* node : all)
    for (std::size_t i = 0; i < node->components.size(); ++i)
      if (std::exchange(node->components[i]->woken, false)) CALL_HOOK(*node->components[i], OnDestroy);
  for (auto it = all.rbegin(); it != all.rend(); ++it) {
    for (std::size_t i = (*it)->components.size(); i-- > 0;) {
      Component& component = *(*it)->components[i];
      component.Die();
      component.scope.End();
      component.activity.End();
    }
    (*it)->Die();
  }
  if (parent) Scene::Bury(Detach());
}

// ---- the tree ----

Node& Node::AddChild(std::unique_ptr<Node> child) {
  Node& added = *children.emplace_back(std::move(child));
  added.parent = this;
  // Cleared so that Moved doesn't return early: `version` must grow under a new parent even if
  // nobody has looked at the old place.
  added.stale = false;
  added.Moved();
  ChildrenChanged();
  added.Refresh();
  return added;
}

// Needs a parent. The caller becomes the owner and must keep the result, else the node ends with
// it. `active` isn't touched here.
std::unique_ptr<Node> Node::Detach() {
  Node* from = parent;
  auto own = std::ranges::find(from->children, this, &std::unique_ptr<Node>::get);
  auto node = std::move(*own);
  from->children.erase(own);
  parent = nullptr;
  from->ChildrenChanged();
  return node;
}

void Node::ChildrenChanged() {
  if (active) Scene::Changed();
  for (std::size_t i = 0; i < components.size(); ++i)
    if (components[i]->active) CALL_HOOK(*components[i], OnChildrenChanged);
}

void Node::SetParent(Node* to, Placement placement) {
  if (!to) to = &Scene::Root();
  if (to == parent) return;
  // IsBelow is true for the node itself, so this also refuses to make it its own parent.
  if (!parent || to->IsBelow(*this)) throw std::logic_error(Path() + " can't move to " + to->Path());
  Vec3 at = Position(), size = WorldScale();
  Quat turned = Rotation();
  auto own = Detach();
  parent = to;
  to->children.push_back(std::move(own));
  stale = false;
  Moved();
  if (placement == Placement::KeepWorld) {
    Vec3 above = to->WorldScale();
    // Divides out the new parent's scale: a world scale of 2 below one of 4 gives .5. An axis
    // scaled to 0 can't be divided out and gets 1.
    SetLocalScale({above.x ? size.x / above.x : 1, above.y ? size.y / above.y : 1, above.z ? size.z / above.z : 1});
    SetRotation(turned);
    SetPosition(at);
  }
  to->ChildrenChanged();
  Refresh();
}

Node* Node::Find(std::string_view path) const {
  auto* node = const_cast<Node*>(this);
  // A leading '/' starts at the nearest node marked `top`, or else at the one right below the
  // scene's root.
  if (path.starts_with('/')) {
    while (!node->top && node->parent && node->parent != &Scene::Root()) node = node->parent;
    path.remove_prefix(1);
  }
  while (node && !path.empty()) {
    auto slash = path.find('/');
    auto name = path.substr(0, slash);
    path = slash == path.npos ? "" : path.substr(slash + 1);
    if (name == "..") {
      node = node->parent;
    } else if (name != ".") {
      auto found =
          std::ranges::find_if(node->children, [&](auto& child) { return child->Name == name && !child->dying; });
      node = found == node->children.end() ? nullptr : found->get();
    }
  }
  return node;
}

int Node::SiblingIndex() const {
  if (!parent) return 0;
  return static_cast<int>(std::ranges::find(parent->children, this, &std::unique_ptr<Node>::get) -
                          parent->children.begin());
}

void Node::SetSiblingIndex(int index) {
  if (!parent) return;
  auto& all = parent->children;
  int from = SiblingIndex(), to = std::clamp(index, 0, static_cast<int>(all.size()) - 1);
  if (from == to) return;
  // With A B C D, a move from 0 to 2 gives B C A D and one from 2 to 0 gives C A B D; the others
  // keep their order.
  if (from < to) std::rotate(all.begin() + from, all.begin() + from + 1, all.begin() + to + 1);
  else std::rotate(all.begin() + to, all.begin() + from, all.begin() + from + 1);
  parent->ChildrenChanged();
}

bool Node::IsBelow(const Node& other) const {
  for (auto* node = this; node; node = node->parent)
    if (node == &other) return true;
  return false;
}

std::string Node::Path() const { return parent && parent != &Scene::Root() ? parent->Path() + "/" + Name : Name; }

void Node::SetLayer(int value, bool withChildren) {
  layer = static_cast<std::uint8_t>(std::clamp(value, 0, 31));
  if (active) Scene::Changed();
  if (withChildren)
    for (auto& child : children) child->SetLayer(value);
}

// ---- placement ----

void Node::Moved() {
  // This holds because World() refreshes the parents along with a node, so a fresh node has no
  // stale one above it.
  if (stale) return;  // what is below has been told, and nobody has looked since
  stale = true;
  ++version;
  for (auto& child : children) child->Moved();
}

Vec2 Node::AnchorPoint() const {
  if (!parent || !parent->anchors) return {};
  Rect above = parent->LocalRect();
  // A parent 200 wide with its pivot in the middle begins at -100; anchors from 0 to 1 and a pivot
  // of .25 give -100 + 200 * .25 = -50.
  Vec2 at = anchors->Min + (anchors->Max - anchors->Min) * anchors->Pivot;
  return above.Min() + above.Size() * at;
}

Vec3 Node::LocalPosition() const { return anchors ? Vec3(AnchorPoint() + anchors->Position, position.z) : position; }

void Node::SetLocalPosition(Vec3 value) {
  // Stored relative to the anchor point, so that the node follows when the parent's size changes.
  if (anchors) anchors->Position = Vec2(value) - AnchorPoint();
  position = value;
  Moved();
}

void Node::SetLocalRotation(Quat value) {
  if (rotation == value) return;
  rotation = value;
  Moved();
}

void Node::SetLocalScale(Vec3 value) {
  scale = value;
  Moved();
}

void Node::SetPosition(Vec3 value) { SetLocalPosition(parent ? parent->ToLocal(value) : value); }
Quat Node::Rotation() const { return parent ? parent->Rotation() * rotation : rotation; }
void Node::SetRotation(Quat value) { SetLocalRotation(parent ? parent->Rotation().Inverse() * value : value); }
Vec3 Node::WorldScale() const { return parent ? parent->WorldScale() * scale : scale; }

const Matrix& Node::World() const {
  if (stale) {
    if (anchors) {
      Vec2 above = parent && parent->anchors ? parent->Size() : Vec2();
      // Anchors stretch with the parent: 200 wide, from 0 to 1 and a Size of -20 give 180. SetSize
      // solves the same sum for Size.
      size = above * (anchors->Max - anchors->Min) + anchors->Size;
    }
    Matrix local = Matrix::Place(LocalPosition(), rotation, scale);
    world = parent ? parent->World() * local : local;
    stale = false;
  }
  return world;
}

const Anchors& Node::RectAnchors() const {
  static const Anchors none;
  return anchors ? *anchors : none;
}

void Node::SetRectAnchors(const Anchors& value) {
  if (anchors && *anchors == value) return;
  if (anchors) *anchors = value;
  else anchors = std::make_unique<Anchors>(value);
  Moved();
}

Vec2 Node::Size() const {
  // Called for its side effect: it brings `size` up to date.
  World();
  return anchors ? size : Vec2();
}

void Node::SetSize(int axis, float value) {
  Anchors changed = RectAnchors();
  float above = parent && parent->anchors ? parent->Size()[axis] : 0;
  changed.Size[axis] = value - above * (changed.Max[axis] - changed.Min[axis]);
  SetRectAnchors(changed);
}

Rect Node::LocalRect() const {
  Vec2 of = Size(), pivot = anchors ? anchors->Pivot : Vec2();
  // The pivot is the origin: 100 wide with a pivot of .5 goes from -50 to 50.
  return {-of.x * pivot.x, -of.y * pivot.y, of.x, of.y};
}

std::array<Vec3, 4> Node::WorldCorners() const {
  Rect r = LocalRect();
  auto& to = World();
  // With y upwards: lower left, upper left, upper right, lower right.
  return {to.Point({r.x, r.y}), to.Point({r.x, r.y + r.height}), to.Point({r.x + r.width, r.y + r.height}),
          to.Point({r.x + r.width, r.y})};
}

}  // namespace engine
