#include <gtest/gtest.h>

#include "engine/device/testing.h"
#include "game/model/testing.h"
#include "game/testing.h"
#include "game/ui/windows/window.h"

TEST(UmbrellaStand, KeepsWhatGuestsLeave) {
  TempFolder data;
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
