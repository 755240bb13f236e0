/*
 * Plays live events in small games: helpers paste JSON content together, TestEvents starts a game
 * with it, and the tests move its clock, restart it and compare what happened. Take gives the
 * happenings as text and empties it: "A10+" is a start with ten seconds to go, "A-" an end and
 * "A!" a completion, while Running lists who is there. The last tests read schedules, restrictions
 * and values from JSON and ask them directly.
 */
#include <gtest/gtest.h>

#include "engine/core/json.h"
#include "engine/core/testing.h"
#include "engine/core/time.h"
#include "engine/scene/scene.h"
#include "game/live_events/testing.h"
#include "game/model/values.h"
#include "game/state/game_state_controller.h"
#include "game/testing.h"

namespace live_events {
namespace {

constexpr auto Begin = TestEvents::Begin;

// "A" → {"Id": "A", …}: a guest for ten seconds, unless `more` says otherwise.
std::string Guest(const std::string& id, const std::string& more = "") {
  return R"({"Id": ")" + id + R"(", "Schedule": {"$Type": "FixedTimeScheduleDef", "Duration": 10}, )" +
         R"("Event": {"$Type": "GuestEventDef"})" + (more.empty() ? "" : ", " + more) + "}";
}
std::string Leaf(const std::string& id) { return R"({"$Type": "EventNodeDef", "EventId": ")" + id + "\"}"; }
std::string Node(const std::string& kind, const std::string& children, const std::string& more = "") {
  // Here `more` has to bring its own leading comma, unlike in Guest. The kind serves as Id, too,
  // so two nodes of one kind in a schema would share it, and saved selectors are found by Id.
  return R"({"$Type": ")" + kind + R"(NodeDef", "Id": ")" + kind + R"(", "Children": [)" + children + "]" + more + "}";
}
std::string Content(const std::string& schema, const std::string& events) {
  return R"({"Events": {"Schema": )" + schema + R"(, "Events": [)" + events + "]}}";
}
std::string Once(const std::string& id) {
  return R"("LaunchRestriction": [{"$Type": "EventNeverStartedRestrictionDef", "EventId": ")" + id + "\"}]";
}
const std::string No = R"([{"$Type": "NeverRestrictionDef"}])";
std::string From(int second) {
  return R"([{"$Type": "FromTimeRestrictionDef", "Time": )" + std::to_string(Begin + second) + "}]";
}
std::string Until(int second) {
  return R"([{"$Type": "TimeRangeRestrictionDef", "End": )" + std::to_string(Begin + second) + "}]";
}

// ---- whose turn it is ----

TEST(LiveEvents, TakeTurns) {
  auto guests = Guest("A") + "," + Guest("B") + "," + Guest("C");
  auto leaves = Leaf("A") + "," + Leaf("B") + "," + Leaf("C");
  auto busyB = Guest("A") + "," + Guest("B", R"("LaunchRestriction": )" + No) + "," + Guest("C");
  struct {
    const char* what;
    std::string schema, events, expected;  // of 12 seconds each, with the player coming home in between
  } cases[] = {
      {"all at once", Node("Parallel", leaves), guests,
       "A10+ B10+ C10+ | A- B- C- A10+ B10+ C10+ | A- B- C- A10+ B10+ C10+ | "},
      {"the first that can", Node("Selector", leaves), guests, "A10+ | A- A10+ | A- A10+ | "},
      {"one after the other", Node("Sequence", leaves), guests, "A10+ | A- B10+ | B- C10+ | "},
      {"without the one that can't", Node("Sequence", leaves), busyB, "A10+ | A- C10+ | C- A10+ | "},
      {"the next one each time", Node("SequentalSelector", leaves), busyB, "A10+ | A- C10+ | C- A10+ | "},
      {"again when no other can", Node("SequentalSelector", Leaf("B") + "," + Leaf("A")), busyB,
       "A10+ | A- A10+ | A- A10+ | "},
      {"a branch that may not",
       Node("Selector", Node("Sequence", Leaf("A"), R"(, "Restriction": )" + No) + "," + Leaf("B")), guests,
       "B10+ | B- B10+ | B- B10+ | "},
  };
  for (auto& [what, schema, events, expected] : cases) {
    TestEvents game(Content(schema, events));
    std::string happened;
    for (int i = 0; i < 3; ++i) {
      // Each round takes what happened before it, lets a run of 10 seconds get over and then lets
      // new ones begin. What the third Update brings is not taken any more, hence three parts for
      // three rounds.
      happened += game.Take() + "| ";
      game.Pass(12);
      game.Events().Update();
    }
    EXPECT_EQ(happened, expected) << what;
  }
}

TEST(LiveEvents, EndByThemselvesAndOnlyThen) {
  // Once keeps A away when the Update at the end could begin it anew. Endless has no schedule, so
  // time alone does not end it.
  TestEvents game(Content(Node("Parallel", Leaf("A") + "," + Leaf("B") + "," + Leaf("Endless")),
                          Guest("A", Once("A")) + "," + Guest("B", R"("LivingRestriction": )" + Until(5)) + "," +
                              R"({"Id": "Endless", "Event": {"$Type": "GuestEventDef"}})"));
  EXPECT_EQ(game.Running(), "A B Endless");
  game.Pass(9);
  EXPECT_EQ(game.Running(), "A B Endless");  // nobody has looked whether B may still be there
  game.Pass(1.5);                            // the last second counts
  // The timers go off at second 10. B ends by its restriction, which was met until 5; A stays,
  // because its end at 10 is not yet behind the clock.
  EXPECT_EQ(game.Running(), "A Endless");
  game.Pass(1);
  game.Pass(.1);
  EXPECT_EQ(game.Running(), "Endless");
  EXPECT_EQ(game.Events().History().GetLastExpiredTime("A"), Begin + 10);
  game.Pass(1e6);
  game.Events().Update();
  EXPECT_EQ(game.Running(), "Endless");
}

TEST(LiveEvents, WaitForWhatTheyNeed) {
  TestEvents game(
      Content(Node("Parallel", Leaf("A") + "," + Leaf("B")),
              Guest("A", R"("PendingRestriction": )" + From(20)) + "," +
                  Guest("B", R"("PendingRestriction": )" + From(20) + R"(, "LivingRestriction": )" + Until(5))));
  EXPECT_EQ(game.Take(), "");
  // Who is waiting has to be saved: after the restart UpdateExisting, which asks for no new
  // events, still brings A at second 20. B may live only until 5, so it drops out while waiting.
  game.Restart();
  game.Pass(10);
  game.Events().UpdateExisting();
  EXPECT_EQ(game.Running(), "");
  game.Pass(10);
  game.Events().UpdateExisting();  // it had its turn already, so nobody needs to start it
  EXPECT_EQ(game.Take(), "A10+ ");
}

TEST(LiveEvents, StartOnDemandBelowTheRoot) {
  TestEvents game(Content(Node("Parallel", Leaf("A") + "," + Leaf("B")),
                          Guest("A") + "," + Guest("B", R"("LaunchRestriction": )" + From(5))));
  EXPECT_FALSE(game.Events().TryStartParallelEvent("B"));
  game.Pass(5);
  EXPECT_TRUE(game.Events().TryStartParallelEvent("B"));
  EXPECT_FALSE(game.Events().TryStartParallelEvent("B"));
  EXPECT_FALSE(game.Events().TryStartParallelEvent("None"));
  // Nothing calls Update here, so the timers do the work: A began at 0 and ends after 10, B began
  // at 5 and ends after 15. TryStartParallelEvent has to set the timer for B.
  game.Pass(12);
  EXPECT_EQ(game.Take(), "A10+ B10+ A- B- ");  // each by its own clock
}

// ---- restarts ----

TEST(LiveEvents, TakeTurnsAlsoWhenOneEndsInAGameThatIsPutAsideAndKilled) {
  TestEvents game(Content(Node("SequentalSelector", Leaf("A") + "," + Leaf("B")), Guest("A") + "," + Guest("B")));
  // A's ten seconds run out in the pause, and the restart follows before the test asks for an
  // Update. The selector still has to know that A had its turn, or A would begin again.
  Scene::Pause(true);
  game.Pass(12);
  Scene::Pause(false);
  game.Restart();
  EXPECT_EQ(game.Running(), "B");
}

TEST(LiveEvents, ComeBackAfterARestart) {
  // All three begin in the same second, so sorting by start time leaves them equal and the places
  // in the tree decide the order. Soup is of another kind than the guests.
  auto schema =
      Node("Parallel", Leaf("A") + "," + Node("SequentalSelector", Leaf("B") + "," + Leaf("C")) + "," + Leaf("Soup"));
  TestEvents game(Content(schema, Guest("A", Once("A")) + "," + Guest("B") + "," + Guest("C") +
                                      R"(,{"Id": "Soup", "Event": {"$Type": "OfferEventDef"}})"));
  EXPECT_EQ(game.Running(), "A B Soup");
  game.Events().GetEvent<GuestEventData>()->Cups = 3;
  game.Events().MakeEndless("A");
  game.Pass(4);
  game.Restart();
  EXPECT_EQ(game.Running(), "A B Soup") << "in the same order, whatever kinds they are of";
  EXPECT_EQ(game.Take(), "");  // they have not begun anew
  EXPECT_EQ(game.Events().GetEvent<GuestEventData>()->Cups, 3);
  EXPECT_EQ(game.Events().GetEvent("A")->EndTime, -1);
  // B was not started anew at second 4, or its end would be 14.
  EXPECT_EQ(game.Events().GetEvent("B")->EndTime, Begin + 10);

  game.Pass(8);
  game.Events().Update();
  EXPECT_EQ(game.Take(), "B- C10+ ");
  game.Pass(.1);
  game.Restart();
  game.Pass(100);  // it ends while nobody plays
  game.Restart();
  EXPECT_EQ(game.Take(), "B10+ ");
  // C began at second 12 and had ten, so its end is 22, although the game looked again only much
  // later.
  EXPECT_EQ(game.Events().History().GetLastExpiredTime("C"), Begin + 22);
}

// The device believed in a far year when it was started.
TEST(LiveEvents, EndInTimeAlthoughTheClockWasAhead) {
  auto onceFrom = From(1'000'000'000);
  // Position 1 is just behind the opening bracket of the list, so A now has two conditions: never
  // started, and not before the far year.
  onceFrom.insert(1, R"({"$Type": "EventNeverStartedRestrictionDef", "EventId": "A"},)");
  TestEvents game(Content(Leaf("A"), Guest("A", R"("LaunchRestriction": )" + onceFrom)));
  Time::SetUtc(static_cast<double>(Begin + 1'000'000'000));
  game.Restart();
  EXPECT_EQ(game.Take(), "A10+ ");
  game.Pass(.1);
  for (int passed : {20, 25}) {
    Time::SetUtc(static_cast<double>(Begin + passed));
    game.Restart();
    // The run began at 1,000,000,000 by the wrong clock. At the first start with the right one it
    // counts as begun at 20, so it ends at 30. The second start, at 25, must not move it again:
    // the end stays 30 and not 35.
    EXPECT_EQ(game.Events().GetEvent("A")->EndTime, Begin + 30);
    EXPECT_EQ(game.Events().History().GetLastStartedTime("A"), Begin + 20);
    Get<state::GameStateController>().Save("Played");
    game.Pass(.1);
  }
  game.Pass(6);
  EXPECT_EQ(game.Running(), "");
  game.Pass(.1);
  // By the wrong clock the old run would last until 1,000,000,010, so at 1,000,000,005 it would
  // seem to have time left. It stays over, and its recorded start keeps A from launching again.
  Time::SetUtc(static_cast<double>(Begin + 1'000'000'005));
  game.Restart();
  EXPECT_EQ(game.Running(), "") << "it has been";
}

// One start with a wrong clock, also when it is wrong in another way at the next one.
TEST(LiveEvents, GoOnOnceTheClockIsRightAgain) {
  // The first number is how far the clock is off at one start, the second the time shown at the
  // next, before it is right at 7. With 1000 and 6 the game starts at 1005, 6 and 7. A has to come
  // through with its cups and its end at 10.
  for (auto [wrong, next] : {std::pair{-1000, 6}, {7, 6}, {1000, 6}, {1000, -1000}}) {
    TestEvents game(Content(Node("SequentalSelector", Leaf("A") + "," + Leaf("B")), Guest("A") + "," + Guest("B")));
    game.Events().GetEvent<GuestEventData>()->Cups = 3;
    for (int passed : {5 + wrong, next, 7}) {
      Time::SetUtc(static_cast<double>(Begin + passed));
      game.Pass(.1);
      game.Restart();
      Get<state::GameStateController>().Save("Played");
      game.Pass(.1);
    }
    auto run = std::static_pointer_cast<GuestEventData>(game.Events().GetEvent("A"));
    ASSERT_TRUE(run) << wrong;
    EXPECT_EQ(run->Cups, 3) << wrong;
    EXPECT_EQ(run->EndTime, Begin + 10) << wrong;
    EXPECT_FALSE(game.Events().History().IsFinished("A")) << wrong;
    game.Pass(4);
    // A is over at 11. With the clock ahead B had begun, and a return to 6 makes it count as begun
    // there, with its end at 16. A return to -1000 gives it an end at -990, long before 7. With
    // the clock only behind, A had not ended and B had no turn.
    EXPECT_EQ(game.Running(), wrong > 0 && next > 0 ? "B" : "") << "what has begun meanwhile has its time, too";
    game.Pass(7);
    EXPECT_EQ(game.Running(), "") << wrong;
  }
}

TEST(LiveEvents, GoOnBesideOneThatAClockAheadHadAtTheSameTime) {
  TestEvents game(Content(Leaf("A"), Guest("A")));
  auto restart = [&](int passed) {
    Time::SetUtc(static_cast<double>(Begin + passed));
    game.Pass(.1);
    game.Restart();
  };
  // Second 1000 brings a second run with its end at 1010, and 1012 a third. At 5 the first one
  // goes on, and 995 starts yet another, with its end at 1005.
  for (int passed : {1000, 1012, 5, 995}) restart(passed);
  game.Events().GetEvent<GuestEventData>()->Cups = 3;
  // By its own times the run from 1000 could go on at 1002 as well. The one from 995, which has
  // the cups, has to win.
  restart(1002);
  auto run = std::static_pointer_cast<GuestEventData>(game.Events().GetEvent("A"));
  ASSERT_TRUE(run);
  EXPECT_EQ(run->Cups, 3);
  EXPECT_EQ(run->EndTime, Begin + 1005);
}

TEST(LiveEvents, OutliveChangesOfTheContent) {
  auto old = Content(Node("Parallel", Leaf("Gone") + "," + Leaf("Other") + "," + Leaf("Stray") + "," + Leaf("Twice")),
                     Guest("Gone") + "," + Guest("Other") + "," + Guest("Stray") + "," + Guest("Twice"));
  TestEvents game(old);
  game.Pass(1);
  ExpectLog("There is no event Nowhere");
  // The new content has no Gone, makes Other another kind and leaves Stray without a node. Only
  // Twice and Stray can go on now; the missing Nowhere is logged and passed over.
  game.Restart(Content(Node("Sequence", Leaf("Nowhere") + "," + Leaf("Twice") + "," + Leaf("Twice")),
                       R"({"Id": "Other", "Event": {"$Type": "OtherGuestEventDef"}},)" + Guest("Stray") + "," +
                           Guest("Twice", R"("LaunchRestriction": )" + Until(30))));
  EXPECT_EQ(game.Running(), "Twice Stray");
  // Twice has two places in the Sequence. The saved run goes on in the first, and its end brings a
  // new run in the second; no third follows.
  game.Pass(11);
  EXPECT_EQ(game.Take(), "Twice- Twice10+ Stray- ");  // it has no place any more, and ends all the same
  game.Pass(12);
  EXPECT_EQ(game.Take(), "Twice- ");
  // Gone and Other were set aside while content had nothing to fit them. Now their time is long
  // over, so both end first, and then all four begin.
  game.Restart(old);
  EXPECT_EQ(game.Take(), "Gone- Other- Gone10+ Other10+ Stray10+ Twice10+ ") << "they were kept, and are settled";
}

TEST(LiveEvents, OfAnOlderVersionLastNoLongerThanNewOnes) {
  TestEvents game(Content(Leaf("A"), Guest("A")));
  EventsSave save;
  // The save has no start time. Start counts the run as begun at 0 and cuts the far end at 1000000
  // down to the ten seconds of the schedule, which gives 10.
  save.Get<std::vector<GuestEventSave>>().push_back({{.DefId = "A", .EndTime = Begin + 1000000}});
  game.Events().Restore(save);
  game.Events().Start();
  for (int passed : {0, -1000, 5}) {  // and as they do, it goes on after a wrong clock
    Time::SetUtc(static_cast<double>(Begin + passed));
    Get<state::GameStateController>().Save("Played");
    game.Pass(.1);
    game.Restart();
  }
  ASSERT_TRUE(game.Events().GetEvent("A"));
  EXPECT_EQ(game.Events().GetEvent("A")->EndTime, Begin + 10);
}

TEST(LiveEvents, LeaveNoMoreBehindAfterYears) {
  TestEvents game(Content(Leaf("A"), Guest("A")));
  // Each round ends one run and begins the next. If the history kept a start and an end for each,
  // there would be about 200 entries.
  for (int i = 0; i < 100; ++i) {
    game.Pass(12);
    game.Events().Update();
  }
  EXPECT_LT(game.Events().History().Entries().size(), 10u);
}

// ---- ends before the time ----

TEST(LiveEvents, CanBeCompleted) {
  TestEvents game(Content(Node("Sequence", Leaf("A") + "," + Leaf("B")), Guest("A") + "," + Guest("B")));
  auto complete = [&](double takes) {
    auto completing = game.Events().TryCompleteEvent("A");
    game.Pass(takes);
    return completing.Take();
  };
  EXPECT_FALSE(complete(.1));
  EXPECT_EQ(game.Running(), "A");
  game.Events().GetEvent<GuestEventData>()->Cups = 1;
  EXPECT_TRUE(complete(.1));
  EXPECT_EQ(game.Take(), "A10+ A! B10+ ");
  game.Pass(12);
  EXPECT_EQ(game.Take(), "B- ");  // what follows at once has a clock, too
  // A is no longer running. The throw inside the coroutine comes out of Take, that of MakeEndless
  // directly.
  EXPECT_THROW(game.Events().TryCompleteEvent("A").Take(), std::out_of_range);
  EXPECT_THROW(game.Events().MakeEndless("A"), std::out_of_range);
  game.Restart();
  EXPECT_TRUE(game.Events().History().IsCompleted("A"));
  EXPECT_FALSE(game.Events().History().IsExpired("A"));
}

TEST(LiveEvents, CountAsCompletedWhenTheirTimeRunsOutMeanwhile) {
  TestEvents game(Content(Leaf("A"), Guest("A", Once("A"))));
  game.Events().GetEvent<GuestEventData>()->Cups = 1;
  auto completing = game.Events().TryCompleteEvent("A");
  // The end is moved behind the clock while the completion is still under way, so UpdateExisting
  // lets A expire first. The completion then finds that this run is gone and enters it in the
  // history as completed.
  game.Events().GetEvent("A")->EndTime = Begin - 1;
  game.Events().UpdateExisting();
  EXPECT_EQ(game.Running(), "");
  game.Pass(.1);
  EXPECT_TRUE(completing.Take());
  EXPECT_TRUE(game.Events().History().IsCompleted("A"));
}

// ---- faults and surprises ----

TEST(LiveEvents, DoNotStopEachOther) {
  // Both logs have to be expected before the game is built, since its events begin right then.
  // Broken and Asks each fail on their own, and A begins all the same.
  ExpectLog("the guest has missed the tram");
  ExpectLog("There is no record of Token");
  TestEvents game(Content(
      Node("Parallel", Leaf("Broken") + "," + Leaf("Asks") + "," + Leaf("A")),
      R"({"Id": "Broken", "Event": {"$Type": "GuestEventDef", "IsBroken": true}},)" +
          Guest("Asks", R"("LaunchRestriction": [{"$Type": "ResourceRestrictionDef", "ResourceType": "Token"}])") +
          "," + Guest("A")));
  EXPECT_EQ(game.Running(), "A");
}

TEST(LiveEvents, EndOnceWhenTheirEndAsksForMore) {
  TestEvents game(Content(Node("Sequence", Leaf("A") + "," + Leaf("B")), Guest("A") + "," + Guest("B")));
  auto& tree = game.Events().Tree();
  // The handler runs in the middle of a tick, so its Update only marks another round as due. A
  // nested tick would meet A while it is still ending.
  auto asking = tree.EventFinishing.Subscribe([&](const auto&, bool) { game.Events().Update(); });
  game.Pass(12);
  EXPECT_EQ(game.Take(), "A10+ A- B10+ ");
}

// The number of running events tells the two notices of an end apart: the run is still in Events
// at the first and out of it at the second.
struct TeaWatcher : IEventWatcher {
  std::string heard;
  const std::type_info& EventType() const override { return typeid(GuestEventData); }
  void OnEventStarted(const std::shared_ptr<IEventData>&) override { heard += "started "; }
  void OnEventFinishing(const std::shared_ptr<IEventData>&) override {
    heard += "finishing with " + std::to_string(Get<EventsController>().GetEvents().Count()) + " ";
  }
  void OnEventFinished(const std::shared_ptr<IEventData>&) override {
    heard += "finished with " + std::to_string(Get<EventsController>().GetEvents().Count()) + " ";
  }
};
TEST(LiveEvents, AreWatched) {
  TestEvents game(
      Content(Node("Sequence", Leaf("A") + "," + Leaf("B")), Guest("A", R"("IsTracking": true)") + "," + Guest("B")));
  TeaWatcher watcher;
  game.Events().Tree().RegisterWatcher(watcher);
  EXPECT_THROW(game.Events().Tree().RegisterWatcher(watcher), std::logic_error);
  EXPECT_EQ(game.Events().GetTrackingEvents(), std::vector<std::string>{"A"});
  game.Pass(12);
  // The watcher came after A had begun, so the first thing it hears is A's end. The last "started"
  // is B, which begins only after A has left.
  EXPECT_EQ(watcher.heard, "finishing with 1 finished with 0 started ");
  EXPECT_TRUE(game.Events().GetTrackingEvents().empty());
  // The tree keeps a plain pointer, and the watcher is destroyed before the game.
  game.Events().Tree().UnregisterWatcher(watcher);
}

// ---- what content asks ----

template <class T>
std::shared_ptr<T> Read(const std::string& json) {
  std::shared_ptr<T> value;
  FillValue(valueType<std::shared_ptr<T>>, &value, ParseJson(json));
  return value;
}

TEST(EventSchedules, OpenAndClose) {
  // A guest from 0 to 10, of a window that is open for 100 seconds.
  TestEvents game(Content(Leaf("A"), Guest("A") + "," + R"({"Id": "Endless", "Event": {"$Type": "GuestEventDef"}})"));
  constexpr int Never = -1;
  // A period of 100 puts second 203 three seconds into the third window of ten, so 7 are left; at
  // 210 it is closed. UntilScheduleDef gives the smaller of its maximum and the time until its
  // end: 30 at 50, 10 at 90, and nothing at 95, because the 5 left do not exceed the minimum of 5.
  // A ends at 10, so what opens four seconds before that is closed at 5 and open at 6.
  struct {
    std::string schedule;
    int now, fromStart, toEnd;  // the times in the schedule count from the begin, too
  } cases[] = {
      {R"("FixedDateScheduleDef", "StartTime": @10, "EndTime": @20)", 9, Never, 0},
      {R"("FixedDateScheduleDef", "StartTime": @10, "EndTime": @20)", 10, 0, 10},
      {R"("FixedDateScheduleDef", "StartTime": @10, "EndTime": @20)", 20, 10, 0},
      {R"("FixedDateScheduleDef", "StartTime": @10, "EndTime": @20)", 21, Never, 0},
      {R"("FixedStartWithTimeScheduleDef", "StartTime": @10, "Duration": 0)", 10, 0, 0},
      {R"("FixedStartWithTimeScheduleDef", "StartTime": @10, "Duration": 0)", 11, Never, 0},
      {R"("FixedTimeScheduleDef", "Duration": 7)", 12345, 0, 7},
      {R"("FixedTimeWithPeriodsScheduleDef", "Duration": 10, "PossibleDates": [@0, @5, @50])", 7, 2, 8},
      {R"("FixedTimeWithPeriodsScheduleDef", "Duration": 10, "PossibleDates": [@0, @5, @50])", 15, Never, 0},
      {R"("FixedTimeWithPeriodsScheduleDef", "Duration": 10)", 0, Never, 0},
      {R"("PeriodicScheduleDef", "StartTime": @0, "Period": 100, "Duration": 10)", 203, 3, 7},
      {R"("PeriodicScheduleDef", "StartTime": @0, "Period": 100, "Duration": 10)", 210, Never, 0},
      {R"("PeriodicScheduleDef", "StartTime": @0, "Period": 100, "Duration": 10)", -1, Never, 0},
      {R"("PeriodicScheduleDef", "StartTime": @0, "Duration": 10)", 9, 9, 1},
      {R"("PeriodicScheduleDef", "StartTime": @0, "Duration": 10)", 110, Never, 0},
      {R"("PeriodicScheduleDef", "StartTime": @0, "Period": -1, "Duration": 10)", 77, 0, 10},
      {R"("UntilScheduleDef", "EndTime": @100, "MaxDuration": 30, "MinDuration": 5)", 50, 0, 30},
      {R"("UntilScheduleDef", "EndTime": @100, "MaxDuration": 30, "MinDuration": 5)", 90, 0, 10},
      {R"("UntilScheduleDef", "EndTime": @100, "MaxDuration": 30, "MinDuration": 5)", 95, Never, 0},
      {R"("ForkScheduleDef", "Schedules": [{"$Type": "FixedDateScheduleDef"}, {"$Type": "FixedTimeScheduleDef", "Duration": 3}])",
       0, 0, 3},
      {R"("ForkScheduleDef")", 0, Never, 0},
      {R"("RestrictedScheduleDef", "Schedule": {"$Type": "FixedTimeScheduleDef", "Duration": 3})", 0, 0, 3},
      {R"("RestrictedScheduleDef", "Restriction": )" + No +
           R"(, "Schedule": {"$Type": "FixedTimeScheduleDef", "Duration": 3})",
       0, Never, 0},
      {R"("EventEndRelatedScheduleDef", "EventId": "A", "Duration": 100)", 2, 0, 8},
      {R"("EventEndRelatedScheduleDef", "EventId": "A", "StartTime": 4, "Duration": 3)", 5, Never, 0},
      {R"("EventEndRelatedScheduleDef", "EventId": "A", "StartTime": 4, "Duration": 3)", 6, 0, 3},
      {R"("EventEndRelatedScheduleDef", "EventId": "Endless", "Duration": 3)", 6, Never, 0},
      {R"("EventTypeEndRelatedScheduleDef", "EventType": "GuestEventDef", "Duration": 3)", 9, 0, 1},
      {R"("EventTypeEndRelatedScheduleDef", "EventType": "EventDef", "Duration": 3)", 9, Never, 0},
      {R"("EventTypeStartRelatedScheduleDef", "EventType": "GuestEventDef", "StartTime": 0, "Duration": 30)", 4, 0, 6},
      {R"("EventTypeStartRelatedScheduleDef", "EventType": "GuestEventDef", "StartTime": 2, "Duration": 3)", 0, Never,
       0},
  };
  for (auto& [schedule, now, fromStart, toEnd] : cases) {
    auto json = R"({"$Type": )" + schedule + "}";
    // "@10" becomes the number Begin + 10. A comma or bracket follows each number, so `end` is
    // found; plain numbers such as durations stay as they are.
    for (std::size_t at; (at = json.find('@')) != json.npos;) {
      auto end = json.find_first_not_of("0123456789", at + 1);
      json.replace(at, end - at, std::to_string(Begin + std::stoi(json.substr(at + 1))));
    }
    auto result = Read<ScheduleDef>(json)->IsPasses(Begin + now);
    EXPECT_EQ(result ? result->TimeFromStart : Never, fromStart) << schedule << " at " << now;
    if (result) EXPECT_EQ(result->TimeToEnd, toEnd) << schedule << " at " << now;
  }
}

TEST(EventSchedules, KeepTheirHourInSummer) {
  TestGame::SetZone("Europe/Berlin");
  auto nine = Read<ScheduleDef>(
      R"({"$Type": "PeriodicScheduleDef", "StartTime": 32400, "UseLocalTime": true, "Period": 86400, "Duration": 3600})");
  // The schedule opens at 32400 seconds, nine o'clock, by the local clock. Berlin is one hour
  // ahead of UTC in January and two in July, so the two moments are 8:30 and 7:30 in UTC, yet both
  // lie 1800 seconds after the opening.
  for (std::int64_t halfPastNine : {1768465800, 1784100600}) {  // in January and in July
    auto result = nine->IsPasses(halfPastNine);
    EXPECT_EQ(result ? result->TimeFromStart : -1, 1800) << halfPastNine;
  }
  TestGame::SetZone("UTC");
}

TEST(EventRestrictions, AskWhatHasBeen) {
  // Without a tree nothing starts, so the history is exactly what is written below. D is in
  // neither the content nor the history.
  TestEvents game(Content("null", Guest("A", R"("Tags": ["Tea"])") + "," + Guest("B", R"("Tags": ["Tea"])") + "," +
                                      Guest("C", R"("Tags": ["Tea"])")));
  EventHistorySave history;
  auto at = [&](int time, const char* id, EventLogAction action) {
    history.Entries.emplace_back(id, Begin + time, action);
  };
  using enum EventLogAction;
  at(-90, "A", EventStarted);
  at(-80, "A", EventExpired);
  at(-70, "B", EventStarted);
  at(-60, "B", EventCompleted);
  at(-50, "C", EventStarted);
  EventsSave save;
  save.Get<EventHistorySave>() = history;
  game.Events().Restore(save);
  // A ended 80 seconds ago, so a cooldown of 80 from its finish has passed and one of 81 has not;
  // B ended 60 ago and fails both, C and D have no end and pass. A start at least 70 seconds back
  // have A with 90 and B with exactly 70, but not C with 50.
  struct {
    std::string restriction, passing;  // with which of the four events
  } each[] = {
      {R"("EventCompletedRestrictionDef")", "B"},
      {R"("EventNotCompletedRestrictionDef")", "ACD"},
      {R"("EventFinishedRestrictionDef")", "AB"},
      {R"("EventHasEndedRestrictionDef")", "AB"},
      {R"("EventExpiredRestrictionDef")", "A"},
      {R"("EventNeverStartedRestrictionDef")", "CD"},
      {R"("EventHistoryRestrictionDef")", "ABC"},
      {R"("EventStartedSomeTimeRestrictionDef", "Duration": 70)", "AB"},
      {R"("EventStartedSomeTimeRestrictionDef")", "ABC"},
      {R"("EventCooldownFromCompleteRestrictionDef", "Cooldown": 61)", "ACD"},
      {R"("EventCooldownFromFinishRestrictionDef", "Cooldown": 61)", "ACD"},
      {R"("EventCooldownFromFinishRestrictionDef", "Cooldown": 80)", "ACD"},
      {R"("EventCooldownFromFinishRestrictionDef", "Cooldown": 81)", "CD"},
      {R"("EventJustCompletedRestrictionDef", "Tag": "Tea")", "B"},
      {R"("EventJustExpiredRestrictionDef", "Tag": "Tea")", ""},
      {R"("HasEventRestrictionDef")", ""},
      {R"("EventWasNeverOpenedRestrictionDef")", ""},
      {R"("EventMinDurationRestrictionDef", "Duration": 10)", "ABC"},
      {R"("EventMinDurationRestrictionDef", "Duration": 11)", ""},
      {R"("FromEventStartTimeRestrictionDef")", ""},
  };
  for (auto& [restriction, passing] : each) {
    std::string found;
    for (std::string id : {"A", "B", "C", "D"})
      if (Read<model::RestrictionDef>(R"({"$Type": )" + restriction + R"(, "EventId": ")" + id + "\"}")->IsPasses())
        found += id;
    EXPECT_EQ(found, passing) << restriction;
  }
  // For a tag the latest entry counts: the last end is B's, 60 seconds ago, and the last start is
  // C's, 50 ago, so 60 and 50 pass while 61 and 51 fail. Nobody has the tag Coffee, so its
  // cooldown is over.
  struct {
    std::string restriction;
    bool passes;
  } cases[] = {
      {R"("AnyEventInGroupCompletedRestrictionDef", "Tag": "Tea")", true},
      {R"("AnyEventInGroupCompletedRestrictionDef", "Tag": "Coffee")", false},
      {R"("EventGroupCooldownRestrictionDef", "Tag": "Tea", "Duration": 60)", true},
      {R"("EventGroupCooldownRestrictionDef", "Tag": "Tea", "Duration": 61)", false},
      {R"("EventGroupCooldownRestrictionDef", "Tag": "Coffee", "Duration": 61)", true},
      {R"("EventGroupCooldownFromStartRestrictionDef", "Tag": "Tea", "Duration": 50)", true},
      {R"("EventGroupCooldownFromStartRestrictionDef", "Tag": "Tea", "Duration": 51)", false},
      {R"("EventGroupCooldownFromPossibleDatesRestrictionDef", "Tag": "Tea", "Duration": 95, "PossibleDates": [1768471000, 1768471105, 1768471180])",
       true},
      {R"("EventGroupCooldownFromPossibleDatesRestrictionDef", "Tag": "Tea", "Duration": 96, "PossibleDates": [1768471000, 1768471105, 1768471180])",
       false},
      {R"("HasEventTypeRestrictionDef", "EventType": "GuestEventDef")", false},
  };
  for (auto& [restriction, passes] : cases)
    EXPECT_EQ(Read<model::RestrictionDef>(R"({"$Type": )" + restriction + "}")->IsPasses(), passes) << restriction;
}

TEST(EventTimes, ForWhatDependsOnThem) {
  auto fixed = [](int start) {
    return R"("Schedule": {"$Type": "FixedStartWithTimeScheduleDef", "Duration": 10, "StartTime": )" +
           std::to_string(Begin + start) + "}";
  };
  TestEvents game(Content(Node("Parallel", Leaf("A")),
                          Guest("A") + R"(,{"Id": "Late", "Event": {"$Type": "GuestEventDef"}, )" + fixed(500) +
                              R"(},{"Id": "Soon", "Event": {"$Type": "GuestEventDef"}, )" + fixed(50) +
                              R"(},{"Id": "Past", "Event": {"$Type": "GuestEventDef"}, )" + fixed(-50) + "}"));
  game.Pass(4);
  // At second 4 Soon, which opens at 50, is 46 away, and Past lies 54 back. A has 6 seconds left,
  // enough for a minimum of 6 and not for 7, which gives -1. For the whole type the nearest start
  // ahead counts: the 46 of Soon, not the 496 of Late.
  struct {
    std::string value;
    int seconds;
  } cases[] = {
      {R"("EventStartTimeDef", "EventId": "Soon")", 46},
      {R"("EventStartTimeDef", "EventId": "Past")", -54},
      {R"("EventStartTimeDef", "EventId": "A")", -1},
      {R"("EventEndTimeDef", "EventId": "A")", 6},
      {R"("EventEndTimeDef", "EventId": "Soon")", -1},
      {R"("EventTypeStartTimeDef", "EventType": "GuestEventDef")", 46},
      {R"("EventTypeStartTimeDef", "EventType": "OtherGuestEventDef")", 0},
      {R"("EventTypeEndTimeDef", "EventType": "A", "TimeBeforeEnd": 2)", 4},
      {R"("EventTypeEndTimeDef", "EventType": "GuestEventDef")", -1},
      {R"("EventTypeIdleTimeDef", "EventType": "A", "MinTimeBeforeEnd": 6, "IdleTime": 3)", 3},
      {R"("EventTypeIdleTimeDef", "EventType": "A", "MinTimeBeforeEnd": 7, "IdleTime": 3)", -1},
  };
  for (auto& [value, seconds] : cases)
    EXPECT_EQ(Read<model::IntDef>(R"({"$Type": )" + value + "}")->Get(), seconds) << value;
  auto passed = [](int time) {
    return Read<model::RestrictionDef>(R"({"$Type": "EventTypeTimePassedSinceStartRestrictionDef", "EventType": )"
                                       R"("GuestEventDef", "Time": )" +
                                       std::to_string(time) + "}")
        ->IsPasses();
  };
  // A began 4 seconds ago, and the limit itself counts as passed.
  EXPECT_TRUE(passed(4));
  EXPECT_FALSE(passed(5));
}

}  // namespace
}  // namespace live_events
