/*
 * Turns the sections of the player's state into text and back, and carries along what this version
 * doesn't know. Going out, GameData::Save copies the live sections into a GameSave and ToText
 * writes them; coming in, GameSave::Read fills sections from JSON and GameData::Restore takes over
 * those that Has confirms. Unknown members travel with them: Read keeps them in Others, Restore
 * hands them to GameData, and the next Save puts them back.
 */
#include "game/state/game_data.h"

#include <set>

#include "game/foundation/service.h"
#include "game/model/game_def.h"

namespace state {

SERVICE(GameData, [] {
  Get<model::GameDef>();  // what a new player has stands there
  return std::make_shared<GameData>();
})

namespace {
using Others = std::map<std::string_view, std::string>;

// The text must end with the brace of the record. It is taken off and put back behind the others:
// {"A":1} and "B":2 give {"A":1,"B":2}, while {} gets no comma.
void AddOthers(std::string& text, const Others& others, std::string_view record) {
  auto found = others.find(record);
  if (found == others.end()) return;
  text.pop_back();
  if (text.back() != '{') text += ',';
  text.append(found->second) += '}';
}

void KeepOthers(Others& others, std::string_view record, const Json& json, const ValueType& type, const void* value) {
  if (type.kind != ValueType::Table) return;
  auto& table = static_cast<const TableType&>(type);
  std::set<std::string_view> known;
  for (std::size_t i = 0, count = table.Count(value); i < count; ++i) known.insert(table.At(value, i).name);
  // ToText writes these two itself, so as others they would stand there twice.
  if (record.empty()) known.insert({"Version", "Timestamp"});
  std::string text;
  for (auto& [name, member] : json.as_object())
    if (!known.contains(std::string_view(name)) && !member.is_null())
      text.append(text.empty() ? "" : ",").append(Write(Json(name))).append(":").append(Write(member));
  if (text.empty()) others.erase(record);
  else others[record] = std::move(text);
}
}  // namespace

std::string GameSave::ToText() const {
  std::string text = "{\"Version\":" + std::to_string(Version) + ",\"Timestamp\":" + std::to_string(Timestamp);
  for (auto& section : All()) {
    text.append(",\"").append(section.type->name).append("\":") +=
        WriteValue(*section.type->value, section.object.get());
    AddOthers(text, Others, section.type->name);
  }
  text += '}';
  AddOthers(text, Others, "");
  return text;
}

bool GameSave::Read(const Json& state) {
  if (!state.is_object()) throw std::runtime_error("expected an object");
  Version = ReadMember<int>(state, "Version");
  Timestamp = ReadMember<std::int64_t>(state, "Timestamp");
  KeepOthers(Others, "", state, valueType<GameSave>, this);
  bool whole = true;
  // &= evaluates both sides, so a damaged section doesn't keep the next ones from being read.
  for (auto& section : All()) whole &= ReadSection(section.type->name, state);
  if (whole && present.empty()) throw std::runtime_error("it holds nothing that the game knows");
  return whole;
}

// True also for a record that is absent, null or of an unknown name, so only Has tells whether
// anything was read.
bool GameSave::ReadSection(std::string_view name, const Json& state) {
  auto* record = FindMember(state, name);
  auto section = std::ranges::find(All(), name, [](auto& section) { return std::string_view(section.type->name); });
  if (!record || record->is_null() || section == All().end()) return true;
  try {
    FillValue(*section->type->value, section->object.get(), *record);
    KeepOthers(Others, section->type->name, *record, *section->type->value, section->object.get());
    // Comes last, so a section that threw halfway isn't counted and Restore leaves it alone.
    present.push_back(section->type->name);
    return true;
  } catch (const std::exception& error) {
    Console::Error("The saved " + std::string(name) + " can't be read: " + error.what());
    return false;
  }
}

bool GameSave::Has(std::string_view section) const { return std::ranges::find(present, section) != present.end(); }

std::vector<std::string_view> GameData::Save(GameSave& save) const {
  save.Version = AppStateVersion;
  save.Others = others;
  std::vector<std::string_view> failed;
  for (auto& section : All()) {
    try {
      section.type->save(section.object.get(), save.Find(section.type->name));
    } catch (...) {
      LogCurrentException("saving " + std::string(section.type->name));
      failed.push_back(section.type->name);
    }
  }
  return failed;
}

void GameData::Restore(const GameSave& save) {
  // Replaced as a whole, even when sections are skipped below.
  others = save.Others;
  for (auto& section : All()) {
    if (!save.Has(section.type->name)) continue;
    try {
      section.type->restore(section.object.get(), save.Find(section.type->name));
    } catch (...) {
      LogCurrentException("restoring " + std::string(section.type->name));
    }
  }
}

}  // namespace state
