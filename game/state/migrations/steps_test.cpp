/*
 * Runs single migration steps on small states and compares one place in the result with what is
 * expected, then runs the whole chain on an empty and on an oddly shaped state. Both tests first
 * set up a TestEconomy from the same small definitions, since steps look up quests and days there.
 * A table drives the first test: the step is found by its version among the registered ones, run
 * directly, and its result read back by path.
 */
#include "game/state/migrations/steps.h"

#include <gtest/gtest.h>

#include "game/model/testing.h"

namespace state {
namespace {

// Four days hold one quest each, so a case completes days by naming letters: A, B and C finish
// days 0 to 2. A is restricted by B and B by C, and version 0 expects both B and C as completed
// although its record names only A and D. Sofa begins with a hidden item, and version 7 expects
// Red, the next one. League 1 has five slots, as many as the Slots list that version 31 expects.
// BirdIsland is not defined here, so step 33 does its clean-up.
constexpr auto Definitions = R"({
  "Quests": {
    "Days": [{"Quests": ["A"]}, {"Quests": ["B"]}, {"Quests": ["C"]}, {"Quests": ["D"]}],
    "Quests": [
      {"Id": "A", "Restriction": [{"$Type": "QuestCompletedRestrictionDef", "QuestId": "B"}], "Cost": {"Type": "Star", "Amount": 5},
       "Scenarios": [{"Slots": ["Sofa"]}, {"Slots": ["Lamp"]}, {"Slots": ["Rug"]}]},
      {"Id": "B", "Restriction": [{"$Type": "QuestCompletedRestrictionDef", "QuestId": "C"}], "Scenarios": [{"Slots": ["Sofa"]}]},
      {"Id": "LastStop", "Cost": {"Type": "Star", "Amount": 2}, "Scenarios": [{}, {}]},
      {"Id": "SeatForTobi", "Cost": {"Type": "Star", "Amount": 4}, "Scenarios": [{}]},
      {"Id": "GuestBook", "Cost": {"Type": "Star", "Amount": 9}, "Scenarios": [{}]}]},
  "Slots": {"Slots": [{"Id": "Sofa", "Items": [{"Id": "Secret", "IsHidden": true}, {"Id": "Red"}]}, {"Id": "Lamp", "Items": [{"Id": "Tall"}]}]},
  "StoryLevels": {"Levels": [{"Id": "Owl"}, {"Id": "Cat"}, {"Id": "Fox"}, {"Id": "NewYear"}]},
  "PineStrike": {"StartStages": [{"Levels": 2}], "LoopStages": [{"Levels": 3}]},
  "PineStory": {
    "Leagues": [{"NumSlots": 3}, {"RequiredLevels": 2, "NumSlots": 5}, {"RequiredLevels": 9, "NumSlots": 7}],
    "RandomLevels": {"Pools": [{"Levels": [{"Id": "NewCat"}, {"Id": "Cat"}, {"Id": "Owl"}]}, {"Levels": [{"Id": "Elk"}, {"Id": "NewYear"}, {"Id": "Hen"}]}]}}})";

// What a step makes of a record. "=" leaves it as it was; none: it is gone.
struct Case {
  int version;
  // before is the whole state, path the one place compared; whatever else a step changes goes
  // unseen and needs a row of its own. after is JSON text, so a plain string carries its own
  // quotes.
  const char *before, *path, *after;
};
// Each step runs alone, so before has the layout of just that version. Version 37 keeps the old
// quest name, appends its two new ones and moves to day 1, as A, the only quest of day 0, is
// completed. The rows of version 38 all begin at day 2: with A, B and C completed it becomes 3;
// without C GoToDay falls back to 2, which is no gain; and 1.2 is later than 0.412. In version 39
// the lesson is renamed where it stands, and the migration lesson comes last.
const Case Cases[] = {
    {0, R"({"Player":{"Quenari":{"CurrentDay":{"Idx":2,"Quests":[{"DefId":"A"}],"LastCompletedQuestId":"D"}}}})",
     "Quests/CompletedQuests", R"(["B","C","D"])"},
    {0, R"({"Player":{"Quenari":{"CurrentDay":{}}}})", "Quests",
     R"({"CurrentDayIdx":0,"CompletedQuests":[],"ActiveQuests":[],"CurrentQuestId":""})"},
    {1, R"({"Quests":{"CompletedQuests":["07_VerandaMailbox"]},"Player":{"Quenari":{"Rooms":[{"Slots":[]}]}}})",
     "Player/Quenari/Rooms/0/Slots/0/ItemId", R"("VerandaMailboxNormal1Prefab")"},
    {1, R"({"Quests":{"CompletedQuests":["07_VerandaMailbox"]},"Player":{"Quenari":{"Rooms":[]}}})", "Player", "="},
    {4, R"({"Player":{"HasCashbox":false}})", "Events/CashboxEvents", "[]"},
    {4, R"({"Events":{"CompletedEvents":["A"]}})", "Events", "="},
    {5, R"({"Player":{"Resources":[1],"Lobby":{"A":1}}})", "Resources", R"({"Resources":[1]})"},
    {5, R"({"Player":{"Resources":[1],"Lobby":{"A":1}}})", "Player", "="},
    {7,
     R"({"Quests":{"CompletedQuests":["B"],"ActiveQuests":[{"DefId":"A","CurrentScenario":2}]},"Slots":{"Slots":[]}})",
     "Slots/Slots",
     R"([{"Id":"Sofa","ItemId":"Red","State":1,"AcquiredItems":["Red"]},{"Id":"Lamp","ItemId":"Tall","State":1,"AcquiredItems":["Tall"]}])"},
    {11, R"({"Heroes":{"Heroes":[{"Type":1,"Position":5}]}})", "Heroes/Heroes/0",
     R"({"Type":1,"Positions":[{"Location":"Home","Position":5}]})"},
    {12, R"({"Quenari":{"CatName":"Tom"},"Variables":"Hour=7;"})", "Variables", R"("Hour=7;CatName=Tom;")"},
    {12, R"({"Quenari":{"CatName":"Tom"}})", "Quenari", "="},
    {17,
     R"({"Events":{"CompletedEvents":["A","B","A","ContestEvent"],"CompleteTime":[{"Id":"A","Time":5},{"Id":"B","Time":6}]}})",
     "Events", R"({"History":{"Entries":[{"Id":"A","Time":0,"Action":2},{"Id":"B","Time":6,"Action":2}]}})"},
    {20, R"({"Heroes":{"Heroes":[{"Type":0,"SkinId":"Casual"},{"Type":1,"SkinId":"Sunday"},{"SkinId":"Lost"}]}})",
     "HeroSkins/HeroSkins",
     R"([{"HeroType":0,"AcquiredSkins":["Casual"],"EquippedSkinId":"Casual"},{"HeroType":1,"AcquiredSkins":[],"ScenarioSkinId":"Sunday"}])"},
    {20, R"({"Heroes":{"Heroes":[{"SkinId":"Lost"}]}})", "Heroes", "="},
    {21,
     R"({"LevelSets":{"LevelSets":[{"UnlockedLevels":["A","B"]},{"CompletedLevels":["A"],"UnlockedLevels":["A",""]}]}})",
     "Chests", R"({"UnlockedLevels":["A","B"],"CompletedLevels":["A"]})"},
    {23, "{}", "StoryLevels",
     R"({"LastCompletedLevelIdx":-1,"NextRandomLevelIdx":-1,"IsNextRandomLevelNew":false,"RandomState":0})"},
    {25, R"({"SkinsWardrobe":{"LastDirtyHero":1}})", "SkinsWardrobe", R"({"LastDirtyWardrobe":1})"},
    {25, R"({"SkinsWardrobe":{"HeroWardrobes":[{"HeroType":1,"NewSkins":["A"]},{"HeroType":4}]}})",
     "Wardrobe/Wardrobes", R"([{"Type":1,"NewItems":["A"]}])"},
    {27, R"({"Heroes":{"AcquiredHeroes":[0,12,16,1]}})", "Heroes/AcquiredHeroes", "[0,1]"},
    {27, R"({"Heroes":{"AcquiredHeroes":[0,12,16,1]}})", "Minions/AcquiredMinions",
     R"(["DogMinion","BorderCollieMinion"])"},
    {29, R"({"Chests":{"UnlockedLevels":["A"],"CompletedLevels":["B"]},"RewardedLevels":{}})", "RewardedLevels",
     R"({"AcquiredLevelIds":["A","B"],"CompletedLevelIds":["B"]})"},
    // Three stars paid for what is left of the first quest, and for half of the second one.
    {31,
     R"({"StoryLevels":{"LastCompletedLevelIdx":0},"Quests":{"CompletedQuests":["A"],"ActiveQuests":[{"DefId":"LastStop","CurrentScenario":1}]},
             "Resources":{"Resources":[{"Type":2,"Amount":2}]}})",
     "PineStory/NewStarsBalance", "6"},
    {31, R"({"StoryLevels":{"LastCompletedLevelIdx":1}})", "PineStory",
     R"({"CompletedLevels":["NewCat","Cat","Owl"],"LastUsedIdx":-1,"CurrentLeagueIdx":1,"Slots":["","Elk","NewYear","Hen",""],"NumTakenLevels":3})"},
    {31, R"({"StoryLevels":{"LastCompletedLevelIdx":99}})", "PineStrike",
     R"({"CurrentStageIdx":1,"NumCompletedLevels":2,"UnappliedStages":[]})"},
    {31, R"({"StoryLevels":{"LastCompletedLevelIdx":-1}})", "PineStory", nullptr},
    {31,
     R"({"StoryLevels":{"LastCompletedLevelIdx":0},"LevelStrips":{"Strips":[{"DefId":"S","CompletedLevels":["1","2","3"]},{"DefId":"T","CompletedLevels":["1","2","3","4","5","6","7","8"]}]},
             "Resources":{"Resources":[{"Type":1,"Amount":7}]}})",
     "Resources/Resources/0/Amount", "2007"},
    {32, R"({"StoryLevels":{"LastCompletedLevelIdx":3},"PineStory":{"CompletedLevels":["NewCat","Owl"]}})",
     "PineStory/CompletedLevels", R"(["NewCat","Owl","Cat","NewYear"])"},
    {33,
     R"({"Heroes":{"Heroes":[{"Positions":[{"Location":"BirdIsland"},{"Location":"Home"},{"Location":"BirdIsland"}]}]}})",
     "Heroes/Heroes/0/Positions", R"([{"Location":"Home"}])"},
    {36, R"({"Quests":{"CompletedQuests":["01_BedRoomQuestBed"]},"Decors":{"Decors":[]}})", "Decors/Decors",
     R"([{"Id":"HomeDust","IsVisible":false}])"},
    {37, R"({"Quests":{"CompletedQuests":["05_BedRoomQuestInternet","A"],"CurrentDayIdx":0}})", "Quests",
     R"({"CompletedQuests":["05_BedRoomQuestInternet","A","05_VerandaQuestNewDay","01_StartNewDay"],"CurrentDayIdx":1})"},
    {38, R"({"Player":{"FirstLaunchVersion":"0.412"},"Quests":{"CompletedQuests":["A","B","C"],"CurrentDayIdx":2}})",
     "Quests/CurrentDayIdx", "3"},
    {38, R"({"Player":{"FirstLaunchVersion":"0.412"},"Quests":{"CompletedQuests":["A","B"],"CurrentDayIdx":2}})",
     "Quests", "="},
    {38, R"({"Player":{"FirstLaunchVersion":"1.2"},"Quests":{"CompletedQuests":["A","B","C"],"CurrentDayIdx":2}})",
     "Quests", "="},
    {39, R"({"Tutorials":{"CompletedTutorials":["PineStoryNewCoreTutorial","X"]}})", "Tutorials/CompletedTutorials",
     R"(["PineStoryCoreTutorial","X","PineStoryMigrationTutorial"])"},
};

TEST(MigrationSteps, GiveEachRecordItsNewForm) {
  model::TestEconomy economy(Definitions);
  for (auto& one : Cases) {
    SCOPED_TRACE(std::to_string(one.version) + " " + one.before);
    // The copy is made ahead of the run, since the step changes state in place; rows with "=" are
    // compared with it.
    auto state = ParseJson(one.before), before = state;
    // The list is not sorted, hence the search by number. Each version in the table needs a
    // registered step, as the result is used at once.
    std::ranges::find(AllMigrations(), one.version, &Migration::Version)->Run(state);
    // Looked up only after the run, which may have moved or created the place.
    auto* found = At(state, one.path);
    // Without an expected text the place must be absent; a member that is there but null would
    // fail, too.
    if (!one.after) EXPECT_FALSE(found);
    else if (!found) ADD_FAILURE() << Write(state);
    else
      EXPECT_EQ(*found, std::string_view(one.after) == "=" ? *At(before, one.path) : ParseJson(one.after))
          << Write(*found);
  }
}

// Each of them, whatever the state holds, also where it expects a list and finds something else.
TEST(MigrationSteps, LeadFromAnyVersionToTheNewest) {
  model::TestEconomy economy(Definitions);
  // The empty state has no version and so starts at 0. The other has lists where objects are
  // expected, numbers among the entries of its lists, and a level index of 5 where the definitions
  // have four levels.
  for (
      auto* text :
      {"{}",
       R"({"Player":5,"Quests":[],"Events":"","Heroes":{"Heroes":[1,{}]},"Slots":{"Slots":[7]},"StoryLevels":{"LastCompletedLevelIdx":5},
                          "PineStory":[],"LevelSets":{"LevelSets":[3]},"SkinsWardrobe":{"HeroWardrobes":[2,{}]},"Resources":{"Resources":[{}]}})"}) {
    auto state = ParseJson(text);
    Migrate(state, AllMigrations());
    // One past the last step, 39. A number without a step would end the chain there, so this also
    // shows that there is no gap.
    EXPECT_EQ(state.at("Version"), 40);
  }
}

}  // namespace
}  // namespace state
