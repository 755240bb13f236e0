/*
 * Pins down how days get their pictures, how the page lists them by month and what painting one
 * brings. The first tests build bare definitions, run AddDailyPictures on them and read the new
 * days from the last pool. The later ones load JSON rules into a test state and ask the page model
 * and the game mode. Times are passed in or belong to the test state, so the expected dates are
 * fixed.
 */
#include <gtest/gtest.h>

#include <set>

#include "engine/core/json.h"
#include "game/foundation/dates.h"
#include "game/library/daily/daily_game_mode.h"
#include "game/library/daily/daily_page.h"
#include "game/library/daily/daily_pictures.h"
#include "game/library/levels_provider.h"
#include "game/library/library_controller.h"
#include "game/state/testing.h"

namespace library {
namespace {

constexpr std::int64_t January31 = 1769860800;  // 2026, 12:00

// The ids have a folder but no date, as those of pictures that hang in the library already. They
// all lie in one pool, so whatever the tests find in a pool behind it was added.
PineStoryDef Library(int pictures) {
  PineStoryDef def;
  auto& levels = def.RandomLevels.Pools.emplace_back().Levels;
  for (int i = 0; i < pictures; ++i) levels.push_back({.Id = "Nature/" + std::to_string(i), .SegmentsCount = 100 + i});
  return def;
}

TEST(DailyPictures, GiveEachDayOfSevenMonthsOneThatHangsInTheLibrary) {
  auto def = Library(40);
  // This date takes the third of January out of the days to be filled: hence the "- 1" below and
  // 30 pictures in January instead of 31.
  def.RandomLevels.Pools[0].Levels[7].Dates = {"2026.01.03"};  // that day has its own
  AddDailyPictures(def, January31);
  auto& days = def.RandomLevels.Pools.back().Levels;
  // August to December, January itself and February make 212 days, less the one that is taken.
  ASSERT_EQ(days.size(), 31u + 30 + 31 + 30 + 31 + 31 + 28 - 1);
  EXPECT_EQ(days.front().GetDate(), "2025.08.01");
  EXPECT_EQ(days.back().GetDate(), "2026.02.28");
  std::set<std::string> ofJanuary;
  for (auto& day : days) {
    EXPECT_EQ(day.Id, day.GetImage() + "@" + day.GetDate());
    if (day.GetMonth() == "2026.01") ofJanuary.insert(day.GetImage());
  }
  // The set drops repetitions, so 30 means that no picture comes twice in the month; 40 are enough
  // for that.
  EXPECT_EQ(ofJanuary.size(), 30u);
  // Compares addresses: the lookup must lead to the element in the new pool and not merely to an
  // equal one.
  EXPECT_EQ(def.FindLevel(days[5].Id), &days[5]);
}

TEST(DailyPictures, StayWhatTheyWereWhenTimePassesAndPicturesCome) {
  auto before = Library(40), later = Library(40), more = Library(44);
  AddDailyPictures(before, January31);
  // Forty days on it is 12 March, and the span of months runs from October to April.
  AddDailyPictures(later, January31 + 40 * 24 * 3600);
  AddDailyPictures(more, January31);
  std::vector<std::string> painted;
  for (auto& day : before.RandomLevels.Pools.back().Levels) painted.push_back(day.Id);
  auto kept = Library(44);
  // With 44 pictures some days would change, but the painted ids fix the picture of each day they
  // name.
  AddDailyPictures(kept, January31, painted);
  EXPECT_EQ(kept.RandomLevels.Pools.back().Levels.size(), painted.size());
  for (auto& id : painted) EXPECT_TRUE(kept.FindLevel(id)) << "it was painted, and is another one: " << id;
  auto old = Library(40);
  // These days lie outside the seven months. Two of the three ids are still added to the usual
  // 212, among them the leap day.
  AddDailyPictures(old, January31, {"Nature/3@2024.02.29", "Nature/4@2024.02", "Nature/5@3000.01.01"});
  EXPECT_EQ(old.RandomLevels.Pools.back().Levels.size(), painted.size() + 2);
  EXPECT_TRUE(old.FindLevel("Nature/3@2024.02.29"));

  int same = 0;
  for (auto& day : before.RandomLevels.Pools.back().Levels) {
    // October to February belong to both spans. Months can be compared as text because they are
    // written year first and with two digits.
    if (day.GetMonth() >= "2025.10") EXPECT_TRUE(later.FindLevel(day.Id)) << day.Id;
    same += more.FindLevel(day.Id) != nullptr;
  }
  EXPECT_GT(same, 150);  // of 212
}

// An id without a date counts as painted too. Its picture must vanish from all days, and only the
// days that showed it may change, which the count at the end compares.
TEST(DailyPictures, AreNewToThePlayerWhileThereAreSome) {
  auto before = Library(80), after = Library(80);
  AddDailyPictures(before, January31);
  auto& days = before.RandomLevels.Pools.back().Levels;
  auto known = days.back().GetImage();
  AddDailyPictures(after, January31, {known});
  int changed = 0;
  for (auto& day : after.RandomLevels.Pools.back().Levels) {
    EXPECT_NE(day.GetImage(), known);
    changed += !before.FindLevel(day.Id);
  }
  EXPECT_EQ(changed, std::ranges::count(days, known, &model::LevelDef::GetImage));
}

// The second call finds all days filled and returns false. In March only March and April are
// missing, 31 + 30 days, and they come in a pool of their own with the pictures a fresh start
// would give.
TEST(DailyPictures, GoOnInAGameThatStaysOpen) {
  auto open = Library(40), fresh = Library(40);
  constexpr auto March = January31 + 40 * 24 * 3600;
  EXPECT_TRUE(AddDailyPictures(open, January31));
  EXPECT_FALSE(AddDailyPictures(open, January31));
  EXPECT_TRUE(AddDailyPictures(open, March));
  AddDailyPictures(fresh, March);
  auto& added = open.RandomLevels.Pools.back().Levels;
  EXPECT_EQ(added.size(), 61u);  // of March and April
  for (auto& day : added) EXPECT_TRUE(fresh.FindLevel(day.Id)) << day.Id;
}

// A single picture is repeated on all 212 days. Without one, no pool is added, not even an empty
// one.
TEST(DailyPictures, NeedNoMoreThanOnePictureAndMayBeMissing) {
  auto one = Library(1), none = Library(0);
  AddDailyPictures(one, January31);
  EXPECT_EQ(one.RandomLevels.Pools.back().Levels.size(), 212u);
  AddDailyPictures(none, January31);
  EXPECT_EQ(none.RandomLevels.Pools.size(), 1u);
}

// The new day begins at 11. "Next" lies in the coming month and "F" one month before the six that
// have tabs, so both ends of the list are tested.
constexpr auto Rules =
    R"({"IsFeatureEnabled": true, "StarMode": "ByRarity", "PineDaily": {"HourOfNewDay": 11, "FreeDays": 2},
    "RandomLevels": {"Pools": [{"Levels": [
      {"Id": "Owl", "Dates": ["2026.01.15"]}, {"Id": "Sea", "Dates": ["2026.01.02"]},
      {"Id": "Next", "Dates": ["2026.02.01"]},
      {"Id": "A", "Dates": ["2025.12.31"]}, {"Id": "B", "Dates": ["2025.11.05"]}, {"Id": "C", "Dates": ["2025.10.05"]},
      {"Id": "D", "Dates": ["2025.09.05"]}, {"Id": "E", "Dates": ["2025.08.05"]}, {"Id": "F", "Dates": ["2025.07.05"]}
    ]}]}})";

struct TestLibrary : state::TestState {
  explicit TestLibrary(const char* rules = Rules) { Fill(Get<PineStoryDef>(), ParseJson(rules)); }
};

TEST(PineDailyPage, ShowsSixMonthsAtMostAndOpensWhereItIsAsked) {
  TestLibrary game;
  PineDailyPageModel page;
  EXPECT_EQ(page.Months, (std::vector<std::string>{"2026.01", "2025.12", "2025.11", "2025.10", "2025.09", "2025.08"}));
  EXPECT_EQ(page.CurrentTab, "2026.01");
  EXPECT_EQ(page.Day, "2026.01.14");  // at 10:00 the new day has not begun
  // Owl is listed although its day, the 15th, is still to come; Sea, of the 2nd, stands before it.
  ASSERT_EQ(page.Levels.size(), 2u);
  EXPECT_EQ(page.Levels[0].Def.Id, "Sea");
  page.GoToMonth("2025.12");
  EXPECT_EQ(page.Levels.at(0).Def.Id, "A");
  EXPECT_EQ(PineDailyPageModel("2025.11.05").CurrentTab, "2025.11");
  EXPECT_EQ(PineDailyPageModel("2025.07.05").CurrentTab, "2026.01");  // it has no tab any more
  // Winning the July picture gives its month a tab, though it is older than the six.
  PineDailyGameMode(*Get<PineStoryController>().GetDef().FindLevel("F")).EndGame(true);
  EXPECT_EQ(PineDailyPageModel("2025.07.05").CurrentTab, "2025.07") << "but it was painted";
}

TEST(PineDailyPage, IsEmptyWithoutPictures) {
  TestLibrary game("{}");
  PineDailyPageModel page;
  EXPECT_TRUE(page.Months.empty());
  EXPECT_TRUE(page.Levels.empty());
}

// A lost game neither pays nor counts. The second win is played through a new mode object and
// still pays nothing, so what was finished is kept in the state and not in the mode.
TEST(PineDailyGameMode, CountsForTheLibraryOnceAndCostsNoEnergy) {
  TestLibrary game;
  auto& library = Get<PineStoryController>();
  auto owl = *library.GetDef().FindLevel("Owl");
  PineDailyGameMode mode(owl);
  EXPECT_EQ(mode.RequiredEnergy(), 0);
  EXPECT_TRUE(mode.EndGame(false)->Rewards.empty());
  EXPECT_EQ(library.GetNumCompletedLevels(), 0);
  EXPECT_FALSE(mode.EndGame(true)->Rewards.empty());
  EXPECT_TRUE(PineDailyGameMode(owl).EndGame(true)->Rewards.empty());
  EXPECT_EQ(library.GetNumCompletedLevels(), 1);
}

}  // namespace
}  // namespace library
