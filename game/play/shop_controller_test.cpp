/*
 * Buys a booster with gold enough for just one, then checks that a second attempt throws and
 * changes neither gold nor boosters.
 */
#include "game/play/shop_controller.h"

#include <gtest/gtest.h>

#include "game/model/testing.h"

TEST(ShopController, SellsForGoldOrChangesNothing) {
  model::TestEconomy economy(R"({"Resources": {"Resources": [{"Type": "Gold", "StartAmount": 200}]}})");
  auto brush = model::Read<play::BoosterDef>(
      R"({"$Type": "BrushBoosterDef", "Type": "Brush", "GoldPack": {"Amount": 3, "Cost": 150}})");
  auto& shop = Get<play::ShopController>();
  // A reference, so the check near the end reads the present count.
  auto& owned = Get<play::BoostersData>().GetBooster(play::BoosterType::Brush).Amount;
  ASSERT_TRUE(shop.CanPurchaseBooster(*brush));
  EXPECT_EQ(shop.PurchaseBooster(*brush).Amount, 3);
  // 200 - 150 leaves 50, less than the next 150.
  EXPECT_EQ(economy.Has(model::ResourceType::Gold), 50);
  EXPECT_FALSE(shop.CanPurchaseBooster(*brush));
  EXPECT_ANY_THROW(shop.PurchaseBooster(*brush));
  EXPECT_EQ(owned, 3);
  EXPECT_EQ(economy.Has(model::ResourceType::Gold), 50);
}
