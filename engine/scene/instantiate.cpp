/*
 * Copies a node with what is below it and hangs the copy under a parent. It first builds the whole
 * tree unattached and notes in `copies` which copy belongs to which original, then turns
 * references inside the tree to the copies, then places the root. AddChild comes last and switches
 * the finished tree on unless it is to be hidden, so that OnWake finds fields and references set.
 */
#include "engine/scene/node.h"
#include "engine/scene/scene.h"

namespace engine {
namespace {

using Copies = std::unordered_map<const Living*, Living*>;

// References into the copied tree point into the copy.
void Repoint(const ValueType& type, void* value, const Copies& copies) {
  switch (type.kind) {
    case ValueType::Reference: {
      auto& reference = static_cast<const ReferenceType&>(type);
      // A target outside the copied tree isn't in the map, and the reference goes on pointing to
      // it.
      if (auto found = copies.find(reference.Get(value)); found != copies.end()) reference.Set(value, found->second);
      break;
    }
    case ValueType::Record:
      if (auto* info = type.Info())
        info->EachField([&](const Field& field) { Repoint(*field.type, field.In(value), copies); });
      break;
    case ValueType::Optional: {
      auto& optional = static_cast<const OptionalType&>(type);
      if (void* item = optional.Get(value)) Repoint(*optional.item, item, copies);
      break;
    }
    case ValueType::List: {
      auto& list = static_cast<const ListType&>(type);
      // Relies on the order of the kinds: lists of items below Record are passed over without a
      // look at their items.
      if (list.item->kind < ValueType::Record) break;
      for (std::size_t i = 0, count = list.Count(value); i < count; ++i) Repoint(*list.item, list.At(value, i), copies);
      break;
    }
    case ValueType::Map: {
      auto& map = static_cast<const MapType&>(type);
      if (map.item->kind < ValueType::Record) break;
      for (std::size_t i = 0, count = map.Count(value); i < count; ++i)
        Repoint(*map.item, map.At(value, i).item, copies);
      break;
    }
    case ValueType::Pointer: {
      auto& pointer = static_cast<const PointerType&>(type);
      void* object = pointer.Get(value);
      if (auto* info = object ? FindType(*pointer.DynamicType(value)) : nullptr)
        info->EachField([&](const Field& field) { Repoint(*field.type, field.In(object), copies); });
      break;
    }
    default: break;
  }
}

// An object, and all between it and a root. The root itself may be switched off.
bool IsOnBelow(const Node& root, const Node* node) {
  while (node && node != &root && node->IsActiveSelf()) node = node->Parent();
  // False for null, for a node elsewhere, and when the walk has stopped at one that is switched
  // off.
  return node == &root;
}

}  // namespace

Node& Instantiate(const Node& original, Node* parent, const InstantiateOptions& options) {
  Copies copies;
  std::vector<std::pair<const TypeInfo*, Component*>> made;
  auto copy = [&](auto& copy, const Node& from) -> std::unique_ptr<Node> {
    auto node = std::make_unique<Node>(from.Name);
    node->Tag = from.Tag;
    node->position = from.position;
    node->rotation = from.rotation;
    node->scale = from.scale;
    node->layer = from.layer;
    node->activeSelf = from.activeSelf;
    if (from.anchors) node->anchors = std::make_unique<Anchors>(*from.anchors);
    copies[&from] = node.get();
    for (auto& own : from.components) {
      Component* component = own.get();
      const TypeInfo* type = FindType(typeid(*component));
      Component* added = type ? node->Add(*type) : nullptr;
      if (!added) {
        Console::Error(from.Path() + ": " + TypeName(*component) + " can't be copied, it was never listed");
        continue;
      }
      CopyFields(*type, added, component);
      added->SetEnabled(component->IsEnabled());
      copies[component] = added;
      made.emplace_back(type, added);
    }
    node->children.reserve(from.children.size());
    for (auto& child : from.children) {
      // Dying children are left out; references to them keep their old target.
      if (child->dying) continue;
      node->children.push_back(copy(copy, *child));
      node->children.back()->parent = node.get();
    }
    return node;
  };
  auto root = copy(copy, original);
  root->top = true;
  // Needs the full map: a component may refer to a node that was copied after it.
  for (auto& [type, component] : made)
    type->EachField([&](const Field& field) { Repoint(*field.type, field.In(component), copies); });

  if (options.AtOrigin) {
    root->SetLocalPosition({});
    root->SetLocalRotation({});
  }
  // Set before the world values below, which are converted through the parent: with an unturned,
  // unscaled parent at x 10, a position of 12 becomes 2.
  root->parent = parent ? parent : &Scene::Root();
  if (options.Rotation) root->SetRotation(*options.Rotation);
  if (options.Position) root->SetPosition(*options.Position);
  if (options.Hidden) {
    std::vector<Ref<Node>> all;
    // The root is switched off again before AddChild, so the tree stays inactive; OnWake then runs
    // here without OnEnable.
    root->activeSelf = true;
    root->EachBelow([&](Node& node) { all.emplace_back(&node); });
    root->activeSelf = false;
    Node& added = root->parent->AddChild(std::move(root));
    // A hook may have ended a node or switched a branch off meanwhile, so this is asked just
    // before each wake.
    for (auto& node : all)
      if (IsOnBelow(added, node.Get())) node->WakeComponents();
    return added;
  }
  return root->parent->AddChild(std::move(root));
}

}  // namespace engine
