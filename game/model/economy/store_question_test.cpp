/*
 * Plays the question of the simulated store in a test game and checks the texts for its products.
 * One test buys by a tap and refuses by Escape, reading the answer from the task; the other goes
 * through the products in Russian and examines what WhatIsSold gives for each.
 */
#include "game/model/economy/store_question.h"

#include <gtest/gtest.h>

#include "engine/async/worker.h"
#include "game/foundation/container.h"
#include "game/platform/localization.h"
#include "game/testing.h"

namespace model {

TEST(StoreWindow, SellsOnlyWhenThePlayerSaysSo) {
  TestGame game;
  // At most 500 steps of .02, so 10 seconds of game time, for the products to load.
  for (int i = 0; i < 500 && (!Find<InAppsDef>() || Get<InAppsDef>().Products.empty()); ++i) {
    FinishWorkers();
    game.Advance(.02);
  }
  FinishWorkers();  // the products are there, but one may still be read
  auto ask = [&](auto answer) {
    auto asking = AskInStoreWindow({"gold_3", "3.99 €"});
    game.WaitFor("StoreWindow");
    game.Advance(1);
    EXPECT_EQ(game.TextOf("StoreWindow/Product"), "Gold\u00A0×\u00A03,000");
    EXPECT_EQ(game.TextOf("StoreWindow/Buy"), "3.99 €");
    answer();
    game.Advance(1);
    EXPECT_TRUE(asking.IsOver());
    // EXPECT_TRUE lets the test go on after a failure, so Take is guarded once more.
    return asking.IsOver() && asking.Take();
  };
  EXPECT_TRUE(ask([&] { game.Tap("StoreWindow/Buy"); }));
  EXPECT_FALSE(ask([&] { game.Key("Escape"); }));
}

// Russian words have no Latin letters; codes and keys have nothing else.
TEST(StoreWindow, NamesAllThatAProductBrings) {
  TestGame game({.View = std::nullopt});
  game.WaitFor("LaunchScreen/Start");
  Get<platform::LocalizationService>().SetLanguage(platform::Language::Russian);
  for (auto& product : Get<InAppsDef>().Products) {
    auto words = WhatIsSold(product.GetDefaultPlatformSku());
    EXPECT_FALSE(std::ranges::any_of(words, [](unsigned char c) { return std::isalpha(c); }))
        << product.Id << ": " << words;
    // Lines are newlines plus one, and at least one is expected: a product without rewards still
    // has its own name.
    EXPECT_EQ(std::ranges::count(words, '\n') + 1, std::max<std::ptrdiff_t>(std::ssize(Unpack(product.Rewards)), 1))
        << product.Id << ": " << words;
    EXPECT_FALSE(words.ends_with("×\u00A00")) << product.Id;
  }
  Get<platform::LocalizationService>().SetLanguage(platform::Language::English);
}

}  // namespace model
