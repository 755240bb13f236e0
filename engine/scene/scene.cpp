/*
 * Keeps the one world of live objects and drives their hooks through the frame. Enabling a
 * component puts it into the call lists by BeginCalls and EndCalls takes it out, while Enter and
 * Leave maintain the per-type lists behind ListOf. Starts have to run before updates, since
 * CallEach skips what has not started. Whatever is handed to Bury keeps its memory until the close
 * of EndFrame.
 */
#include "engine/scene/scene.h"

#include <typeindex>

#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "engine/scene/guarded.h"

namespace engine {
namespace {

constexpr float FixedStep = .02f;

// Those that are called each frame, in the order in which they were enabled.
struct CallList {
  unsigned hook;
  std::vector<Component*> components;
  int holes = 0;
};
// The values index both World::calls and Component::places, so their order must be that of the
// initialisers in World.
enum { Updates, LateUpdates, FixedUpdates, RectChanges };

struct TypeList {
  bool (*is)(Component&);
  std::vector<Component*> components;
};

struct Doomed {
  Ref<Living> living;
  double at;
};

struct World {
  Node root{"Scene"};
  std::array<CallList, 4> calls{
      {{hook::OnUpdate, {}}, {hook::OnLateUpdate, {}}, {hook::OnFixedUpdate, {}}, {hook::OnRectChanged, {}}}};
  std::vector<Ref<Component>> starts;
  std::unordered_map<std::type_index, TypeList> lists;                  // by the type that was asked for
  // Points into lists, whose elements keep their address when that map grows. ListOf clears it
  // when a new list appears, as the cached sets would lack that one.
  std::unordered_map<std::type_index, std::vector<TypeList*>> listsOf;  // by the type of the component
  std::vector<Doomed> doomed;
  std::vector<std::unique_ptr<Node>> deadNodes;
  std::vector<std::unique_ptr<Component>> deadComponents;
  std::function<void()> reload;
  double fixedTime = 0;
  std::uint32_t version = 1;
};
World& TheWorld() {
  static World world;
  return world;
}

template <class Call>
void EachActive(unsigned hook, const char* name, Call call) {
  // References are gathered first, since a handler may change the tree or end components that are
  // still to come.
  std::vector<Ref<Component>> all;
  Scene::Root().EachBelow([&](Node& node) {
    for (auto& component : node.Components())
      if (component->IsActive() && component->hooks & hook) all.emplace_back(component.get());
  });
  for (auto& component : all)
    if (component) Guarded(*component, name, [&] { call(*component); });
}

}  // namespace

Node& Scene::Root() {
  auto& root = TheWorld().root;
  if (!root.active) root.active = true;
  return root;
}

Node* Scene::FindByTag(std::string_view tag) {
  auto all = AllByTag(tag);
  return all.empty() ? nullptr : all.front();
}

std::vector<Node*> Scene::AllByTag(std::string_view tag) {
  std::vector<Node*> all;
  Root().EachBelow([&](Node& node) {
    if (node.Tag == tag) all.push_back(&node);
  });
  return all;
}

std::uint32_t Scene::Version() { return TheWorld().version; }
void Scene::Changed() { ++TheWorld().version; }

const std::vector<Component*>& Scene::ListOf(const std::type_info& type, bool (*is)(Component&)) {
  auto& world = TheWorld();
  auto [it, isNew] = world.lists.try_emplace(type, TypeList{is, {}});
  // Only the first question about a type walks the tree; after that Enter and Leave keep the list
  // current, even an empty one.
  if (isNew) {
    world.listsOf.clear();
    Root().EachBelow([&](Node& node) {
      for (auto& component : node.components)
        if (component->listed && is(*component)) it->second.components.push_back(component.get());
    });
  }
  return it->second.components;
}

void Scene::Enter(Component& component) {
  auto& world = TheWorld();
  if (world.lists.empty()) return;
  auto [it, isNew] = world.listsOf.try_emplace(typeid(component));
  if (isNew)
    for (auto& [type, list] : world.lists)
      if (list.is(component)) it->second.push_back(&list);
  for (auto* list : it->second) list->components.push_back(&component);
}

void Scene::Leave(Component& component) {
  component.listed = false;
  for (auto& [type, list] : TheWorld().lists)
    if (list.is(component)) std::erase(list.components, &component);
}

void Scene::BeginCalls(Component& component) {
  auto& world = TheWorld();
  ++world.version;
  // OnStart comes once, however often the component is enabled. One without that hook counts as
  // started, or CallEach would pass it over for good.
  if (!component.started) {
    if (component.hooks & hook::OnStart) world.starts.emplace_back(&component);
    else component.started = true;
  }
  for (std::size_t i = 0; i < world.calls.size(); ++i) {
    auto& list = world.calls[i];
    if (!(component.hooks & list.hook)) continue;
    component.places[i] = static_cast<int>(list.components.size());
    list.components.push_back(&component);
  }
}

void Scene::EndCalls(Component& component) {
  auto& world = TheWorld();
  ++world.version;
  for (std::size_t i = 0; i < world.calls.size(); ++i) {
    int place = std::exchange(component.places[i], -1);
    if (place < 0) continue;
    // Emptied, not erased: CallEach may be walking this list, and the places of later components
    // must hold.
    world.calls[i].components[place] = nullptr;
    ++world.calls[i].holes;
  }
}

void Scene::RunStarts() {
  auto& starts = TheWorld().starts;
  for (std::size_t i = 0; i < starts.size(); ++i) {  // starting ones may bring more
    auto component = starts[i];
    // One that is inactive now keeps started false, and BeginCalls queues it again. One queued
    // twice, by going off and on before its start, is caught by the exchange.
    if (!component || !component->active || std::exchange(component->started, true)) continue;
    Guarded(*component, "OnStart", [&] { component->OnStart(); });
  }
  starts.clear();
}

template <class Call>
void Scene::CallEach(int which, const char* name, const Call& call) {
  auto& list = TheWorld().calls[which];
  // The count is taken beforehand, so what is enabled during the calls waits for the next round.
  // Indexing survives a reallocation of the vector.
  for (std::size_t i = 0, count = list.components.size(); i < count; ++i) {
    Component* component = list.components[i];
    if (component && component->started) Guarded(*component, name, [&] { call(*component); });
  }
  // Closes the gaps once more than half are holes: 3 of 5 entries are enough, 2 of 4 are not.
  if (list.holes * 2 <= static_cast<int>(list.components.size())) return;
  std::erase(list.components, nullptr);
  list.holes = 0;
  for (std::size_t i = 0; i < list.components.size(); ++i) list.components[i]->places[which] = static_cast<int>(i);
}

void Scene::RunUpdates() {
  auto& world = TheWorld();
  // Time left over carries into the next frame: after .05 s two steps run and .01 remains. The
  // tolerance keeps rounding from putting off a step that is due.
  for (world.fixedTime += Time::Delta(); world.fixedTime >= FixedStep - 1e-6; world.fixedTime -= FixedStep)
    CallEach(FixedUpdates, "OnFixedUpdate", [](Component& component) { component.OnFixedUpdate(); });
  CallEach(Updates, "OnUpdate", [](Component& component) { component.OnUpdate(); });
}

void Scene::RunLateUpdates() {
  CallEach(LateUpdates, "OnLateUpdate", [](Component& component) { component.OnLateUpdate(); });
}

void Scene::RunRectChanges() {
  CallEach(RectChanges, "OnRectChanged", [&](Component& component) {
    Vec2 size = component.Object().Size();
    if (std::exchange(component.seenSize, size) != size) component.OnRectChanged();
  });
}

void Scene::DestroyLater(Living& living, double at) { TheWorld().doomed.push_back({Ref<Living>(&living), at}); }
// Takes ownership until EndFrame, so a hook that ends its own object returns into memory that
// still exists.
void Scene::Bury(std::unique_ptr<Node> node) { TheWorld().deadNodes.push_back(std::move(node)); }
void Scene::Bury(std::unique_ptr<Component> component) { TheWorld().deadComponents.push_back(std::move(component)); }

void Scene::Reload(std::function<void()> load) { TheWorld().reload = std::move(load); }

void Scene::EndFrame() {
  auto& world = TheWorld();
  auto end = [](Living& living) {
    if (auto* node = dynamic_cast<Node*>(&living)) node->DestroyNow();
    else if (auto* component = dynamic_cast<Component*>(&living)) component->DestroyNow();
  };
  // Handlers may doom more while this runs, and those already due go in the same pass. The entry
  // is copied because the vector may grow.
  for (std::size_t i = 0; i < world.doomed.size(); ++i) {
    auto doomed = world.doomed[i];
    if (doomed.at > Time::Now()) continue;
    world.doomed[i].living = nullptr;
    if (doomed.living) end(*doomed.living);
  }
  std::erase_if(world.doomed, [](const Doomed& doomed) { return !doomed.living; });

  // Taken out before it runs, so a Reload asked for by load stays for the next EndFrame.
  if (auto load = std::exchange(world.reload, nullptr)) {
    EndRun();
    std::vector<Ref<Node>> all;
    for (auto& child : Root().Children())
      if (!child->kept) all.emplace_back(child.get());
    for (auto& node : all)
      if (node) node->DestroyNow();
    load();
  }
  while (!world.deadNodes.empty() || !world.deadComponents.empty()) {  // destructors may end others
    // The vector is swapped out before its contents die, so destructors can bury more in the empty
    // one; the loop takes those next.
    std::exchange(world.deadNodes, {});
    std::exchange(world.deadComponents, {});
  }
}

// Goes by the tree instead of a call list, so it also reaches active components that have not
// started.
void Scene::Pause(bool paused) {
  EachActive(hook::OnPause, "OnPause", [&](Component& component) { component.OnPause(paused); });
}
void Scene::Focus(bool focused) {
  EachActive(hook::OnFocus, "OnFocus", [&](Component& component) { component.OnFocus(focused); });
}
void Scene::Quit() {
  EachActive(hook::OnQuit, "OnQuit", [](Component& component) { component.OnQuit(); });
}

void Scene::Clear() {
  auto& world = TheWorld();
  EndRun();
  while (Root().ChildCount()) Root().Child(0)->DestroyNow();
  // Dropped before EndFrame, which would otherwise run the load into the emptied scene.
  world.reload = nullptr;
  world.starts.clear();
  world.doomed.clear();
  world.fixedTime = 0;
  EndFrame();
}

}  // namespace engine
