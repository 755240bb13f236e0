/*
 * Plays the umbrella stand through whole test games: its window and save, its booster, and its
 * kind of event. Each test builds its own game, and definitions are read from JSON by their $Type,
 * so the registrations are tried as well.
 */
#include <gtest/gtest.h>

#include "engine/device/testing.h"
#include "game/live_events/testing.h"
#include "game/model/testing.h"
#include "game/paint_screen/game_screen.h"
#include "game/paint_screen/painting_screen.h"
#include "game/play/booster_model.h"
#include "game/testing.h"
#include "game/ui/windows/window.h"

TEST(UmbrellaStand, KeepsWhatGuestsLeave) {
  TempFolder data;
  // Both rounds use one data folder. The first starts at 0 and leaves two umbrellas; the second
  // must find those two in the save, and ends with four on the stand.
  for (int before : {0, 2}) {
    TestGame game({.Data = data.path});
    game.Advance(1);
    auto some = model::Read<model::RestrictionDef>(R"({"$Type": "HasUmbrellasRestrictionDef", "Least": 2})");
    EXPECT_EQ(some->IsPasses(), before >= 2);
    ui::Window::Open("UmbrellaStandWindow");
    game.Tap("UmbrellaStandWindow/Leave");
    game.Tap("UmbrellaStandWindow/Leave");
    EXPECT_TRUE(some->IsPasses());
    EXPECT_EQ(game.WaitFor("Stand").ChildCount(), before + 2);
  }
}

TEST(UmbrellaStand, ARaindropPaintsWhatItFallsOn) {
  TestGame game;
  game.Advance(1);
  auto drop = model::Read<play::BoosterDef>(
      R"({"$Type": "RaindropBoosterDef", "IsEnabled": true, "Type": "Glitter", "ItemTemplate": "UI/PaintingScreen/BucketBooster"})");
  // Just one drop, so that the count must be 0 after it is used.
  drop->Owned().Amount = 1;
  Get<play::BoostersDef>().Boosters = {drop};
  Detach(paint_screen::GameScreen::Open("Animals/FoxInTheSnow"));
  auto& image = game.WaitFor("PaintingScreen").Get<paint_screen::PaintingScreen>()->Image();
  while (game.Find("Curtains")) game.Advance(.1);
  game.Tap("Bucket");
  game.Tap(Vec2{960, 500});
  game.Advance(1);
  EXPECT_EQ(image.PaintedSegments().size(), 1u);
  EXPECT_EQ(drop->Owned().Amount, 0);
}

TEST(UmbrellaStand, RainIsOverWhenEnoughGuestsHaveCome) {
  live_events::TestEvents game(R"({"Events": {
    "Schema": {"$Type": "ParallelNodeDef", "Id": "Weather", "Children": [
      {"$Type": "EventNodeDef", "EventId": "Shower"}, {"$Type": "EventNodeDef", "EventId": "Mist"}]},
    "Events": [{"Id": "Shower", "Event": {"$Type": "RainEventDef", "Umbrellas": 2}},
               {"Id": "Mist", "Event": {"$Type": "RainEventDef", "Umbrellas": 0}}]}})");
  game.Pass(1);
  game.Restart();
  EXPECT_EQ(game.Running(), "Shower Mist");
  // Nobody has left an umbrella: Shower asks whether 0 >= 0 + 2 and goes on, Mist whether 0 >= 0 +
  // 0 and is over.
  EXPECT_FALSE(game.Events().TryCompleteEvent("Shower").Take());
  EXPECT_TRUE(game.Events().TryCompleteEvent("Mist").Take());
}
