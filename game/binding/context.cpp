/*
 * Finds properties, commands, lists and models by dotted paths, and tells bindings to ask again
 * when something on the way changes. Descend walks a path with a Place, which carries the object,
 * its type and what keeps it alive, and leaves the last name to the lookup that called it. On the
 * way the binding is noted with lists and slots, whose Dependents rebind it later. Lists change
 * their items between an event and an update of their properties; listeners may end the list at
 * either point, hence the many checks of self.
 */
#include "game/binding/context.h"

#include <charconv>

#include "engine/core/convert.h"
#include "game/binding/binding.h"
#include "game/binding/model_context.h"

namespace binding {

REFLECT(Context, void)
REFLECT(ModelContext, Context)
REFLECT(AnyCollection, Context, SelectedIndex, ItemsCount, HasItems, HasSelection, FirstItemSelected, LastItemSelected,
        SelectedItem)

// ---- properties ----

std::string AnyProperty::GetStringValue() const { return ToText(*type, value); }
double AnyProperty::GetNumber() const { return Convert<double>(*type, value); }

void AnyProperty::Refer(void* reference, Living* object) const {
  if (type->kind != ValueType::Reference || !static_cast<const ReferenceType*>(type)->Set(reference, object))
    throw std::runtime_error("A property of " + ShortName(*type->type) + " can't hold this object");
}

// What counts as null depends on the kind: an empty pointer, reference or optional, or an asset
// without a key. Other values never do, not even the number 0.
bool Snapshot::IsNull() const {
  auto& type = Type();
  switch (type.kind) {
    case ValueType::Pointer: return !static_cast<const PointerType&>(type).Get(kept.get());
    case ValueType::Reference: return !static_cast<const ReferenceType&>(type).Get(kept.get());
    case ValueType::Optional: return !static_cast<const OptionalType&>(type).Get(kept.get());
    case ValueType::Asset: return static_cast<const AssetType&>(type).Key(kept.get()).empty();
    default: return false;
  }
}

// The result tells whether the text could be parsed, so errors end here as false. Enums and
// records are refused beforehand.
bool AnyProperty::Read(std::string_view text, void* into) const try {
  if (type->kind == ValueType::Enum || type->kind == ValueType::Record) return false;
  Parse(*type, into, text);
  return true;
} catch (const std::exception&) {
  return false;
}

// ---- dependents ----

void Dependents::Add(BaseBinding* binding) {
  if (!binding || std::ranges::find(bindings, binding) != bindings.end()) return;
  // Ended bindings are swept out only when the vector would have to grow, which spares a sweep at
  // each call.
  if (bindings.size() == bindings.capacity()) std::erase_if(bindings, [](auto& one) { return !one; });
  bindings.emplace_back(binding);
}

void Dependents::Rebind() {
  // The list is taken out first, because a binding that asks again adds itself to it during the
  // loop. One that no longer asks drops out.
  for (auto& binding : std::exchange(bindings, {})) {
    if (!binding) continue;
    try {
      binding->OnContextChange();
    } catch (...) {
      LogCurrentException("binding");
    }
  }
}

// ---- collections ----

AnyCollection::~AnyCollection() = default;

// Whoever hears of a change may end the model, and with it the list: it asks for itself after each.

void AnyCollection::InsertBase(int position, std::shared_ptr<Context> item) {
  // Any position outside the list means its end: -1 in a list of three becomes 3.
  if (position < 0 || position > Count()) position = Count();
  Ref<AnyCollection> self = this;
  OnItemInsert(position, item);
  if (!self) return;
  // If listeners cut a list of three down to one, position 3 becomes 1.
  items.insert(items.begin() + std::min(position, Count()), std::move(item));  // a listener may have changed the list
  Update();
  if (self && autoSelect && items.size() == 1) SelectItem(0);
}

void AnyCollection::Remove(int index) {
  if (index < 0 || index >= Count()) return;
  Ref<AnyCollection> self = this;
  OnItemRemove(index);
  if (!self || index >= Count()) return;
  // Holds the item until the method returns, so it outlives the update and the new selection.
  auto removed = std::move(items[index]);
  items.erase(items.begin() + index);
  Update();
  if (!self) return;
  // With autoSelect the index is kept in range: if the last of three was selected, 2 becomes 1,
  // and -1 becomes 0.
  SelectItem(autoSelect && !items.empty() ? std::clamp<int>(SelectedIndex, 0, Count() - 1) : SelectedIndex.Value());
}

void AnyCollection::Clear() {
  Ref<AnyCollection> self = this;
  OnItemsClear();
  // The selection goes while the items are still there; the items themselves end only after
  // Update, when the list is already empty.
  if (self) SelectItem(-1);
  if (!self) return;
  auto removed = std::exchange(items, {});
  Update();
}

void AnyCollection::SelectItem(int index) {
  if (index < 0 || index >= Count()) index = -1;
  // Worked out before the first property is set, since its listeners may change the list. A single
  // item is both first and last.
  const bool isFirst = index == 0, isLast = index >= 0 && index == Count() - 1;
  auto item = GetBaseItem(index);
  Ref<AnyCollection> self = this;
  SelectedIndex.InternalSetValue(index);
  if (self) SelectedItem = std::move(item);
  if (self) HasSelection.InternalSetValue(index >= 0);
  if (self) FirstItemSelected.InternalSetValue(isFirst);
  if (self) LastItemSelected.InternalSetValue(isLast);
  if (self) dependents.Rebind();
  if (self) OnSelectionChange();
}

void AnyCollection::Update() {
  const int count = Count(), selected = SelectedIndex;
  Ref<AnyCollection> self = this;
  ItemsCount.InternalSetValue(count);
  if (self) HasItems.InternalSetValue(count > 0);
  if (self) HasSelection.InternalSetValue(selected >= 0);
  if (self) FirstItemSelected.InternalSetValue(selected == 0 && count > 0);
  // An empty list without a selection has count 0 and selected + 1 = 0, so the count must be
  // tested as well.
  if (self) LastItemSelected.InternalSetValue(count > 0 && count == selected + 1);
  if (!self) return;
  for (auto& [index, placeholder] : placeholders) {
    // Rebinds only where another item has come to lie; past the end the slot becomes null.
    // Bindings may ask for new indices meanwhile, which a std::map allows during the loop.
    placeholder = GetBaseItem(index);
    if (!self) return;
  }
}

AnySlot& AnyCollection::GetItemPlaceholder(int index) {
  // An index past the end gets a slot, too: it stays null until an item arrives there. Slots are
  // not erased, so the reference holds as long as the list.
  auto [it, isNew] = placeholders.try_emplace(index);
  if (isNew) it->second = GetBaseItem(index);
  return it->second;
}

// ---- lookups ----

namespace {

// An object on the way of a path, and what keeps it alive.
struct Place {
  std::shared_ptr<void> owner;
  void* object = nullptr;
  const TypeInfo* type = nullptr;
  Context* context = nullptr;

  explicit operator bool() const { return object && type; }
};

Place At(Context* context, std::shared_ptr<void> owner) {
  if (!context) return {};
  // A model that is shared itself is kept by its own owner; one that is a plain member relies on
  // the owner passed in, that of the object around it.
  if (auto own = context->weak_from_this().lock()) owner = std::move(own);
  auto* type = FindType(typeid(*context));
  // Lists of a type need no listing of their own: they show the members of AnyCollection.
  if (!type && dynamic_cast<AnyCollection*>(context)) type = FindType(typeid(AnyCollection));
  if (!type) Console::ErrorOnce(TypeName(*context) + " is not listed, so views find nothing in it");
  // The cast gives the start of the whole object, which the fields of its dynamic type are counted
  // from.
  return {std::move(owner), dynamic_cast<void*>(context), type, context};
}

const ModelType* AsModel(const Field& field) {
  return field.type->kind == ValueType::Other ? dynamic_cast<const ModelType*>(field.type) : nullptr;
}

const Field* FindMember(const Place& place, std::string_view name, std::string_view suffix) {
  if (auto* field = place.type->FindField(std::string(name) + std::string(suffix))) return field;
  return place.type->FindField(name);
}

Place Next(const Place& place, std::string_view name, BaseBinding* binding) {
  int index = 0;
  // Only a name that is a number to its last character is an index: 12 is, 12a is looked up as a
  // member.
  auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), index);
  if (auto* collection = dynamic_cast<AnyCollection*>(place.context);
      collection && error == std::errc() && end == name.data() + name.size()) {
    auto& slot = collection->GetItemPlaceholder(index);
    slot.AddBindingDependency(binding);
    return At(slot.BaseValue().get(), nullptr);
  }
  auto* field = FindMember(place, name, "EzVariableContext");
  if (!field) return {};
  void* member = field->In(place.object);
  if (auto* model = AsModel(*field)) {
    Context* context = model->AsContext(member);
    // A slot is stepped through to the model in it, and the binding is noted so that it asks again
    // when that model is replaced.
    if (auto* slot = dynamic_cast<AnySlot*>(context)) {
      slot->AddBindingDependency(binding);
      return At(slot->BaseValue().get(), nullptr);
    }
    return At(context, place.owner);
  }
  switch (field->type->kind) {
    case ValueType::Record: {
      auto* type = field->type->Info();
      if (type && type->Is<Context>()) return At(static_cast<Context*>(member), place.owner);
      // A plain record lies inside its parent, so the owner of the parent keeps it alive.
      return {place.owner, member, type, nullptr};
    }
    case ValueType::Pointer: {
      auto& pointer = static_cast<const PointerType&>(*field->type);
      // The copied pointer becomes the owner, so the object stays alive even if the member is
      // changed meanwhile.
      auto keep = pointer.New();
      pointer.Copy(keep.get(), member);
      void* object = pointer.Get(member);
      return {std::move(keep), object, object ? FindType(*pointer.DynamicType(member)) : nullptr, nullptr};
    }
    default: return {};
  }
}

// The object that owns the last name of a path.
Place Descend(Context& from, std::string_view& path, BaseBinding* binding) {
  Place place = At(&from, nullptr);
  for (auto dot = path.find('.'); place && dot != path.npos; dot = path.find('.')) {
    // Noted before each step, so that a list on the way can rebind the binding even if the next
    // name leads nowhere.
    if (place.context) place.context->AddBindingDependency(binding);
    place = Next(place, path.substr(0, dot), binding);
    path.remove_prefix(dot + 1);
  }
  return place;
}

}  // namespace

std::shared_ptr<AnyProperty> Context::FindProperty(std::string_view path, BaseBinding* binding) {
  Place place = Descend(*this, path, binding);
  auto* field = place ? FindMember(place, path, "Property") : nullptr;
  if (!field) return nullptr;
  void* member = field->In(place.object);
  if (auto* model = AsModel(*field)) {
    // The live property itself, sharing ownership with the model around it: the binding sees later
    // changes and keeps that model alive.
    if (auto* property = model->AsProperty(member)) return {place.owner, property};
    auto context = Next(place, path, binding);  // as it is now; when it is replaced, the binding asks again
    return std::make_shared<Property<std::shared_ptr<Context>>>(
        context.context ? std::shared_ptr<Context>(context.owner, context.context) : nullptr);
  }
  // A plain field can't tell of changes, so the binding gets a copy of the value as it is now.
  auto value = field->type->New();
  field->type->Copy(value.get(), member);
  return std::make_shared<Snapshot>(*field->type, std::move(value));
}

Command Context::FindCommand(std::string_view path, BaseBinding* binding) {
  Place place = Descend(*this, path, binding);
  auto* method = place ? place.type->FindMethod(path) : nullptr;
  if (!method) return nullptr;
  if (method->parameter) throw std::runtime_error("Failed to find command " + std::string(path) + ": it takes a value");
  // Without an owner nothing tells when the model ends, so it has to outlive the command.
  if (!place.owner) return [method, object = place.object] { method->call(object, nullptr); };
  // The model may end while its view still lives: then there is nobody to command.
  return [method, object = place.object, owner = std::weak_ptr<void>(place.owner)] {
    // The lock also holds the model through the call, in case the method lets go of its last other
    // owner.
    if (auto keep = owner.lock()) method->call(object, nullptr);
  };
}

std::shared_ptr<AnyCollection> Context::FindCollection(std::string_view path, BaseBinding* binding) {
  return std::dynamic_pointer_cast<AnyCollection>(FindContext(path, binding));
}

std::shared_ptr<Context> Context::FindContext(std::string_view path, BaseBinding* binding) {
  Place place = Descend(*this, path, binding);
  // The last name is followed like those before it, so a slot there is noted and replaced by its
  // model.
  if (place) place = Next(place, path, binding);
  return place.context ? std::shared_ptr<Context>(place.owner, place.context) : nullptr;
}

}  // namespace binding
