/*
 * Plays pictures from start to end in a TestGame and checks what they cost, bring, save and
 * report. The Lobby fixture opens, paints and leaves them through the real controllers, while
 * PaidMode stands for a game mode with a price, a ticket and a reward. Time passes when a test
 * advances the game or waits for something in it, so the coroutines of LobbyController get on
 * between the steps. LastReports catches analytics events for the one test that reads them.
 */
#include <gtest/gtest.h>

#include "engine/core/testing.h"
#include "engine/scene/scene.h"
#include "game/ads/ad_provider.h"
#include "game/analytics/analytics.h"
#include "game/foundation/container.h"
#include "game/model/reward_kinds.h"
#include "game/model/testing.h"
#include "game/paint_screen/game_commands.h"
#include "game/paint_screen/painting_screen.h"
#include "game/painting/level_saver.h"
#include "game/play/start/start_game_windows.h"
#include "game/state/account/state_choice.h"
#include "game/testing.h"
#include "game/ui/mascot/mascot.h"

using namespace play;
using model::ResourceType;

namespace {

const char* const Fox = "Animals/FoxInTheSnow";

// Costs energy to begin, and brings gold once.
struct PaidMode : IGameMode {
  // The 71 segments matter to the tests: painting 71 finishes the picture, and 36 is just over
  // half.
  model::LevelDef def{.Id = Fox, .SegmentsCount = 71, .RequiredEnergy = 3};
  model::LevelMutators mutators;
  // Makes EndGame throw, as when a reward can't be given.
  bool fails = false;
  // Falls to 0 with StartGame and is back at 1 after GiveBack, so a test can see both calls.
  int tickets = 1;
  std::string GameModeType() const override { return "Paid"; }
  const model::LevelDef& GetDef() const override { return def; }
  int RequiredEnergy() const override { return 3; }
  LevelData StartGame() override {
    tickets -= 1;
    return {.Def = def, .Mutators = mutators};
  }
  void GiveBack() override { tickets += 1; }
  std::shared_ptr<EndGameResult> EndGame(bool isCompleted) override {
    if (fails) throw std::runtime_error("no reward");
    auto result = std::make_shared<EndGameResult>();
    // The assignment is meant: it stores isCompleted in the result and gives the gold when it is
    // true.
    if ((result->IsCompleted = isCompleted))
      Get<model::ResourcesController>().Add(ResourceType::Gold, 50, model::ResourceChangedReason{});
    return result;
  }
};

// A fresh game with one PaidMode. Has reads the current amount of a resource, so tests compare
// amounts before and after.
struct Lobby {
  TestGame game;
  std::shared_ptr<PaidMode> mode = std::make_shared<PaidMode>();
  // Gives the game half a second to start before a test asks for its services.
  Lobby() { game.Advance(.5); }
  LobbyController& Controller() { return Get<LobbyController>(); }
  int Has(ResourceType type) { return Get<model::ResourcesController>().Get(type); }
  paint_screen::PaintingScreen& Open(bool startsAnew = false) {
    GameModeLauncher launcher(mode);
    // Without this the launcher goes on with what was painted before.
    if (startsAnew) launcher.ResetGame();
    Controller().StartGame(launcher);
    // The screen exists before the curtains are gone, so both are waited for; otherwise painting
    // could begin while it is still covered.
    auto& screen = *game.WaitFor("PaintingScreen").Get<paint_screen::PaintingScreen>();
    while (game.Find("Curtains")) game.Advance(.1);
    return screen;
  }
  void Paint(paint_screen::PaintingScreen& screen, std::size_t count) {
    // Begins at the first segment on every call, so count is the total painted on a blank picture
    // and may not exceed its number of segments.
    for (std::size_t i = 0; i < count; ++i) screen.Image().Paint(*screen.Image().Segments()[i], {});
  }
  void Leave() {
    paint_screen::AbortGame();
    // Leaving takes time: the advance lets Unload finish, so that the next Open starts from home.
    game.Advance(1.5);
  }
};

// The last report of each kind.
struct LastReports : analytics::IAnalyticsProvider {
  // Static, because the test gives the provider away and still has to read what it received.
  inline static std::map<std::string, analytics::EventParams> last;
  void SendEvent(const std::string& id, const analytics::EventParams& params) override { last[id] = params; }
  static std::string Tell(const std::string& id, std::string_view name) {
    // Indexing adds an empty entry for an event that was not sent, so such a report also tells
    // "nothing".
    auto* value = last[id].Find(name);
    return value ? analytics::TextOf(*value) : "nothing";
  }
};

}  // namespace

TEST(Lobby, ReportsTellOfWhatStandsBesideThePictureAlsoWhenNothingDoes) {
  Lobby test;
  std::vector<std::unique_ptr<analytics::IAnalyticsProvider>> providers;
  providers.push_back(std::make_unique<LastReports>());
  analytics::AnalyticsController::SetProviders(std::move(providers));
  // Plays one round without painting and compares its LevelEnd report with the arguments. It
  // returns what the LevelStart report of the same round said about the paint.
  auto told = [&](const char* active, const char* seen, const char* paint, const char* total) {
    test.Open();
    test.Leave();
    EXPECT_EQ(LastReports::Tell("LevelEnd", "BottleIsActive"), active);
    EXPECT_EQ(LastReports::Tell("LevelEnd", "unexpected_gift_is_active"), active);
    EXPECT_EQ(LastReports::Tell("LevelEnd", "unexpected_gift_view_counter"), seen);
    EXPECT_EQ(LastReports::Tell("LevelEnd", "paint_remains"), paint);
    EXPECT_EQ(LastReports::Tell("LevelEnd", "picture_fragments_total"), total);
    return LastReports::Tell("LevelStart", "paint_remains");
  };
  EXPECT_EQ(told("False", "0", "0", "0"), "0");
  // With no restrictions left, the boosters are there in the next round.
  for (auto& def : Get<BoostersDef>().Boosters) def->Restriction.clear();
  // The first round with the flask starts at 0 and ends at 120; the one after it starts with those
  // 120.
  EXPECT_EQ(told("True", "0", "120", "71"), "0");
  EXPECT_EQ(told("True", "0", "120", "71"), "120") << "what was left in the flask";
}

TEST(Lobby, EnergyIsPaidOnceForEachPicture) {
  Lobby test;
  int energy = test.Has(ResourceType::Energy);
  test.Open();
  EXPECT_EQ(test.Has(ResourceType::Energy), energy - 3);
  // StartGame has already recorded a progress of 0, so leaving with nothing painted doesn't make
  // the next start cost again.
  test.Leave();  // without a touch
  EXPECT_FALSE(test.Controller().IsInGame());
  auto* screen = &test.Open();
  test.Paint(*screen, 20);
  test.Leave();
  EXPECT_EQ(test.Open().Image().PaintedSegments().size(), 20u);
  test.Leave();
  // Starting anew clears the painting but not the payment: after four openings the energy is still
  // down by 3, not by 12.
  EXPECT_TRUE(test.Open(true).Image().PaintedSegments().empty()) << "it begins anew";
  EXPECT_EQ(test.Has(ResourceType::Energy), energy - 3);
}

TEST(Lobby, WhatIsPaintedGoesOnlyAfterAQuestion) {
  Lobby test;
  // Any ad counts as viewed at once, so none holds up the test.
  Get<ads::AdProvider>().Play = [](auto, auto) -> Task<ads::AdResult> {
    co_return ads::AdResult{ads::AdStatus::Viewed};
  };
  // Opens the window for continuing, chooses to restart and answers the question that follows. Yes
  // keeps the painting, No gives it up.
  auto begin = [&](const char* answer) {
    ui::Make<StartGameContinueWindowModel>(test.mode, LevelDataExt{.Def = test.mode->def})->SetActive(true);
    test.game.Tap("StartGameWindow/Restart");
    test.game.Tap(answer);
    test.game.Advance(1);
  };
  test.Paint(test.Open(), 20);
  test.Leave();
  begin("StartOverWindow/Yes");  // keep it
  EXPECT_FALSE(test.Controller().IsInGame());
  // The 20 segments are still stored, and no picture was started.
  EXPECT_TRUE(painting::LevelSaver::Read(Fox));
  test.game.Tap("StartGameWindow/Close");
  begin("StartOverWindow/No");
  auto& screen = *test.game.WaitFor("PaintingScreen").Get<paint_screen::PaintingScreen>();
  EXPECT_TRUE(screen.Image().PaintedSegments().empty());
}

TEST(Lobby, WhoeverIsCutOffWhileAPictureOpensHasPaidForIt) {
  Lobby test;
  int energy = test.Has(ResourceType::Energy);
  test.Controller().StartGame(GameModeLauncher(test.mode));
  // Short enough that the picture is still opening when the reload comes.
  test.game.Advance(.1);
  Emit(state::GameMustReload());
  test.game.Advance(1);
  EXPECT_EQ(test.Has(ResourceType::Energy), energy - 3);
  // The price was recorded at the start, so the second opening is free.
  test.Open();
  EXPECT_EQ(test.Has(ResourceType::Energy), energy - 3);
}

TEST(Lobby, ASkippedPictureMakesRoomForAnother) {
  // Implementing both interfaces lets the dynamic_cast in ReloadGame find the rerolling side of
  // the same mode.
  struct Rerolling : PaidMode, IRerollingGameMode {
    LevelData RerollGame() override { return {.Idx = 5, .Def = {.Id = "Nature/NewButterfly"}}; }
  };
  Lobby test;
  test.mode = std::make_shared<Rerolling>();
  test.Paint(test.Open(), 10);
  // Put in by hand, without a payment, to see that ReloadGame carries it over to the next picture.
  test.Controller().GetPlayingLevel()->Preboosters = {BoosterType::NoAds};
  paint_screen::SkipGame();
  test.game.Advance(3);
  EXPECT_TRUE(test.Controller().GetPlayingLevel()->Preboosters.contains(BoosterType::NoAds)) << "it was paid";
  EXPECT_EQ(test.Controller().GetLevel()->Def.Id, "Nature/NewButterfly");
  EXPECT_FALSE(painting::LevelSaver::Read(Fox));
  test.Leave();
  EXPECT_FALSE(test.Controller().IsInGame());
  // The first picture is no longer in progress. The second is, though nothing was painted on it,
  // because the payment moved over to it.
  EXPECT_EQ(Get<painting::LevelsProgressController>().GetLevelIdsInProgress(),
            std::vector<std::string>{"Nature/NewButterfly"})
      << "it is paid for";
}

TEST(Lobby, AFinishedPictureBringsItsRewardOnceHoweverThePlayerLeaves) {
  // Leaves shortly after the last segment, a second later and three seconds later. Each round has
  // a game of its own, so the gold is counted from a fresh start.
  for (double wait : {.1, 1., 3.}) {
    Lobby test;
    int gold = test.Has(ResourceType::Gold);
    auto& screen = test.Open();
    test.Paint(screen, 71);
    test.game.Advance(wait);
    test.game.Key("Escape");
    test.game.Advance(1.5);
    EXPECT_FALSE(test.Controller().IsInGame()) << wait;
    // Exactly one reward of 50: a second one would show as 100.
    EXPECT_EQ(test.Has(ResourceType::Gold), gold + 50) << wait;
    EXPECT_FALSE(GameModeLauncher(test.mode).IsContinuingGame()) << wait;
    EXPECT_TRUE(test.Open().Image().PaintedSegments().empty()) << "another mode brings it again: it is a new one there";
  }
}

TEST(Lobby, WhoHasCheeredMayStandElsewhereRightAfterThePicture) {
  Lobby test;
  // Runs at the end of Unload and moves the mascot, which has just cheered for the finished
  // picture.
  auto lesson = test.Controller().OnGameUnloaded.Subscribe([](auto&) {
    auto& mascot = Get<ui::IMascot>();
    mascot.ApplyModification(std::make_shared<ui::PositionMascotModification>(ui::MascotAlignment::Center, 200.f));
    mascot.Show(ui::MascotAlignment::Center);
  });
  test.Paint(test.Open(), 71);
  test.game.Advance(5);
  test.Leave();
  // The 200 set by the subscriber has to outlast whatever the cheering still does to the position.
  EXPECT_FLOAT_EQ(Scene::First<ui::Mascot>()->centerMascotPoint->RectAnchors().Position.x, 200);
}

TEST(Lobby, AFailedRewardIsGivenTheNextTime) {
  Lobby test;
  int gold = test.Has(ResourceType::Gold);
  test.mode->fails = true;
  // EndGame catches the exception and logs it, so the test has to expect that message.
  ExpectLog("no reward");
  test.Paint(test.Open(), 71);
  test.game.Advance(3);
  test.Leave();
  test.mode->fails = false;
  // Nothing is painted this time. The progress was kept when the reward failed, so the full
  // picture ends again by itself and now brings the 50 gold.
  test.Open();
  test.game.Advance(3);
  EXPECT_EQ(test.Has(ResourceType::Gold), gold + 50);
}

TEST(Lobby, APictureThatCantBeShownGivesItsPriceBack) {
  Lobby test;
  int energy = test.Has(ResourceType::Energy);
  // There is no picture to paint under this name, so loading fails after the price was taken.
  test.mode->def.Id = "UI/PaintingScreen/Booster";
  ExpectLog("The picture UI/PaintingScreen/Booster is damaged");
  auto& quiet = Get<BoostersData>().GetBooster(BoosterType::NoAds);
  quiet.Amount = 1;
  GameModeLauncher launcher(test.mode);
  launcher.Preboosters = {BoosterType::NoAds};
  test.Controller().StartGame(launcher);
  // One booster and one ticket were there, and both are gone right after the start, before the
  // load has failed.
  EXPECT_EQ(quiet.Amount + test.mode->tickets, 0);
  // Closing the message lets Load go on to the refund.
  test.game.Tap("CustomWindow/Buttons/0");
  EXPECT_FALSE(test.Controller().IsInGame());
  EXPECT_EQ(test.Has(ResourceType::Energy), energy);
  EXPECT_EQ(quiet.Amount, 1);
  EXPECT_EQ(test.mode->tickets, 1);

  // Without ads since an earlier start, which has paid for it.
  auto quietly = test.Controller().OnGameStarting.Subscribe(
      [](PlayingLevelData* playing) { playing->Preboosters.insert(BoosterType::NoAds); });
  ExpectLog("The picture UI/PaintingScreen/Booster is damaged");
  test.Controller().StartGame(GameModeLauncher(test.mode));
  test.game.Tap("CustomWindow/Buttons/0");
  EXPECT_EQ(quiet.Amount, 1);
  test.mode->def.Id = Fox;
  // After two failures a picture that can be shown still opens, so neither has left the lobby
  // stuck.
  test.Open();
}

TEST(Lobby, ALostPictureIsGoneAndAnAbortedOneStays) {
  Lobby test;
  test.Paint(test.Open(), 10);
  // With true the picture counts as lost: its painting and progress go, where Leave would keep
  // them.
  paint_screen::AbortGame(true);
  test.game.Advance(1.5);
  EXPECT_FALSE(painting::LevelSaver::Read(Fox));
  EXPECT_EQ(Get<painting::LevelsProgressController>().GetCompletionPercent(test.mode->def), 0);
}

TEST(Lobby, WithoutEnergyItsShopOpensAndNothingHappens) {
  Lobby test;
  // Leaves no energy, so the price of 3 can't be paid.
  Get<model::ResourcesController>().ResetResource(ResourceType::Energy, {});
  ui::Make<StartGameForEnergyWindowModel>(test.mode, LevelDataExt{.Def = test.mode->def})->SetActive(true);
  auto leaveShop = [&] {
    test.game.WaitFor("NoEnergyWindow");
    test.game.Advance(.5);
    test.game.Key("Escape");
    test.game.Tap("GlobalStoreWindow/Close");
  };
  test.game.Tap("StartGameWindow/Start");
  leaveShop();
  // The same way out when the start comes from the launcher and not from the window.
  Get<GameLauncher>().StartGame(GameModeLauncher(test.mode));  // energy was endless until a moment ago
  leaveShop();
  EXPECT_FALSE(test.Controller().IsInGame());
  test.game.Advance(.5);
  Get<model::ResourcesController>().Add(ResourceType::Energy, 5, {});
  test.game.Tap("StartGameWindow/Start");
  test.game.Advance(.3);
  EXPECT_TRUE(test.game.Find("RewardFlow")) << "the player sees what goes";
  test.game.WaitFor("PaintingScreen");
  // 5 were added and 3 taken.
  EXPECT_EQ(test.Has(ResourceType::Energy), 2);
}

TEST(Lobby, ContentAsksAboutThePictureAndThoseBefore) {
  Lobby test;
  auto& data = Get<LobbyData>();
  // The argument starts with the quoted type name and may go on with further fields, which then
  // land in the same JSON object.
  auto passes = [](const std::string& fields) {
    return model::Read<model::RestrictionDef>("{\"$Type\": " + fields + "}")->IsPasses();
  };
  // Gives one sign for each restriction, in the order of the list, so the strings below show at
  // once which of them changed.
  auto isHere = [&] {
    std::string all;
    for (auto* fields :
         {R"("IsInGameRestrictionDef")", R"("SpecificLevelRestrictionDef", "LevelName": "Animals/FoxInTheSnow")",
          R"("GameModeRestrictionDef", "Modes": ["Story", "Paid"])",
          R"("IsBoosterInGameRestrictionDef", "BoosterType": "Brush")",
          R"("PaintCompletionPercentRestrictionDef", "Percent": 49)",
          R"("PaintCompletionPercentRestrictionDef", "Percent": 51)", R"("HasPlayedLevelThisSessionRestrictionDef")",
          R"("PlayingAttemptRestrictionDef", "N": 3)"})
      all += passes(fields) ? '+' : '-';
    return all;
  };
  // Before any picture the last one passes, since 0 attempts are divisible by 3.
  EXPECT_EQ(isHere(), "-------+");
  test.Paint(test.Open(), 36);
  // 36 of 71 segments are about 50.7 percent, so 49 passes and 51 fails. The picture hasn't ended
  // yet, and 1 attempt is not divisible by 3.
  EXPECT_EQ(isHere(), "+++++---");
  test.Leave();
  EXPECT_EQ(isHere(), "------+-");

  data.LastPlayedRoulettes = {1, 0, 0, 0};
  EXPECT_FALSE(passes(R"("HasAnyPlayedRouletteRestrictionDef", "History": 3)"));
  EXPECT_TRUE(passes(R"("HasAnyPlayedRouletteRestrictionDef", "History": 30)"));
  data.NumPlayingAttempts = 0;
  EXPECT_TRUE(passes(R"("PlayingAttemptRestrictionDef", "N": 0)"));
}

TEST(Lobby, MutatorsChangeTheRulesOfOnePictureAndGiveOnce) {
  Lobby test;
  // One mutator comes with the definition and one with the launch, so both lists in MakeCore are
  // used.
  test.mode->def.Mutators = {model::Read<model::LevelMutatorDef>(R"({"$Type": "FreezeBombCoolingMutatorDef"})")};
  test.mode->mutators = {model::Read<model::LevelMutatorDef>(R"({"$Type": "DoubleAllBoostersMutatorDef"})")};
  auto& bombs = Get<BoostersData>().GetBooster(BoosterType::Bomb);
  bombs.Amount = 3;
  auto step = [](const BoosterDef& def) { return ReadMember<float>(ToJson(def), "CoolingStep"); };
  auto bomb = Get<BoostersDef>().Find(BoosterType::Bomb);
  // If the step were 0 from the beginning, the check for 0 below would prove nothing.
  ASSERT_GT(step(*bomb), 0);
  test.Open();
  EXPECT_EQ(bombs.Amount, 6);
  // The rules of this picture have changed, while the definition shared by all pictures keeps its
  // step.
  EXPECT_EQ(step(*test.Controller().GetLevel()->Boosters.Get(BoosterType::Bomb)->Def), 0);
  EXPECT_GT(step(*bomb), 0);
  // Neither continuing nor starting anew doubles the bombs again, which would make 12 of the 6.
  for (bool startsAnew : {false, true}) {
    test.Leave();
    test.Open(startsAnew);
    EXPECT_EQ(bombs.Amount, 6);
  }
}
