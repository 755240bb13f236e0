/*
 * Builds small worlds from inline templates, moves the game clock on and checks what the figures
 * do. The first test follows passers-by and a seated guest through input, a walk mesh refresh and
 * a long idle time. The second pushes the parent of a HeroSkinCape along z and reads the cape's
 * pitch.
 */
#include <gtest/gtest.h>

#include "engine/assets/template.h"
#include "engine/core/testing.h"
#include "engine/device/input.h"
#include "engine/scene/scene.h"
#include "engine/walking/walk_mesh.h"
#include "game/state/testing.h"
#include "game/world/heroes/hero_view.h"

namespace world {
namespace {

TEST(Crowd, PassesByWhileSomebodyWatches) {
  state::TestState game;
  auto& place = Instantiate(*ParseTemplate(R"(<Object><WalkMesh From="-9,0,-9" To="9,2,9"/>
      <Body><Sheet At="-9,0,-9" Right="18,0,0" Up="0,0,18" Faces="0,1,0"/></Body>
      <Object Name="Street"> <WalkerSpawner Walkers="People/PasserA" endPoints="../West ../East"/>
        <AutospawnWalkers spawner="."><period Min="1" Max="1"/></AutospawnWalkers> </Object>
      <Object Name="West" Position="-3,0,0"><NavigationPoint/></Object>
      <Object Name="East" Position="3,0,0"><NavigationArea/></Object>
      <Object Name="Tram"> <VisitorsSpawner slots="Bench" Visitors="People/PasserC"/> <SetVisitorsOnEnable n="9"/>
        <Object Name="Bench" Position="0,.8,5"> <VisitorSpawnPoint/> <SittingSpawnPointConfigurator/> </Object> </Object></Object>)",
                                           "test"));
  place.Get<WalkMesh>()->RefreshNow();
  // Counts below Street, so the guest on the tram's bench is left out.
  auto passers = [&] { return place.Find("Street")->AllBelow<HeroView>().size(); };
  Input::Push({InputEvent::MouseMove, {1, 1}});
  game.Advance(2.5);
  EXPECT_EQ(passers(), 2);
  auto* guest = place.Find("Tram/Bench")->GetBelow<HeroView>();
  ASSERT_TRUE(guest);
  place.Get<WalkMesh>()->RefreshNow();  // something was put up beside the tram
  game.Advance(.5);
  EXPECT_FLOAT_EQ(guest->Object().Position().y, .8f) << "he still sits in the tram";
  game.Advance(40);
  EXPECT_EQ(passers(), 0) << "the screen comes to rest when nobody touches it";
}

TEST(Capes, BlowBehindWhoGoesAhead) {
  state::TestState game;
  auto& back = Instantiate(*ParseTemplate(R"(<Object><Object Name="Cape"><HeroSkinCape/></Object></Object>)", "test"));
  auto lift = [&](float step, int frames) {
    for (; frames > 0; --frames) {
      back.SetPosition(back.Position() + Vec3{0, 0, step});
      game.Advance(.02);
    }
    float pitch = back.Find("Cape")->LocalRotation().ToEuler().x;
    // Folds angles over 180 to the negative side: 350 becomes -10, so a small tilt either way lies
    // near 0.
    return pitch > 180 ? pitch - 360 : pitch;
  };
  EXPECT_NEAR(lift(-.03f, 50), 0, 1);
  // A step of 5 is over the cape's Jump of 2, so its velocity takes nothing from it.
  EXPECT_NEAR(lift(5, 1), 0, 1) << "he was put there";
  EXPECT_GT(lift(.03f, 50), 20);
  // Starts from the lift reached just above, so the order of these checks matters. The cape
  // ignores changes under .2 degrees and may stop slightly off 0, which the tolerance of 1 allows.
  EXPECT_NEAR(lift(0, 400), 0, 1);
}

}  // namespace
}  // namespace world
