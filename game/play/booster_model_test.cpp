/*
 * Checks when a booster is visible and how its amount travels through saving and spending. The
 * first test reads definitions from JSON with varied restrictions. The second restores amounts,
 * spends one through a minimal tool, and restores a fresh set from the result.
 */
#include "game/play/booster_model.h"

#include <gtest/gtest.h>

#include "game/model/testing.h"
#include "game/play/tool.h"
#include "game/startup/game.h"
#include "game/testing.h"

using namespace play;

TEST(Boosters, AreShownWhenUnlockedOrAnnounced) {
  model::TestEconomy economy;
  const std::string always = R"([{"$Type": "AlwaysRestrictionDef"}])", never = R"([{"$Type": "NeverRestrictionDef"}])";
  // The fields are appended inside an open object, so each text must begin with a comma. A
  // repeated IsEnabled is expected to win over the first.
  auto shows = [&](const std::string& fields) {
    return CanShow(*model::Read<BoosterDef>(R"({"$Type": "BombBoosterDef", "IsEnabled": true)" + fields + "}"));
  };
  EXPECT_TRUE(shows(""));
  EXPECT_FALSE(shows(R"(, "IsEnabled": false)"));
  EXPECT_FALSE(shows(", \"Restriction\": " + never));
  EXPECT_TRUE(shows(", \"Restriction\": " + never + ", \"ShowRestriction\": " + always));
  EXPECT_FALSE(shows(", \"Restriction\": " + never + ", \"ShowRestriction\": " + never));
}

TEST(Boosters, AreGivenAndSavedAndSpentByTheirTools) {
  BoostersData boosters;
  boosters.Restore({{{BoosterType::Search, 1}, {BoosterType::Bomb, 2}}});
  // The tool below keeps the address of this entry, so its spending shows up in what is saved
  // later.
  auto& search = boosters.GetBooster(BoosterType::Search);

  TestGame game;
  Node& node = startup::Game::Canvas().AddChild("Board");
  auto& controller = *node.Add<painting::DrawingImageController>();
  struct Spender : BaseTool {
    using BaseTool::BaseTool, BaseTool::TryUse;
    PaintEventResult OnPaint(const PaintTouch&) override { return PaintEventResult::Break; }
  } tool(controller, &search);
  tool.SetEnabled(true);
  EXPECT_TRUE(tool.CanEnable());
  EXPECT_TRUE(tool.TryUse());
  EXPECT_TRUE(tool.IsEnabled());
  // The only search is spent, so this use fails and also switches the tool off.
  EXPECT_FALSE(tool.TryUse());
  EXPECT_FALSE(tool.IsEnabled());

  BoostersData again;
  again.Restore(boosters.Save());
  EXPECT_EQ(again.GetBooster(BoosterType::Search).Amount, 0);
  EXPECT_EQ(again.GetBooster(BoosterType::Bomb).Amount, 2);
}
