/*
 * Follows paint through one long game: bought, slept on, seen, exchanged, saved and restarted,
 * then joined by a second room. The steps build on each other, since days and saved data carry
 * over and the expected reaches depend on all nights before. The lambdas fill the definitions,
 * open the room, let nights pass and let the player look on.
 */
#include "game/world/slots/creeping_paint.h"

#include <gtest/gtest.h>

#include "engine/assets/template.h"
#include "engine/core/testing.h"
#include "engine/scene/scene.h"
#include "engine/space/room_light.h"
#include "game/foundation/container.h"
#include "game/state/testing.h"
#include "game/ui/elements/hud.h"
#include "game/ui/windows/history_window_manager.h"
#include "game/world/slots/slots_controller.h"
#include "game/world/slots/slots_view_controller.h"

namespace world {
namespace {

TEST(CreepingPaint, ComesOvernight) {
  state::TestState game;
  auto define = [] {
    Fill(Get<SlotsDef>(), ParseJson(R"({"Slots": [{"Id": "Sofa", "Location": "Home", "DefaultItemId": "SofaWhite",
        "IsUnlocked": true, "Items": [{"Id": "SofaRed"}, {"Id": "SofaBlue"}]}, {"Id": "Stove", "Location": "Kitchen",
        "DefaultItemId": "StoveWhite", "IsUnlocked": true, "Items": [{"Id": "StoveRed"}]}]})"));
  };
  auto show = [] {
    auto& room = Instantiate(*ParseTemplate(R"(<Object><Object Name="Sofa"><Object Name="SofaWhite"/>
        <Object Name="SofaRed" Active="false"><PaintSource/></Object>
        <Object Name="SofaBlue" Active="false"><PaintSource/></Object></Object></Object>)",
                                            "test"));
    Get<SlotsViewController>().Activate(room, "Home");
    return room.GetBelow<PaintSource>(true);
  };
  auto sleep = [&](int nights) {
    // Moves the clock by whole days; the tick after it notices the new day and calls Update.
    Get<TimeProvider>().SyncTime(Get<TimeProvider>().GetUtcTime() + nights * 24 * 60 * 60);
    game.Advance(.1);
  };
  auto comeHome = [&] {
    if (!Find<ui::HistoryWindowManager>()) Container::Register<ui::HistoryWindowManager>();
    auto& screen = Instantiate(*ParseTemplate("<Object><FreeArea/></Object>", "test"));
    // Longer than the half second of waiting and the 2.5 of flowing together. The screen goes
    // afterwards, so that later nights wait again.
    game.Advance(4);
    screen.Destroy();
    game.Advance(.1);
  };
  define();
  auto* red = show();
  EXPECT_EQ(red->Reach, 0);
  Get<SlotsController>().IntallSlotItem("SofaRed");
  EXPECT_EQ(red->Reach, 0);
  game.Advance(.1);
  sleep(1);
  EXPECT_EQ(red->Reach, 0) << "it waits until somebody looks";
  comeHome();
  EXPECT_FLOAT_EQ(red->Reach, 1.7f);
  Get<SlotsController>().IntallSlotItem("SofaBlue");  // where paint has come, it stays
  sleep(2);
  // Three nights have passed since the first item: the reach stays at the 1.9 of two nights until
  // somebody looks, then grows to 2.1.
  EXPECT_FLOAT_EQ(red->Reach, 1.9f);
  comeHome();
  EXPECT_FLOAT_EQ(red->Reach, 2.1f);

  game.Controller().Save("Test");
  game.Advance(.1);
  game.Restart();
  define();
  sleep(3);  // the clock, too, has begun anew
  // Three nights from the start lead to the same day as before the restart. The saved data has it
  // as seen, so the full reach shows at once.
  EXPECT_FLOAT_EQ(show()->Reach, 2.1f);

  auto& views = Get<SlotsViewController>();
  auto& kitchen = Instantiate(*ParseTemplate(R"(<Object><Object Name="Stove"><Object Name="StoveWhite"/>
      <Object Name="StoveRed" Active="false"><PaintSource/></Object></Object></Object>)",
                                             "test"));
  views.Activate(kitchen, "Kitchen");
  Get<SlotsController>().IntallSlotItem("StoveRed");
  sleep(1);
  comeHome();
  EXPECT_FLOAT_EQ(kitchen.GetBelow<PaintSource>(true)->Reach, 1.7f);
  red = show();
  EXPECT_FLOAT_EQ(red->Reach, 2.1f) << "the player hasn't been here today";
  comeHome();
  // The sofa has four nights behind it, the stove only one.
  EXPECT_FLOAT_EQ(red->Reach, 2.3f);
}

}  // namespace
}  // namespace world
