/*
 * Checks the library from its rules up to its window. Most tests build a TestEconomy from the
 * small content below and ask the controllers directly; the page tests put the same content into a
 * whole game state, and the last one plays through the real screens. Expected numbers depend on
 * that content, so a changed amount, date or segment count there has to be followed through the
 * tests.
 */
#include <gtest/gtest.h>

#include "engine/core/json.h"
#include "engine/core/testing.h"
#include "game/library/levels_provider.h"
#include "game/library/library_controller.h"
#include "game/library/thematic_game_mode.h"
#include "game/model/economy/subscription.h"
#include "game/model/reward_kinds.h"
#include "game/model/testing.h"
#include "game/painting/segmented_image.h"
#include "game/state/testing.h"
#include "game/story/quests/testing.h"
#include "game/testing.h"

namespace library {
namespace {

using model::LevelRarity;
using model::ResourceType;

// Cat and Owl both name Birds, but only Owl names it first. Sea, with 1200 segments, is too large
// for the first level restriction and falls under the second. The 40 energy at the start and the
// cost of 10 matter to the test that spends 31.
constexpr auto Definitions = R"({
  "Resources": {"Resources": [{"Type": "Gold"}, {"Type": "Star"}, {"Type": "Energy", "StartAmount": 40}]},
  "PineStory": {"IsFeatureEnabled": true, "StarMode": "ByRarity",
    "PineThematic": {"RequiredEnergyForCommon": 10, "LevelRestrictions": [
      {"MaxSegmentCount": 1000},
      {"MinSegmentCount": 1000, "MinLevelForInfo": 2,
       "Restrictions": [{"$Type": "LevelCompletedRestrictionDef", "LevelIdx": 1}]}]},
    "PineDaily": {"HourOfNewDay": 11},
    "Leagues": [{"Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 100}},
                {"RequiredLevels": 2, "NumSlots": 4}],
    "RandomLevels": {"Mutators": [
        {"Restriction": [{"$Type": "LevelCompletedRestrictionDef", "LevelIdx": 0}], "Mutators": [{"$Type": "FreezeBombCoolingMutatorDef"}]},
        {"Mutators": [{"$Type": "DoubleAllBoostersMutatorDef"}]}],
      "Reward": {"$Type": "RandomGoldRewardDef", "Min": 5, "Max": 500},
      "Pools": [{"Levels": [
        {"Id": "Cat", "SegmentsCount": 100, "Topics": ["Animals", "Birds"]},
        {"Id": "Owl", "SegmentsCount": 500, "Topics": ["Birds"], "Dates": ["2026.01.15"]},
        {"Id": "Sea", "SegmentsCount": 1200, "Topics": ["Sea"], "Dates": ["2026.01.02"]},
        {"Id": "Elk", "SegmentsCount": 80, "Dates": ["2025.12.31"]}]}]}}})";

struct Needs : IStarsNeeds {
  int stars = 0;
  int CalculateTotalNeededStars() const override { return stars; }
};

TEST(PineStory, AFinishedPicturePaysOnceWhatWasShown) {
  model::TestEconomy economy(Definitions);
  auto& library = Get<PineStoryController>();
  auto owl = *library.GetDef().FindLevel("Owl");
  PineThematicGameMode mode(owl, {.Topic = LevelTopic::Birds});
  auto shown = model::Unpack(library.CalculateAndCacheRewards(owl));
  ASSERT_EQ(shown.size(), 2u);
  // The amount is copied now, because shown points into the cached rewards and the next line
  // replaces them. EndGame therefore has to draw Owl's rewards again, and the equal gold below
  // proves that the draw repeats for the same picture.
  int gold = shown[0]->Amount;
  library.CalculateAndCacheRewards(*library.GetDef().FindLevel("Cat"));  // looks at another one, too
  auto result = mode.EndGame(true);
  EXPECT_EQ(result->Rewards.size(), 2u);
  EXPECT_EQ(economy.Has(ResourceType::Gold), gold);
  EXPECT_EQ(economy.Has(ResourceType::Star), 2);

  // Only a mode made after the finish knows of it. It costs no energy, and ending it adds neither
  // rewards nor a second entry in the count.
  PineThematicGameMode again(owl, {});
  EXPECT_TRUE(again.IsAlreadyCompleted());
  EXPECT_EQ(again.RequiredEnergy(), 0);
  EXPECT_TRUE(again.EndGame(true)->Rewards.empty());
  EXPECT_EQ(economy.Has(ResourceType::Star), 2);
  EXPECT_EQ(library.GetNumCompletedLevels(), 1);
  EXPECT_THROW(library.ReplayLevel("Cat"), std::logic_error);
}

TEST(PineStory, BringsNoMoreStarsThanTheStoryCanUse) {
  model::TestEconomy economy(Definitions);
  auto& needs = Container::Register(std::make_shared<Needs>());
  // The same object is registered under the interface as well, which is how the controller finds
  // it, while needs lets the loop change the number.
  Container::Register<IStarsNeeds>(needs);
  economy.Give(R"({"$Type": "StarRewardDef", "Amount": 4})");
  auto& library = Get<PineStoryController>();
  auto& sea = *library.GetDef().FindLevel("Sea");
  // Sea would bring 3 stars and 4 are in hand. A need of 20 leaves room for 16, so all 3 come; 6
  // leaves room for 2; 4 leaves none; 1 gives -3, which ends as 0.
  for (auto [needed, stars] : {std::pair(20, 3), {6, 2}, {4, 0}, {1, 0}}) {
    needs.stars = needed;
    EXPECT_EQ(library.CalculateStarsReward(sea), stars) << needed;
  }
}

// The second league starts at 2 pictures, so after Cat alone the move is refused and after Owl it
// is allowed.
TEST(PineStory, ClimbsOneLeagueAtATime) {
  model::TestEconomy economy(Definitions);
  auto& library = Get<PineStoryController>();
  library.CompleteLevel("Cat");
  EXPECT_FALSE(library.WillLeagueChange());
  EXPECT_THROW(library.MoveToNextLeague(), std::logic_error);
  library.CompleteLevel("Owl");
  // Finished pictures have already paid a random amount of gold, so the league's 100 is measured
  // as a difference.
  int before = economy.Has(ResourceType::Gold);
  library.MoveToNextLeague();
  EXPECT_EQ(economy.Has(ResourceType::Gold), before + 100);
  EXPECT_EQ(library.GetCurrentLeagueIdx(), 1);
  EXPECT_EQ(library.GetMaxLevelsInLeague(0), 2);
  EXPECT_FALSE(library.GetMaxLevelsInLeague(1));
  // The new league gives 4 slots and none are there yet, so all 4 wait until they are applied.
  EXPECT_EQ(library.GetNumUnappliedSlots(), 4);
  library.ApplyUnappliedSlots();
  EXPECT_EQ(library.GetNumUnappliedSlots(), 0);
}

TEST(PineStory, SavesFromBeforeTheLibraryChangeNothing) {
  PineStoryData data;
  data.CompletedLevels = {"Cat"};
  // A default save has no Slots and is ignored as a whole. The one made by Save below has them,
  // since the constructor of PineStoryData creates the list, and so it replaces everything.
  data.Restore({});
  EXPECT_EQ(data.CompletedLevels.size(), 1u);
  auto save = data.Save();
  save.CompletedLevels = {"Owl", "Sea"};
  data.Restore(save);
  EXPECT_EQ(data.CompletedLevels.size(), 2u);
}

// A subscriber is raised from 40 to 200. After 50 are spent, the second Initialize finds Migrated
// set and leaves 150.
TEST(PineStory, FillsUpTheEnergyOfWhoeverComesFromBeforeTheLibraryOnce) {
  struct Subscribed : model::ISubscription {
    bool HasSubscription() const override { return true; }
    void ShowSubscriptionWindow(const std::string&) override {}
  };
  model::TestEconomy economy(Definitions);
  economy.Resources().AddCapacity(ResourceType::Energy, 200);
  Container::Register<model::ISubscription>(std::make_shared<Subscribed>());
  auto& library = Get<PineStoryController>();
  library.Initialize();
  EXPECT_EQ(economy.Has(ResourceType::Energy), 200);
  economy.Resources().Spend(ResourceType::Energy, 50, {});
  library.Initialize();
  EXPECT_EQ(economy.Has(ResourceType::Energy), 150);
}

TEST(PineStory, ContentAsksHowManyPicturesAreFinishedAndWhetherTheNextCanBePaid) {
  model::TestEconomy economy(Definitions);
  auto passes = [](const std::string& fields) {
    return model::Read<model::RestrictionDef>("{\"$Type\": " + fields + "}")->IsPasses();
  };
  // With nothing finished only the mutator rule without a restriction passes; after the loop the
  // other one does as well.
  EXPECT_EQ(Get<PineStoryController>().CalculateActiveMutators().size(), 1u);
  std::string everyThird;
  // The question comes before the push, so each sign stands for the number finished so far. The
  // pluses fall on 2, 5 and 8, where that number plus the offset of 1 can be divided by 3.
  for (int finished = 0; finished < 9; ++finished) {
    everyThird += passes(R"("EveryNthLevelRestrictionDef", "N": 3, "Offset": 1)") ? '+' : '-';
    // Written straight into the saved data, so no rewards or events come with it. The same id may
    // repeat because only the length of the list matters here.
    Get<PineStoryData>().CompletedLevels.push_back("Cat");
  }
  EXPECT_EQ(Get<PineStoryController>().CalculateActiveMutators().size(), 2u);
  EXPECT_EQ(everyThird, "--+--+--+");                        // after the second one, the fifth …
  EXPECT_FALSE(passes(R"("EveryNthLevelRestrictionDef")"));  // every none
  EXPECT_TRUE(passes(R"("LevelsAreOverRestrictionDef")"));
  EXPECT_FALSE(passes(R"("IsEnergyFullRestrictionDef")"));
  EXPECT_TRUE(passes(R"("IsEnoughEnergyForNextLevelRestrictionDef")"));
  // 40 - 31 leaves 9, one short of the 10 that a common picture costs.
  economy.Resources().Spend(ResourceType::Energy, 31, {});
  EXPECT_FALSE(passes(R"("IsEnoughEnergyForNextLevelRestrictionDef")"));
}

TEST(LevelsProvider, MixesRaritiesAndKeepsFinishedPicturesForLast) {
  using enum LevelRarity;
  auto level = [](int segments, LevelRarity rarity, bool isCompleted = false) {
    return LevelDataExt{.Def = {.SegmentsCount = segments, .Rarity = rarity}, .IsCompleted = isCompleted};
  };
  // The strange rarity has the smallest picture of all, 7 segments, so its last place can't come
  // from its size.
  auto strange = static_cast<LevelRarity>(15);
  Levels levels{level(50, Common, true), level(300, Common), level(100, Common), level(7, strange), level(200, Common),
                level(400, Common),      level(700, Rare),   level(600, Rare),   level(500, Rare)};
  std::string order;
  for (auto& sorted : LevelsProvider::SortThematicLevels(levels))
    order += std::to_string(sorted.Def.SegmentsCount) + " ";
  // Unfinished pictures go by size within their rarity: three common ones, three rare ones, then
  // 400 as the fourth common one. The finished 50 follows, though it is smaller than all of these.
  EXPECT_EQ(order, "100 200 300 500 600 700 400 50 7 ");
}

TEST(LevelsProvider, KnowsTopicsDaysAndLocks) {
  model::TestEconomy economy(Definitions);  // 15 January 2026, 10:00
  auto& catalogue = Get<LevelsProvider>();
  auto& library = Get<PineStoryController>();
  ASSERT_EQ(catalogue.GetLevelsByTopic(LevelTopic::Birds).size(), 1u);  // by the first topic alone
  EXPECT_TRUE(catalogue.GetLevelsByTopic(LevelTopic::Space).empty());
  // The new day begins at 11, so at 10:00 the date that heeds this hour is still the 14th, while
  // the calendar date is the 15th.
  EXPECT_EQ(catalogue.GetCurrentDateString(true), "2026.01.14");
  EXPECT_EQ(catalogue.GetCurrentDateString(false), "2026.01.15");
  // 10:00 UTC is 19:00 in Tokyo, past 11, so both dates agree there.
  TestGame::SetZone("Asia/Tokyo");  // it is evening there
  EXPECT_EQ(catalogue.GetCurrentDateString(true), "2026.01.15");
  TestGame::SetZone("UTC");
  // Months come newest first, but pictures within a month oldest first: Sea of 2 January stands
  // before Owl of the 15th, although the content lists Owl first.
  EXPECT_EQ(catalogue.GetDailyAllMonths(), (std::vector<std::string>{"2026.01", "2025.12"}));
  EXPECT_EQ(catalogue.GetDailyLevelByMonth("2026.01")[0].Def.Id, "Sea");

  int minLevel = 0;
  auto& sea = *library.GetDef().FindLevel("Sea");
  // For a locked picture minLevel is filled from MinLevelForInfo of the rule that applies, here 2.
  EXPECT_FALSE(catalogue.IsThematicLevelAvailable(sea, minLevel));
  EXPECT_EQ(minLevel, 2);
  library.CompleteLevel("Cat");
  library.CompleteLevel("Elk");
  EXPECT_TRUE(catalogue.IsThematicLevelAvailable(sea, minLevel));
}

TEST(PineThematicPage, ShowsNobodyAtFirstWhatHeCantPaintYet) {
  state::TestState game;
  Fill(Get<PineStoryDef>(), ParseJson(Definitions).at("PineStory"));
  auto count = [](LevelTopic topic) { return PineThematicPageModel({.Topic = topic}).Levels.size(); };
  EXPECT_EQ(count(LevelTopic::Animals), 1u);
  EXPECT_EQ(count(LevelTopic::Birds), 0u) << "it wants an ad";
  EXPECT_EQ(count(LevelTopic::Sea), 0u) << "it is locked";
  // One finished picture is enough for both topics to show theirs, so the hiding concerns only a
  // player who has finished none.
  Get<PineStoryController>().CompleteLevel("Cat");
  EXPECT_EQ(count(LevelTopic::Birds), 1u);
  EXPECT_EQ(count(LevelTopic::Sea), 1u);
}

TEST(PineThematicPage, OpensWhereASmallPictureIsLeft) {
  state::TestState game;
  Fill(Get<PineStoryDef>(), ParseJson(Definitions).at("PineStory"));
  EXPECT_EQ(PineThematicPageModel().Place.Topic, LevelTopic::Animals);
  // Cat was the one picture to be had freely, so no topic is left to suggest.
  Get<PineStoryController>().CompleteLevel("Cat");
  EXPECT_FALSE(FindTopicToPaint()) << "all others want an ad or a subscription";
}

TEST(PineWindow, SaysThatAPictureIsDamagedAndStays) {
  TestGame game({.View = std::nullopt});
  game.WaitFor("Start");
  story::Tell();
  game.Tap("Start");
  game.Tap("Play");
  game.WaitFor("PineWindow");
  std::string key = "Nature/HillMountain";
  auto picture = LoadNow<Template>(key);
  // The handle in picture keeps this template loaded, so the window meets the emptied data and not
  // a fresh copy. LetGo gives it up once the message has appeared.
  picture->Root->Get<painting::SegmentedImage>()->packedData2 = std::make_shared<painting::PackedSegmentedImage2>();
  // The message has to be announced before the taps that cause it.
  ExpectLog("The picture " + key + " is damaged");
  game.Tap("HillMountain");
  game.Tap("StartGameWindow/Start");
  game.WaitFor("CustomWindow/Message");
  picture.LetGo();
  EXPECT_FALSE(game.Find("PaintingScreen"));
  game.Advance(1);
  game.Tap("CustomWindow/Buttons/0");
  game.Advance(1);
  game.Tap("LavenderAsFarAsItLikes");
  game.Tap("StartGameWindow/Start");
  game.WaitFor("PaintingScreen");
  // Just one cost is missing from the 100, so the damaged picture took no energy and only the
  // second one was paid for.
  EXPECT_EQ(Get<model::ResourcesController>().Get(ResourceType::Energy),
            100 - Get<PineStoryController>().GetThematicCommonLevelCost());
}

}  // namespace
}  // namespace library
