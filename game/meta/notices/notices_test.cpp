#include <gtest/gtest.h>

#include "game/model/economy/resources.h"
#include "game/testing.h"
#include "game/ui/windows/window.h"

namespace meta {

// Whoever has all that the rest of the story costs gets none for his pictures any more.
TEST(StarInfoWindow, PromisesOnlyStarsThatStillCome) {
  TestGame game;
  game.Advance(.5);
  ui::Window::Open("StarInfoWindow");
  game.WaitFor("StarInfoWindow/Needed");
  game.Key("Escape");
  game.Advance(1);
  Get<model::ResourcesController>().Add(model::ResourceType::Star, 500, {});
  ui::Window::Open("StarInfoWindow");
  game.WaitFor("StarInfoWindow/Enough");
}

}  // namespace meta
