/*
 * Runs the main screen in a test game and checks what the player would see of it. The fixture
 * builds a screen by hand, and most tests change it through its components or a controller, let
 * game time pass, and then read names and texts from the scene. Time has to be advanced between a
 * change and a check wherever the views follow in later frames. The last test does without the
 * fixture and goes through the start of the whole game instead.
 */
#include "game/meta/main_screen/main_screen.h"

#include <gtest/gtest.h>

#include "engine/scene/scene.h"
#include "game/analytics/resources.h"
#include "game/meta/main_screen/quest_notifications.h"
#include "game/meta/main_screen/resource_bar.h"
#include "game/model/economy/resources.h"
#include "game/state/account/state_choice.h"
#include "game/story/quests/testing.h"
#include "game/testing.h"
#include "game/ui/elements/hud.h"
#include "game/world/heroes/speaker.h"
#include "game/world/rooms/world_notification.h"

namespace meta {
namespace {

using enum MainScreenElementType;

// A component that counts its updates. The tests find its view by the name of the type, not by
// that of the prefab, so renaming the struct changes what Bells() finds.
struct Bell : MainScreenComponent {
  int updates = 0;
  Bell() : MainScreenComponent("UI/Common/Drop") {}
  void Update() override { ++updates; }
};
// Asks for the front of its place, whatever was added before it.
struct FirstBell : Bell {
  bool IsFirstInPlace() const override { return true; }
};
REFLECT(Bell, Context)
REFLECT(FirstBell, Bell)

struct MainScreenTest : testing::Test {
  TestGame game;
  std::shared_ptr<MainScreen> screen;
  // The story is told before the screen is made, and the last advance lets the views of its
  // components appear.
  void SetUp() override {
    game.Advance(.1);
    story::Tell();
    screen = ui::Make<MainScreen>(Get<MainScreenElementManager>());
    screen->SetActive(true);
    game.Advance(.2);
  }
  // Waits for the screen, but the place itself must exist: the result of Find is dereferenced at
  // once.
  Node& Place(const char* place) { return *game.WaitFor("MainScreen").Find("Places")->Find(place); }
  // Joins the names in the order of the children, with a space after each, so a single string
  // checks both presence and order.
  std::string Bells() {  // among what other features have there
    std::string names;
    for (auto& view : Place("BottomLeft").Children())
      if (view->Name.ends_with("Bell")) names += view->Name + " ";
    return names;
  }
};

// Added as one, first, two, they stand as first, one, two: FirstBell passes the Bell that was
// there before it, while the two plain ones keep their order.
TEST_F(MainScreenTest, FeaturesComeAndGoInAnyOrder) {
  auto one = std::make_shared<Bell>(), two = std::make_shared<Bell>();
  auto first = std::make_shared<FirstBell>();
  screen->AddComponent(one, MainScreenPlace::BottomLeft);
  screen->AddComponent(first, MainScreenPlace::BottomLeft);
  screen->AddComponent(two, MainScreenPlace::BottomLeft);
  EXPECT_EQ(Bells(), "FirstBell Bell Bell ");
  EXPECT_TRUE(screen->RemoveComponent(one));
  // Removing what is already gone is allowed and answers false.
  EXPECT_FALSE(screen->RemoveComponent(one));
  EXPECT_EQ(Bells(), "FirstBell Bell ");
  screen->RemoveComponent<FirstBell>();
  EXPECT_EQ(Bells(), "Bell ");
  // With one removed, the lookup by type has to come to the second Bell.
  EXPECT_EQ(screen->GetComponent<Bell>(), two);
  // Where the order is turned round, the first one stands at the edge, too.
  screen->AddComponent(one, MainScreenPlace::BottomRight);
  EXPECT_EQ(Place("BottomRight").Child(0)->Name, "Bell");
}

TEST_F(MainScreenTest, WindowsSayWhichPartsStayInSight) {
  // The masks are set before the window is activated, so that they are there when the screen first
  // takes notice of it.
  auto open = [this](MainScreenElementType required, MainScreenElementType forbidden) {
    auto window = ui::Make<ui::Window>("Gallery/NoteWindow/NoteWindow");
    game.Advance(.1);
    auto* dialog = window->SceneObject()->Add<MainScreenDialogComponent>();
    dialog->RequiredElements = required;
    dialog->ForbidedElements = forbidden;
    window->SetActive(true);
    return window;
  };
  // A second passes first, so that parts on their way in or out have settled. The names come in
  // the order of this list, not in that of the bar.
  auto seen = [this] {
    game.Advance(1);
    std::string names;
    Node* bar = game.WaitFor("MainScreen").Find("Places/Overlay/ResourceBarComponent");
    for (std::string name : {"Gold", "Energy", "Star", "Settings"})
      if (bar->Find(name + "Element")->IsActive()) names += name + " ";
    return names;
  };
  auto bell = std::make_shared<Bell>();
  screen->AddComponent(bell, MainScreenPlace::BottomLeft);
  EXPECT_EQ(seen(), "Gold Energy Star Settings ");
  // What a window doesn't require goes out of sight: Settings is missing here although nothing
  // forbids it.
  auto shop = open(Gold | Energy | Star, None);
  EXPECT_EQ(seen(), "Gold Energy Star ");
  // Components are updated while a window is open or before it, without the test calling Update
  // itself.
  EXPECT_GT(bell->updates, 0);
  // The window on top decides alone. The masks are not added up, or Gold and Energy would still be
  // seen; once it is destroyed, those of the first window count again.
  auto story = open(Settings, Star);  // the first one waits below, hidden
  EXPECT_EQ(seen(), "Settings ");
  story->Destroy();
  EXPECT_EQ(seen(), "Gold Energy Star ");
  shop->Destroy();
  EXPECT_EQ(seen(), "Gold Energy Star Settings ");
}

TEST_F(MainScreenTest, CountersRunWhileARewardFlies) {
  struct {
    int shown, target, next;
  } cases[] = {{100, 110, 101}, {100, 200, 105}, {100, 130, 102}, {100, 150, 102}, {100, 99, 99}, {7, 7, 7}};
  for (auto& one : cases) EXPECT_EQ(RunAfter(one.shown, one.target, .05f), one.next) << one.target;

  auto& resources = Get<model::ResourcesController>();
  auto add = [&](int gold) {
    resources.Add(model::ResourceType::Gold, gold, model::ResourceChangedReason::ApplyingPatch);
  };
  game.Expect("Gold/Amount", "300");
  // The animation has to begin before the gold is added. Otherwise the bar would take over the
  // full amount at the next tick and there would be nothing to run after.
  resources.BeginAnimation();
  add(400);
  game.Advance(.5);
  EXPECT_EQ(game.TextOf("Gold/Amount"), "300");  // nothing has landed yet
  resources.Animate(model::ResourceType::Gold);
  // Short enough to catch the counter on its way: from 300 to 700 the first step could be 20 at
  // most.
  game.Advance(.2);
  int shown = std::stoi(game.TextOf("Gold/Amount"));
  EXPECT_GT(shown, 300);
  EXPECT_LT(shown, 700);
  // Ending the animation lets the bar show the real amount at once, wherever the counter was.
  resources.EndAnimation();
  game.Expect("Gold/Amount", "700");
}

TEST_F(MainScreenTest, BannersSayForAMomentWhichQuestsWait) {
  auto banners = screen->GetComponent<QuestScreenComponent>();
  auto names = [&] {
    std::string all;
    for (auto item : banners->QuestNotifications) all += item->Name.Value() + " ";
    return all;
  };
  // The banners come at 0, .1, .2 and .3 seconds. The fourth finds three there and pushes out
  // LastStop, and the loop ends at .4.
  for (auto* id : {"LastStop", "LightOn", "Breakfast", "SeatForTobi"}) {
    banners->AddQuestNotification(story::QuestData({.DefId = id}));
    game.Advance(.1);
  }
  EXPECT_EQ(names(), "quest.LightOn.name quest.Breakfast.name quest.SeatForTobi.name ");
  game.Expect("QuestScreenComponent/Items/1/Name", "A light left on");
  // Now it is 2.15: LightOn, added at .1, ended at 2.1, while Breakfast stays until 2.2 and
  // SeatForTobi until 2.3. LastStop's own removal at 2.0 found it gone and took no other with it.
  game.Advance(1.75);
  EXPECT_EQ(names(), "quest.Breakfast.name quest.SeatForTobi.name ");
  game.Advance(.3);
  EXPECT_EQ(names(), "");
}

TEST_F(MainScreenTest, WhatPeopleSayLiesClearOfTheButtons) {
  // Gives the heroes up to ten seconds of game time to appear.
  for (int i = 0; i < 100 && Scene::All<world::Speaker>().empty(); ++i) game.Advance(.1);
  auto speakers = Scene::All<world::Speaker>();
  ASSERT_FALSE(speakers.empty());
  for (auto* speaker : speakers) speaker->Speak("Somebody should name that smell, and write it down.");
  // Far to the left of the speaker, so that the notification has to be moved to lie within the
  // free area.
  auto besideTheScreen = speakers.front()->Object().Position() - Vec3(50, 0, 0);
  world::ShowWorldNotification("worldnotification.slot.lockmessage", besideTheScreen);
  game.Advance(.5);
  ASSERT_TRUE(ui::FreeArea::Now());
  auto free = ui::FreeArea::Now()->WorldCorners();
  std::set<std::string> seen;
  // Bubbles and notifications are looked for beside the layer of flights, under the same parent.
  // Corner 0 is taken as the lowest x and y, corner 2 as the highest, with a little room for
  // rounding.
  for (auto& widget : ui::HUD::GetFlights().Parent()->Children()) {
    if (widget->Name != "SpeechBubble" && widget->Name != "WorldNotification") continue;
    seen.insert(widget->Name);
    auto corners = widget->WorldCorners();
    EXPECT_GE(corners[0].x, free[0].x - .001f);
    EXPECT_GE(corners[0].y, free[0].y - .001f);
    EXPECT_LE(corners[2].x, free[2].x + .001f);
    EXPECT_LE(corners[2].y, free[2].y + .001f);
  }
  // Without this the test would also pass if one of the two kinds had never appeared.
  EXPECT_EQ(seen.size(), 2u);
}

TEST(MainScreen, IsThereAgainWhenTheGameBeginsAnew) {
  TestGame game({.View = std::nullopt});
  // Several rounds, since each one must find the start again after the reload that ended the one
  // before.
  for (int i = 0; i < 3; ++i) {
    game.WaitFor("Start");
    story::Tell();
    game.Tap("Start");
    game.Tap("Play");
    game.WaitFor("PineWindow");
    EXPECT_FALSE(game.Find("MainScreen"));  // it rests
    Emit(state::GameMustReload{});
    game.Advance(.1);
  }
}

}  // namespace
}  // namespace meta
