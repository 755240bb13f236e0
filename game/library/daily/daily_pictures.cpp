/*
 * Gives each day of seven months a picture out of the pools and adds these to the definition as
 * one more pool. The choice comes from hashes of picture and date, so the same pools, month and
 * painted pictures lead to the same result without a saved plan. A painted day keeps its picture
 * while that exists, as the painted id carries the date. Dates present in the definition are
 * skipped, so a repeated call adds only what is new.
 */
#include "game/library/daily/daily_pictures.h"

#include <map>
#include <set>

#include "engine/core/format.h"
#include "engine/core/time.h"
#include "game/foundation/container.h"
#include "game/foundation/dates.h"
#include "game/foundation/moments.h"
#include "game/foundation/time_provider.h"
#include "game/library/levels_provider.h"
#include "game/library/library_controller.h"
#include "game/painting/levels_progress.h"
#include "game/painting/preview.h"

namespace library {

using model::LevelDef;

AT(Init, "DailyPictures", UpdateDailyPictures)
AT(QuitCore, After("Pictures"), "DailyPictures", UpdateDailyPictures)

namespace {

// Neither step loses anything, as the multiplier is odd, so two different values never come out
// equal.
std::uint64_t Mix(std::uint64_t value) {
  value = (value ^ (value >> 31)) * 0x9E3779B97F4A7C15;
  return value ^ (value >> 29);
}
// Written out instead of std::hash, whose values may differ between platforms and would change the
// pictures.
std::uint64_t Hash(std::string_view text) {
  std::uint64_t hash = 0xCBF29CE484222325;
  for (unsigned char letter : text) hash = (hash ^ letter) * 0x100000001B3;
  return hash;
}

LevelDef ForDay(const LevelDef& picture, const std::string& date) {
  auto level = picture;
  level.Id += "@" + date;
  level.Name = picture.GetName();
  level.Image = picture.GetImage();
  level.Preview = painting::PreviewName(level.Id);
  level.Topics.clear();
  level.Dates = {date};
  return level;
}

}  // namespace

void UpdateDailyPictures() {
  auto painted = Get<painting::LevelsProgressController>().GetLevelIdsInProgress();
  std::ranges::copy(Get<PineStoryData>().CompletedLevels, std::back_inserter(painted));
  if (AddDailyPictures(Get<PineStoryDef>(), Time::ToLocal(Get<TimeProvider>().GetUtcTime()), painted))
    Get<LevelsProvider>().Forget();
}

bool AddDailyPictures(PineStoryDef& def, std::int64_t now, const std::vector<std::string>& painted) {
  // These point into the pools of def, so nothing may be added there before the last step.
  std::vector<std::pair<std::uint64_t, const LevelDef*>> pictures;
  std::set<std::string> taken;
  for (auto& pool : def.RandomLevels.Pools)
    for (auto& level : pool.Levels) {
      if (level.Dates.empty()) pictures.emplace_back(Hash(level.Id), &level);
      else taken.insert(level.GetDate());
    }
  if (pictures.empty()) return false;
  // Months counted in one row: January 2026 is 24312, and five months back is 24307, which is
  // 2025.08.
  int month = std::stoi(FormatDate(now, "%Y")) * 12 + std::stoi(FormatDate(now, "%m")) - 1;
  std::set<std::string> whole, months;
  for (int each = month - 5; each <= month + 1; ++each)
    whole.insert(Format("{0:0000}.{1:00}", each / 12, each % 12 + 1));
  months = whole;
  std::map<std::string, std::string> kept;  // by their days
  std::set<std::string> known;              // wherever they were painted
  for (auto& id : painted) {
    known.insert(id.substr(0, id.find('@')));
    if (auto at = id.find('@'); at != id.npos && foundation::ParseDate(id.substr(at + 1), DayFormat)) {
      kept.emplace(id.substr(at + 1), id.substr(0, at));
      months.insert(id.substr(at + 1, whole.begin()->size()));
    }
  }
  // The list must not be empty. The highest mix of picture and day wins, whatever its place in the
  // list, and is taken out by putting the last one there.
  auto take = [](auto& from, const std::string& date) {
    auto best =
        std::ranges::max_element(from, {}, [today = Hash(date)](auto& picture) { return Mix(picture.first ^ today); });
    auto* taken = best->second;
    *best = from.back();
    from.pop_back();
    return taken;
  };

  constexpr int Day = 24 * 3600;
  PineRandomPoolDef days;
  for (auto& name : months) {
    auto left = pictures;  // no picture comes twice a month, if there are enough
    for (auto one = kept.lower_bound(name); one != kept.end() && one->first.starts_with(name); ++one) {
      auto found = std::ranges::find(left, one->second, [](auto& picture) { return picture.second->Id; });
      // A day is claimed only when its picture is still found; otherwise it gets another one
      // below.
      if (found == left.end() || !taken.insert(one->first).second) continue;
      days.Levels.push_back(ForDay(*found->second, one->first));
      left.erase(found);
    }
    if (!whole.contains(name)) continue;
    auto day = *foundation::ParseDate(name + ".01", DayFormat);
    std::vector<std::pair<std::string, const LevelDef*>> chosen;
    for (std::string date; (date = FormatDate(day, DayFormat)).starts_with(name); day += Day) {
      if (taken.contains(date)) continue;
      if (left.empty()) left = pictures;
      auto* picture = take(left, date);
      chosen.emplace_back(date, picture);
    }
    // Only days whose picture the player knows get another one: all others stay as they are.
    std::erase_if(left, [&](auto& picture) { return known.contains(picture.second->Id); });
    // The known ones have left the list by now. When it has run empty, the known picture stays.
    for (auto& [date, picture] : chosen)
      days.Levels.push_back(ForDay(known.contains(picture->Id) && !left.empty() ? *take(left, date) : *picture, date));
  }
  if (days.Levels.empty()) return false;
  def.RandomLevels.Pools.push_back(std::move(days));
  return true;
}

}  // namespace library
