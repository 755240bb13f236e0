/*
 * Builds one small view from markup, lets game time run and checks where the number helper, the
 * chained child clips and a clamped looping state have brought their objects.
 */
#include <gtest/gtest.h>

#include "engine/assets/asset.h"
#include "engine/assets/template.h"
#include "engine/motion/animator.h"
#include "engine/ui/text.h"
#include "game/state/testing.h"

namespace ui {
namespace {

TEST(AnimationHelpers, BringWhatClipsSayToWhereItCounts) {
  Catalogue::Open("build/content");
  state::TestState game;
  auto& view = Instantiate(*ParseTemplate(R"(<Object>
      <Object Name="Count"><Text Value="11"/><NumberTextAnimationHelper targetValue="14" t=".5"/></Object>
      <Object Name="Row"><AnimationParent Time=".5"/>
        <Object Name="A"><AnimationChild animation="."/><ClipPlayer PlayOnEnable="false"><Clip Length="1"><Track Field="Position.x" Keys="0,0 1,10"/></Clip></ClipPlayer></Object>
        <Object Name="B"><AnimationChild animation="."/><ClipPlayer PlayOnEnable="false"><Clip Length="1"><Track Field="Position.x" Keys="0,0 1,10"/></Clip></ClipPlayer></Object>
        <Object Name="C"><AnimationChild animation="."/><ClipPlayer PlayOnEnable="false"><Clip Length="1"><Track Field="Position.x" Keys="0,0 1,10"/></Clip></ClipPlayer></Object></Object>
      <Object Name="Held"><Animator><Clip Name="Go" Length="1" Loop="true"><Track Field="Position.x" Keys="0,0 1,10"/></Clip>
        <State Name="Go" Clip="Go"><Behaviours><ClampNormalizedTime/></Behaviours></State></Animator></Object></Object>)",
                                          "test"));
  // Long enough to tell the held clip from a looping one: after 2.5 lengths of 1 s a loop would
  // stand near 5, not 10.
  game.Advance(2.5);
  auto* row = view.Find("Row");
  EXPECT_EQ(view.Find("Count")->Get<Text>()->Value, "12");  // 12.5 goes to the even neighbour
  EXPECT_NEAR(row->Find("A")->LocalPosition().x, 10, .01);  // one after the other
  // Half of three clips without overlap is 1.5 lengths: the first is done, the second half way,
  // the third not begun.
  EXPECT_NEAR(row->Find("B")->LocalPosition().x, 5, .01);
  EXPECT_NEAR(row->Find("C")->LocalPosition().x, 0, .01);
  EXPECT_NEAR(view.Find("Held")->LocalPosition().x, 10, .7);
  // Switching the object off runs the helper's OnDisable, which writes the starting number back.
  view.Find("Count")->SetActive(false);
  EXPECT_EQ(view.Find("Count")->Get<Text>()->Value, "11");
}

}  // namespace
}  // namespace ui
