#pragma once
#include <algorithm>
#include <memory>
#include <stdexcept>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/reflect.h"
#include "game/foundation/container.h"
#include "game/model/live_record.h"

// The game's tables: what is configured, what the player has, and how that is saved. Each feature adds its own section
// with one line in its own .cpp, and everybody finds it by its type, from the start to the end of the run:
//
//   SECTION(QuestsDef, "Quests")                  configuration, filled from content/definitions/Quests.json
//   SAVED_SECTION(QuestsData, "Quests")           live data, of which all that is listed is saved. Where the record
//                                                 differs, two members say how:
//                                                   QuestsSave Save() const;   void Restore(const QuestsSave&);
//   Get<QuestsDef>().Quests                       references may be kept: a section is filled in place, never replaced
//
// Sections are made, saved and restored by their names, and none may count on another one of its table: the constructor
// of live data may ask for services and for configuration, and Restore reads nothing else that the player has.
namespace state {
class GameData;
class GameSave;
}  // namespace state

namespace model {

class GameDef;

struct SectionType {
  const std::type_info* type;
  const char* name;
  std::shared_ptr<void> (*make)();
  void (*publish)(void* section);
  const ValueType* value = nullptr;  // reads and writes its JSON; null for live data

  // Of live data: to and from the record of the same name.
  void (*save)(const void* data, void* record) = nullptr;
  void (*restore)(void* data, const void* record) = nullptr;
};

template <class Table>
std::vector<SectionType>& SectionTypes() {  // sorted by name
  static std::vector<SectionType> types;
  return types;
}

// A table is a class of its own below this one: class GameDef : public Sections<GameDef> {};
template <class Table>
class Sections {
public:
  struct Section {
    const SectionType* type;
    std::shared_ptr<void> object;
  };

  // With `publish`, each section becomes a service as soon as it is made.
  explicit Sections(bool publish = false) {
    auto& types = SectionTypes<Table>();
    sections.reserve(types.size());
    for (auto& type : types) {
      auto& section = sections.emplace_back(&type, type.make());
      if (publish) type.publish(section.object.get());
    }
  }
  Sections(Sections&&) = default;
  Sections& operator=(Sections&&) = default;
  using TableOfSections = Table;

  const std::vector<Section>& All() const { return sections; }
  void* Find(std::string_view name) const {  // null when no feature has it
    auto found = std::ranges::find(sections, name, [](auto& section) { return std::string_view(section.type->name); });
    return found == sections.end() ? nullptr : found->object.get();
  }
  template <class T>
  T& Get() const {
    for (auto& section : sections)
      if (*section.type->type == typeid(T)) return *static_cast<T*>(section.object.get());
    throw std::out_of_range("There is no section " + ShortName(typeid(T)));
  }

private:
  std::vector<Section> sections;
};

namespace detail {

bool AddSection(std::vector<SectionType>& types, const SectionType& section);
template <class Table>
bool AddSection(const SectionType& section) {
  return AddSection(SectionTypes<Table>(), section);
}

template <class T>
SectionType Describe(const char* name) {
  return {&typeid(T), name, []() -> std::shared_ptr<void> { return std::shared_ptr<T>(Create<T>()); },
          [](void* section) { Container::Register<T>(*static_cast<T*>(section)); }};
}
template <class Table, class T>
bool AddRecord(const char* name) {
  auto section = Describe<T>(name);
  section.value = &valueType<T>;
  return AddSection<Table>(section);
}
template <class Data>
bool AddLive(const char* name) {
  SectionType record{&typeid(Data), name,
                     []() -> std::shared_ptr<void> { return std::make_shared<LiveRecord>(typeid(Data)); }, nullptr};
  record.value = &valueType<LiveRecord>;
  auto section = Describe<Data>(name);
  section.save = [](const void* data, void* record) { static_cast<LiveRecord*>(record)->Take(data); };
  section.restore = [](void* data, const void* record) { static_cast<const LiveRecord*>(record)->Give(data); };
  return AddSection<state::GameSave>(record) && AddSection<state::GameData>(section);
}
template <class Data>
  requires(!requires(const Data& data) { data.Save(); })
bool AddSaved(const char* name) {
  return AddLive<Data>(name);
}
template <class Data>
bool AddSaved(const char* name) {
  using Record = std::remove_cvref_t<decltype(std::declval<const Data&>().Save())>;
  auto section = Describe<Data>(name);
  section.save = [](const void* data, void* record) {
    *static_cast<Record*>(record) = static_cast<const Data*>(data)->Save();
  };
  section.restore = [](void* data, const void* record) {
    static_cast<Data*>(data)->Restore(*static_cast<const Record*>(record));
  };
  return AddRecord<state::GameSave, Record>(name) && AddSection<state::GameData>(section);
}

}  // namespace detail

}  // namespace model

// A table of records can itself be a record: it is written as an object with a member for each section.
template <class T>
  requires std::same_as<typename T::TableOfSections, T>
struct engine::ValueTypeFor<T> {
  struct Type : detail::Valued<T, TableType> {
    constexpr Type() : detail::Valued<T, TableType>(typeid(T), sizeof(T)) {}
    std::size_t Count(const void* table) const override { return static_cast<const T*>(table)->All().size(); }
    TableType::Member At(const void* table, std::size_t index) const override {
      auto& section = static_cast<const T*>(table)->All()[index];
      return {section.type->name, section.type->value, section.object.get()};
    }
  };
};

#define SECTION(T, Name) TABLE_SECTION(::model::GameDef, T, Name)
#define SAVED_SECTION(T, Name) ENGINE_SECTION(AddSaved<T>(Name), __COUNTER__)
#define TABLE_SECTION(Table, T, Name) ENGINE_SECTION((AddRecord<Table, T>(Name)), __COUNTER__)
#define ENGINE_SECTION(Call, N)                                     \
  [[maybe_unused]] static const bool ENGINE_JOIN(section, N) = [] { \
    using namespace ::model::detail;                                \
    return Call;                                                    \
  }();
