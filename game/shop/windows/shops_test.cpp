/*
 * Plays the shops through the running game, with taps on named widgets, and checks boosters, gold
 * and rows afterwards. Each test starts with a Painting, which opens a picture, turns the large
 * store off so that the small shops answer, and waits until the curtains are gone. Time is moved
 * on with Advance wherever a window needs it to open or close.
 */
#include <gtest/gtest.h>

#include "game/ads/ads_controller.h"
#include "game/paint_screen/boosters_manager.h"
#include "game/paint_screen/game_screen.h"
#include "game/paint_screen/level.h"
#include "game/paint_screen/painting_screen.h"
#include "game/play/shop_controller.h"
#include "game/shop/store.h"
#include "game/shop/windows/resource_shops.h"
#include "game/testing.h"

using model::ResourceType, play::BoosterType;

namespace {

// The order of the fields matters: the game is made first, and received exists before the
// subscription that writes to it. They are destroyed the other way round, so no event reaches a
// dead list.
struct Painting {
  TestGame game;
  std::vector<play::BoosterReceived> received;
  Subscription receives = Subscribe([this](const play::BoosterReceived& event) { received.push_back(event); });

  Painting() {
    Detach(paint_screen::GameScreen::Open("Animals/FoxInTheSnow"));
    game.WaitFor("PaintingScreen");
    Get<shop::GlobalStoreDef>().IsEnabled = false;  // else the large shop opens
    while (game.Find("Curtains")) game.Advance(.1);
    game.Advance(1);
  }
  int Owned(BoosterType type) { return Get<play::BoostersData>().GetBooster(type).Amount; }
  void SetGold(int amount) {
    // Reset first, so that the amount doesn't come on top of what earlier steps left.
    Get<model::ResourcesController>().ResetResource(ResourceType::Gold, {});
    Get<model::ResourcesController>().Add(ResourceType::Gold, amount, {});
  }
};

}  // namespace

TEST(Shops, ABoosterIsSoldForExactlyItsPriceAndNeverTwice) {
  Painting test;
  // One less than the price of 150, so the tap on the price leads to the gold shop and no booster
  // is given.
  test.SetGold(149);
  test.game.Tap("Search");
  test.game.Tap("BuyBoosterWindow/Price");
  test.game.Tap("GoldShopWindow/Close");
  EXPECT_EQ(test.Owned(BoosterType::Search), 0);
  test.game.Advance(1);
  // Enough for two purchases. If the second finger bought as well, there would be 6 boosters and
  // no gold instead of 3 and 150.
  test.SetGold(300);
  test.game.Tap("BuyBoosterWindow/Price");
  test.game.Tap(Vec2{960, 760});  // a second finger, while it closes
  test.game.Advance(1);
  EXPECT_FALSE(test.game.Find("BuyBoosterWindow"));
  EXPECT_EQ(test.Owned(BoosterType::Search), 3);
  EXPECT_EQ(Get<model::ResourcesController>().Get(ResourceType::Gold), 150);
  ASSERT_EQ(test.received.size(), 1u);
  EXPECT_EQ(test.received[0].Cost, 150);
  EXPECT_EQ(test.received[0].Amount, 3);
}

TEST(Shops, WhoHasNoBombChargesOneByPainting) {
  Painting test;
  auto& screen = *test.game.WaitFor("PaintingScreen").Get<paint_screen::PaintingScreen>();
  auto touch = [&] { Emit(play::ToolApplied{.Tool = &screen.GetLevel()->Boosters.GetCurrentTool()}); };
  // These 24 touches aren't enough, for the tap on Bomb still opens its shop. Five more, 29 in
  // all, bring the free one.
  for (int i = 0; i < 24; ++i) touch();
  test.game.Tap("Bomb");
  test.game.Tap("BombShopWindow/Close");
  test.game.Advance(.5);
  for (int i = 0; i < 5; ++i) touch();
  EXPECT_TRUE(test.game.Find("Bomb/Free"));
  test.game.Tap("Bomb");
  test.game.Tap(Vec2{960, 300});
  test.game.Advance(1);
  EXPECT_FALSE(screen.Image().PaintedSegments().empty());
  // The free bomb was never counted as owned, so using it leaves 0 and takes just the mark away.
  EXPECT_EQ(test.Owned(BoosterType::Bomb), 0);
  EXPECT_FALSE(test.game.Find("Bomb/Free"));
}

TEST(Shops, TheGoldShopShowsTheBestAtFirstAndThenAll) {
  Painting test;
  auto pack = [](const char* id, float priority, bool isMini) {
    return model::GoldPackDef{.Id = id, .Name = id, .ProductId = "gold_1", .Priority = priority, .IsMini = isMini};
  };
  auto& def = Get<model::ShopDef>();
  // Equal priorities keep their order, so b comes before c, and a follows with 1. As a mini pack,
  // d goes to the other row.
  def.GoldPacks = {pack("a", 1, false), pack("b", 2, false), pack("c", 2, false), pack("d", 1, true)};
  def.LastPacks = {pack("last", 0, false)};
  auto window = ui::Make<shop::GoldShopWindow>("Test");
  window->SetActive(true);
  test.game.Advance(1);
  auto names = [](auto& row) {
    std::string all;
    for (auto item : row) all += item->Name + " ";
    return all;
  };
  // The subscription item has no name, hence the leading space. It takes one of two places, and b
  // gets the other.
  EXPECT_EQ(names(window->Packs), " b ") << "beside the subscription";
  EXPECT_EQ(window->MiniPacks.Count(), 2) << "and the way to all";
  EXPECT_EQ(window->LastPacks.Count(), 0);
  window->OnForwardButtonClick();
  bool hasTickets = Get<ads::AdTicketsController>().IsAdTicketsAvailable();
  // The last pack joins this row if there are no tickets; otherwise it has its own.
  EXPECT_EQ(names(window->Packs), hasTickets ? " b c a " : " b c a last ");
  EXPECT_EQ(names(window->MiniPacks), "d ");
  window->Destroy();
  test.game.Advance(1);
}
