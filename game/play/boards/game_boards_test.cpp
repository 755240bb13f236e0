#include "game/play/boards/game_boards.h"

#include <gtest/gtest.h>

#include "game/model/testing.h"

TEST(GameBoards, AreWonOnceShownAsNewAndStayWhenTheyAreNoLongerMade) {
  model::TestEconomy economy(R"({"GameBoards": {"DefaultBoardId": "White", "Boards": [
    {"Id": "White", "Template": "W", "Banner": "w"}, {"Id": "Gold", "Template": "G", "Banner": "g"}]}})");
  auto boards = [] { return &Get<play::GameBoardsController>(); };
  using Keys = std::vector<std::string>;
  EXPECT_EQ(boards()->GetRequiredResources(), (Keys{"W", "w"}));
  EXPECT_ANY_THROW(boards()->SelectBoard("Gold"));
  for (int i = 0; i < 2; ++i) economy.Give(R"({"$Type": "GameBoardRewardDef", "BoardId": "Gold"})");
  EXPECT_EQ(boards()->GetRequiredResources(), (Keys{"W", "w", "G", "g"}));
  boards()->SelectBoard("Gold");
  EXPECT_FALSE(boards()->HasAnyDirtyBoard());
  EXPECT_TRUE(boards()->HasAnyAcquiredBoard());
  EXPECT_EQ(boards()->GetSelectedBoard()->Id, "Gold");
  Get<play::GameBoardsDef>().Boards.pop_back();
  EXPECT_EQ(boards()->GetSelectedBoard()->Id, "White");
}
