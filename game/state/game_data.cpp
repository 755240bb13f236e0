#include "game/state/game_data.h"

#include "game/foundation/service.h"
#include "game/model/game_def.h"

namespace state {

SERVICE(GameData, [] {
  Get<model::GameDef>();  // what a new player has stands there
  return std::make_shared<GameData>();
})

std::string GameSave::ToText() const {
  std::string text = "{\"Version\":" + std::to_string(Version) + ",\"Timestamp\":" + std::to_string(Timestamp);
  for (auto& section : All())
    text.append(",\"").append(section.type->name).append("\":") +=
        WriteValue(*section.type->value, section.object.get());
  return text += "}";
}

bool GameSave::Read(const Json& state) {
  if (!state.is_object()) throw std::runtime_error("expected an object");
  Version = ReadMember<int>(state, "Version");
  Timestamp = ReadMember<std::int64_t>(state, "Timestamp");
  bool whole = true;
  for (auto& section : All()) whole &= ReadSection(section.type->name, state);
  if (whole && present.empty()) throw std::runtime_error("it holds nothing that the game knows");
  return whole;
}

bool GameSave::ReadSection(std::string_view name, const Json& state) {
  auto* record = FindMember(state, name);
  auto section = std::ranges::find(All(), name, [](auto& section) { return std::string_view(section.type->name); });
  if (!record || record->is_null() || section == All().end()) return true;
  try {
    FillValue(*section->type->value, section->object.get(), *record);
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
