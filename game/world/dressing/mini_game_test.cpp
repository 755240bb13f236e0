/*
 * Tests the controller, its restrictions and its list of resources without a room or windows. A
 * fixture fills in a game of two steps, writes each event it hears into a string, and answers the
 * clip events as the room would. The tests then compare that string after each act.
 */
#include "game/world/dressing/mini_game.h"

#include <gtest/gtest.h>

#include "engine/core/json.h"
#include "game/model/testing.h"
#include "game/state/testing.h"

namespace world {
namespace {

// ApplySkin moves on at once here, where the room waits a frame. Nothing in the fixture locks the
// game after a choice, so a test can make several in a row.
struct TestMiniGame : state::TestState {
  MiniGame01Controller& game;
  std::string told;
  std::vector<Subscription> subscriptions;

  // Define runs first, so the definition is filled before anything listens to the controller.
  TestMiniGame() : game(Define()) {
    auto hear = [this](Subscription subscription) { subscriptions.push_back(std::move(subscription)); };
    hear(game.OnShowNextStep.Subscribe([this](auto& step) { told += "step " + step.SkinId + " "; }));
    hear(game.OnMakeSelection.Subscribe(
        [this](int index, bool isValid) { told += std::to_string(index) + (isValid ? " right " : " wrong "); }));
    hear(game.OnMiniGameFinish.Subscribe([this] { told += "over "; }));
    hear(game.OnApplySkin.Subscribe([this] { game.ProceedNextStage(); }));
    hear(game.OnAnimationFinish.Subscribe([this] { game.CheckForFinish(); }));
  }
  static MiniGame01Controller& Define() {
    Fill(Get<MiniGame01Def>(), ParseJson(R"({"IsEnabled": true, "Steps": [
      {"SkinId": "Muddy", "ValidButtonIndex": 1, "Buttons": [{"Icon": "Mud"}, {"Icon": "Soap"}]},
      {"SkinId": "Wet", "ValidButtonIndex": 0, "Buttons": [{"Icon": "Towel"}]}]})"));
    return Get<MiniGame01Controller>();
  }
  std::string After(const std::function<void()>& act) {
    act();
    // Empties the record, so each expectation sees the events of its own act and no earlier ones.
    return std::exchange(told, "");
  }
};

bool Passes(std::string_view restriction) { return model::Read<model::RestrictionDef>(restriction)->IsPasses(); }

TEST(MiniGame01, GoesOnWithTheRightChoiceOnly) {
  TestMiniGame test;
  auto& game = test.game;
  auto choose = [&](int index) { return test.After([&] { game.MakeSelection(index); }); };
  auto clip = [&](const char* event) { return test.After([&] { game.AnimatorEventsCallback(event); }); };
  // The game starts out Locked.
  EXPECT_EQ(choose(1), "") << "she is busy";
  game.SetState(MiniGame01State::Ready);
  EXPECT_EQ(choose(0), "0 wrong ");
  // There are two buttons, yet 7 is a wrong choice and not an error.
  EXPECT_EQ(choose(7), "7 wrong ");
  EXPECT_EQ(choose(1), "1 right ");
  EXPECT_EQ(clip("Finish"), "") << "one step isn't all";
  // The names of events are compared with their case.
  EXPECT_EQ(clip("applyskin"), "");
  EXPECT_EQ(clip("ApplySkin"), "step Wet ");
  EXPECT_EQ(choose(0), "0 right ");
  // The count goes from 1 to 2, past the last step, so no step is announced.
  EXPECT_EQ(clip("ApplySkin"), "");
  EXPECT_EQ(choose(0), "") << "nothing is left to choose";
  // The count is 2 here, held down to the last index, 1.
  EXPECT_EQ(game.CurrentStep(), 1);
  EXPECT_EQ(clip("Finish"), "over ");
}

TEST(MiniGame01, IsRememberedWithWhatSheWears) {
  constexpr auto Open = R"({"$Type": "MiniGame01RestrictionDef"})";
  constexpr auto Completed = R"({"$Type": "MiniGame01CompletedRestrictionDef"})";
  constexpr auto Skin = R"({"$Type": "MiniGame01SkinRestrictionDef", "Skin": "Egg"})";
  TestMiniGame test;
  test.game.Data().Skin = "Egg";
  EXPECT_TRUE(Passes(Open));
  EXPECT_FALSE(Passes(Skin)) << "she may still change";
  test.game.Data().IsCompleted = true;
  test.Controller().Save("Test");
  test.Advance(.1);
  // Let go before the restart. Afterwards the test asks through Get and no longer touches its
  // reference to the old controller.
  test.subscriptions.clear();
  test.Restart();
  // Sets IsEnabled again: without it the first restriction would fail whatever had been
  // remembered.
  TestMiniGame::Define();
  EXPECT_FALSE(Passes(Open));
  EXPECT_TRUE(Passes(Completed));
  EXPECT_TRUE(Passes(Skin));
}

TEST(MiniGame01, LoadsNothingForThoseWhoWontPlayIt) {
  TestMiniGame test;
  auto keys = test.game.GetRequiredResources();
  EXPECT_TRUE(std::ranges::count(keys, "Soap"));
  EXPECT_TRUE(std::ranges::count(keys, "PainterMiniGame01Tier04Skin"));
  // The keys of the windows are listed even for a game without steps, so an empty list can only
  // come from the restriction.
  Fill(Get<MiniGame01Def>(), ParseJson(R"({"Restriction": [{"$Type": "NeverRestrictionDef"}]})"));
  EXPECT_TRUE(test.game.GetRequiredResources().empty());
}

}  // namespace
}  // namespace world
