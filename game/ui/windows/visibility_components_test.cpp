/*
 * Runs four visibility components through showing, turning back and hiding, and checks the state
 * that each reports along the way. The first test puts them under one script of calls, so they are
 * held to the same behaviour. The second measures where the content of a page ends up, which tells
 * a plain hide from one that destroys the page. Both switch the object on before SetVisible and
 * let time pass before they look.
 */
#include "game/ui/windows/visibility_components.h"

#include "game/binding/testing.h"

namespace ui {

struct VisibilityTest : binding::ViewTest {};

// Each kind arrives, turns round on its way, and has arrived when its object is switched off in the middle.
TEST_F(VisibilityTest, EveryKindComesToRest) {
  // The clips and the tween last 0.3 seconds: the 0.1 that set waits ends in the middle of a move,
  // and the 0.4 after it go past its end.
  const char* kinds[] = {
      R"(<DoubleAnimationVisibilityComponent/><ClipPlayer PlayOnEnable="false">
           <Clip Name="Showing" Length="0.3"/><Clip Name="Hiding" Length="0.3"/></ClipPlayer>)",
      R"(<AnimationVisibilityComponent ClipName="Showing"/><ClipPlayer PlayOnEnable="false"><Clip Name="Showing" Length="0.3"/></ClipPlayer>)",
      R"(<AnimatorVisibilityComponent/><Animator Start="Off"><Parameter Name="IsVisible" Type="Bool"/><Clip Name="Turning" Length="0.3"/>
           <State Name="Off" Clip="Turning"/><State Name="On" Clip="Turning"/>
           <Transition From="Off" To="On" When="IsVisible"/><Transition From="On" To="Off" When="!IsVisible"/></Animator>)",
      R"(<TweenVisibilityComponent HiddenOffset="0,50" Duration="0.3"/>)",
  };
  using enum VisibilityState;
  for (const char* kind : kinds) {
    SCOPED_TRACE(kind);
    Node& view = *Show(nullptr, "<Object Rect=\"center 10x10\">" + std::string(kind) + "</Object>").Child(0);
    auto& visibility = *view.Get<IVisibilityComponent>();
    auto set = [&](bool isVisible) {
      view.SetActive(true);
      visibility.SetVisible(isVisible, VisibilityOptions::None);
      Wait(.1f);
    };
    set(true);
    EXPECT_EQ(visibility.State(), Showing);
    Wait(.4f);
    EXPECT_EQ(visibility.State(), Showed);
    set(false);
    EXPECT_EQ(visibility.State(), Hiding);
    set(true);
    // The hiding has had 0.1 of its 0.3 seconds when it is turned round.
    Wait(.5f);
    EXPECT_EQ(visibility.State(), Showed);
    set(false);
    Wait(.4f);
    EXPECT_EQ(visibility.State(), Hidden);
    set(true);
    view.SetActive(false);
    // Just 0.1 of 0.3 seconds have passed: switching the object off ends the showing as Showed,
    // not halfway.
    EXPECT_EQ(visibility.State(), Showed);
    view.DestroyNow();
  }
}

TEST_F(VisibilityTest, PagesFoldIntoTheirButtonOnlyWhenTheyClose) {
  Node& all = *Show(nullptr, R"(<Object Rect="center 900x100">
    <Object Name="Button" Rect="center 400,0 10x10"> <TweenTarget id="Home/Tea"/> </Object>
    <Object Name="Page" Rect="center 100x100"> <DoubleAnimationVisibilityComponent FoldingTarget="Home/Tea" Body="Content"/>
      <ClipPlayer PlayOnEnable="false"> <Clip Name="Showing" Length="0.1"/> <Clip Name="Hiding" Length="0.3"/> <Clip Name="Folding" Length="0.3"/> </ClipPlayer>
      <Object Name="Content" Rect="center 100x100"/> </Object> </Object>)")
                   .Child(0);
  Node &page = *all.Find("Page"), &content = *page.Find("Content"), &button = *all.Find("Button");
  auto hide = [&](VisibilityOptions options) {
    page.SetActive(true);
    page.Get<IVisibilityComponent>()->SetVisible(false, options);
    Wait(.5f);
    return Distance(content.Position(), button.Position());
  };
  // Measured before anything moves, as the yardstick for both hides.
  float far = Distance(content.Position(), button.Position());
  EXPECT_FLOAT_EQ(hide(VisibilityOptions::None), far) << "it comes back";
  EXPECT_NEAR(hide(VisibilityOptions::Destroying), 0, far * .01f);
  EXPECT_EQ(page.Get<IVisibilityComponent>()->State(), VisibilityState::Hidden);
}

}  // namespace ui
