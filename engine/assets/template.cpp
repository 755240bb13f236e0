/*
 * Builds a tree of nodes from the XML text of a view. Reader goes down the elements: objects and
 * used templates become nodes, other elements components, whose fields are filled through type
 * information. A used template is read by the same Reader, with arguments for its placeholders.
 * References and callbacks may point to objects further down, so they wait in a list until their
 * source has been read to its end. Mistakes in attributes and fields are reported with file and
 * line while reading goes on, but broken XML gives no tree.
 */
#include "engine/assets/template.h"

#include <charconv>
#include <pugixml.hpp>

#include "engine/assets/asset.h"
#include "engine/assets/needs.h"
#include "engine/assets/prepared.h"
#include "engine/core/json.h"
#include "engine/scene/callbacks.h"

namespace engine {
namespace {

// Cuts at each of the characters in at, and runs of them leave no empty parts: "1, 2" cut at ", "
// gives "1" and "2".
std::vector<std::string_view> Split(std::string_view text, std::string_view at) {
  std::vector<std::string_view> parts;
  while (!text.empty()) {
    auto end = text.find_first_of(at);
    if (end != 0) parts.push_back(text.substr(0, end));
    if (end == text.npos) break;
    text.remove_prefix(end + 1);
  }
  return parts;
}

std::vector<float> Numbers(std::string_view text, std::string_view parts, std::size_t count) {
  std::vector<float> numbers;
  for (auto part : Split(text, parts)) {
    float number = 0;
    auto [end, error] = std::from_chars(part.data(), part.data() + part.size(), number);
    // A part must be a number to its last character. "3,4px" ends the loop with one number found,
    // and the count below then turns the text down.
    if (error != std::errc() || end != part.data() + part.size()) break;
    numbers.push_back(number);
  }
  if (numbers.size() != count)
    throw std::runtime_error("expected " + std::to_string(count) + " numbers in \"" + std::string(text) + "\"");
  return numbers;
}

struct Argument {
  std::string name, value;
  // Set when a placeholder asks for the value, though the arguments are otherwise constant here.
  // MakeObject later reports those that nothing has asked for.
  mutable bool isUsed = false;
};
using Arguments = std::vector<Argument>;

// A source text with the values that fill its placeholders.
struct Source {
  std::string file;
  const std::string& xml;
  const Arguments& arguments;

  std::string At(std::ptrdiff_t offset) const {
    auto before = std::string_view(xml).substr(0, static_cast<std::size_t>(std::max<std::ptrdiff_t>(offset, 0)));
    return file + ":" + std::to_string(1 + std::ranges::count(before, '\n'));
  }
  std::string At(const pugi::xml_node& element) const { return At(element.offset_debug()); }
  void Report(const pugi::xml_node& element, const std::string& what) const {
    Console::Error(At(element) + ": " + what);
  }

  // "$Icon:Icons/Star" is the argument Icon, or Icons/Star when nobody gave one; "Parts/face-${Color:teal}" has one
  // within. Nothing when a value is missing.
  std::optional<std::string> Fill(std::string_view value) const {
    if (value.starts_with('$') && !value.starts_with("${")) return Given(value.substr(1));
    std::string filled;
    // With no Color given, "Parts/face-${Color:teal}" becomes "Parts/face-" and "teal". Each turn
    // cuts off what is done, so the value of an argument is not searched for placeholders again.
    for (auto from = value.find("${"); from != value.npos; from = value.find("${")) {
      auto to = std::min(value.find('}', from), value.size());
      auto part = Given(value.substr(from + 2, to - from - 2));
      if (!part) return std::nullopt;
      filled += std::string(value.substr(0, from)) + *part;
      value.remove_prefix(std::min(to + 1, value.size()));
    }
    return filled + std::string(value);
  }
  std::optional<std::string> Given(std::string_view name) const {
    // Name and default part at the first colon, so a default may itself contain colons. A given
    // argument wins over the default.
    auto colon = name.find(':');
    for (auto& argument : arguments)
      if (argument.name == name.substr(0, colon)) {
        argument.isUsed = true;
        return argument.value;
      }
    if (colon == name.npos) return std::nullopt;
    return Fill(name.substr(colon + 1));  // may be another argument
  }
};

constexpr std::string_view Views[] = {"view"};

// On <Use> this decides who gets an attribute: these go to the node that the template yields, the
// others to the template as arguments.
bool IsObjectAttribute(std::string_view name) {
  static constexpr std::string_view names[] = {"Name",  "Tag",  "Active",   "Layer",    "Rect",  "Anchors",
                                               "Pivot", "Size", "Position", "Rotation", "Scale", "Model"};
  return std::ranges::find(names, name) != std::end(names);
}

class Reader {
public:
  explicit Reader(TemplateNotes* notes = nullptr) : notes(notes) {}

  std::unique_ptr<Node> Read(const std::string& xml, std::string_view file, const Arguments& arguments) {
    pugi::xml_document document;
    Source source{std::string(file), xml, arguments};
    auto result = document.load_buffer(xml.data(), xml.size());
    if (!result) {
      Console::Error(source.At(result.offset) + ": " + result.description());
      return nullptr;
    }
    auto root = document.document_element();
    auto node = MakeObject(source, root);
    if (node) {
      FillObject(source, root, *node);
      // References are found once all objects are there, and before another source reads on.
      for (auto& later : std::exchange(references, {})) later();
    }
    return node;
  }

private:
  TemplateNotes* notes;
  std::vector<std::function<void()>> references;
  std::vector<std::string> open;  // templates that are being read: one may not use itself

  std::unique_ptr<Node> MakeObject(const Source& source, const pugi::xml_node& element) {
    if (std::string_view(element.name()) != "Use") return std::make_unique<Node>("Object");
    auto key = source.Fill(element.attribute("Template").value()).value_or("");
    if (std::ranges::count(open, key)) {
      source.Report(element, "the template " + key + " uses itself");
      return nullptr;
    }
    auto file = Catalogue::Find(Views, key);
    if (!file) {
      source.Report(element, "there is no template \"" + key + "\"");
      return nullptr;
    }
    Arguments arguments;
    // An argument whose own placeholder has no value is left out, so that a default in the used
    // template applies. Template gets in as well, which is why the check for unused arguments
    // passes over it.
    for (auto& attribute : element.attributes())
      if (!IsObjectAttribute(attribute.name()))
        if (auto value = source.Fill(attribute.value())) arguments.push_back({attribute.name(), *value});
    open.push_back(key);
    // Read resolves whatever references are waiting when it ends, but those of the outer source
    // may need objects that are not made yet. They are set aside here and put back afterwards.
    auto outer = std::exchange(references, {});
    auto node = Read(file->Read(), file->path, arguments);
    references = std::move(outer);
    open.pop_back();
    for (auto& argument : arguments)
      if (!argument.isUsed && argument.name != "Template")
        source.Report(element, "the template " + key + " has no place for " + argument.name);
    return node;
  }

  void FillObject(const Source& source, const pugi::xml_node& element, Node& node) {
    // For <Use>, the inner source has already noted its own place for this node, which that of the
    // <Use> now replaces. Its attributes are likewise set over those of the template's root.
    if (notes) notes->Places[&node] = source.At(element);
    for (auto& attribute : element.attributes()) {
      std::string_view name = attribute.name();
      if (!IsObjectAttribute(name)) {
        if (std::string_view(element.name()) != "Use") source.Report(element, "objects have no " + std::string(name));
        continue;
      }
      auto value = source.Fill(attribute.value());
      // A placeholder without a value leaves the node as it is instead of setting something empty.
      if (!value) continue;
      if (notes && name == "Model") notes->Models.emplace_back(&node, *value);
      try {
        SetAttribute(node, name, *value);
      } catch (const std::exception& error) {
        source.Report(element, std::string(name) + ": " + error.what());
      }
    }
    // Objects inside <Use> go below the template's node called Content if there is one. Components
    // go to its root, since the loop hands them node and not below.
    Node* content = element.name() == std::string_view("Use") ? node.Find("Content") : nullptr;
    Node& below = content ? *content : node;
    for (auto& child : element.children()) {
      if (child.type() != pugi::node_element) continue;
      std::string_view name = child.name();
      if (name == "Object" || name == "Use") {
        auto object = MakeObject(source, child);
        if (object) FillObject(source, child, below.AddChild(std::move(object)));
      } else {
        AddComponent(source, child, node);
      }
    }
  }

  static void SetAttribute(Node& node, std::string_view name, const std::string& value) {
    // Starts from the present anchors, so that Size or Pivot changes its own part and keeps the
    // rest.
    Anchors anchors = node.RectAnchors();
    auto vec2 = [&] {
      auto n = Numbers(value, ", ", 2);
      return Vec2{n[0], n[1]};
    };
    auto vec3 = [&] {
      // Two numbers are enough: "3, 4" becomes 3, 4, 0.
      auto parts = Split(value, ", ").size();
      auto n = Numbers(value, ", ", parts == 2 ? 2 : 3);
      return Vec3{n[0], n[1], parts == 2 ? 0 : n[2]};
    };
    // Attributes are set in the order they are written, and Position depends on it: if the node
    // has a rect by then it takes two numbers for the anchors, else two or three for the local
    // position.
    if (name == "Name") node.Name = value;
    else if (name == "Tag") node.Tag = value;
    else if (name == "Active") node.SetActive(value != "false");
    else if (name == "Layer") node.SetLayer(static_cast<int>(Numbers(value, " ", 1)[0]), false);
    else if (name == "Rect") node.SetRectAnchors(ParseRect(value));
    else if (name == "Rotation")
      node.SetLocalRotation(Split(value, ", ").size() == 1 ? Quat::Euler({0, 0, Numbers(value, " ", 1)[0]})
                                                           : Quat::Euler(vec3()));
    else if (name == "Scale")
      node.SetLocalScale(Split(value, ", ").size() == 1 ? Vec3{1, 1, 1} * Numbers(value, " ", 1)[0] : vec3());
    else if (name == "Position" && !node.HasRect()) node.SetLocalPosition(vec3());
    else if (name != "Model") {
      if (name == "Anchors") {
        auto n = Numbers(value, ", ", 4);
        anchors.Min = {n[0], n[1]};
        anchors.Max = {n[2], n[3]};
      } else if (name == "Pivot") {
        anchors.Pivot = vec2();
      } else if (name == "Size") {
        anchors.Size = vec2();
      } else {
        anchors.Position = vec2();
      }
      node.SetRectAnchors(anchors);
    }
  }

  void AddComponent(const Source& source, const pugi::xml_node& element, Node& node) {
    auto* type = FindType<Component>(element.name());
    if (!type) return source.Report(element, "there is no component " + std::string(element.name()));
    // Inside <Use>, a component that the used template has already gets other values.
    Component* component = nullptr;
    // The search does not stop at the first find, so of several components of this type the last
    // gets the values.
    if (std::string_view(element.parent().name()) == "Use")
      for (auto& own : node.Components())
        if (FindType(typeid(*own)) == type) component = own.get();
    if (!component) component = node.Add(*type);
    if (!component) return source.Report(element, std::string(type->name) + " can't be made by a template");
    if (notes) notes->Places[component] = source.At(element);
    // The cast gives the address of the whole object, wherever Component lies within it, and the
    // fields are looked up from there.
    FillFields(source, element, *type, dynamic_cast<void*>(component), node, component);
  }

  // Fills components, records and objects behind pointers alike. For the latter two component is
  // null, and Enabled is then a field name like others. An attribute whose placeholder has no
  // value is passed over, so the field keeps what it has.
  void FillFields(const Source& source, const pugi::xml_node& element, const TypeInfo& type, void* object, Node& node,
                  Component* component) {
    for (auto& attribute : element.attributes()) {
      std::string_view name = attribute.name();
      auto value = source.Fill(attribute.value());
      if (!value) continue;
      if (component && name == "Enabled") component->SetEnabled(*value != "false");
      else if (auto* field = type.FindField(name))
        Set(source, element, *field->type, field->In(object), *value, node, name);
      else if (name != "Type") source.Report(element, std::string(type.name) + " has no field " + std::string(name));
    }
    // All items are added before the first is filled: references keep the addresses of their fields.
    struct Item {
      pugi::xml_node element;
      const ListType* list;
      void* of;
      std::size_t index;
    };
    std::vector<Item> items;
    auto add = [&](const pugi::xml_node& item, const Field& field) {
      auto& list = static_cast<const ListType&>(*field.type);
      // The count before Add is the index of the new item. The item is found by that index later
      // and not by its address, which may change while the list grows.
      items.push_back({item, &list, field.In(object), list.Count(field.In(object))});
      list.Add(field.In(object));
    };
    for (auto& child : element.children()) {
      if (child.type() != pugi::node_element) continue;
      std::string name = child.name();
      // A name is tried in this order: <Track> as an item of a list Tracks, <Tracks> as a list
      // with its items inside, then as a single field, and last as a kind of object that some list
      // takes.
      auto *field = type.FindField(name), *list = type.FindField(name + "s");
      if (list && list->type->kind == ValueType::List) {  // <Track …/> is one of Tracks
        add(child, *list);
      } else if (field && field->type->kind == ValueType::List) {
        for (auto& item : child.children())
          if (item.type() == pugi::node_element) add(item, *field);
      } else if (field) {
        FillItem(source, child, *field->type, field->In(object), node);
      } else if (auto* taker = TakerOf(type, name)) {  // <Box …/> is one of Solids
        add(child, *taker);
      } else {
        source.Report(child, std::string(type.name) + " has no field " + name);
      }
    }
    for (auto& item : items) FillItem(source, item.element, *item.list->item, item.list->At(item.of, item.index), node);
  }

  // The list that takes items of a kind.
  static const Field* TakerOf(const TypeInfo& type, std::string_view kind) {
    // The first list that fits wins, in the order of the type's fields. Lists of plain values or
    // records are passed over, as their items have no kind to choose.
    for (auto& field : type.fields) {
      if (field.type->kind != ValueType::List) continue;
      auto* item = static_cast<const ListType*>(field.type)->item;
      if (item->kind != ValueType::Pointer) continue;
      if (FindType(kind, *static_cast<const PointerType*>(item)->target)) return &field;
    }
    return nullptr;
  }

  // A record is filled from attributes and children, a plain value from the text between the tags,
  // and a pointer first gets a new object. The kind of that object is the attribute Type or,
  // without one, the name of the element.
  void FillItem(const Source& source, const pugi::xml_node& element, const ValueType& type, void* value, Node& node) {
    if (type.kind == ValueType::Record && type.Info())
      return FillFields(source, element, *type.Info(), value, node, nullptr);
    if (type.kind != ValueType::Pointer)
      return Set(source, element, type, value, element.child_value(), node, element.name());
    auto& pointer = static_cast<const PointerType&>(type);
    auto* kind =
        FindType(element.attribute("Type") ? element.attribute("Type").value() : element.name(), *pointer.target);
    void* made = kind ? MakeAs(*kind, *pointer.target) : nullptr;
    if (!made)
      return source.Report(element,
                           "there is no kind " + std::string(element.name()) + " of " + ShortName(*pointer.target));
    pointer.Set(value, made);
    FillFields(source, element, *kind, pointer.Get(value), node, nullptr);
  }

  struct Report {
    // These are copies, because a reference that was put off reports after Set has returned.
    std::string at, name;
    void operator()(const std::string& what) const { Console::Error(at + ": " + name + ": " + what); }
  };

  // What is there but can't be loaded has told so itself.
  static bool IsKnown(const ValueType& type, std::string_view text) {
    // True for an asset, or a list of them, when the keys in the text all have files; Set then
    // keeps quiet about the error. A key without files is still reported there.
    auto* list = type.kind == ValueType::List ? static_cast<const ListType*>(&type) : nullptr;
    return (list ? list->item : &type)->kind == ValueType::Asset &&
           std::ranges::none_of(Split(text, " "), [](auto key) { return FilesOf(key).empty(); });
  }

  // References and calls are found when all objects are there.
  void Set(const Source& source, const pugi::xml_node& element, const ValueType& type, void* value,
           const std::string& text, Node& node, std::string_view name) {
    Report report{source.At(element), std::string(name)};
    auto* list = type.kind == ValueType::List ? static_cast<const ListType*>(&type) : nullptr;
    bool givesValue = *type.type == typeid(ValueCallbacks);
    try {
      if (type.kind == ValueType::Reference) {
        SetReference(static_cast<const ReferenceType&>(type), value, text, node, report);
      } else if (list && list->item->kind == ValueType::Reference) {
        SetReferences(*list, value, text, node, report);
      } else if (givesValue || *type.type == typeid(Callbacks)) {
        SetCalls(*static_cast<Callbacks*>(value), givesValue, text, node, report);
      } else {
        Parse(type, value, text);
      }
    } catch (const std::exception& error) {
      if (!IsKnown(type, text)) report(error.what());
    }
  }
  void SetReference(const ReferenceType& type, void* value, const std::string& path, Node& node, const Report& report) {
    if (path.empty()) return;
    // The path is copied, but value, type and node are kept by address, so the object must not
    // move until Read has gone through the references. That is why FillFields adds the items of
    // lists before it fills them.
    references.push_back([=, &type, &node] {
      if (!Point(type, value, path, node)) report("\"" + path + "\" leads to nothing that fits");
    });
  }
  void SetReferences(const ListType& list, void* value, const std::string& text, Node& node, const Report& report) {
    for (std::size_t i = 0, count = Split(text, " ").size(); i < count; ++i) list.Add(value);
    references.push_back([=, &list, &node] {
      // Split again from the copy that this function owns: the parts are views, and those of the
      // first split look into the caller's text, which may be gone by now.
      auto paths = Split(text, " ");
      for (std::size_t i = 0; i < paths.size(); ++i)
        if (!Point(static_cast<const ReferenceType&>(*list.item), list.At(value, i), paths[i], node))
          report("\"" + std::string(paths[i]) + "\" leads to nothing that fits");
    });
  }
  void SetCalls(Callbacks& calls, bool givesValue, const std::string& text, Node& node, const Report& report) {
    references.push_back([=, &calls, &node] {
      // The try block in Set has been left when this runs, so an error in the text must be caught
      // here.
      try {
        calls = ParseCallbacks(text, node, givesValue);
      } catch (const std::exception& error) {
        report(error.what());
      }
    });
  }

  // "Panel" is an object or its first component that fits, "Panel:Shadow" this one.
  static bool Point(const ReferenceType& type, void* value, std::string_view path, Node& from) {
    auto colon = path.rfind(':');
    // Without a colon, substr takes the whole path. "Panel:Shadow" finds Panel and then looks
    // among its components for the type name Shadow.
    Node* node = from.Find(path.substr(0, colon));
    if (!node) return false;
    if (colon != path.npos) {
      for (auto& component : node->Components())
        if (TypeName(*component) == path.substr(colon + 1)) return type.Set(value, component.get());
      return false;
    }
    // The node itself is offered first, then its components in their order, until the reference
    // accepts one.
    if (type.Set(value, node)) return true;
    for (auto& component : node->Components())
      if (type.Set(value, component.get())) return true;
    return false;
  }
};

}  // namespace

// Gives null when the XML is broken or the root uses a template that can't be read. Mistakes
// further down leave a tree that lacks the parts concerned.
std::unique_ptr<Node> ParseTemplate(const std::string& xml, std::string_view file, TemplateNotes* notes) {
  return Reader(notes).Read(xml, file, {});
}

static void Prepare(const Node& root) {
  root.EachBelow(
      [](Node& node) {
        // The cast asks whether the component also has Prepared as a base; those without it are
        // passed over.
        for (auto& component : node.Components())
          if (auto* prepared = dynamic_cast<Prepared*>(&*component)) prepared->Prepare();
      },
      true);
}

static const bool loads = AddLoader<Template>(
    {"view"},
    [](const ContentFile& file) {
      auto root = ParseTemplate(file.Read(), file.path);
      if (!root) throw std::runtime_error(file.path + " is no view");
      // Done before the template is handed out, so that copies made from it find the work
      // finished.
      Prepare(*root);
      return std::make_shared<Template>(std::move(root));
    },
    Stays::UntilUnloaded);

Anchors ParseRect(std::string_view text) {
  auto parts = Split(text, " ");
  if (parts.empty()) throw std::runtime_error("expected an anchor");
  Anchors anchors;
  if (parts[0] == "fill") {
    anchors.Min = {0, 0};
    anchors.Max = {1, 1};
    anchors.Size = {};
    if (parts.size() == 1) return anchors;
    // With y upwards, "fill 10,20,30,40" gives a Size of -40, -60, which is the margins taken off
    // the parent, and a Position of -10, 10, from (10 - 30) / 2 and (40 - 20) / 2.
    auto n = Numbers(parts[1], ",", 4);  // left, top, right, bottom
    anchors.Size = {-n[0] - n[2], -n[1] - n[3]};
    anchors.Position = {(n[0] - n[2]) / 2, (n[3] - n[1]) / 2};
    return anchors;
  }
  static constexpr std::pair<std::string_view, Vec2> names[] = {
      {"center", {.5f, .5f}}, {"top", {.5f, 1}},       {"bottom", {.5f, 0}},
      {"left", {0, .5f}},     {"right", {1, .5f}},     {"top-left", {0, 1}},
      {"top-right", {1, 1}},  {"bottom-left", {0, 0}}, {"bottom-right", {1, 0}}};
  auto found = std::ranges::find(names, parts[0], &std::pair<std::string_view, Vec2>::first);
  if (found == std::end(names)) throw std::runtime_error("there is no anchor \"" + std::string(parts[0]) + "\"");
  // One point serves as both anchors and as pivot, so "top-right" ties the rect's own upper right
  // corner to that of the parent.
  anchors.Min = anchors.Max = anchors.Pivot = found->second;
  for (auto part : std::span(parts).subspan(1)) {
    // An x marks a size, so the order of the parts is free: "top 0,-20 200x50" gives Position 0,
    // -20 and Size 200, 50.
    bool isSize = part.find('x') != part.npos;
    auto n = Numbers(part, isSize ? "x" : ",", 2);
    (isSize ? anchors.Size : anchors.Position) = {n[0], n[1]};
  }
  return anchors;
}

}  // namespace engine
