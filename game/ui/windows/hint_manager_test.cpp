/*
 * Follows hints through the ways they can end, with each callback adding its letter to one string,
 * so that a callback that is missing, doubled or out of order shows up in the comparison.
 */
#include "game/ui/windows/hint_manager.h"

#include <gtest/gtest.h>

#include "game/foundation/events_manager.h"
#include "game/testing.h"

namespace ui {

// Whoever waits for a hint goes on, whatever becomes of it.
TEST(Hints, TellWhenTheyAreGone) {
  TestGame game;
  auto& hints = Get<HintManager>();
  std::string gone;
  auto ask = [&](float hideTime, std::function<void()> whenGone) {
    Detach(hints.ShowHint(std::make_shared<HintData>("UI/Common/Hint"), {}, HintAlignment::Top, 0, hideTime,
                          std::move(whenGone)));
  };
  auto show = [&](const char* name, float hideTime = 0) {
    ask(hideTime, [&gone, name] { gone += name; });
    game.Advance(.3);
  };
  show("a");
  EXPECT_TRUE(hints.IsVisible());
  show("b", 1);
  EXPECT_EQ(gone, "a");
  // The .3 seconds inside `show` count too, so b is past its one second here.
  game.Advance(1);
  EXPECT_EQ(gone, "ab");
  show("c");
  game.Key("Escape");
  EXPECT_EQ(gone, "abc");
  show("d");
  hints.SetEnabled(false);
  EXPECT_EQ(gone, "abcd");
  // Hints are off: nothing appears, yet the callback comes.
  show("e");
  EXPECT_EQ(gone, "abcde");
  hints.SetEnabled(true);
  show("f");
  game.Find("Hint")->DestroyNow();  // by whoever owns what is around it
  EXPECT_EQ(gone, "abcdef");
  EXPECT_FALSE(hints.backgroundCollider->IsActive());
  // The second hint is asked for from inside the first one's callback, while the first is still
  // being cleared away.
  ask(1, [&] { ask(1, [&] { gone += "g"; }); });  // one after the other
  game.Advance(2.5);
  EXPECT_EQ(gone, "abcdefg");
  EXPECT_FALSE(hints.IsVisible());
  // The manager lets go of a hint before its view has finished hiding, hence the extra time.
  game.Advance(.5);
  EXPECT_FALSE(game.Find("Hint"));
}

}  // namespace ui
