/*
 * Tests the covers by moving game time on in small steps and looking at what stands in the scene.
 * The first tests deal with the curtain alone, the next ones with the screen for a change of
 * place, by itself and on top of a curtain that was opening. The last follows the launch screen
 * from loading to its start button.
 */
#include "game/play/loading_screen.h"

#include <gtest/gtest.h>

#include "engine/core/testing.h"
#include "game/foundation/container.h"
#include "game/foundation/moments.h"
#include "game/meta/launch/launch_screen.h"
#include "game/model/continual_queue.h"
#include "game/testing.h"

namespace play {

TEST(LoadingScreen, ClosesAndOpensOnceHoweverOftenItIsAsked) {
  TestGame game;
  auto& curtain = Get<LoadingScreen>();
  curtain.SetState(LoadingScreenState::Hidden);
  game.Advance(.1);
  EXPECT_FALSE(game.Find("Curtains"));
  curtain.SetState(LoadingScreenState::SemiVisible);  // the next one comes while the view is still loading
  curtain.SetState(LoadingScreenState::Visible);
  game.WaitFor("Curtains/Cat");
  // "[1]" asks for a second child of the same name: two requests during one loading must not make
  // two curtains.
  EXPECT_EQ(game.WaitFor("Curtains").Parent()->Find("Curtains[1]"), nullptr);
  curtain.SetState(LoadingScreenState::Hidden);
  game.Advance(1);
  EXPECT_FALSE(game.Find("Curtains"));
}

TEST(LoadingScreen, IsClosedBeforeAnythingChangesBehindIt) {
  TestGame game;
  Get<LoadingScreen>().SetState(LoadingScreenState::Visible);  // for the first time: the view has to be made
  auto closed = Get<LoadingScreen>().WhenSettled();
  // Small frames, 60 of .02 seconds at most, end the wait after 1.2 seconds if the curtain never
  // settles.
  for (int frame = 0; frame < 60 && !closed.IsOver(); ++frame) game.Advance(.02);
  ASSERT_TRUE(closed.IsOver());
  EXPECT_NEAR(game.WaitFor("Curtains/Right").RectAnchors().Position.x, 0, 1);

  // Something else begins while it opens.
  Get<LoadingScreen>().SetState(LoadingScreenState::Hidden);
  // Opening takes .4 seconds, so the curtain has barely moved when it has to turn round.
  game.Advance(.02);
  Get<LoadingScreen>().SetState(LoadingScreenState::Visible);
  game.Advance(1);
  for (auto* half : {"Curtains/Left", "Curtains/Right"})
    EXPECT_NEAR(game.WaitFor(half).RectAnchors().Position.x, 0, 1) << half;
}

TEST(LoadingScreen, HidesTheChangeOfPlaces) {
  TestGame game({.View = std::nullopt});
  game.WaitFor("LaunchScreen/Start");
  auto& offersWait = Get<model::ContinualQueueWatcher>().IsBusy;
  // Detached, because the handler waits for the screen to close, which needs the frames that
  // follow.
  Detach(Reach(Moment::LocationChanged));
  auto& screen = Get<LazyLoadingLocationScreen>();
  EXPECT_TRUE(offersWait);
  game.Advance(.3);
  screen.SetProgress(512, 1024);
  game.Expect("Percent", "50%");
  screen.SetProgress(0, 0);
  game.Expect("Percent", "100%");
  // While this is held, the handler that opens the screen asks in vain; its wish is fulfilled when
  // the hold ends.
  auto scene = screen.StaysClosed.Hold();
  game.Advance(2);
  EXPECT_TRUE(screen.IsActive());
  scene.End();
  game.Advance(2);
  EXPECT_FALSE(screen.IsActive());
  EXPECT_FALSE(offersWait);
  EXPECT_FALSE(game.Find("LoadingLocationScreen"));
}

// The curtain around a picture stays closed for it.
TEST(LoadingScreen, SaysHowMuchOfADownloadIsThereAfterAPicture) {
  TestGame game;
  Get<LoadingScreen>().SetState(LoadingScreenState::Visible);
  game.Advance(1);
  Get<LoadingScreen>().SetState(LoadingScreenState::Hidden);
  // The curtain is still opening at this point, which is why the screen takes it over and makes a
  // window only for the percentage.
  game.Advance(.02);
  auto& screen = Get<LazyLoadingLocationScreen>();
  screen.SetActive(true);
  screen.SetProgress(512, 1024);
  game.Advance(1);
  game.Expect("Percent", "50%");
  screen.SetActive(false);
  // The window is destroyed two seconds after it closes, so three are enough to see it gone.
  game.Advance(3);
  EXPECT_FALSE(game.Find("LoadingLocationScreen") || game.Find("Curtains"));
}

TEST(LaunchScreen, LetsNobodyInBeforeItIsReady) {
  TestGame game;
  game.Advance(.1);
  auto launch = ui::Make<meta::LaunchScreen>();
  launch->SetActive(true);
  launch->SetProgress(.95f);
  launch->SetProgressText(.425f);
  game.Expect("Line", "Carrying the new things in… 42.5%");
  launch->OnStartButtonClick();
  EXPECT_FALSE(launch->IsDestroyed());
  launch->OnDownLoad(1536, 10240);
  launch->OnDownLoad(9999, 10240);  // one a frame is enough
  // 1536 bytes are one and a half KB and show as 1: the rest is cut off.
  game.Expect("Line", "Carrying the new things in…  1 KB / 10 KB");
  launch->SetProgress(1);
  game.Tap("Start");
  game.Advance(1);
  EXPECT_TRUE(launch->WhenLeft().IsOver());
}

}  // namespace play
