/*
 * Tests when the pointing finger appears, with one guide that waits five seconds and a button that
 * each test hides and shows itself. Showing the button enables its GuideView and so registers it;
 * the tests then let game time pass and ask whether the finger is there.
 */
#include "game/play/guides.h"

#include <gtest/gtest.h>

#include "engine/core/json.h"
#include "engine/ui/graphic.h"
#include "game/foundation/container.h"
#include "game/startup/game.h"
#include "game/testing.h"
#include "game/ui/elements/tutorial_state.h"

namespace play {
namespace {

struct Guides : testing::Test {
  TestGame game{{.View = "UI/Common/Button"}};
  GuideView* view = nullptr;

  Guides() {
    game.Advance(1);  // until the game's own guides are there
    Fill(Get<GuidesDef>(), ParseJson(R"({"Guides": [{"Id": "Buy", "InactiveTime": 5}]})"));
    auto& button = game.WaitFor("Button");
    // The button is off before the view is added: otherwise OnEnable would start to register it
    // while its Id is still empty.
    button.SetActive(false);
    view = button.Add<GuideView>();
    view->Id = "Buy";
  }
  void Show(bool isShown = true) { view->Object().SetActive(isShown); }
  bool IsSeenAfter(double seconds) {
    game.Advance(seconds);
    return view->IsHighlighted();
  }
};

TEST_F(Guides, PointAtWhatNobodyHasTouchedForAWhile) {
  Show();
  EXPECT_FALSE(IsSeenAfter(4.5));
  game.Tap(Vec2{100, 100});
  EXPECT_FALSE(IsSeenAfter(4.5)) << "the wait begins anew";
  EXPECT_TRUE(IsSeenAfter(1));
  // Eight seconds are longer than the wait of five, so a finger that stays down has to count as
  // touching all the while.
  game.Hold(Vec2{100, 100}, 8);
  EXPECT_FALSE(view->IsHighlighted());
  EXPECT_TRUE(IsSeenAfter(5.5));
  Show(false);
  EXPECT_FALSE(view->IsHighlighted());
}

TEST_F(Guides, WaitUntilTheButtonIsFree) {
  auto& cover = startup::Game::Canvas().AddChild("Cover");
  cover.SetRectAnchors({.Size = {900, 900}});
  cover.Add<HitArea>();
  Show();
  EXPECT_FALSE(IsSeenAfter(8));
  cover.DestroyNow();
  EXPECT_TRUE(IsSeenAfter(5.5));
}

TEST_F(Guides, StayAwayFromTutorialsAndFromThoseTheyAreNotFor) {
  auto& tutorial = Get<ui::ITutorialController>();
  auto playing = tutorial.Playing.Hold();
  Show();
  EXPECT_FALSE(IsSeenAfter(8));
  playing.End();
  EXPECT_FALSE(IsSeenAfter(8)) << "it was refused when it came";
  Show(false);
  Show();
  EXPECT_TRUE(IsSeenAfter(6));
  Show(false);
  // The definitions hold only "Buy".
  view->Id = "Sell";
  Show();
  EXPECT_FALSE(IsSeenAfter(8));
}

}  // namespace
}  // namespace play
