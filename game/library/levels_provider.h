#pragma once
#include "engine/assets/asset.h"
#include "game/foundation/time_provider.h"
#include "game/library/library_def.h"
#include "game/painting/packed_image.h"
#include "game/play/lobby/game_mode.h"

namespace library {

using model::LevelDef;
using model::LevelTopic;

using play::LevelDataExt;
using Levels = std::vector<LevelDataExt>;

inline constexpr const char* DayFormat = "%Y.%m.%d";  // of the days that pictures are for

// The catalogue of the library's pictures: by topic, and one for each day.
class LevelsProvider {
public:
  LevelsProvider(library::PineStoryDef& def, TimeProvider& time) : def(def), time(time) {}
  // Those of content/pictures, to the pool without a list: before anybody asks for anything. What lies in Packs and
  // Guests is sold or won, and hangs elsewhere.
  Task<> AddPictures();
  void FillPool();  // the same, once they are known
  void Forget();    // what the definitions said before

  const std::vector<Color>& GetColors(const std::string& levelId) const;  // some of those with most segments

  const Levels& GetAllThematicLevels();
  const Levels& GetLevelsByTopic(LevelTopic topic);
  // Mixes rarities, the smallest unfinished picture of each first.
  static Levels SortThematicLevels(Levels levels);
  static Levels SortLevelsByRule(Levels levels, const std::vector<model::LevelRarity>& rule);
  // The number is for its lock.
  bool IsThematicLevelAvailable(const LevelDef& level, int& minLevel) const;

  // Days are those of the player's wall clock. They begin at an hour that the definitions set, and are written
  // "2024.03.15", months "2024.03".
  std::string GetCurrentDateString(bool checkHour) const;
  std::string GetCurrentMonth() const { return GetCurrentDateString(true).substr(0, 7); }
  const Levels& GetAllDailyLevels();  // in their order
  Levels GetDailyLevelByMonth(const std::string& month);
  std::vector<std::string> GetDailyAllMonths();  // the latest first

private:
  template <class Condition>
  Levels Collect(Condition isWanted) const;
  library::PineStoryDef& def;
  TimeProvider& time;
  Asset<painting::PictureIndex> pictures;
  std::optional<Levels> thematic, daily;
  std::map<LevelTopic, Levels> topics;

public:
  Scope scope;
};

}  // namespace library
