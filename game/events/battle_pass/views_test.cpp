/*
 * Tests bindings and tween nodes on a small page instead of the real window. PassPage has the
 * properties that the markup names by path, and PassViews fills it with levels and plays messages.
 * The tests show a piece of markup, change the page or send a message, and then read the nodes or
 * the changes that were heard.
 */
#include "engine/core/convert.h"
#include "engine/scene/callbacks.h"
#include "engine/ui/graphic.h"
#include "engine/ui/text.h"
#include "game/binding/testing.h"
#include "game/events/battle_pass/windows.h"
#include "game/foundation/time_provider.h"
#include "game/ui/tween_nodes/tween_node.h"

// What views of the pass do by themselves.
namespace events {
namespace {

struct PassPage : Context {
  Collection<BattlePassLevelItem> Levels;
  Property<int> CurrentLevel = 1;
  Property<std::int64_t> From = 100, To = 200;
};
REFLECT(PassPage, Context, Levels, CurrentLevel, From, To)

struct PassViews : binding::ViewTest {
  std::shared_ptr<PassPage> page = std::make_shared<PassPage>();
  PassViews() {
    // Numbers run from 0 to 5, so a level's number is also its index in the list.
    for (int i = 0; i < 6; ++i) page->Levels.Add(std::make_shared<BattlePassLevelItem>(i));
  }
  void TearDown() override {
    ViewTest::TearDown();
    // The clock that one test registers must not stay for the next.
    Container::Clear();
  }
  template <class T>
  static void Play(Node& view, T message) {
    auto run = ui::PlayNode(view.GetBelow<ui::TweenNode>(), {{&valueType<T>, std::make_shared<T>(std::move(message))}});
    run.Own();
    // At most 100 steps of .05, which is 5 seconds of play; a longer animation would not be over
    // when the loop ends.
    for (int i = 0; i < 100 && !run.IsOver(); ++i) Step(.05f);
    run.Take();
  }
};

TEST_F(PassViews, ChangeOneLevelOfTheList) {
  auto& view = Show(page, R"(<ChangeCollectionItemBoolBinding Path="Levels" OffsetPath="CurrentLevel"
    ItemPropertyPath="LevelPurchaseBounce" ChangeMode="FlipTwice"/>)");
  std::string heard;
  // CurrentLevel 1 plus the argument 2 gives index 3. FlipTwice turns the flag on and off again,
  // so it ends as it began.
  auto& flag = page->Levels[3]->LevelPurchaseBounce;
  auto listening = flag.OnChange.Subscribe([&] { heard += flag ? "on " : "off "; });
  ParseCallbacks(".:ChangeCollectionItemBoolBinding.ChangeCollectionItemBool(2)", view)();
  EXPECT_EQ(heard, "on off ");
  // 1 + 9 = 10 is past the six levels, and the call has to cope with that.
  ParseCallbacks(".:ChangeCollectionItemBoolBinding.ChangeCollectionItemBool(9)", view)();  // there is none
}

TEST_F(PassViews, ShowHowMuchTimeIsLeft) {
  auto clock = std::make_shared<TimeProvider>();
  Container::Register(clock);
  auto now = clock->GetUtcTime();
  auto& image = *Show(page, R"(<Image/> <TimeToFillAmountBinding Path="From" EndPath="To"/>)").Get<Image>();
  // The share left is (to - now) / (to - from), kept between 0 and 1: for -50 to 50 it is 50 / 100
  // = .5. A span of no length counts as over.
  struct Case {
    std::int64_t from, to;
    float left;
  } cases[] = {{0, 100, 1}, {-50, 50, .5f}, {-100, 0, 0}, {-100, -50, 0}, {10, 10, 0}};
  for (auto& [from, to, left] : cases) {
    page->From = now + from;
    page->To = now + to;
    EXPECT_NEAR(image.Amount, left, .03) << from << " to " << to;
  }
}

TEST_F(PassViews, LightLevelsThatAreForSaleOneByOne) {
  BattlePassLevelSellingStarted sale;
  // The current level itself is not for sale: from 1 to 4 means levels 2, 3 and 4.
  sale.OldCurrentLevel = 1;
  sale.NewCurrentLevel = 4;
  for (int i = 0; i < 6; ++i) sale.Levels.push_back(page->Levels[i]);
  std::string order;
  std::vector<Subscription> listening;
  for (auto& level : sale.Levels)
    listening.push_back(
        level->IsPurchasable.OnChange.Subscribe([&order, number = level->Number] { order += std::to_string(number); }));
  Play(Show(page, R"(<BattlePassSetRewardsPurchasableTweenNode Duration=".3" IsPurchasable="true"/>)"), sale);
  EXPECT_EQ(order, "234");
  Play(Show(page, R"(<BattlePassSetRewardsPurchasableTweenNode Duration=".3" InvertOrder="true"/>)"), sale);
  // The second run puts out the same levels from the top, 4, 3, 2, and its changes are added to
  // the first three.
  EXPECT_EQ(order, "234432");
}

TEST_F(PassViews, FillTheBarAnewWhenALevelIsReached) {
  auto& view =
      Show(page, R"(<BattlePassLevelUpProgressBarTweenNode ProgressBarForeground="Bar" ProgressBarMinSize="10,5"
    ProgressBarMaxSize="110,5" ProgressBarValue="Value" NextLevel="Next"/>
    <Object Name="Bar" Rect="center 60x5"/> <Object Name="Value"> <Text/> </Object> <Object Name="Next"> <Text/> </Object>)");
  BattlePassLevelChanged change;
  change.OldMaxExperience = 20;
  change.NewExperience = 15;
  change.NewMaxExperience = 30;
  change.NewNextLevel = 3;
  Play(view, change);
  // 15 of 30 is half, and half way from 10 to 110 is 60.
  EXPECT_EQ(view.Find("Bar")->Size().x, 60);
  EXPECT_EQ(view.Find("Value")->Get<Text>()->Value, "15/30");
  EXPECT_EQ(view.Find("Next")->Get<Text>()->Value, "3");
}

}  // namespace
}  // namespace events
