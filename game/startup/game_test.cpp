/*
 * Each test here runs a whole game on state, settings or files prepared by the test, then checks
 * which windows come up and what values the game holds. What the start has to find is written to
 * the folder before TestGame is built, and the settings are closed again by then. Later changes
 * are made in the running game, by an event for instance.
 */
#include "game/startup/game.h"

#include <gtest/gtest.h>

#include "engine/core/testing.h"
#include "engine/device/files.h"
#include "engine/device/testing.h"
#include "game/foundation/container.h"
#include "game/foundation/key_value_storage.h"
#include "game/model/economy/generator.h"
#include "game/model/economy/resources.h"
#include "game/state/game_state_controller.h"
#include "game/testing.h"

namespace startup {
namespace {

TEST(Game, GoesOnWithADamagedStateAndSaysSo) {
  TempFolder folder;
  Settings::Open(folder.path);
  // The text breaks off inside a name, so it doesn't parse as JSON at all, although the version at
  // its start can be made out.
  KeyValueStorage("stateSaver").SetString("localState", R"({"Version": 40, "Resources": {"Resou)");
  Settings::Close();
  ExpectLog("The player's state can't be read");
  TestGame game({.Data = folder.path});
  game.WaitFor("CustomWindow");
  game.Advance(1);
  EXPECT_EQ(game.TextOf("CustomWindow/Message"),
            "Some of your progress can't be read. We've thrown nothing away. Support can help.");
  EXPECT_EQ(Get<model::ResourcesController>().Get(model::ResourceType::Gold), 300);
  game.Key("Escape");  // only its button closes it
  game.Advance(1);
  game.Tap("CustomWindow/Buttons/0");
  game.Advance(1);
  EXPECT_FALSE(game.Find("CustomWindow"));
  EXPECT_NE(Files::ReadText("log.txt").value_or("").find("The player's state can't be read"), std::string::npos);
}

TEST(Game, WaitsForAnUpdateWhenItsStateIsNewer) {
  TempFolder folder;
  Settings::Open(folder.path);
  // One above the 40 that the test before this one uses, and that is enough to make the state
  // count as newer.
  KeyValueStorage("stateSaver").SetString("localState", R"({"Version": 41})");
  Settings::Close();
  ExpectLog("newer version");
  TestGame game({.Data = folder.path});
  game.WaitFor("ForceUpdateWindow");
  game.Key("Escape");
  game.Advance(1);
  EXPECT_TRUE(game.Find("ForceUpdateWindow"));
  EXPECT_FALSE(Game::IsStarted());
}

TEST(Game, GoesOnWhenOnlyTheOtherStateIsNewer) {
  TestGame game;
  game.Advance(.5);
  KeyValueStorage("Links").SetString("Store", "https://store.example/");
  Emit(state::StateProblem{.Type = state::StateProblemType::OtherFromFuture});
  game.WaitFor("ForceUpdateWindow/Update");
  game.Tap("ForceUpdateWindow/Leave");
  game.Advance(1);
  EXPECT_FALSE(game.Find("ForceUpdateWindow"));
}

TEST(Game, TakesValuesFromAfar) {
  TempFolder folder;
  Files::Open(folder.path);
  // The number comes as text and must still end up as the number 60 in the Period of the
  // definition.
  Files::Write("RemoteConfig.json", R"({"Generator_Period": "60"})");
  TestGame game({.Data = folder.path});
  // Up to 100 steps of .1 until the start has made the controller; the definition is looked at
  // only after that.
  for (int i = 0; i < 100 && !Find<model::GeneratorController>(); ++i) game.Advance(.1);
  EXPECT_EQ(Get<model::GeneratorDef>().Period, 60);
}

}  // namespace
}  // namespace startup
