/*
 * Checks when a session ends, what keeps it going, and what of it survives a restart. The tests
 * run the real services over a temporary folder and move the clock by hand, so hours away cost no
 * time.
 */
#include "game/state/session_watcher.h"

#include <gtest/gtest.h>

#include "engine/core/time.h"
#include "engine/scene/scene.h"
#include "game/model/economy/purchases.h"
#include "game/state/auto_saver.h"
#include "game/state/testing.h"

namespace state {
namespace {

// TestState is a base, so its constructor has started the services before these references are
// bound. They don't outlive End.
struct Sessions : testing::Test, TestState {
  PlayerData& player = Get<PlayerData>();
  SessionWatcher& watcher = Get<SessionWatcher>();

  // No frame runs in between, so the absence adds nothing to the time played.
  void BeAway(int seconds) const {
    Scene::Pause(true);
    Get<TimeProvider>().SyncTime(Get<TimeProvider>().GetUtcTime() + seconds);
    Scene::Pause(false);
  }
};

TEST_F(Sessions, EndWhenThePlayerWasAwayForLong) {
  auto start = Get<TimeProvider>().GetUtcTime();
  EXPECT_EQ(player.SessionNumber, 1);
  EXPECT_EQ(player.FirstLaunchUtcTime, start);
  EXPECT_EQ(player.FirstLaunchVersion, "0.1.0");
  Advance(11);
  // Only full intervals of 5 seconds count: 11 seconds give two.
  EXPECT_EQ(player.TotalGameDuration, 10);
  BeAway(899);
  EXPECT_EQ(player.SessionNumber, 1);
  BeAway(900);
  EXPECT_EQ(player.SessionNumber, 2);
  // The moment the player left for the second time; the 900 seconds after it are not included.
  EXPECT_EQ(player.LastLaunchUtcTime, start + 11 + 899);
  EXPECT_EQ(player.CurrentSessionDuration, 0);
  EXPECT_EQ(player.TotalGameDuration, 10);
}

TEST_F(Sessions, GoOnAfterAnAdOrAPurchase) {
  watcher.DontWatchOnce();
  BeAway(7200);
  EXPECT_EQ(player.SessionNumber, 1);
  // The skip was used up by the first return, so this one counts.
  BeAway(7200);
  EXPECT_EQ(player.SessionNumber, 2);
  watcher.DontWatch();
  for (int i = 0; i < 3; ++i) BeAway(7200);
  EXPECT_EQ(player.SessionNumber, 2);
  watcher.WatchAgain();
  Container::Register<model::InAppService>();
  auto& store = Container::Register<model::InAppsController>();
  store.IsProcessing = true;
  BeAway(7200);
  EXPECT_EQ(player.SessionNumber, 2);
  store.IsProcessing = false;
  watcher.DontWatch();
  // The clock stands still here: even with watching on again, 0 seconds away are no new session.
  Scene::Pause(true);  // it ends before the game comes back
  watcher.WatchAgain();
  Scene::Pause(false);
  EXPECT_EQ(player.SessionNumber, 2);
}

TEST_F(Sessions, AreKept) {
  Advance(6);
  End();
  Start();
  auto& again = Get<PlayerData>();
  // Starting again always opens a session, however short the gap.
  EXPECT_EQ(again.SessionNumber, 2);
  EXPECT_EQ(again.TotalGameDuration, 5);
  EXPECT_NE(again.LastLaunchUtcTime, 0);
}

TEST_F(Sessions, AreSavedEveryFewSecondsIfTheDefinitionsSaySo) {
  int saves = 0;
  Controller().BeforeSave.Always([&] { ++saves; });
  Get<AutoSaverDef>() = {AutoSaverType::Periodic, 30};
  Get<AutoSaver>().SetEnabled(true);
  Advance(95);
  // At 30, 60 and 90 seconds.
  EXPECT_EQ(saves, 3);
  Get<AutoSaver>().SetEnabled(false);
  Advance(95);
  Scene::Pause(true);
  Scene::Pause(false);
  EXPECT_EQ(saves, 3);
}

}  // namespace
}  // namespace state
