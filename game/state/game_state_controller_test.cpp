/*
 * Takes a saved state through its life on a folder of the device: a test changes the purse or the
 * player's data, asks the controller for a save, lets frames pass with Advance, and reads back the
 * stored text or the state of a restarted game. A save is asked for at one moment and written at
 * another, so the first tests turn on what lies between the two: the end of the frame, a pause, a
 * lock. The others damage or replace the stored text, the settings files or the disk, and compare
 * the problems reported with those expected.
 */
#include "game/state/game_state_controller.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/core/codec.h"
#include "engine/core/testing.h"
#include "engine/core/time.h"
#include "engine/device/files.h"
#include "engine/scene/scene.h"
#include "game/platform/developer_arguments.h"
#include "game/state/file_wish.h"
#include "game/state/testing.h"

namespace state {
namespace {

struct GameState : testing::Test, TestState {};

using Problems = std::vector<StateProblemType>;

TEST_F(GameState, IsOnTheDeviceByTheEndOfTheFrame) {
  int snapshots = 0;
  Controller().BeforeSave.Always([&] { ++snapshots; });
  Purse().Coins = 7;
  Controller().Save("One");
  Controller().Save("Two", true);
  // Changed after both calls and still expected after the restart: the state is taken once, at the
  // end of the frame, and not when Save is called.
  Purse().Coins = 8;
  Advance(0);
  EXPECT_EQ(snapshots, 1);
  EXPECT_TRUE(Controller().IsSaved());
  Restart();
  EXPECT_EQ(Purse().Coins, 8);
  // The layout that is written now. The texts in the tests below carry the same number, and 41
  // stands for a newer one.
  EXPECT_EQ(ParseJson(Stored()).at("Version"), 40);
  EXPECT_EQ(ParseJson(Stored()).at("Timestamp"), 1'768'471'200);
}

TEST_F(GameState, IsSavedInsideTheCallWhenThereMayBeNoOtherFrame) {
  Purse().Coins = 7;
  Scene::Pause(true);  // nobody has asked for it
  EXPECT_EQ(ParseJson(Stored()).at("TestPurse").at("Coins"), 7);
  Purse().Coins = 8;
  // No Advance follows: while the game is paused, the text has to be stored when Save returns.
  Controller().Save("Bought");
  EXPECT_EQ(ParseJson(Stored()).at("TestPurse").at("Coins"), 8);
  Scene::Pause(false);
  // No Save asks for this one, so End has to store it by itself.
  Purse().Coins = 9;
  End();
  Start();
  EXPECT_EQ(Purse().Coins, 9);
}

TEST_F(GameState, WaitsForTheLastLock) {
  auto tutorial = Controller().Lock("Tutorial"), quest = Controller().Lock("Quest");
  Purse().Coins = 7;
  Controller().Save("Bought", true);
  Advance(0);
  tutorial.End();
  Advance(0);
  EXPECT_FALSE(Controller().IsSaved());
  // 100 is what a new purse holds. The stored text is still the one from before the change, as one
  // of the two locks is left.
  EXPECT_EQ(ParseJson(Stored()).at("TestPurse").at("Coins"), 100);
  quest.End();
  Advance(0);
  EXPECT_TRUE(Controller().IsSaved());
  EXPECT_EQ(ParseJson(Stored()).at("TestPurse").at("Coins"), 7);
}

TEST_F(GameState, CanBeWaitedForWhileOthersGoOnSaving) {
  Purse().Coins = 7;
  EXPECT_TRUE(Controller().SaveAndWait("Bought").IsOver());  // inside the call
  EXPECT_EQ(ParseJson(Stored()).at("TestPurse").at("Coins"), 7);

  auto lock = Controller().Lock("Tutorial");
  auto saving = Controller().SaveAndWait("Bought");
  Advance(0);
  EXPECT_FALSE(saving.IsOver());
  lock.End();
  // Each frame asks for another save. The wait has to end with the save that covers its own
  // request and must not be put off by the later ones.
  for (int frame = 0; frame < 3; ++frame) {
    Controller().Save("Played");
    Advance(0);
  }
  EXPECT_TRUE(saving.IsOver());
}

TEST_F(GameState, SurvivesAFaultOfOneFeature) {
  Purse().Coins = 7;
  Controller().Save("Good");
  Advance(0);
  ExpectLog("the purse has a hole");
  Purse().IsBroken = true;
  Get<PlayerData>().Nickname = "Mira";
  Controller().Save("Bad");
  Advance(0);
  Restart();
  EXPECT_EQ(Get<PlayerData>().Nickname, "Mira");
  // The purse failed during the second save, so its record is still that of the first, while the
  // nickname beside it is the new one.
  EXPECT_EQ(Purse().Coins, 7);
}

TEST_F(GameState, KeepsWhatItCannotReadAndGoesOn) {
  // An empty log means that the text is read without complaint. Damage inside one record costs
  // only that record: with "Player":[] the purse keeps its 7, but coins that don't fit send it
  // back to 100.
  struct {
    std::string text, log;
    int coins;
  } cases[] = {
      {R"({"Version":40,"TestPurse":{"Coins":7)", "can't be read", 100},
      {"\x01\xff\x00 rubbish", "can't be read", 100},
      {"[1,2,3]", "can't be read", 100},
      {R"({"Version":"new"})", "can't be read", 100},
      {std::string(100'000, '['), "can't be read", 100},
      {R"({"Version":40,"TestPurse":{"Coins":99999999999999},"Player":{"Nickname":"Mira"}})", "TestPurse", 100},
      {R"({"Version":40,"TestPurse":{"Coins":7},"Player":[]})", "Player", 7},
      {R"({"Version":40,"TestPurse":{"Coins":7},"Unknown":{"a":[{}]},"Settings":null})", "", 7},
      {R"({"score":7})", "can't be read", 100},
      {"", "is lost", 100},
  };
  // Counts on over all cases, because the kept texts stay in the settings. The case without a log
  // and the empty text add none, so {"score":7} is found under unreadableState8.
  int kept = 0;
  for (auto& [text, log, coins] : cases) {
    SCOPED_TRACE(text.substr(0, 80));
    End();
    Settings::Open(folder.path);
    KeyValueStorage("stateSaver").SetString("localState", text);
    Files::DeleteFolder("State");  // that of the day before would take its place
    if (!log.empty()) ExpectLog(log);
    problems.clear();
    Start();
    EXPECT_EQ(problems, log.empty() ? Problems{} : Problems{StateProblemType::Unreadable});
    if (!log.empty() && !text.empty())
      EXPECT_EQ(KeyValueStorage("stateSaver").GetString("unreadableState" + std::to_string(++kept)), text);
    EXPECT_EQ(Purse().Coins, coins);
    // A start from a bad text must not stop later saves, so each case ends with an ordinary one.
    Purse().Coins = 5;
    Controller().Save("Played");
    Advance(0);
    Restart();
    EXPECT_EQ(Purse().Coins, 5);
  }
}

TEST_F(GameState, OfTheDayBeforeTakesThePlaceOfOneThatCannotBeRead) {
  auto play = [&](int coins) {
    Purse().Coins = coins;
    Controller().Save("Played");
    Advance(0);
  };
  // The first day ends with 8. That is the state to come back below, neither the 7 before it nor
  // the 9 and 10 of the new day.
  play(7);
  play(8);
  Time::SetUtc(Time::Utc() + 24 * 60 * 60);
  play(9);
  play(10);
  struct {
    const char *what, *log;
    std::function<void()> damage;
  } cases[] = {
      {"its text", "can't be read", [] { KeyValueStorage("stateSaver").SetString("localState", "{rubbish}"); }},
      {"all of its text", "is lost", [] { KeyValueStorage("stateSaver").SetString("localState", ""); }},
      {"the settings", "The settings are damaged",
       [&] {
         // Both files have to be spoilt: with a good copy the settings come back by themselves, as
         // the next test shows.
         Settings::Close();
         for (auto name : {"settings.db", "settings-copy.db"})
           std::ofstream(folder.path / name) << std::string(10'000, '#');
       }},
      {"their file", "is lost",
       [&] {
         Settings::Close();
         for (auto name : {"settings.db", "settings-copy.db"}) std::filesystem::remove(folder.path / name);
       }},
  };
  for (auto& [what, log, damage] : cases) {
    SCOPED_TRACE(what);
    ExpectLog(log);
    End(true);
    Settings::Open(folder.path);
    damage();
    problems.clear();
    Start();
    EXPECT_EQ(Purse().Coins, 8);
    EXPECT_EQ(problems, Problems{StateProblemType::Unreadable});
    // Nothing has asked for a save since the start, so the state that was brought back has to be
    // stored at once.
    EXPECT_EQ(ParseJson(Stored()).at("TestPurse").at("Coins"), 8);
  }
}

TEST_F(GameState, IsAllThereWhenTheSettingsAreDamaged) {
  Purse().Coins = 7;
  Controller().Save("Played");
  Advance(0);
  End(true);
  // Only the first of the two files is hit. The log tells of it, but the state is whole and no
  // problem is reported.
  std::ofstream(folder.path / "settings.db") << std::string(10'000, '#');
  ExpectLog("The settings are damaged");
  Start();
  EXPECT_EQ(Purse().Coins, 7);
  EXPECT_TRUE(problems.empty());
}

TEST_F(GameState, RepeatsFilesThatTheDeviceDidNotTake) {
  std::string text(2000, 'x');
  auto full = std::make_unique<FullDisk>();
  // One line for each Write that the full disk refuses, and one more for Paint when it is tried
  // again. Gone has been deleted by then and isn't repeated.
  for (auto* file : {"Paint", "Paint", "Gone", "Paint"}) ExpectLog("Can't write \"" + std::string(file));
  FileWish("Paint").Write("old" + text);
  FileWish("Paint").Write(text);
  FileWish("Gone").Write(text);
  FileWish("Gone").Delete();
  Advance(1);
  EXPECT_EQ(problems, Problems{StateProblemType::NotSaved});
  // Read has to give the newest text even while the device hasn't taken it.
  EXPECT_EQ(FileWish::Read("Paint"), text);
  full.reset();
  Advance(6);
  EXPECT_EQ(problems, (Problems{StateProblemType::NotSaved, StateProblemType::SavedAgain}));
  EXPECT_EQ(Files::ReadText("Paint"), text);
  EXPECT_FALSE(Files::Exists("Gone"));
}

TEST_F(GameState, MayComeFromAFileForTesters) {
  Files::Open(folder.path);
  Files::Write("rich.json", R"({"Version":40,"TestPurse":{"Coins":7777}})");
  Files::Write("empty.json", "");
  auto hash = std::exchange(platform::AppArgs::PasswordHash, Md5("key"));
  // The order matters: rich sets the 7777, and the empty and the missing file must then leave it
  // as it is.
  for (std::string file : {"rich", "empty", "none"}) {
    platform::AppArgs::Set("--password key --statePath " + file + ".json");
    Restart();
    EXPECT_EQ(Purse().Coins, 7777) << file;
  }
  // Arguments and hash outlive the test, so both are put back.
  platform::AppArgs::Set("");
  platform::AppArgs::PasswordHash = hash;
}

TEST_F(GameState, OfANewerVersionIsLeftAlone) {
  End();
  std::string text = R"({"Version":41,"TestPurse":{"Coins":7}})";
  Settings::Open(folder.path);
  KeyValueStorage("stateSaver").SetString("localState", text);
  ExpectLog("newer version");
  Start();
  EXPECT_EQ(problems, Problems{StateProblemType::FromFuture});
  // Even a save that is asked for must not replace the newer text, which is compared letter by
  // letter below.
  Controller().Save("Played", true);
  Advance(0);
  End();
  Settings::Open(folder.path);
  EXPECT_EQ(Stored(), text);
  Start();
  ExpectLog("newer version");
}

TEST_F(GameState, IsSavedAsSoonAsTheDeviceHasRoomAgain) {
  Purse().Note = std::string(300'000, 'x');
  Controller().Save("Good");
  Advance(0);
  auto full = std::make_unique<FullDisk>();
  Purse().Coins = 7;
  ExpectLog("can't be written");
  Controller().Save("Full", true);
  Advance(1);  // once: it does not try every frame
  EXPECT_EQ(problems, Problems{StateProblemType::NotSaved});
  EXPECT_FALSE(Controller().IsSaved());

  full.reset();
  Advance(6);
  EXPECT_EQ(problems, (Problems{StateProblemType::NotSaved, StateProblemType::SavedAgain}));
  Restart();
  EXPECT_EQ(Purse().Coins, 7);
  EXPECT_EQ(Purse().Note.size(), 300'000u);
}

}  // namespace
}  // namespace state
