/*
 * Two tests run a TestGame and move its time by hand. The first follows a pattern's group of
 * elements through registering, a later arrival, a renaming, a destruction and the group's end.
 * The second counts taps beside and on a booster while it is highlighted, and again after the
 * highlight has ended.
 */
#include "game/ui/elements/highlighter.h"

#include <gtest/gtest.h>

#include "engine/core/testing.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"
#include "game/foundation/container.h"
#include "game/startup/game.h"
#include "game/testing.h"
#include "game/ui/elements/elements.h"

using namespace ui;

TEST(Elements, GroupsHearOfAllThatMatchUntilTheyEnd) {
  TestGame game;
  auto add = [&](const std::string& id) -> BehaviourElement& {
    auto& element = *startup::Game::Canvas().AddChild(id).Add<BehaviourElement>();
    element.Id = id;
    return element;
  };
  auto &first = add("Segment/1"), &second = add("Segment/12");
  add("Buy");
  game.Advance(.1);
  std::string told;
  auto& manager = Get<ElementManager>();
  auto group = manager.RegisterGroup(
      "^(?!Buy).*$", [&](BehaviourElement& element) { told += "+" + element.Id + " "; },
      [&](BehaviourElement& element) { told += "-" + element.Id + " "; });
  auto none = manager.RegisterGroup("^Shop", {}, {});
  // The parenthesis is never closed, so the pattern can't be compiled; the test expects that to be
  // logged.
  auto wrong = manager.RegisterGroup("Shop(", {}, {});
  ExpectLog("is no regular expression");
  // Reading empties the text, so each check sees only what was told since the one before.
  auto ids = [&] { return std::exchange(told, ""); };
  // The pattern takes every id that doesn't begin with Buy, so elements of the game itself may be
  // told of as well; only the neighbouring pair is looked for.
  EXPECT_NE(ids().find("+Segment/1 +Segment/12 "), told.npos);
  EXPECT_EQ(manager.FindElement("Segment/12"), &second);
  add("Later");
  game.Advance(.1);
  EXPECT_EQ(ids(), "+Later ");
  second.Id = "Buy";  // it goes on belonging to what it came to
  first.Object().DestroyNow();
  EXPECT_EQ(ids(), "-Segment/1 ");
  group.End();
  EXPECT_NE(ids().find("-Buy -Later "), told.npos);
  EXPECT_EQ(manager.FindElement("Segment/1"), nullptr);
}

TEST(Highlighter, OnlyWhatIsLitCanBeTouched) {
  TestGame game({.View = "UI/PaintingScreen/Booster"});
  auto& booster = game.WaitFor("Booster");
  auto& element = *booster.Get<BehaviourElement>();
  element.Id = "BoosterItem/1";  // it has registered already, under the name that is asked for later
  int beside = 0, clicks = 0;
  booster.GetBelow<Button>()->Clicked.Always([&] { ++clicks; });
  auto lit = Highlight("BoosterItem/.*", [&] { ++beside; });
  // This tap lands beside the booster and is counted there; the tap on its button below must raise
  // clicks and leave beside at 1.
  game.Tap(Vec2{100, 100});
  EXPECT_EQ(beside, 1);
  game.Tap("Booster/Button");
  EXPECT_EQ(clicks, 1);
  lit.End();
  game.Tap(Vec2{100, 100});
  EXPECT_EQ(beside, 1);
  EXPECT_TRUE(booster.Get<Canvas>()) << "it stands out until the screen is light again";
  game.Advance(1.1);
  EXPECT_FALSE(booster.Get<Canvas>());
}
