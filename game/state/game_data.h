#pragma once
#include <map>

#include "engine/core/json.h"
#include "game/model/sections.h"

namespace state {

// What is written of the player's state: a record for each feature that has one.
class GameSave : public model::Sections<GameSave> {
public:
  int Version = 0;
  std::int64_t Timestamp = 0;  // seconds of UTC

  std::string ToText() const;
  // Throws for what is no state at all. A damaged record is as good as an absent one; false when there were any.
  bool Read(const Json& state);
  bool ReadSection(std::string_view name, const Json& state);  // false when it is damaged
  bool Has(std::string_view section) const;                    // it has been read

  // What a newer version has stored beside all that, or a feature that this one lacks: it is written again as it is.
  // Members as text, by the record that they stand in; those that are records themselves below "".
  std::map<std::string_view, std::string> Others;

private:
  std::vector<std::string_view> present;
};

// The player's state as the game lives in it.
class GameData : public model::Sections<GameData> {
public:
  static constexpr int AppStateVersion = 40;  // how many changes of the layout there have been

  GameData() : Sections(true) {}
  std::vector<std::string_view> Save(GameSave& save) const;  // answers the sections that failed
  void Restore(const GameSave& save);                        // what the save has not stays as it is

private:
  std::map<std::string_view, std::string> others;  // see GameSave
};

}  // namespace state
