/*
 * Checks what the end of a picture gives and when it shows: cards and counters, gold for sharing,
 * the window for later rewards, and the hint about helpers. Each test builds its own TestGame and
 * moves its clock by hand with Advance, so tasks and timers run only as far as the test lets them.
 * The first two work on services without a view; the others look for windows by name.
 */
#include <gtest/gtest.h>

#include "engine/core/testing.h"
#include "game/model/actions.h"
#include "game/model/economy/resources.h"
#include "game/model/reward_kinds.h"
#include "game/model/testing.h"
#include "game/paint_screen/finish/game_rewards.h"
#include "game/paint_screen/game_screen.h"
#include "game/paint_screen/painting_screen.h"
#include "game/platform/sharing.h"
#include "game/play/lobby/game_mode.h"
#include "game/play/sharing_controller.h"
#include "game/testing.h"

using namespace paint_screen;
using model::ResourceType;

namespace {

template <class T>
model::Reward Of(int amount, ResourceType type = {}) {
  auto reward = std::make_shared<T>();
  reward->Amount = amount;
  if constexpr (std::is_same_v<T, model::ResourceRewardDef>) reward->ResourceType = type;
  return reward;
}
model::Reward Gold(int amount) { return Of<model::ResourceRewardDef>(amount, ResourceType::Gold); }

// A missing card gives -1, so a test fails on the number instead of reading past the end.
int AmountOf(GameRewards& rewards, int place) {
  return place < rewards.Items.Count() ? rewards.Items[place]->Amount.Value() : -1;
}

}  // namespace

TEST(Finish, StarsAreLargeAndMoreOfAKindJoinsItsCard) {
  TestGame game({.View = std::nullopt});
  game.WaitFor("Start");
  int gold = Get<model::ResourcesController>().Get(ResourceType::Gold);  // all was given already
  GameRewards rewards({Of<model::StarRewardDef>(3), Gold(100), Of<model::ResourceRewardDef>(5, ResourceType::Energy)});
  EXPECT_EQ(rewards.Stars, 3);
  EXPECT_EQ(rewards.Items.Count(), 2);
  EXPECT_EQ(rewards.Gold, gold - 100);
  // More gold joins the first card, 100 + 20 = 120, but leaves the counter alone. Only Land moves
  // it: gold - 100 + 120 = gold + 20.
  rewards.AddReward(Gold(20));
  EXPECT_EQ(rewards.Items.Count(), 2);
  EXPECT_EQ(AmountOf(rewards, 0), 120);
  EXPECT_EQ(rewards.Gold, gold - 100) << "the player got those later";
  rewards.Land(*Gold(120), 120);
  EXPECT_EQ(rewards.Gold, gold + 20);
}

TEST(Finish, OnlyWhatWasSharedIsPaid) {
  TestGame game({.View = std::nullopt});
  game.WaitFor("Start");
  auto& service = Get<platform::SharingService>();
  std::string said;
  service.Sheet = [&](auto, std::string text) -> Task<> {
    said = text;
    co_return;
  };
  auto& sharing = Get<play::SharingController>();
  auto gold = [] { return Get<model::ResourcesController>().Get(ResourceType::Gold); };
  int before = gold();
  auto picture = std::make_shared<Texture>(Int2{2, 2});
  // There is no picture to share, so no gold may come, and the same holds below for a picture
  // shared without a level.
  auto failed = sharing.ShareLevel(play::SharingProviderType::Native, nullptr, "level.Animals/FoxInTheSnow.name");
  game.Advance(.5);
  EXPECT_EQ(gold(), before);
  auto free = sharing.ShareCustomInfo(play::SharingProviderType::Native, picture, "Look");
  game.Advance(.5);
  EXPECT_EQ(said, "Look");
  EXPECT_EQ(gold(), before);
  // Nobody completes this, so the sheet stays open to the end of the test and the payment has to
  // come before it closes.
  Completion<> closed;
  service.Sheet = [&](auto, std::string text) -> Task<> {
    said = text;
    co_await closed;
  };
  // The braces in the name have to reach the text unchanged, not be taken for a slot to fill.
  auto paid = sharing.ShareLevel(play::SharingProviderType::Native, picture, "Fox {0}");
  game.Advance(.5);
  EXPECT_NE(said.find("Fox {0}"), said.npos) << said;
  EXPECT_EQ(gold(), before + 10) << "phones often end a game behind their sheet";
  Get<play::SharingDef>().Services.clear();
  // With no services left the provider is unknown. The error waits in the task until Take throws
  // it.
  auto unknown = sharing.ShareLevel(play::SharingProviderType::Native, picture, "");
  EXPECT_THROW(unknown.Take(), std::invalid_argument);
}

TEST(Finish, WhatIsForLaterHasAWindowOfItsOwn) {
  TestGame game;
  auto run = [&](std::vector<std::string> tags) {
    auto result = std::make_shared<play::EndGameResult>();
    result->Rewards = {Gold(5)};
    result->Rewards[0]->Tags = std::move(tags);
    model::ActionContext context{.Args = result};
    auto action = model::Read<model::ActionDef>(R"({"$Type": "ShowGameRewardsActionDef"})");
    auto task = action->Execute(&context);
    game.Advance(1);
    bool isShown = game.Find("RewardWindow") != nullptr;
    return std::pair(isShown, task.IsOver());
  };
  // Without the tag Meta the action is over at once and no window opens. With it the window is
  // there and the task is still running, as it waits for the window to be closed.
  EXPECT_EQ(run({"Core"}), std::pair(false, true));
  EXPECT_EQ(run({"Meta"}), std::pair(true, false));
}

TEST(Finish, SlowPaintersHearOfHelpersOnceIfContentSaysSo) {
  for (auto [painted, isOn] : {std::pair(2, true), {40, true}, {2, false}}) {  // 40: a quick one
    TestGame game;
    game.Advance(.5);
    Get<play::BoostersDef>().IsShowBoosterHint = isOn;
    Detach(GameScreen::Open("Animals/FoxInTheSnow"));
    auto& screen = *game.WaitFor("PaintingScreen").Get<PaintingScreen>();
    game.Advance(2);
    // Fragment ids start at 1, so the loop runs up to and including the number painted.
    for (int id = 1; id <= painted; ++id) screen.Image().Paint(*screen.Image().GetFragment(id), {});
    game.Advance(50);
    EXPECT_FALSE(game.Find("HelpHint"));
    if (painted > 20 || !isOn) {
      game.Advance(20);
      EXPECT_FALSE(game.Find("HelpHint"));
    } else {
      // Nothing may show during the first 52 of game time after the screen is found (2 before
      // painting, 50 after). The slow painter then gets the hint within the next 12, and 70 later
      // it has to be gone.
      game.WaitFor("HelpHint", 12);
      game.Advance(70);
      EXPECT_FALSE(game.Find("HelpHint"));
    }
  }
}
