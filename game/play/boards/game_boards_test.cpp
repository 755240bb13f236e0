/*
 * Checks in a running test game how boards are won, chosen and lost. The default board's resources
 * are required from the start, a reward makes another board selectable, and a selected board that
 * leaves the definitions gives way to the default.
 */
#include "game/play/boards/game_boards.h"

#include <gtest/gtest.h>

#include "game/foundation/container.h"
#include "game/model/testing.h"
#include "game/testing.h"

TEST(GameBoards, AreWonOnceShownAsNewAndStayWhenTheyAreNoLongerMade) {
  TestGame game;
  while (!Find<play::GameBoardsData>()) game.Advance(.1);
  Get<play::GameBoardsDef>() = {.DefaultBoardId = "White", .Boards = {{"White", "W", "w"}, {"Gold", "G", "g"}}};
  auto boards = [] { return &Get<play::GameBoardsController>(); };
  using Keys = std::vector<std::string>;
  EXPECT_EQ(boards()->GetRequiredResources(), (Keys{"W", "w"}));
  auto gold = model::Read<model::RewardDef>(R"({"$Type": "GameBoardRewardDef", "BoardId": "Gold"})");
  EXPECT_ANY_THROW(boards()->SelectBoard("Gold"));
  // Winning Gold a second time must change nothing: G and g are expected once below.
  for (int i = 0; i < 2; ++i) Get<model::RewardsController>().Apply(*gold, {});
  EXPECT_EQ(boards()->GetRequiredResources(), (Keys{"W", "w", "G", "g"}));
  boards()->SelectBoard("Gold");
  EXPECT_FALSE(boards()->HasAnyDirtyBoard());
  EXPECT_TRUE(boards()->HasAnyAcquiredBoard());
  EXPECT_EQ(boards()->GetSelectedBoard()->Id, "Gold");
  // Gold is the last definition, so this drops it while it is selected.
  Get<play::GameBoardsDef>().Boards.pop_back();
  EXPECT_EQ(boards()->GetSelectedBoard()->Id, "White");
}
