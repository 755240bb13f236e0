/*
 * Checks the card picker with time that the tests move themselves. The first three tests run on
 * the small Content below, so the numbers they expect can be traced to it. The last one plays in a
 * TestGame, since its charge comes from a painted region and needs the lobby and a level.
 */
#include "game/events/cards/picker.h"

#include <gtest/gtest.h>

#include "game/ads/ad_provider.h"
#include "game/foundation/events_manager.h"
#include "game/live_events/testing.h"
#include "game/paint_screen/game_screen.h"
#include "game/paint_screen/level.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/play/tool.h"
#include "game/testing.h"

namespace {

using events::PickerController;

// Minimum and maximum charging times are equal, so no chance is left in them: 10 seconds for the
// first charge, 20 for another. The weights 1 and 0 make the card with Id 1 come first.
const std::string Content = R"({
  "Resources": {"Resources": [{"Type": "Gold"}, {"Type": "Energy"}, {"Type": "Star"}]},
  "Ads": {"Placements": [{"Id": "Card", "Type": "RewardedVideo"}]},
  "Picker": {"AdPlacementId": "Card", "CanBeStarted": true, "Cooldown": 1000, "AdsBehaviourCooldown": 5000,
    "MaximumChargesCount": 2, "FirstChargingTimeMin": 10, "FirstChargingTimeMax": 10, "OtherChargingTimeMin": 20,
    "OtherChargingTimeMax": 20, "Rewards": [
      {"Id": 1, "Weight": 1, "DefaultReward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 1}},
      {"Id": 2, "Weight": 0, "DefaultReward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 2}}]}})";

TEST(Picker, APackHasEachCardOnceAndIsThereAgainAfterAWhile) {
  live_events::TestEvents game(Content);
  auto* picker = &Get<PickerController>();
  EXPECT_TRUE(picker->Start());  // the first cards are free
  picker->Stop();
  EXPECT_TRUE(picker->Start());  // and lie there until one is picked
  EXPECT_EQ(picker->TakeRandomReward()->Amount, 1);
  picker->Stop();
  EXPECT_FALSE(picker->Start());  // the same pack
  ASSERT_EQ(picker->PrepareRewards().size(), 1u);
  EXPECT_EQ(picker->TakeRandomReward()->Amount, 2);
  EXPECT_TRUE(picker->PrepareRewards().empty());
  // No Stop came after the last Start: the picker is expected to be off once its last card is
  // taken.
  EXPECT_FALSE(picker->IsEnabled);
  EXPECT_THROW(picker->TakeRandomReward(), std::logic_error);
  game.Pass(1001);
  EXPECT_TRUE(picker->Start());  // no ad was watched, but only once
  picker->Stop();
  game.Pass(1001);
  // The free start was used up by the pack before, so this one opens nothing by itself; its hat is
  // full instead.
  EXPECT_FALSE(picker->Start());
  EXPECT_TRUE(picker->IsFullCharged());
  EXPECT_EQ(picker->PrepareRewards().size(), 2u);
}

TEST(Picker, AFullHatStaysFullWhenTheAdIsLeft) {
  live_events::TestEvents game(Content);
  auto& picker = Get<PickerController>();
  auto how = ads::AdStatus::Aborted;
  // Holds how by reference, so setting it later changes the end of the next ad.
  Get<ads::AdProvider>().Play = [&](auto, auto) -> Task<ads::AdResult> { co_return ads::AdResult{how}; };
  picker.Start();
  picker.ChargePickerImmediately();
  game.Pass(1001);  // these cards are old, and new ones are due
  EXPECT_FALSE(picker.ShowAd().Take());
  EXPECT_TRUE(picker.IsFullCharged());
  // One old card goes, so two cards after the next ad can only be a new pack.
  picker.TakeRandomReward();
  how = ads::AdStatus::Viewed;
  EXPECT_TRUE(picker.ShowAd().Take());
  EXPECT_EQ(picker.PrepareRewards().size(), 2u) << "they are new";
  EXPECT_FALSE(picker.IsFullCharged());
}

TEST(Picker, ChargesOnlyWhileAPictureIsOpen) {
  live_events::TestEvents game(Content);
  auto& picker = Get<PickerController>();
  picker.Start();
  EXPECT_FALSE(picker.IsChargeCooldownReceived());
  game.Pass(6);
  picker.Stop();
  game.Pass(100);
  picker.Start();
  EXPECT_FALSE(picker.IsChargeCooldownReceived());
  game.Pass(5);
  // 6 seconds before the break and 5 after it make 11, past the 10 needed; the 100 between them
  // don't count.
  EXPECT_TRUE(picker.IsChargeCooldownReceived());
  // No time passes between the calls, so what stops the count is MaximumChargesCount, 2, and not
  // the charging time.
  for (int i = 0; i < 3; ++i) picker.TryToAddCharge();
  EXPECT_EQ(picker.ChargeCount(), 2);
}

TEST(Picker, IsChargedThoughThePictureIsLeftMeanwhile) {
  TestGame game;
  while (!Find<play::LobbyController>() || Get<events::PickerDef>().Rewards.empty()) game.Advance(.1);
  Get<events::PickerDef>().Restrictions.clear();
  auto& picker = Get<PickerController>();
  picker.Start();
  picker.TakeRandomReward();
  picker.Stop();
  Detach(paint_screen::GameScreen::Open("Animals/FoxInTheSnow"));
  game.WaitFor("PaintingScreen");
  while (game.Find("Curtains")) game.Advance(.1);
  // The charge is due at once, so one painted region is enough to send it.
  picker.ResetChargeCooldown();
  auto& lobby = Get<play::LobbyController>();
  Emit(play::ToolApplied{.Segments = {lobby.GetLevel()->Image.Segments()[0]}});
  game.Advance(.1);
  EXPECT_EQ(picker.ChargeCount(), 0) << "it flies";
  lobby.EndGame(play::LevelResult::Aborted, {});
  lobby.UnloadGame();
  game.Advance(3);
  EXPECT_FALSE(lobby.GetLevel());
  EXPECT_EQ(picker.ChargeCount(), 1);
}

}  // namespace
