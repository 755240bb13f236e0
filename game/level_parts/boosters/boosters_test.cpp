/*
 * Plays booster scenes in a TestGame and checks what is painted, offered and paid for. Painting
 * waits for the booster data and definitions; a test then sets amounts and definitions, calls Open
 * for a picture and taps like a player. Definitions are changed before Open, because ChargedBomb
 * and GlitterTool read them in their constructors. Time passes only when a test advances the game,
 * so an Advance follows where a task or an animation has to get on.
 */
#include <gtest/gtest.h>

#include "game/ads/ads_controller.h"
#include "game/level_parts/boosters/bomb.h"
#include "game/level_parts/boosters/for_an_ad.h"
#include "game/level_parts/boosters/glitter.h"
#include "game/paint_screen/boosters_manager.h"
#include "game/paint_screen/game_screen.h"
#include "game/paint_screen/painting_screen.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/testing.h"

using namespace level_parts;

namespace {

struct Painting {
  TestGame game;
  Painting() {
    while (!Find<play::BoostersData>() || Get<play::BoostersDef>().Boosters.empty()) game.Advance(.1);
  }
  painting::DrawingImage& Open() {
    Detach(paint_screen::GameScreen::Open("Animals/FoxInTheSnow"));
    auto& screen = *game.WaitFor("PaintingScreen").Get<paint_screen::PaintingScreen>();
    while (game.Find("Curtains")) game.Advance(.1);
    // One more second after the curtains have gone, before the first tap.
    game.Advance(1);
    return screen.Image();
  }
  int Offered(const char* placement) { return Get<ads::AdsData>().GetPlacementData(placement).ShowCounter; }
};

}  // namespace

TEST(BoosterPlacementEventWatcher, CountsEachTimeThatABoosterRunsOut) {
  Painting test;
  auto& search = Get<play::BoostersData>().GetBooster(play::BoosterType::Search);
  search.Amount = 0;
  {
    // The watcher lives in this block only. Its subscriptions end with it, which is why running
    // out again further down leaves the count at 2.
    BoosterPlacementEventWatcher watcher(Get<ads::AdsController>());
    watcher.RegisterBooster(search, "SearchBooster");
    // The amount was 0 at registration, and that counts at once.
    EXPECT_EQ(test.Offered("SearchBooster"), 1);
    search.Amount = 5;
    // From 5 to 1 there is still something left, so only the step from 1 to 0 below is a second
    // time.
    search.Amount = 1;
    EXPECT_EQ(test.Offered("SearchBooster"), 1);
    search.Amount = 0;
    EXPECT_EQ(test.Offered("SearchBooster"), 2);
  }
  search.Amount = 1;
  search.Amount = 0;
  EXPECT_EQ(test.Offered("SearchBooster"), 2);
}

TEST(ChargedBomb, IsOfferedOnTheWayAndArmedByAnAd) {
  Painting test;
  auto bomb = std::dynamic_pointer_cast<BombBoosterDef>(Get<play::BoostersDef>().Find(play::BoosterType::Bomb));
  // Of 71 regions, 7 are just under .1 and 8 just over it; 64 are just over .9. Hence the numbers
  // given to paint below.
  bomb->ProgressActivation = {.1f, .9f};
  bomb->ActivationTime = 5;
  bomb->UseAdPlacement = "Flask";
  auto& owned = Get<play::BoostersData>().GetBooster(play::BoosterType::Bomb).Amount;
  owned = 2;
  auto& image = test.Open();  // of 71 regions
  // Paints blank regions in the order of the list until so many are done, then lets a moment pass
  // so that the offer can start.
  auto paint = [&](std::size_t upTo) {
    for (auto& segment : image.Segments())
      if (!segment->IsPainted && image.PaintedSegments().size() < upTo) image.Paint(*segment, {});
    test.game.Advance(.1);
  };
  paint(7);
  EXPECT_TRUE(test.game.Find("Progress/Way/Marker"));
  EXPECT_FALSE(test.game.Find("ChargedBomb/Offer"));
  paint(8);
  EXPECT_FALSE(test.game.Find("Progress/Way/Marker"));
  test.game.Tap("ChargedBomb/Offer/Take");
  test.game.Tap("EditorAdWindow/View");
  test.game.Advance(.5);
  // Only 8 regions were painted before, so more than 9 means that the bomb went off here. It was
  // armed by the ad, and the two that are owned stay.
  test.game.Tap(Vec2{960, 500});
  test.game.Advance(.5);
  EXPECT_GT(image.PaintedSegments().size(), 9u);
  EXPECT_EQ(owned, 2);
  EXPECT_TRUE(test.game.Find("Progress/Way/Marker")) << "there is another one";

  paint(64);
  EXPECT_TRUE(test.game.Find("ChargedBomb/Offer"));
  // Longer than the ActivationTime of 5. Both thresholds have been passed by now, so no marker
  // comes back either.
  test.game.Advance(6);
  EXPECT_FALSE(test.game.Find("ChargedBomb/Offer")) << "whoever hesitates has missed it";
  EXPECT_FALSE(test.game.Find("Progress/Way/Marker"));
}

TEST(Glitter, PaintsAndTakesBackAndSellsMoreWhenThereIsNone) {
  Painting test;
  auto glitter =
      std::dynamic_pointer_cast<GlitterBoosterDef>(Get<play::BoostersDef>().Find(play::BoosterType::Glitter));
  glitter->IsEnabled = true;
  // One booster is good for two charges. The first tap pays and leaves 1, taking the glitter off
  // makes it 2 again, the next tap leaves 1, and the other region uses up the last.
  glitter->NumCharges = 2;
  auto& owned = Get<play::BoostersData>().GetBooster(play::BoosterType::Glitter).Amount;
  owned = 1;
  auto& image = test.Open();
  int told = 0;
  auto telling = Subscribe([&](const play::ToolApplied&) { ++told; });
  auto painted = [&] { return image.PaintedSegments().size(); };
  Vec2 one{960, 500}, other{1114, 293};
  auto tap = [&](Vec2 at) {
    test.game.Tap(at);
    test.game.Advance(.6);
  };
  test.game.Tap("Glitter");
  EXPECT_EQ(owned, 1) << "only a region costs";
  tap(one);
  EXPECT_EQ(owned, 0);
  EXPECT_EQ(painted(), 1u);
  tap(one);  // off again
  EXPECT_EQ(painted(), 0u);
  tap(one);
  EXPECT_EQ(told, 1) << "it pays once, however often it is painted";
  tap(other);  // the last charge puts it away
  EXPECT_EQ(painted(), 2u);
  // There is neither a charge nor a booster, yet the tool can be taken, since it has been used in
  // this picture.
  test.game.Tap("Glitter");
  tap(other);  // whoever has used it may always take it off, and has the charge back
  EXPECT_EQ(painted(), 1u);
  // Spends the charge that came back a moment ago, which puts the tool away once more.
  tap(other);
  test.game.Tap("Glitter");
  // A blank region needs a charge and none can be paid for, so nothing is painted and the shop
  // opens instead.
  tap(Vec2{700, 700});
  EXPECT_EQ(painted(), 2u);
  test.game.Tap("GlitterShopWindow/2/Buy");
  test.game.Tap("EditorAdWindow/View");
  test.game.Advance(1);
  EXPECT_EQ(owned, 1);
}

TEST(Boosters, TakeNothingForNothing) {
  Painting test;
  auto& image = test.Open();
  auto& level = *Get<play::LobbyController>().GetLevel();
  // Returns a reference, so that the tests can set the amount as well as read it.
  auto owned = [](play::BoosterType type) -> auto& { return Get<play::BoostersData>().GetBooster(type).Amount; };
  using enum play::BoosterType;
  for (auto type : {Bomb, Brush, Search}) owned(type) = 5;

  level.Boosters.MakeBoosterFree("Search", true);
  test.game.Tap("Search");
  EXPECT_EQ(owned(Search), 5) << "the house has paid";
  test.game.Advance(1);
  test.game.Tap("Search");
  EXPECT_EQ(owned(Search), 4) << "the first one only";
  test.game.Advance(1);

  Vec2 middle{960, 500};
  // Both taps hit the same place. The first takes the amount from 5 to 4; the second changes
  // nothing, so 4 is expected twice.
  for (int bombs : {4, 4}) {
    test.game.Tap("Bomb");
    test.game.Tap(middle);
    test.game.Advance(1);
    EXPECT_EQ(owned(Bomb), bombs) << "the second one has nothing to paint";
  }
  level.Boosters.SelectTool(nullptr);

  auto painted = image.PaintedSegments().size();
  for (Vec2 at : {Vec2{640, 640}, Vec2{700, 300}}) {
    test.game.Tap("Brush");
    test.game.Advance(.6);
    test.game.Tap(at);
    // std::exchange hands out the count from before this stroke and keeps the new one for the next
    // round.
    EXPECT_GT(image.PaintedSegments().size(), std::exchange(painted, image.PaintedSegments().size()));
    // Putting the brush away does not empty it. The second round strokes on with what the first
    // has paid for, so two strokes cost one booster, from 5 to 4.
    level.Boosters.SelectTool(nullptr);  // a slip
    test.game.Advance(.1);
  }
  EXPECT_EQ(owned(Brush), 4) << "what is left stays in it";
}
