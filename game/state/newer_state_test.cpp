/*
 * Starts games on saved states that do not fit them, and looks at what survives loading and the
 * next save. The misfit is a record this game does not know, an event that has left the content,
 * or damaged text. Text is stored between End and Start, so that the start is what reads it.
 */
#include <gtest/gtest.h>

#include "engine/core/testing.h"
#include "engine/core/time.h"
#include "game/live_events/testing.h"
#include "game/state/testing.h"

namespace state {
namespace {

void Store(const std::string& text) { KeyValueStorage("stateSaver").SetString("localState", text); }

// A game with more features has saved here; this one plays on, and gives all of it back.
TEST(NewerStates, KeepWhatThisGameDoesNotKnow) {
  TestState game;
  game.End();
  Settings::Open(game.folder.path);
  // Version 40 is the newest, so no step has to change this. The number under At needs more than
  // 32 bits; it, the escaped quotes, the fraction and the null must come back unchanged.
  Store(
      R"({"Version":40,"Diary":{"Pages":[{"Text":"\"Hm\"","At":1768471200123}]},"TestPurse":{"Coins":7},)"
      R"("Events":{"TeaEvents":[{"DefId":"Tea","EndTime":5,"IsEnded":false,"Cups":3}],"PendingEvents":[]},"Lamps":[1.5,null]})");
  game.Start();
  EXPECT_EQ(game.problems, std::vector<StateProblemType>());
  // The second round loads what this game itself has saved, so the foreign records must survive
  // that trip as well.
  for (int coins : {8, 9}) {
    game.Purse().Coins = coins;
    game.Controller().Save("Played");
    game.Advance(0);
    auto stored = ParseJson(game.Stored());
    EXPECT_EQ(stored.at("TestPurse").at("Coins"), coins);
    EXPECT_EQ(Write(stored.at("Diary")), R"({"Pages":[{"Text":"\"Hm\"","At":1768471200123}]})");
    EXPECT_EQ(Write(stored.at("Lamps")), "[1.5,null]");
    EXPECT_EQ(Write(stored.at("Events").at("TeaEvents")), R"([{"DefId":"Tea","EndTime":5,"IsEnded":false,"Cups":3}])");
    game.Restart();
  }
}

// Content without the event for a while: its run goes on when it is there again.
TEST(NewerStates, KeepRunsOfEventsThatContentDoesNotHaveNow) {
  const std::string with = R"({"Events": {
    "Schema": {"$Type": "ParallelNodeDef", "Id": "Root", "Children": [{"$Type": "EventNodeDef", "EventId": "Guest"}]},
    "Events": [{"Id": "Guest", "Event": {"$Type": "GuestEventDef"}}]}})";
  live_events::TestEvents game(with);
  // Asked anew after each restart, since the run comes and goes with the content.
  auto guest = [&] { return game.Events().GetEvent<live_events::GuestEventData>(); };
  ASSERT_TRUE(guest());
  guest()->Cups = 4;
  Get<GameStateController>().Save("Played");
  game.Pass(.1);
  // The second restart reads a state that was itself saved without the event.
  for (int times = 0; times < 2; ++times) {
    game.Restart("{}");
    EXPECT_FALSE(guest());
    Get<GameStateController>().Save("Played");
    game.Pass(.1);
  }
  game.Restart(with);
  ASSERT_TRUE(guest());
  EXPECT_EQ(guest()->Cups, 4);
}

// Yesterday's record takes the place of one that is damaged; all others are today's.
TEST(DamagedStates, LoseOneRecordAndOnlyADay) {
  TestState game;
  auto play = [&](int coins, const char* name) {
    game.Purse().Coins = coins;
    Get<PlayerData>().Nickname = name;
    game.Controller().Save("Played");
    game.Advance(0);
  };
  play(7, "Mira");
  // 86400 seconds on, so the state with 7 and Mira is now yesterday's.
  Time::SetUtc(Time::Utc() + 24 * 60 * 60);
  play(8, "Tobi");
  const auto sound = game.Stored();
  // Damage inside TestPurse brings back yesterday's 7 while the name stays Tobi; damage to the
  // nickname brings back Mira while 8 stays. In the first row only the sign before the record is
  // wrong, and today's 8 is still found. The misspelt name is valid JSON, so that row expects no
  // log, yet the problem is reported.
  struct {
    std::string from, to;
    int coins;
    const char *name, *log;
  } cases[] = {{R"("TestPurse":{)", R"("TestPurse";{)", 8, "Tobi", "as a whole"},
               {R"("TestPurse":{)", R"("TestPurse":()", 7, "Tobi", "as a whole"},
               {R"("TestPurse":{"Coins":8)", R"("TestPurse":{"Coins":8.5)", 7, "Tobi", "TestPurse"},
               {R"("TestPurse":{)", R"("TestPurze":{)", 7, "Tobi", ""},
               {R"("Nickname":"Tobi")", R"("Nickname":"Tobi\")", 8, "Mira", "as a whole"}};
  for (auto& [from, to, coins, name, log] : cases) {
    SCOPED_TRACE(to);
    game.End(true);
    Settings::Open(game.folder.path);
    auto text = sound;
    // Each case damages a fresh copy; from must occur in it, or replace would throw.
    Store(text.replace(text.find(from), from.size(), to));
    if (*log) ExpectLog(log);
    // Emptied so that only the problems of this start are compared.
    game.problems.clear();
    game.Start();
    EXPECT_EQ(game.Purse().Coins, coins);
    EXPECT_EQ(Get<PlayerData>().Nickname, name);
    EXPECT_EQ(game.problems, std::vector{StateProblemType::Unreadable});
  }
}

}  // namespace
}  // namespace state
