/*
 * Tests the written plays and the code that runs them. Some tests only lay a play out with Stage
 * and look at its errors, people, clips and lines. Others run it in a TestGame through
 * PlayThrough, which taps its way to the end, gathers the spoken lines and reports whether the
 * scene was played; variables, gold and light then show what it left behind. The last ones drive
 * the controllers directly to see what happens to clothes, scheduled scenarios and saving when a
 * scene fails, is cut off or is followed by another.
 */
#include <gtest/gtest.h>

#include "engine/assets/needs.h"
#include "engine/assets/template.h"
#include "engine/async/worker.h"
#include "engine/core/json.h"
#include "engine/core/testing.h"
#include "engine/core/text.h"
#include "engine/figures/figure.h"
#include "engine/loop.h"
#include "engine/scene/scene.h"
#include "engine/space/room_light.h"
#include "engine/ui/text.h"
#include "engine/walking/walk_mesh.h"
#include "game/foundation/container.h"
#include "game/model/economy/resources.h"
#include "game/model/variables.h"
#include "game/platform/asset_service.h"
#include "game/platform/localization.h"
#include "game/rewards/reward_windows.h"
#include "game/story/plays/play.h"
#include "game/story/quests/quests.h"
#include "game/story/scenes/last_dab_window.h"
#include "game/story/scenes/navigation_path.h"
#include "game/story/scenes/npc_answer_window.h"
#include "game/story/scenes/preview_item_window.h"
#include "game/story/scenes/scenarios.h"
#include "game/testing.h"
#include "game/ui/windows/history_window_manager.h"
#include "game/ui/windows/window_manager.h"
#include "game/world/rooms/location_manager.h"
#include "game/world/rooms/locations.h"
#include "game/world/slots/slot_selector_window.h"
#include "game/world/wardrobe/skins_preview.h"
#include "game/world/wardrobe/wardrobe_controller.h"

namespace story {
namespace {

// What he closes without an answer.
const std::set<std::string_view> Asks{"InputNameWindow", "InvolvementWindow"};

// Plays scenes as a player does who taps as soon as he has read.
struct Plays : testing::Test {
  TestGame game;
  std::string said;  // the speakers' lines, parted by bars

  explicit Plays(const char* view = "UI/MainScreen/House") : game({.View = view}) {}
  void SetUp() override {
    game.Advance(1);
    for (auto& slot : Get<world::SlotsDef>().Slots)  // not all of them are drawn
      for (auto& item : slot.Items) item.Icon.clear();
  }
  // Plays one scene to its end and returns what its callback reports, or false if it never comes.
  // The answer is the index taken at each question. With skips, the skip button is pressed
  // whenever it has something to offer.
  bool PlayThrough(const std::string& path, int answer = 0, bool skips = false) {
    auto& player = Get<ScenarioPlayer>();
    std::optional<bool> result;
    // Holds the lines of the latest scene only, so look at it before the next call.
    said.clear();
    player.Play(path, [&](bool wasPlayed) { result = wasPlayed; });
    // The limit turns a scene that hangs into a failure instead of an endless test.
    for (int i = 0; i < 600 && !result; ++i) {
      FinishWorkers();  // a room or clothes may be loading
      if (player.IsPlaying()) {
        // Two steps make .2 seconds a round while a scene plays, against .1 while one waits for it
        // to begin or finish.
        Loop::Step(.1f, false);
        Loop::Step(.1f, false);
      } else {
        game.Advance(.1);
      }
      auto* dialog = Scene::First<NpcDialogWindow>();
      if (auto* question = Scene::First<NpcAnswerWindow>()) {
        question->Speech->Complete();
        static_cast<NpcAnswerModel&>(*question->Context).Answers[answer]->OnClick();
      } else if (auto selector = Get<ui::WindowManager>().GetWindow<world::SlotSelectorWindow>()) {
        if (selector->Items.Count() > 0) selector->Items[0]->OnClick();
        selector->OnConfirmButtonClick();
      } else if (auto letter = Get<ui::WindowManager>().GetWindow<rewards::LetterWindow>()) {
        letter->OnCloseButtonClick();
      } else if (auto preview = Get<ui::WindowManager>().GetWindow<PreviewItemWindow>()) {
        preview->OnClaimButtonClick();
      } else if (auto window = Get<ui::HistoryWindowManager>().GetWindow<ui::Window>();
                 window && Asks.contains(FindType(typeid(*window))->name)) {
        window->Destroy();
      } else if (auto clothes = Get<ui::WindowManager>().GetWindow<world::PreviewSkinWindow>()) {
        clothes->OnEquipButtonClick();
      } else if (auto dab = Get<ui::WindowManager>().GetWindow<LastDabWindow>()) {
        dab->OnPatchClick();
      } else if (skips && player.SkipWindow() && player.SkipWindow()->HasAnySkipActions) {
        // Stands below the windows and above the dialog: questions are answered even when
        // skipping, and a line that can be skipped never gets into the text.
        player.SkipWindow()->OnSkipButtonClick();
      } else if (dialog && dialog->IsVisible()) {
        dialog->Speech->Complete();
        // Checked for each line that is read, in whatever language is set at the time.
        auto* text = dialog->Speech->Object().Find("Text/Shown")->Get<Text>();
        EXPECT_TRUE(text->IsReadable()) << path << ": " << text->Value;
        // The bar follows each line, so two lines give "Last stop.|Rooms.|" and the very first has
        // none before it.
        said += static_cast<SpeechModel&>(*dialog->Context).Message.Value() + "|";
        dialog->OnSkipButtonClick();
      }
    }
    EXPECT_TRUE(result) << path << " never ends";
    EXPECT_FALSE(player.IsPlaying());
    return result.value_or(false);
  }
  std::string Variable(const char* name) { return Get<model::VariablesController>().GetVariable(name).value_or(""); }
};

struct PlaysWithoutRooms : Plays {
  PlaysWithoutRooms() : Plays("") {}
};

}  // namespace

// Lays each play out against the room it names and reports every error, not just the first.
TEST_F(Plays, AreWrittenWithoutMistakes) {
  int plays = 0;
  for (auto& file : Catalogue::OfKind("play")) {
    auto play = LoadNow<Play>(file.key);
    ASSERT_TRUE(play) << file.path;
    static constexpr std::string_view views[] = {"view"};
    // A location without a view in the catalogue is staged with no room, rather than loading one
    // that isn't there.
    auto key = "Rooms/" + play->Location;
    auto room = Catalogue::Find(views, key) ? LoadNow<Template>(key) : nullptr;
    for (auto& error : Stage(*play, room ? room->Root.get() : nullptr).Errors) ADD_FAILURE() << error;
    ++plays;
  }
  // With an empty catalogue the loop would check nothing and the test would pass.
  EXPECT_GT(plays, 30);
}

// Else a scene would stop for a sound that is still on a server.
TEST_F(PlaysWithoutRooms, BringWhatTheyShow) {
  for (auto& file : Catalogue::OfKind("play")) {
    std::set<std::string> needed;
    // The keys that the catalogue's needs list for this play; what the staging uses is looked up
    // in them.
    for (auto& each : FilesNeededFor(file.key)) needed.insert(each.key);
    auto expect = [&](const std::string& key) { EXPECT_TRUE(needed.contains(key)) << file.key << ": " << key; };
    auto staging = Stage(*LoadNow<Play>(file.key), nullptr);
    for (auto& who : staging.People) expect("People/" + who);
    for (auto& track : staging.Tracks)
      for (auto& clip : track->Clips) {
        // Clips are told apart by their reflected names and read as JSON, so the test needs none
        // of their types.
        auto values = ToJson(*clip);
        if (TypeName(*clip) == "SoundBehaviour") expect("Scenes/" + RequireMember<std::string>(values, "Sound"));
        if (TypeName(*clip) == "HeroSocketBehaviour") expect("Props/" + RequireMember<std::string>(values, "Item"));
      }
  }
}

// Plays know the floor of each room: nobody stands in furniture, and whatever people need is there.
TEST_F(Plays, LeaveRoomForEverybody) {
  // Grouped by location, so that each room is entered once for all its plays.
  std::map<std::string, std::vector<Asset<Play>>> plays;
  for (auto& file : Catalogue::OfKind("play"))
    if (auto play = LoadNow<Play>(file.key)) plays[play->Location].push_back(play);
  for (auto& [location, played] : plays) {
    auto& locations = Get<world::LocationsController>();
    bool isElsewhere = location != locations.GetCurrentLocation();
    if (isElsewhere) Detach(locations.PreviewLocation(location));  // it may be closed for now
    game.Advance(2);
    Node* room = Get<world::LocationManager>().Location();
    // Without a floor near the room's origin there is nothing to check places against, so the test
    // stops here.
    ASSERT_TRUE(room && Walking::Nearest(room->Position())) << location;
    for (auto& play : played)
      for (auto& error : Stage(*play, room).Errors) ADD_FAILURE() << error;
    // Back to the current location before the next room is previewed.
    if (isElsewhere) Detach(locations.CancelPreview());
    game.Advance(1);
  }
}

// Showing each line in each language would take long, so only the twelve longest of a language are
// tried in the bubble.
TEST_F(PlaysWithoutRooms, FitIntoTheirBubblesInAllLanguages) {
  auto& words = Get<platform::LocalizationService>();
  std::vector<const platform::LocalizationData*> lines;
  for (auto& file : Catalogue::OfKind("play"))
    for (auto& line : Stage(*LoadNow<Play>(file.key), nullptr).Lines)
      if (auto* translated = words.GetLocalization(line.Key)) lines.push_back(translated);
  for (int language = 0; language < platform::LanguageCount; ++language) {
    // Counts characters, not bytes, or letters outside ASCII would count double or more. A missing
    // translation counts as 0 and sinks to the end.
    auto length = [&](auto* line) { return CodePoints(line->Translations[language].value_or("")); };
    constexpr int Longest = 12;
    // Needs at least twelve lines, and a translation for each of the twelve that come first, since
    // they are dereferenced below.
    std::ranges::partial_sort(lines, lines.begin() + Longest, std::greater(), length);
    words.SetLanguage(static_cast<platform::Language>(language));
    for (int i = 0; i < Longest; ++i) {
      auto& dialog = NpcDialogWindow::Show({*lines[i]->Translations[language]}, {.Name = "Mira"}, {});
      dialog.Speech->Complete();
      Loop::Step(.1f, false);
      auto* text = dialog.Speech->Object().Find("Text/Shown")->Get<Text>();
      EXPECT_TRUE(text->IsReadable()) << text->Value;
    }
  }
  NpcDialogWindow::StopShowing();
}

TEST(NavigationPath, TurnsBeforeItsCorners) {
  Path path({{0, 0, 0}, {3, 0, 0}, {3, 0, 4}});
  EXPECT_FLOAT_EQ(path.Length, 7);
  Vec3 at;
  Quat turn;
  // Half of 7 is 3.5: the whole first leg of 3, then .5 into the second.
  path.Sample(.5f, at, turn);
  EXPECT_LT(Distance(at, {3, 0, .5f}), 1e-4f);
  path.Sample(2.8f / 7, at, turn);  // 0.2 before the corner: 60 % of the turn is done
  // The way turns from 90 degrees to 0, so with 60 % done 36 are left.
  EXPECT_NEAR(turn.ToEuler().y, 90 * .4f, 3);
  // A share beyond 1 stays at the last corner.
  path.Sample(9, at, turn);
  EXPECT_LT(Distance(at, {3, 0, 4}), 1e-4f);

  // A single point has no length to share out, and still has to give its place.
  Path standing({{1, 0, 1}});
  standing.Sample(.5f, at, turn);
  EXPECT_LT(Distance(at, {1, 0, 1}), 1e-4f);
}

TEST_F(PlaysWithoutRooms, EndWhetherOneReadsOrSkips) {
  Get<platform::LocalizationService>().SetLanguage(platform::Language::German);  // has the longest words
  // The flag is also the answer: reading takes the first one, skipping the second.
  for (auto& file : Catalogue::OfKind("play"))
    for (bool skips : {false, true}) EXPECT_TRUE(PlayThrough(file.key, skips, skips));
}

// Plays the same scene with both answers, then a later one that depends on the choice. The order
// matters, because variables and gold carry over from one to the next.
TEST_F(Plays, GoTheWayThatThePlayerHasChosen) {
  auto& gold = Get<model::ResourcesController>();
  int before = gold.Get(model::ResourceType::Gold);
  EXPECT_TRUE(PlayThrough("Scenes/NewSign", 0));
  // The bars on both sides make sure that these are whole lines and that one directly follows the
  // other.
  EXPECT_NE(said.find("|Last stop.|Rooms.|"), said.npos) << said;
  EXPECT_EQ(Variable("ChoiceSign"), "Rooms");
  EXPECT_EQ(gold.Get(model::ResourceType::Gold), before);

  auto& quests = Get<QuestsData>();  // whose step says what the other answer costs
  quests.ActiveQuests.Add(std::make_shared<QuestData>(QuestSave{"NewSign", QuestState::Started}));
  // The current quest shares the object in the list of active ones instead of being a copy.
  quests.CurrentQuest = std::static_pointer_cast<QuestData>(quests.FindActiveQuest("NewSign")->shared_from_this());
  EXPECT_TRUE(PlayThrough("Scenes/NewSign", 1));
  EXPECT_NE(said.find("|Last stop.|Soup.|"), said.npos) << said;
  EXPECT_EQ(Variable("ChoiceSign"), "Soup");
  // The first answer cost nothing, so the amount from the beginning still serves for comparison.
  EXPECT_EQ(gold.Get(model::ResourceType::Gold), before - 60);

  // Here the choice is the one left by the second run, which was soup.
  EXPECT_TRUE(PlayThrough("Scenes/FirstGuest"));
  EXPECT_NE(said.find("The sign says soup."), said.npos) << said;
}

// Nothing is read aloud here, yet the variables and the light must end up as if it had been.
TEST_F(Plays, LoseNothingWhenTheyAreSkipped) {
  EXPECT_TRUE(PlayThrough("Scenes/FrontStep", 1, true));
  EXPECT_EQ(said, "");
  EXPECT_EQ(Variable("ChoiceStep"), "Firm");
  EXPECT_EQ(Variable("Hour"), "7");  // it has become morning
  EXPECT_TRUE(PlayThrough("Scenes/LastStop", 0, true));
  EXPECT_EQ(Scene::First<RoomLight>()->Now().Name, "Evening");
  EXPECT_TRUE(PlayThrough("Scenes/Arrival", 0, true));

  // An answer of an earlier scene decides who is there afterwards.
  Get<model::VariablesController>().SetVariable("ChoiceSign", "Soup");
  // The choice was set by hand above, so the scene that asks for it needn't be played first.
  EXPECT_TRUE(PlayThrough("Scenes/FirstGuest", 0, true));
  EXPECT_EQ(said, "");
}

TEST_F(Plays, DressPeopleForAWhileOrForGood) {
  auto& skins = Get<world::HeroSkinsController>();
  // Stages a single written direction with Mira in it, lets it run for two seconds and returns the
  // key of the clothes she then wears.
  auto play = [&](const std::string& directions) {
    auto staging =
        Stage({.Name = "Dressing", .File = "", .Lines = {"Home, noon. Mira at Rug.", directions}, .Location = "Home"},
              nullptr);
    EXPECT_TRUE(staging.Errors.empty()) << staging.Errors[0];
    Node& stage = Scene::Root().AddChild("Stage");
    platform::AssetService::GetAssetInstanceSync("People/Mira", &stage.AddChild("Mira"));
    auto& player = *stage.Add<TimelinePlayer>();
    player.Tracks = std::move(staging.Tracks);
    player.Play();
    game.Advance(2);
    // Copied into a string of its own, because the figure goes away with the stage.
    std::string wears(stage.GetBelow<Figure>(true)->Wears.Key());
    stage.DestroyNow();
    return wears;
  };
  // Trying clothes on changes the figure in the scene only; the skin she has outside it stays as
  // it was.
  EXPECT_EQ(play("> Mira tries Raincoat"), "PainterRaincoatSkin");
  EXPECT_EQ(skins.CurrentSkin(world::HeroType::Painter), "Default");
  EXPECT_EQ(play("> Mira wears Studio"), "PainterStudioSkin");
  EXPECT_EQ(skins.CurrentSkin(world::HeroType::Painter), "Studio");
  EXPECT_EQ(play("> Mira keeps Raincoat + pet Tuesday"), "PainterRaincoatSkin");
  EXPECT_EQ(skins.CurrentSkin(world::HeroType::Painter), "Raincoat");
  // Keeping changes the current skin but leaves the scenario skin at what the scene before had
  // set.
  EXPECT_EQ(skins.CurrentScenarioSkin(world::HeroType::Painter), "Studio");
  // Names no clothes: she gets the current skin, which the step before made the raincoat.
  EXPECT_EQ(play("> Mira changes + play SetVariable .1 Id=Hat Value=Blue"), "PainterRaincoatSkin");
  EXPECT_EQ(Variable("Hat"), "Blue");
  EXPECT_EQ(Get<world::MinionsController>().GetSelectedMinion()->Id, "Tuesday");
  EXPECT_FALSE(Get<world::WardrobeController>().HasAnyNewItems(world::WardrobeType::Minion));
}

// The test ends in the middle of a scene on purpose, so the game is torn down while it plays.
TEST_F(Plays, HoldNobodyUpWhoLeavesTheGame) {
  Get<ScenarioPlayer>().Play("Scenes/LastStopBefore");
  game.Advance(2);
  EXPECT_TRUE(Get<ScenarioPlayer>().IsPlaying());
}

// Goes through the ways in which a scene can end: not found, skipped, destroyed, stopped and
// followed by another. After each it looks at what is still scheduled or whether the state can be
// saved.
TEST_F(Plays, ArePlayedOnceAndNeverKeepTheStateLocked) {
  auto& def = Get<ScenariosDef>();
  auto& controller = Get<ScenariosController>();
  auto& state = Get<state::GameStateController>();
  def.Scenarios = {{.Id = "Ghost", .Path = "Scenes/Ghost", .Tags = {"House"}}};
  ExpectLog("There is no scene Scenes/Ghost");
  // True although the scene is missing: something was scheduled, and the failure only shows later.
  EXPECT_TRUE(controller.PlayScheduledScenarios());
  game.Advance(.5);
  EXPECT_FALSE(controller.IsPlaying());
  state.Save("AfterGhost");
  game.Advance(.1);
  EXPECT_TRUE(state.IsSaved());
  // A scene that failed doesn't count as completed and stays scheduled.
  EXPECT_EQ(controller.GetScheduledScenarios().size(), 1u);

  controller.SkipScheduledScenarios([](auto& scenario) { return scenario.HasTag("House"); });
  // Skipping has marked the only scenario as completed, so none is left to play.
  EXPECT_FALSE(controller.PlayScheduledScenarios());

  def.Scenarios = {{.Id = "Talk", .Path = "Scenes/LastStopBefore"}};
  EXPECT_TRUE(controller.PlayScheduledScenarios());
  game.Advance(3);
  Scene::First<TimelinePlayer>()->Object().DestroyNow();  // as when the game is closed in the middle of it
  game.Advance(.5);
  EXPECT_EQ(controller.GetScheduledScenarios().size(), 1u);

  EXPECT_TRUE(controller.PlayScheduledScenarios());
  game.Advance(3);
  state.Save("Meanwhile");
  game.Advance(.1);
  // A save asked for during a scene is held back, and goes through once the scene has stopped.
  EXPECT_FALSE(state.IsSaved());
  Get<ScenarioPlayer>().Stop();
  game.Advance(.5);
  EXPECT_TRUE(state.IsSaved());

  def.Scenarios.push_back({.Id = "Farewell", .Path = "Scenes/LastStopBefore"});
  EXPECT_TRUE(controller.PlayScheduledScenarios());
  game.Advance(3);
  Scene::First<TimelinePlayer>()->Stop();
  game.Advance(.1);
  // One call plays both: when the first ends, the second follows without being asked for.
  EXPECT_EQ(controller.GetPlayingScenarioId(), "Farewell");
  EXPECT_TRUE(state.IsSaved()) << "a kill would play the first one again";
}

}  // namespace story
