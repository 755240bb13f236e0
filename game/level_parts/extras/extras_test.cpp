/*
 * Plays the bottle and the gift through the real screen, with taps and simulated time. Both tests
 * wait until the boosters are loaded and clear their restrictions before a level opens, because
 * the extras are looked up while the level is built.
 */
#include "game/level_parts/extras/extras.h"

#include <gtest/gtest.h>

#include "game/analytics/resources.h"
#include "game/model/economy/resources.h"
#include "game/paint_screen/game_screen.h"
#include "game/paint_screen/level.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/testing.h"

namespace level_parts {

TEST(Extras, TheBottleWantsAnAdAndNoTicketAndThenPaysOnce) {
  TestGame game;
  while (!Find<play::LobbyController>() || Get<play::BoostersDef>().Boosters.empty()) game.Advance(.1);
  for (auto& def : Get<play::BoostersDef>().Boosters) def->Restriction.clear();
  // Needs a bottle that holds at most 40 and fewer than 9 free claims; otherwise the tap would
  // explain the bottle or pay without an ad.
  Get<LevelBoostersData>() = {.CurrentCoins = 40, .ClaimsCount = 9};
  auto& resources = Get<model::ResourcesController>();
  // One ticket is there so that the test can see it is not spent.
  resources.Add(model::ResourceType::AdTicket, 1, {});
  int gold = resources.Get(model::ResourceType::Gold);

  Detach(paint_screen::GameScreen::Open("Animals/FoxInTheSnow"));
  game.WaitFor("PaintingScreen");
  while (game.Find("Curtains")) game.Advance(.1);
  game.Advance(1);
  game.Tap("Bottle/Take");
  game.Tap("EditorAdWindow/View");
  game.Tap("Bottle/Take");  // an empty one only tells what it is for
  game.Advance(.5);
  EXPECT_EQ(resources.Get(model::ResourceType::AdTicket), 1);
  EXPECT_EQ(resources.Get(model::ResourceType::Gold), gold + 40);
  EXPECT_EQ(Get<LevelBoostersData>().CurrentCoins, 0);
  EXPECT_EQ(Get<LevelBoostersData>().ClaimsCount, 10);

  auto& image = Get<play::LobbyController>().GetLevel()->Image;
  // Paints each region of one colour, which uses the colour up and makes the bottle earn.
  for (auto* segment : image.Segments())
    if (segment->ColorId == image.Segments()[0]->ColorId) image.Paint(*segment, segment->Center());
  int coins = Get<LevelBoostersData>().CurrentCoins;
  EXPECT_GT(coins, 0) << "what a colour brings is there before it has come";
  game.Advance(3);
  // Landing changes what is shown, not what is saved, so the coins must not count twice.
  EXPECT_EQ(Get<LevelBoostersData>().CurrentCoins, coins);
}

TEST(Extras, AGiftIsOpenedThoughABucketFinishesThePictureDuringItsAd) {
  TestGame game;
  while (!Find<play::LobbyController>() || Get<play::BoostersDef>().Boosters.empty()) game.Advance(.1);
  for (auto& def : Get<play::BoostersDef>().Boosters) def->Restriction.clear();
  Detach(paint_screen::GameScreen::Open("Animals/FoxInTheSnow"));
  game.WaitFor("UnexpectedGift/Open", 70);
  game.Tap("UnexpectedGift/Open");
  game.WaitFor("EditorAdWindow");
  auto& image = Get<play::LobbyController>().GetLevel()->Image;
  // Finishing the picture stops the gift's coming and going, but the payment runs apart from that
  // loop and must still open the window.
  for (auto* segment : image.Segments()) image.Paint(*segment, segment->Center());
  game.Advance(1);
  game.Tap("EditorAdWindow/View");
  game.WaitFor("UnexpectedGiftWindow");
}

}  // namespace level_parts
