/*
 * Gives objects that name a model a TypeContext, then lets the bindings of the view look up their
 * paths in it. The lookups walk descriptions of types instead of live objects, and a name or kind
 * that doesn't fit goes to the error log with the place of the binding. Descend and Next do the
 * walking for all four lookups. Whether a binding had a model at all is gathered over the calls of
 * Check, so ReportStrays has to come after the last of them.
 */
#include "game/binding/check.h"

#include "game/binding/model_context.h"
#include "game/binding/values/boolean_binding.h"
#include "game/binding/values/progress_binding.h"
#include "game/binding/values/seconds_binding.h"

namespace binding {
namespace {

// Stands for a model of a type. It follows paths by the table of types and hands out empty members.
class TypeContext : public Context {
public:
  TypeContext(const TypeInfo& type, const TemplateNotes& notes) : type(type), notes(notes) {}
  using Context::FindProperty;

  // A property member gives a new empty property, a plain field a snapshot of a new value. A list
  // or a slot has no property to give: the result is null, without a report.
  std::shared_ptr<AnyProperty> FindProperty(std::string_view path, BaseBinding* binding) override {
    auto* field = Find(path, binding, "Property").field;
    if (!field) return nullptr;
    std::shared_ptr<AnyProperty> property;
    if (auto* model = AsModel(*field)) property = model->NewProperty();
    else if (auto value = field->type->New()) property = std::make_shared<Snapshot>(*field->type, std::move(value));
    if (property && !CanShow(binding, *property)) OnOtherKind(path, binding);
    return property;
  }

  Command FindCommand(std::string_view path, BaseBinding* binding) override {
    auto way = Descend(path, binding);
    if (!way.type) return nullptr;
    auto* method = way.type->FindMethod(path);
    if (!method) Report(binding, *way.type, path, "has no command");
    else if (method->parameter) Report(binding, *way.type, path, "wants a value for the command");
    // Handed out after a report, too: the mistake is logged by then, and the command does nothing
    // either way.
    return [] {};
  }

  std::shared_ptr<AnyCollection> FindCollection(std::string_view path, BaseBinding* binding) override {
    auto found = Find(path, binding, "EzVariableContext");
    auto* model = found.field ? AsModel(*found.field) : nullptr;
    auto list = model ? model->NewCollection() : nullptr;
    if (found.field && !list) Report(binding, *found.type, path, "has something else than a list as");
    return list;
  }

  std::shared_ptr<Context> FindContext(std::string_view path, BaseBinding* binding) override {
    // Followed only for its reports: Next logs a missing last name, and no context is handed on.
    auto way = Descend(path, binding);
    if (way.type) Next(way, path, binding);
    return nullptr;
  }

protected:
  void OnOtherKind(std::string_view path, BaseBinding* binding) override {
    // Names the type where the path starts, not the one that owns the last name: a text at
    // Owner.Name is reported for the model that has Owner.
    Report(binding, type, path, "has another kind of value than is wanted in");
  }

private:
  // Both are only referred to, while the context stays in the tree after Check: they must live as
  // long as anything looks up paths there.
  const TypeInfo& type;
  const TemplateNotes& notes;

  struct Place {
    const TypeInfo* type = nullptr;  // null where only a live model could tell
    const TypeInfo* items = nullptr;
    bool isList = false;
    const Field* field = nullptr;
  };

  // Those that ask for one type tell of others by themselves.
  static bool CanShow(BaseBinding* binding, const AnyProperty& property) {
    if (auto* question = dynamic_cast<BooleanBinding*>(binding)) return question->CanAsk(property);
    bool wantsNumber = dynamic_cast<BaseProgressBinding*>(binding) || dynamic_cast<SecondsBinding*>(binding);
    return !wantsNumber || HoldsNumber(property);
  }

  void Report(const BaseBinding* binding, const TypeInfo& in, std::string_view name, const std::string& what) const {
    // A binding without a noted place is told by the path of its object.
    auto place = notes.Places.find(binding);
    Console::Error((place == notes.Places.end() ? binding->Object().Path() : place->second) + ": " +
                   TypeName(*binding) + ": " + std::string(in.name) + " " + what + " " + std::string(name));
  }

  static const ModelType* AsModel(const Field& field) {
    return field.type->kind == ValueType::Other ? dynamic_cast<const ModelType*>(field.type) : nullptr;
  }
  static const TypeInfo* Known(const std::type_info* type) {  // of a bare Context nothing is known
    return type && *type != typeid(Context) ? FindType(*type) : nullptr;
  }

  // The name with its suffix goes first: for the property Count, CountProperty is tried before
  // Count. Only when both are missing is there a report.
  const Field* FindMember(const Place& place, std::string_view name, std::string_view suffix, BaseBinding* binding) {
    auto* field = place.type->FindField(std::string(name) + std::string(suffix));
    if (!field) field = place.type->FindField(name);
    if (!field) Report(binding, *place.type, name, "has no");
    return field;
  }

  Place Next(const Place& place, std::string_view name, BaseBinding* binding) {
    bool isNumber = !name.empty() && name.find_first_not_of("0123456789") == name.npos;
    if (place.isList && (isNumber || name == "SelectedItem")) return {place.items};
    auto* field = FindMember(place, name, "EzVariableContext", binding);
    if (!field) return {};
    if (auto* model = AsModel(*field)) {
      // A list is made just to learn that the member is one. The type of its items goes along, for
      // an index or SelectedItem as the next name.
      if (model->NewCollection()) return {FindType(typeid(AnyCollection)), Known(model->Model()), true};
      return {Known(model->Model())};
    }
    return {field->type->Info()};
  }

  // The type that has the last name of a path.
  Place Descend(std::string_view& path, BaseBinding* binding) {
    // With Items.0.Name, Items gives the list, 0 the type of its items, and path is left as Name.
    // An unknown type ends the walk early, so callers must look at type before they use path.
    Place place{&type};
    for (auto dot = path.find('.'); place.type && dot != path.npos; dot = path.find('.')) {
      place = Next(place, path.substr(0, dot), binding);
      path.remove_prefix(dot + 1);
    }
    return place;
  }

  Place Find(std::string_view path, BaseBinding* binding, std::string_view suffix) {
    if (path.empty()) return {};
    Place place = Descend(path, binding);
    if (place.type) place.field = FindMember(place, path, suffix, binding);
    return place;
  }
};

}  // namespace

void BindingsCheck::Check(Node& root, const TemplateNotes& notes) {
  // The models must be in place before the first binding asks, since each looks for its context
  // above itself.
  for (auto& [node, name] : notes.Models) {
    auto* type = FindType<Context>(name);
    if (!type) {
      Console::Error(notes.Places.at(node) + ": there is no model " + name);
      continue;
    }
    auto* context = node->Get<DataContext>();
    if (!context) context = node->Add<DataContext>();
    if (name == "ModelContext") context->Context = std::make_shared<ModelContext>();  // any path may be right
    else context->Context = std::make_shared<TypeContext>(*type, notes);
  }
  for (auto* binding : root.AllBelow<BaseBinding>(true)) {
    // Throws for a binding without a place, so the notes must come from the parse that made root.
    auto& place = notes.Places.at(binding);
    auto* context = binding->Object().GetAbove<DataContext>();
    // Once true, it stays true: a part without a model counts as followed when one view that uses
    // it names one.
    followed[place] |= context && context->Context;
    try {
      binding->AskForPaths();
    } catch (const std::exception& error) {
      Console::Error(place + ": " + TypeName(*binding) + ": " + error.what());
    }
  }
}

void BindingsCheck::ReportStrays() const {
  for (auto& [place, isFollowed] : followed)
    if (!isFollowed) Console::Error(place + ": no Model says what this binding follows");
}

}  // namespace binding
