/*
 * Plays a reward window from its opening to the landing of its icons, and checks which presents a
 * GiveWindow keeps. The first test records landings through OnEffectMoveEnded and compares them
 * with the moment of the close callback.
 */
#include "game/rewards/reward_windows.h"

#include <gtest/gtest.h>

#include "game/model/reward_kinds.h"
#include "game/model/testing.h"
#include "game/testing.h"

namespace rewards {

TEST(RewardWindow, IsOpenedThenClosedAndItsIconsLand) {
  TestGame game({.View = "Gallery/Flights"});  // has counters to fly to
  auto gold = std::make_shared<model::ResourceRewardDef>(), energy = std::make_shared<model::ResourceRewardDef>();
  gold->ResourceType = model::ResourceType::Gold;
  gold->Amount = 30;
  energy->ResourceType = model::ResourceType::Energy;
  energy->Amount = 2;
  int closed = 0;
  std::vector<const model::RewardDef*> landed;
  auto window = ui::Make<RewardWindow>("For you", model::Rewards{gold, energy}, [&] { ++closed; });
  window->NeedToPlayEffect = true;
  auto listens = window->OnEffectMoveEnded->Subscribe([&](auto& reward) {
    // The close callback has to run before an icon lands, so the count is already 1 here.
    EXPECT_EQ(closed, 1);
    landed.push_back(&reward);
  });
  window->SetActive(true);
  game.Expect("RewardWindow/Title/Text", "FOR YOU");
  window->OnCloseButtonClick();
  // The close button doesn't skip the present: the callback still waits for the Take buttons.
  EXPECT_EQ(closed, 0);
  game.Tap("Packed/Take");
  game.Advance(1);
  game.Tap("Unpacked/Take");
  game.Advance(3);
  EXPECT_FALSE(game.Find("RewardWindow"));
  EXPECT_EQ(closed, 1);
  ASSERT_EQ(landed.size(), 2);
  // With a size of 2, finding both pointers means that each landed exactly once, in whichever
  // order.
  EXPECT_TRUE(std::ranges::count(landed, gold.get()) && std::ranges::count(landed, energy.get()));
}

TEST(GiveWindow, HasNoWhiteCards) {
  TestGame game;
  auto unseen = model::Read<model::RewardDef>(R"({"$Type": "ChargeEnergyRewardDef", "Amount": 5})"),
       gold = model::Read<model::RewardDef>(R"({"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 5})");
  ui::GiveWindow window("", {unseen, gold});
  // The ChargeEnergyRewardDef gets no card, so two presents give a count of 1.
  ASSERT_EQ(window.Rewards.Count(), 1);
  EXPECT_EQ(window.Rewards[0]->Reward, gold);
}

}  // namespace rewards
