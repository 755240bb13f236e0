/*
 * Makes a saved section out of a reflected type without Save and Restore written by hand.
 * LIVE_SECTION calls AddLive, which registers a LiveRecord of the type in the save and a section
 * in the game's data; saving runs Take, restoring runs Give. The ValueTypeFor at the end lets the
 * record be read as a table of named members.
 */
#pragma once
#include "game/binding/context.h"
#include "game/model/sections.h"

// What a player has and views follow, saved as it stands: each listed property and plain field, under its own name.
//
//   struct DiaryData : Context { Property<int> Page; };
//   REFLECT(DiaryData, Context, Page)
//   LIVE_SECTION(DiaryData, "Diary", 80)
namespace model {

template <class Data>
struct LiveRecord {
  struct Part {
    const Field* field;
    const ValueType* type;
    std::shared_ptr<void> value;
  };
  std::vector<Part> parts;

  LiveRecord() {
    // Parts keep pointers into this list of fields, so it must outlive the record and stay in
    // place. Data has to be listed by REFLECT before a record is made.
    for (auto& field : FindType(typeid(Data))->fields) {
      auto* model = dynamic_cast<const ModelType*>(field.type);
      auto property = model ? model->NewProperty() : nullptr;
      if (model && !property) continue;  // a list or slot of models: those need Save and Restore
      // For a Property<int> the stored type is int, so the record holds the bare number; a plain
      // field keeps its own type.
      auto* type = property ? &property->Type() : field.type;
      parts.push_back({&field, type, type->New()});
    }
  }
  using TableOfParts = Data;

  void Take(const Data& data) {
    // The cast only lets Address serve both directions: data is read here, not written.
    for (auto& part : parts) CopyValue(*part.type, part.value.get(), Address(part, const_cast<Data&>(data)));
  }
  void Give(Data& data) const {
    for (auto& part : parts) {
      CopyValue(*part.type, Address(part, data), part.value.get());
      // The value went straight into the property's memory, so the property has to be told. Fields
      // further down the list still have their old values at this point.
      if (auto* property = PropertyOf(part, data)) property->OnChange();
    }
  }

private:
  static AnyProperty* PropertyOf(const Part& part, Data& data) {
    auto* model = dynamic_cast<const ModelType*>(part.field->type);
    return model ? model->AsProperty(part.field->In(&data)) : nullptr;
  }
  static void* Address(const Part& part, Data& data) {
    auto* property = PropertyOf(part, data);
    return property ? const_cast<void*>(property->Address()) : part.field->In(&data);
  }
};

namespace detail {
template <class Data>
bool AddLive(const char* name, double place) {
  using Record = LiveRecord<Data>;
  auto section = Describe<Data>(name, place);
  // The section passes both sides as void pointers. The casts hold because record and section are
  // registered here for the same Data.
  section.save = [](const void* data, void* record) {
    static_cast<Record*>(record)->Take(*static_cast<const Data*>(data));
  };
  section.restore = [](void* data, const void* record) {
    static_cast<const Record*>(record)->Give(*static_cast<Data*>(data));
  };
  // The order counts: when AddRecord answers false, AddSection does not run.
  return AddRecord<state::GameSave, Record>(name, place) && AddSection<state::GameData>(section);
}
}  // namespace detail

}  // namespace model

template <class Data>
struct engine::ValueTypeFor<model::LiveRecord<Data>> {
  using T = model::LiveRecord<Data>;
  struct Type : detail::Valued<T, TableType> {
    constexpr Type() : detail::Valued<T, TableType>(typeid(T), sizeof(T)) {}
    std::size_t Count(const void* table) const override { return static_cast<const T*>(table)->parts.size(); }
    // The member points at the value in the record, so it is good only while that value lives.
    TableType::Member At(const void* table, std::size_t index) const override {
      auto& part = static_cast<const T*>(table)->parts[index];
      return {part.field->name, part.type, part.value.get()};
    }
  };
};

// __COUNTER__ gives each use a number of its own.
#define LIVE_SECTION(T, Name, Place) ENGINE_SECTION(AddLive<T>(Name, Place), __COUNTER__)
