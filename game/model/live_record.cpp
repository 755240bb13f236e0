/*
 * Copies the listed fields of an object into values of its own and back, knowing the type only at
 * run time. The constructor pairs each field with storage of the right type; Take fills it, Give
 * writes it back and tells the properties, and At shows it as named members.
 */
#include "game/model/live_record.h"

#include "game/binding/context.h"

namespace model {
namespace {

AnyProperty* PropertyOf(const Field& field, void* data) {
  auto* model = dynamic_cast<const ModelType*>(field.type);
  return model ? model->AsProperty(field.In(data)) : nullptr;
}
// For a property this is the value inside it, so writing here does not tell the property of the
// change.
void* AddressOf(const Field& field, void* data) {
  auto* property = PropertyOf(field, data);
  return property ? const_cast<void*>(property->Address()) : field.In(data);
}

}  // namespace

LiveRecord::LiveRecord(const std::type_info& data) {
  auto* info = FindType(data);
  if (!info) throw std::logic_error("What is saved of " + ShortName(data) + " is not listed");
  for (auto& field : info->fields) {
    auto* model = dynamic_cast<const ModelType*>(field.type);
    auto property = model ? model->NewProperty() : nullptr;
    // A model field that is no property has no single value to copy, so the whole type is refused.
    if (model && !property)
      throw std::logic_error(ShortName(data) + " needs Save and Restore for its models in " + std::string(field.name));
    auto* type = property ? &property->Type() : field.type;
    parts.push_back({&field, type, type->New()});
  }
}

LiveRecord::LiveRecord(const LiveRecord&) = default;
LiveRecord& LiveRecord::operator=(const LiveRecord&) = default;
LiveRecord::~LiveRecord() = default;

void LiveRecord::Take(const void* data) {
  for (auto& part : parts) CopyValue(*part.type, part.value.get(), AddressOf(*part.field, const_cast<void*>(data)));
}

void LiveRecord::Give(void* data) const {
  for (auto& part : parts) {
    CopyValue(*part.type, AddressOf(*part.field, data), part.value.get());
    // Parts go in order: at this call the later fields still hold their old values.
    if (auto* property = PropertyOf(*part.field, data)) property->OnChange();
  }
}

TableType::Member LiveRecord::At(std::size_t index) const {
  auto& part = parts[index];
  return {part.field->name, part.type, part.value.get()};
}

}  // namespace model
