/*
 * Plays the whole offer three times over twelve pictures: draw, choice, purchase, restart, shelf
 * and painting. Each round builds on what the one before left in the saved state, so the rounds
 * can't be swapped or run alone.
 */
#include <gtest/gtest.h>

#include "game/library/choice/choice_offer.h"
#include "game/library/packs/shelf.h"
#include "game/model/economy/purchases.h"
#include "game/model/testing.h"

namespace library {
namespace {

TEST(ChoiceOffer, GivesWhatWasChosenAndOffersTheOthersLast) {
  std::string levels;
  for (char id = 'A'; id < 'M'; ++id) levels += std::string(levels.empty() ? "" : ",") + R"({"Id": ")" + id + "\"}";
  model::TestEconomy economy(R"({
    "ChoiceOffer": {"IsEnabled": true, "LevelCategoryId": "Pairs", "ProductId": "pairs", "CooldownId": "Pairs",
      "OfferLevelsAmount": 6, "Restrictions": [{"$Type": "HasCompletedLevelsRestrictionDef"}], "Schedule": {"$Type": "PeriodicScheduleDef", "Period": 1000, "Duration": 900}},
    "Cooldowns": {"Cooldowns": {"Pairs": {"Count": 1, "Reload": 100}}},
    "InApps": {"Products": [{"Id": "pairs", "Cost": 199, "Sku": {"Android": ["pairs"]},
      "Rewards": [{"$Type": "ChoiceOfferRewardDef"}]}]},
    "RewardedLevels": {"Categories": [{"Id": "Pairs", "Levels": [)" +
                             levels + "]}]}}");
  auto offer = []() -> ChoiceOfferController& { return Get<ChoiceOfferController>(); };
  std::set<std::string> chosen, passed;
  for (int time = 0; time < 3; ++time) {
    while (!offer().CanShowOffer()) economy.Advance(50);
    auto pool = offer().GetOfferPool();
    auto again = offer().GetOfferPool();  // to look again brings no others
    ASSERT_EQ(pool.size(), 6u);
    std::vector<std::string> ids;
    for (std::size_t i = 0; i < 6; ++i) {
      EXPECT_EQ(pool[i].Id, again[i].Id);
      EXPECT_FALSE(chosen.contains(pool[i].Id));
      // The first round leaves nine pictures, three of them passed over, so six unseen ones are
      // just enough for the second. In the third only passed ones are left, and the check no
      // longer holds.
      if (time == 1) EXPECT_FALSE(passed.contains(pool[i].Id));
      if (i % 2) ids.push_back(pool[i].Id);
      else passed.insert(pool[i].Id);
    }
    chosen.insert(ids.begin(), ids.end());
    offer().SetSelected(ids);
    Get<model::InAppService>().Ask = [](model::ProductMetadata) -> Task<bool> { co_return true; };
    Detach(Get<model::InAppsController>().Purchase("pairs", "Shop"));
    economy.Restart();  // killed before anybody could say thanks
    Get<PinePacksController>().Initialize();
    auto pack = Get<PinePacksController>().GetPack(std::to_string(time));
    ASSERT_TRUE(pack && pack->IsFullyAcquired());
    EXPECT_EQ(pack->Levels[2].Id, ids[2]);
    // A whole period of the schedule and more than the cooldown's 100, so only the unpainted
    // pictures hold the offer back.
    economy.Advance(1000);
    EXPECT_FALSE(offer().CanShowOffer());  // until the pictures are painted
    for (auto& level : pack->Levels) pack->SetCompleted(level.Id);
  }
  // Twelve pictures less three rounds of three; too few for another offer of six.
  EXPECT_EQ(offer().GetLevelsPool().size(), 3u);
}

}  // namespace
}  // namespace library
