/*
 * Plays quests from price to reward in a running test game, mostly with a small story written in
 * JSON in place of the real one. The fixture swaps the definitions, restores an empty save and
 * sets the quest player going; from then on a started step is played by advancing the game's time.
 * Windows that rewards open have to be closed before the next step. Further tests look at
 * restoring, conditions and the dashboard, and the last one compares the real story's days with
 * the texts of the wardrobe.
 */
#include <gtest/gtest.h>

#include <regex>

#include "engine/core/testing.h"
#include "game/meta/dashboard/quests_page.h"
#include "game/model/testing.h"
#include "game/platform/localization.h"
#include "game/rewards/reward_windows.h"
#include "game/story/quests/quest_graph.h"
#include "game/story/quests/quest_player.h"
#include "game/story/quests/testing.h"
#include "game/story/scenes/scenario_player.h"
#include "game/testing.h"
#include "game/ui/windows/window_manager.h"
#include "game/world/minions/minions.h"
#include "game/world/wardrobe/wardrobe_defs.h"

namespace story {
namespace {

using model::ResourceType;

struct AtHome {
  TestGame game{{.View = "UI/MainScreen/House"}};
  AtHome() { game.Advance(1); }
};
// A short story of its own, without scenes unless a test gives it some.
struct Quests : testing::Test, AtHome {
  // Bases are built before members, so AtHome's game already runs when these are looked up.
  QuestsController& quests = Get<QuestsController>();
  QuestsData& data = Get<QuestsData>();
  QuestsDef& def = Get<QuestsDef>();

  void SetUp() override {
    // The day holds only Hall and Roof. Yard lies outside it and costs gold, so it touches neither
    // the day nor the need for stars.
    Define(R"({
      "Days": [{"Quests": ["Hall", "Roof"], "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 70}}],
      "Quests": [
        {"Id": "Hall", "Name": "quest.TheDoor.name", "Cost": {"Type": "Star", "Amount": 5}, "Scenarios": [{}, {}, {"Slots": ["HomeSofa"]}]},
        {"Id": "Roof", "Name": "quest.Drip.name", "Cost": {"Type": "Star", "Amount": 2}, "Scenarios": [{}],
          "Restriction": [{"$Type": "QuestCompletedRestrictionDef", "QuestId": "Hall"}]},
        {"Id": "Yard", "Name": "quest.Notice.name", "Cost": {"Type": "Gold", "Amount": 10}, "Scenarios": [{}]}]})");
  }
  void Define(std::string_view json) {
    // Emptied in place, since the controller keeps a reference to its definitions; what the JSON
    // doesn't name is gone.
    def = {};
    Fill(def, ParseJson(json));
    // An empty save drops the quests of the former story before those of the new one are offered.
    data.Restore({});
    quests.UpdateNewQuests();
    // Not waited for: it goes on while the test advances the game.
    Detach(Get<QuestPlayer>().PlayAllScenariosAsync());
    game.Advance(.5);
    CloseWindows();
  }
  void CloseWindows() {
    // At most five, so that windows which keep opening others can't hang a test.
    for (int i = 0; i < 5 && Get<ui::HistoryWindowManager>().GetCurrentWindow(); ++i) {
      Get<ui::HistoryWindowManager>().GetCurrentWindow()->Destroy();
      game.Advance(.7);
    }
  }
  // One step, not the whole quest: Hall has to be played three times.
  void Play(const std::string& id) {
    quests.StartQuest(id);
    game.Advance(.5);
    CloseWindows();
  }
  // Sets the amount and doesn't add to it.
  void Give(int stars) { Get<model::ResourcesData>().Star->SetAmount(stars); }
  int Has(ResourceType type) const { return Get<model::ResourcesController>().Get(type); }
  // Really asks for a save, and answers false while the lock of a started step holds it up.
  bool CanSave() {
    auto& state = Get<state::GameStateController>();
    state.Save("Test");
    game.Advance(.1);
    return state.IsSaved();
  }
  static std::string ErrorOf(const std::function<void()>& call) {
    try {
      call();
    } catch (const std::exception& error) {
      return error.what();
    }
    return "";
  }
};

struct Page : meta::DashboardPage {
  int shown = 0;
  bool isLocked;
  Page(meta::DashboardPageType type, bool isLocked) : DashboardPage("UI/Common/Nothing", type), isLocked(isLocked) {}
  bool HasTab() const override { return Type != meta::DashboardPageType::Levels; }
  bool IsLocked() const override { return isLocked; }
  void OnShowing() override { ++shown; }
};
REFLECT(Page, meta::DashboardPage)

}  // namespace

TEST_F(Quests, ArePaidStepByStepAndOpenTheNext) {
  Give(20);
  int gold = Has(ResourceType::Gold);
  // Three steps of Hall at 5 and one of Roof at 2; Yard costs gold.
  EXPECT_EQ(quests.CalculateTotalNeededStars(), 17);
  EXPECT_EQ(data.FindActiveQuest("Roof"), nullptr);
  Play("Hall");
  Play("Hall");
  EXPECT_EQ(Has(ResourceType::Star), 10);
  // One step of Hall is left, 5 * (3 - 2), and the 2 of Roof.
  EXPECT_EQ(quests.CalculateTotalNeededStars(), 7);
  EXPECT_EQ(data.FindActiveQuest("Hall")->State, QuestState::Ready);
  Play("Hall");
  EXPECT_TRUE(quests.IsQuestCompleted("Hall"));
  EXPECT_EQ(data.FindActiveQuest("Roof")->State, QuestState::Ready);
  // The day waits for Roof as well, so Hall alone brings no gold.
  EXPECT_EQ(Has(ResourceType::Gold), gold);
  Play("Roof");
  EXPECT_EQ(Has(ResourceType::Gold), gold + 70);  // the day is done
  EXPECT_EQ(data.CurrentDayIdx, 1);
  Play("Yard");
  EXPECT_EQ(Has(ResourceType::Gold), gold + 60);
  EXPECT_EQ(quests.CalculateTotalNeededStars(), 0);
  // 3 stars are left, yet no quest waits to be started, and that answers false.
  EXPECT_FALSE(quests.CanCompleteAllQuest());
}

TEST_F(Quests, BringWhoeverComesFromAnOlderVersionThePetsOfPastDays) {
  auto& pets = Get<world::MinionsController>();
  def.Days[0].Reward = model::Read<model::RewardDef>(R"({"$Type": "CollectionRewardDef", "Rewards": [
    {"$Type": "MinionRewardDef", "MinionId": "Gustav"}, {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 70}]})");
  int gold = Has(ResourceType::Gold);
  // With index 0 no day lies behind the player, so nothing is given; with 1 the first day does.
  for (int day : {0, 1}) {
    data.CurrentDayIdx = day;
    quests.GiveWhatPastDaysBring();
    EXPECT_EQ(pets.IsAcquired("Gustav"), day == 1);
  }
  EXPECT_EQ(Has(ResourceType::Gold), gold) << "that came with the day";
}

TEST_F(Quests, HaveRewardsOfTheirOwnBesideThoseOfTheDay) {
  Give(20);
  def.Quests[2].Reward =
      model::Read<model::RewardDef>(R"({"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 25})");
  // Started directly, since Play would close the window before it is looked at.
  quests.StartQuest("Yard");
  game.Advance(.5);
  EXPECT_TRUE(Get<ui::WindowManager>().GetWindow<rewards::RewardWindow>());
  EXPECT_FALSE(Get<ui::WindowManager>().GetWindow<rewards::DayRewardWindow>());
  CloseWindows();
}

TEST_F(Quests, RefuseWhatIsNotItsTime) {
  Give(4);
  // Roof isn't among the active quests until Hall is completed, so it isn't found at all.
  EXPECT_EQ(ErrorOf([&] { quests.StartQuest("Roof"); }), "Квест не найден");
  EXPECT_EQ(ErrorOf([&] { quests.FinishCurrentQuest(); }), "Нет текущего квеста");
  EXPECT_NE(ErrorOf([&] { quests.StartQuest("Hall"); }), "");  // too dear
  EXPECT_FALSE(quests.IsPlaying());
  EXPECT_EQ(Has(ResourceType::Star), 4);
  // The refused start must not have left a lock behind.
  EXPECT_TRUE(CanSave());
  data.FindActiveQuest("Yard")->State = QuestState::New;
  EXPECT_EQ(ErrorOf([&] { quests.StartQuest("Yard"); }), "Квест не готов для запуска (уже закончен или новый)");
}

TEST_F(Quests, GiveTheStarsBackWhenTheirSceneIsMissing) {
  Give(5);
  def.Quests[0].Scenarios[0].Path = "Scenes/Ghost";
  ExpectLog("There is no scene Scenes/Ghost");
  quests.StartQuest("Hall");
  game.Advance(.5);
  // The start took all 5, so they must have come back.
  EXPECT_EQ(Has(ResourceType::Star), 5);
  EXPECT_EQ(data.FindActiveQuest("Hall")->State, QuestState::Ready);
  EXPECT_FALSE(Get<QuestPlayer>().IsPlaying());
  EXPECT_TRUE(CanSave());
}

TEST_F(Quests, EndTheirStepAlsoWhenTheSceneDoesNot) {
  Give(5);
  def.Quests[0].Scenarios[0].Path = "Scenes/LastStopBefore";  // has no end of a quest
  quests.StartQuest("Hall");
  EXPECT_FALSE(CanSave());
  // At most 100 * .2 = 20 seconds of game time, so a scene that never ends fails below and doesn't
  // hang the test.
  for (int i = 0; i < 100 && quests.IsPlaying(); ++i) {
    game.Advance(.2);
    if (auto* screen = Get<ScenarioPlayer>().SkipWindow(); screen && screen->HasAnySkipActions)
      screen->OnSkipButtonClick();
  }
  EXPECT_EQ(data.FindActiveQuest("Hall")->CurrentScenario, 1);
  EXPECT_TRUE(CanSave());
}

TEST_F(Quests, AreRestoredAsFarAsTheyAreKnown) {
  // Moat is in no definition, Hall has no step 9, and the story has a single day.
  data.Restore({.CurrentDayIdx = 7,
                .CompletedQuests = {"Moat", "Yard"},
                .ActiveQuests = {{"Moat", QuestState::Ready}, {"Hall", QuestState::Started, 9, true}}});
  // Moat falls out of the active quests, though it stays among the completed ones below.
  EXPECT_EQ(data.ActiveQuests.Count(), 1);
  auto& hall = *data.FindActiveQuest("Hall");
  EXPECT_EQ(hall.State, QuestState::Ready);  // nobody plays it
  // The last of Hall's three steps, counted from 0.
  EXPECT_EQ(hall.CurrentScenario, 2);
  EXPECT_EQ(data.GetCurrentDayDef(), nullptr);
  EXPECT_EQ(data.Save().CompletedQuests, (std::vector<std::string>{"Moat", "Yard"}));
}

TEST_F(Quests, AreKnownToConditionsAndSlots) {
  using Ids = QuestGraph::Ids;
  QuestGraph graph(def.Quests);
  EXPECT_EQ(graph.GetDependencies({"Hall"}, 0), Ids{"Hall"});
  // Roof is reached through its restriction, which names Hall; nothing ties Yard to them.
  EXPECT_EQ(graph.GetDependencies({"Hall"}, 4), (Ids{"Hall", "Roof"}));
  EXPECT_EQ(def.GetQuestForSlot("HomeSofa")->Id, "Hall");
  EXPECT_EQ(def.GetQuestForSlot("HomeLamp"), nullptr);

  // Step 2 lies in the range from 1 to 2, whose end counts too, and not in that from 0 to 1.
  data.FindActiveQuest("Hall")->CurrentScenario = 2;
  // With Yard completed and Hall not, the range that ends at Yard is over and the one from Yard to
  // Hall is open; one open range is enough.
  data.CompletedQuests.Add("Yard");
  struct Case {
    const char* condition;
    bool passes;
  } cases[] = {
      {R"({"$Type": "QuestActiveRestrictionDef", "QuestId": "Hall"})", true},
      {R"({"$Type": "QuestActiveRestrictionDef", "QuestId": "Roof"})", false},
      {R"({"$Type": "QuestActiveAndReadyRestrictionDef", "QuestId": "Hall"})", true},
      {R"({"$Type": "QuestPlayingRestrictionDef", "QuestId": "Hall"})", false},
      {R"({"$Type": "SubquestActiveRestrictionDef", "QuestId": "Hall", "StartScenario": 1, "EndScenario": 2})", true},
      {R"({"$Type": "SubquestActiveRestrictionDef", "QuestId": "Hall", "StartScenario": 0, "EndScenario": 1})", false},
      {R"({"$Type": "QuestRangedRestrictionDef", "Ranges": []})", false},
      {R"({"$Type": "QuestRangedRestrictionDef", "Ranges": [["", "Yard"]]})", false},
      {R"({"$Type": "QuestRangedRestrictionDef", "Ranges": [["", "Yard"], ["Yard", "Hall"]]})", true},
      {R"({"$Type": "SomeQuestCanBeStartedRestrictionDef"})", true},
  };
  for (auto& [condition, passes] : cases)
    EXPECT_EQ(model::Read<model::RestrictionDef>(condition)->IsPasses(), passes) << condition;
}

TEST_F(Quests, AreListedWhenTheyCanBeStartedAndOnceMoreAtTheEnd) {
  Give(20);
  auto list = [&] {
    auto window = ui::Make<meta::DashboardWindow>();
    window->SetActive(true);
    game.Advance(1);
    std::string names;
    for (auto item : static_cast<meta::QuestsPage&>(*window->CurrentPage.Value()).QuestItems) {
      auto* quest = dynamic_cast<meta::QuestItem*>(item.get());
      names += quest ? quest->Id + (quest->IsFinished   ? " is done, "
                                    : quest->IsCheapest ? " is cheap, "
                                                        : ", ")
                     : "none";
    }
    window->Destroy();
    game.Advance(1);
    return names;
  };
  EXPECT_EQ(list(), "Hall is cheap, Yard, ");
  data.FindActiveQuest("Hall")->State = QuestState::Finished;
  data.CompletedQuests.Add("Hall");
  quests.UpdateNewQuests();
  data.FindActiveQuest("Roof")->State = QuestState::Ready;
  EXPECT_EQ(list(), "Hall is done, Yard, Roof is cheap, ");
  // The showing before has dropped the finished quest, so it is announced only once.
  EXPECT_EQ(list(), "Yard, Roof is cheap, ");
  data.ActiveQuests.Clear();
  // An empty list still holds one item of another kind, for which the cast gives null.
  EXPECT_EQ(list(), "none");
}

TEST_F(Quests, ShareTheDashboardWithOtherPages) {
  using enum meta::DashboardPageType;
  // The using enum hides the fixture's name in here: Quests means the type of page.
  auto first = std::make_shared<Page>(Quests, false), storage = std::make_shared<Page>(Storage, true),
       levels = std::make_shared<Page>(Levels, false);
  using Pages = std::vector<std::shared_ptr<meta::DashboardPage>>;
  auto window = ui::Make<meta::DashboardWindow>(Pages{first, storage, levels}, LevelSets);  // which isn't there
  window->SetActive(true);
  game.Advance(1);
  EXPECT_EQ(first->shown, 1);
  // Levels has no tab; its page is reached by the button.
  EXPECT_EQ(window->Tabs.Count(), 2);
  EXPECT_TRUE(window->IsLevelsButtonVisible);
  window->Tabs[1]->OnClick();  // locked
  EXPECT_EQ(window->CurrentPage.Value(), first);
  window->OnLevelsButtonClick();
  EXPECT_EQ(levels->shown, 1);
  EXPECT_FALSE(first->IsVisible);
  EXPECT_FALSE(window->Tabs[0]->IsSelected);
}

// "Day 3": who moves a present to another day changes the words, too.
TEST(QuestDays, BringWhatTheWardrobeSays) {
  TestGame game;
  game.Advance(.5);
  std::map<std::string, int> days;
  for (int day = 1; auto& def : Get<QuestsDef>().Days) {
    // The icon's name stands for the present; if two days bring the same one, the later day
    // counts.
    for (auto* reward : model::Unpack({def.Reward})) days[reward->GetDefaultIconName()] = day;
    ++day;
  }
  int found = 0;
  for (auto& wardrobe : Get<world::WardrobesDef>().Wardrobes)
    for (auto& item : wardrobe.Items)
      for (auto& key : {item.LockedMessage, item.DetailedLockedMessage}) {
        auto text = platform::Localize(key);
        if (!std::regex_search(text, std::regex("\\d"))) continue;
        // The word boundaries keep day 1 from matching a 12. A present that no day brings gets 0
        // from the map, so a text that promises day 3 for it fails.
        std::regex day("\\b" + std::to_string(days[item.Content->FullName()]) + "\\b");
        EXPECT_TRUE(std::regex_search(text, day)) << text;
        ++found;
      }
  // Keeps the test from passing because every text was skipped.
  EXPECT_GT(found, 0);
}

}  // namespace story
