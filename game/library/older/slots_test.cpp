/*
 * Checks drawing, placing, sorting and unlocking in the older library against a small set of rules
 * with six pictures and two leagues. Each test drives the slots controller and compares the saved
 * data, which it also writes directly to set up a case. Draw pays with energy and leaves the
 * picture as the taken one; a test has to confirm, reject or clear it before another can be drawn.
 */
#include "game/library/older/slots.h"

#include <gtest/gtest.h>

#include "game/analytics/resources.h"
#include "game/state/testing.h"

namespace library {
namespace {

// The first draw is free, the second costs 5, and each later one costs 10, the last entry. The
// place of a quality in this list matches its index in the pity timers.
constexpr auto Rules = R"({"RandomLevels": {
  "EnergyCost": [0, 5, 10],
  "Qualities": [{"Weight": 70, "PityTimer": -1}, {"Id": 1, "Weight": 25, "PityTimer": 5}, {"Id": 2, "Weight": 5, "PityTimer": 20}],
  "Pools": [{"Behaviour": "LevelsOrder", "Levels": [{"Id": "A"}, {"Id": "B"}, {"Id": "C", "Size": "S"}]},
            {"Behaviour": "Random", "Levels": [{"Id": "D"}, {"Id": "E", "Quality": 1}, {"Id": "F", "Quality": 2}]}]},
  "Leagues": [{"NumSlots": 2}, {"NumSlots": 4}]})";

struct OlderLibrary : testing::Test, state::TestState {
  OlderLibrary() {
    Fill(Get<PineStoryDef>(), ParseJson(Rules));
    Get<model::ResourcesController>().Add(model::ResourceType::Energy, 100, model::ResourceChangedReason::None);
    // Creates the two slots of the first league; without them InSlots would throw.
    Slots().FitToLeague();
  }
  PictureSlotsController& Slots() { return Get<PictureSlotsController>(); }
  PineStoryData& Data() { return Get<PineStoryData>(); }
  // Advance(0) lets the task run to its end. The result is empty if nothing could be drawn, and it
  // is the old picture if one was still waiting.
  std::string Draw() {
    auto taking = Slots().TakeRandomLevel(RandomLevelConditions::Energy);
    Advance(0);
    return Data().TakenLevel;
  }
  std::string InSlots() { return Data().Slots->at(0) + "," + Data().Slots->at(1); }
};

TEST_F(OlderLibrary, DrawsEachPictureOnceAndThenWhatWasThrownAway) {
  std::string drawn;
  for (int i = 0; i < 8 && Slots().HasAvailableRandomLevels(); ++i) {
    drawn += Draw();
    // B, the second picture, is thrown away, so it must turn up once more later. The others count
    // as finished.
    if (i == 1) Slots().Reject();
    else Data().CompletedLevels.push_back(std::exchange(Data().TakenLevel, {}));
  }
  EXPECT_EQ(drawn.substr(0, 3), "ABC");
  // Seven draws in all. The random pool may come in another order, so only the counts are
  // compared.
  EXPECT_EQ(std::multiset(drawn.begin(), drawn.end()), (std::multiset{'A', 'B', 'B', 'C', 'D', 'E', 'F'}));
  EXPECT_EQ(Draw(), "");
  // The draw just before found nothing and must cost nothing: 0, 5 and five times 10 leave 45.
  EXPECT_EQ(Get<model::ResourcesController>().Get(model::ResourceType::Energy), 100 - 0 - 5 - 5 * 10);
}

TEST_F(OlderLibrary, OwesRareOnesAfterAWhile) {
  Data().CompletedLevels = {"A", "B", "C"};
  struct {
    std::vector<int> timers;
    std::vector<std::string> gone;
    std::string drawn;
    // In the first case both timers have reached their limits, 5 and 20. The rarer F wins and
    // resets quality 1 as well. With F gone, E comes and the timer of quality 2 runs on to 21. In
    // the third case neither E nor F is left, so D comes and both timers grow. The last case
    // starts with a list that is too short and gets extended.
    std::vector<int> after;
  } cases[] = {{{0, 7, 20}, {}, "F", {0, 0, 0}},
               {{0, 7, 20}, {"F"}, "E", {0, 0, 21}},
               {{0, 5, 3}, {"E", "F"}, "D", {0, 6, 4}},
               {{0, 5}, {"F"}, "E", {0, 0, 1}}};
  for (auto& [timers, gone, drawn, after] : cases) {
    Data().QualityPityTimers = timers;
    // With A, B and C finished the ordered pool is used up, and the choice falls among D, E and F.
    Data().CompletedLevels = {"A", "B", "C"};
    Data().CompletedLevels.insert(Data().CompletedLevels.end(), gone.begin(), gone.end());
    EXPECT_EQ(Draw(), drawn);
    EXPECT_EQ(Data().QualityPityTimers, after);
    Data().TakenLevel.clear();
  }
}

TEST_F(OlderLibrary, KeepsWhatWaitsAndChangesPlaces) {
  for (int i = 0; i < 2; ++i) {
    Draw();
    // -1 stands for the first free slot, so A goes to 0 and B to 1. Once both are full it throws,
    // and C stays taken.
    Slots().Confirm(-1);
  }
  EXPECT_EQ(Draw(), "C");
  EXPECT_THROW(Slots().Confirm(-1), std::logic_error);
  // The rules are filled in again afterwards, while the waiting picture has to come back from the
  // saved data.
  Restart();
  Fill(Get<PineStoryDef>(), ParseJson(Rules));
  EXPECT_EQ(Data().TakenLevel, "C");
  EXPECT_EQ(Draw(), "C") << "nothing is drawn or paid while one waits";
  Slots().Confirm(0);
  EXPECT_EQ(InSlots(), "C,B");
  EXPECT_EQ(Data().ReplacedLevels, std::vector<std::string>{"A"});
  EXPECT_TRUE(Slots().IsLevelNew("C"));
  EXPECT_FALSE(Slots().IsLevelNew("A"));
  Slots().MarkLevelAsSeen("C");
  // C has been marked as seen and B has not, so B moves to the front.
  Slots().Sort(PineSorting::NewFirst);
  EXPECT_EQ(InSlots(), "B,C");
  Slots().Clear(0);
  Slots().Sort(PineSorting::SmallFirst);
  // Clearing slot 0 removed B; sorting then moves C forward and leaves the empty slot at the end.
  EXPECT_EQ(InSlots(), "C,");
}

TEST_F(OlderLibrary, ConditionsAskWhatLiesInSlots) {
  Draw();
  Slots().Confirm(1);
  struct {
    const char* condition;
    bool passes;
  } cases[] = {{R"({"$Type": "PineStoryHasEnoughLevelsRestrictionDef", "RequiredAmount": 1})", true},
               {R"({"$Type": "PineStoryHasEnoughLevelsRestrictionDef", "RequiredAmount": 2})", false},
               {R"({"$Type": "PineStoryHasFreeSlotsRestrictionDef"})", true},
               {R"({"$Type": "PineStoryHasEmptySlotRestrictionDef", "Slot": 0})", true},
               {R"({"$Type": "PineStoryHasEmptySlotRestrictionDef", "Slot": 1})", false},
               {R"({"$Type": "PineStoryHasSpecificLevelRestrictionDef", "SlotIdx": 1, "LevelId": "A"})", true},
               {R"({"$Type": "PineStoryHasSpecificLevelRestrictionDef", "SlotIdx": 9, "LevelId": "A"})", false},
               {R"({"$Type": "PineStoryCanTakeLevelRestrictionDef", "Conditions": "Energy"})", true},
               {R"({"$Type": "PineStoryCanTakeLevelRestrictionDef", "Conditions": "Ad"})", false}};
  for (auto [condition, passes] : cases) {
    std::shared_ptr<model::RestrictionDef> one;
    Fill(one, ParseJson(condition));
    EXPECT_EQ(one->IsPasses(), passes) << condition;
  }
}

// They open one after the other where he looks; whoever comes from the newer library has as many unseen ones as
// leagues.
TEST_F(OlderLibrary, LeavesNewSlotsForThePlayerToSee) {
  struct {
    std::size_t had;
    int unseen, league;
    // Slots open before the player has seen the new ones. In the second case two stay unseen, so
    // the size remains 2 until they are applied. The last case has more than its league allows and
    // is cut from 4 to 2.
    std::size_t slots;
  } cases[] = {{2, 0, 0, 2}, {2, 2, 1, 2}, {4, 0, 1, 4}, {0, 6, 1, 2}, {4, 0, 0, 2}};
  for (auto [had, unseen, league, slots] : cases) {
    Data().Slots->assign(had, "");
    Data().NumUnappliedSlots = unseen;
    Data().CurrentLeagueIdx = league;
    Slots().FitToLeague();
    EXPECT_EQ(Data().Slots->size(), slots) << had << " " << unseen << " " << league;
    Get<PineStoryController>().ApplyUnappliedSlots();
    EXPECT_EQ(Data().Slots->size(), league ? 4u : 2u);
  }
}

}  // namespace
}  // namespace library
