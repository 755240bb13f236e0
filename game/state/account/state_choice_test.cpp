/*
 * Plays the choice through in a test game. The first test works the two windows with taps and
 * typing. The others write states into the storage "stateSaver", emit GameMustReload and look at
 * what the new game has made of them.
 */
#include "game/state/account/state_choice.h"

#include <gtest/gtest.h>

#include "game/foundation/key_value_storage.h"
#include "game/library/library_controller.h"
#include "game/model/economy/purchases.h"
#include "game/model/economy/resources.h"
#include "game/state/game_state_controller.h"
#include "game/state/player_data.h"
#include "game/testing.h"

namespace state {
namespace {

// With 0 the save stays empty, without a gold entry or levels, so the window has to show its
// defaults.
std::shared_ptr<GameSave> SaveWithGold(int gold) {
  auto save = std::make_shared<GameSave>();
  if (gold) save->Get<model::ResourcesSave>().Resources = {{model::ResourceType::Gold, gold}};
  if (gold) save->Get<library::PineStorySave>().CompletedLevels = {"Tram", "Fox", "Bear"};
  return save;
}

TEST(StateChoices, AreMadeByWriting) {
  TestGame game;
  auto window = ui::Make<ChooseGameStateWindow>(*SaveWithGold(1250), *SaveWithGold(0));
  std::vector<StateOrigin> chosen;
  window->Confirmed.Always([&](StateOrigin origin) { chosen.push_back(origin); });
  window->SetActive(true);
  game.WaitFor("ChooseGameStateWindow");
  game.Advance(1);
  EXPECT_EQ(game.TextOf("States/0/Gold"), "1,250");
  EXPECT_EQ(game.TextOf("States/1/Gold"), "0");
  EXPECT_EQ(game.TextOf("States/0/Level"), "3");
  // Returns at once without a selection. Were a question opened here, the taps below would meet
  // the wrong window.
  window->OnConfirmButtonClick();  // nothing is chosen
  game.Tap("States/0");
  // The second tap has to take the selection away from the first item, so both marks are checked.
  game.Tap("States/1");
  EXPECT_TRUE(game.Find("States/1/Chosen"));
  EXPECT_FALSE(game.Find("States/0/Chosen"));
  game.Tap("ChooseGameStateWindow/Confirm");
  game.Advance(1);
  game.Tap("Field");
  game.Type("ye");
  // "ye" doesn't match "YES", so Ok can't be tapped yet and Tap throws.
  EXPECT_THROW(game.Tap("Ok"), std::runtime_error);
  // Typing goes on where it stopped: "ye" and "s" make "yes", which matches whatever the case.
  game.Type("s");
  game.Tap("Ok");
  game.Advance(1);
  // One entry proves that the early confirmation, before anything was selected, had no effect.
  EXPECT_EQ(chosen, std::vector<StateOrigin>{StateOrigin::Remote});
  EXPECT_FALSE(game.Find("ConfirmChangeStateWindow"));
  EXPECT_TRUE(game.Find("ChooseGameStateWindow"));  // until it is carried out
}

TEST(StateChoices, ABeginAnewGameHasTheOtherState) {
  TestGame game;
  game.Advance(.1);
  ASSERT_EQ(Get<PlayerData>().Nickname, "");
  KeyValueStorage("stateSaver").SetString("localState", R"({"Version":40,"Player":{"Nickname":"Mira"}})");
  Emit(GameMustReload());
  game.Advance(.1);
  EXPECT_EQ(Get<PlayerData>().Nickname, "Mira");
  // The written state has no session number, so the new game counts from nothing and this is
  // session 1.
  EXPECT_EQ(Get<PlayerData>().SessionNumber, 1);
}

// What was paid for the progress that is given up, comes to the other one: once, whatever the device still remembers.
TEST(StateChoices, CostNobodyWhatHeHasPaid) {
  TestGame game;
  game.Advance(.1);
  KeyValueStorage kept("stateSaver");
  auto paid = [](const std::string& purchases) {
    return R"({"Version":40,"Player":{"Nickname":"Mira"},"InApps":{"Purchases":[)" + purchases + "]}}";
  };
  // Transaction A is in both histories and must not be given again; B is in the replaced one alone
  // and has to come over.
  std::string known = R"({"ProductId":"gold_1","Time":5,"TransactionId":"A"})",
              unknown = R"({"ProductId":"gold_2","Time":6,"TransactionId":"B"})";
  kept.SetString("localState", paid(known));
  // The second round puts the same replaced state back. By then the history knows B as well, so
  // the gold stays at 1500 and the purchases at 2.
  for (int times = 0; times < 2; ++times) {
    kept.SetString("replacedState", paid(known + "," + unknown));
    Emit(GameMustReload());
    game.Advance(.5);
    EXPECT_EQ(Get<model::ResourcesController>().Get(model::ResourceType::Gold), 300 + 1200);
    EXPECT_EQ(Get<model::InAppsController>().GetNumPurchases(), 2);
    // B was appended last and has kept its own time, 6.
    EXPECT_EQ(Get<model::InAppsController>().GetPurchases().back().Time, 6);
  }
}

}  // namespace
}  // namespace state
