/*
 * Builds small scenes under the canvas of a running TestGame and checks what its finger reaches,
 * what it refuses and why. Box makes the targets, ClickCounter records the clicks that arrive, and
 * Fault turns a refused tap into its reason. A test has to create its TestGame first, since Box by
 * default asks the game for its canvas. The last test runs two games in a row: nothing of the
 * first may show in the second.
 */
#include "game/testing.h"

#include <gtest/gtest.h>

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/device/input.h"
#include "engine/device/settings.h"
#include "engine/ui/controls.h"
#include "engine/ui/graphic.h"
#include "game/startup/game.h"

namespace {

Node& Box(std::string name, Vec2 at, Vec2 size, Node& parent = startup::Game::Canvas()) {
  Node& node = parent.AddChild(std::move(name));
  node.SetRectAnchors({.Position = at, .Size = size});
  node.Add<Image>();
  return node;
}

struct ClickCounter : Component {
  int clicks = 0, doubles = 0;
  void OnPointerClick(PointerEvent& event) override { event.ClickCount > 1 ? ++doubles : ++clicks; }
};

// Why the tap failed; empty when it did not.
std::string Fault(TestGame& game, std::string_view name) {
  try {
    game.Tap(name);
    return "";
  } catch (const std::exception& error) {
    std::string text = error.what();
    return text.substr(0, text.find('\n'));
  }
}

}  // namespace

TEST(TestGame, ATapReachesWhatAFingerReaches) {
  TestGame game;
  Node& buy = Box("Buy", {0, 100}, {300, 100});
  auto* counter = buy.Add<ClickCounter>();
  Box("Label", {}, {200, 50}, buy).Get<Image>()->TakesTouches = false;
  game.Tap("Buy");
  game.Tap("Buy/Label");
  // The canvas counts from its middle and upwards, the screen from its upper left corner and
  // downwards: Buy at {0, 100} lies at 1920 / 2 = 960 and 1080 / 2 - 100 = 440. Label lies there
  // too but takes no touches, so the click is Buy's.
  game.Tap(Vec2{960, 440});
  EXPECT_EQ(counter->clicks, 3);
  EXPECT_EQ(counter->doubles, 0);

  Node& cover = Box("Cover", {}, {500, 500});
  EXPECT_EQ(Fault(game, "Buy"), "Buy is covered by Interface/Canvas/Cover");
  // One second is less than the two that a finger waits, so the next tap gets through.
  cover.Destroy(1);
  EXPECT_EQ(Fault(game, "Buy"), "") << "a finger waits until the way is free";
  buy.SetActive(false);
  EXPECT_EQ(Fault(game, "Buy"), "Interface/Canvas/Buy is not active");
  buy.SetActive(true);
  buy.Add<Button>()->Interactable = false;
  EXPECT_EQ(Fault(game, "Buy"), "Buy is switched off");
  EXPECT_EQ(Fault(game, "Sell"), "there is no Sell");
  // Of the five taps since the last count, just the one after the cover had gone arrived: 3 + 1.
  EXPECT_EQ(counter->clicks, 4);
}

TEST(TestGame, ThingsThatComeAndGoTakeNoTapAway) {
  struct Restless : Component {
    Ref<Node> last;
    void OnUpdate() override {
      // The tree changes in each frame, even while the finger is down on Buy.
      if (last) last->Destroy();
      last = &Object().AddChild("Spark");
    }
  };
  TestGame game;
  auto* counter = Box("Buy", {}, {300, 100}).Add<ClickCounter>();
  Box("Fire", {0, 300}, {100, 100}).Add<Restless>();
  for (int i = 0; i < 5; ++i) game.Tap("Buy");
  EXPECT_EQ(counter->clicks, 5);
}

TEST(TestGame, OfSeveralWithOneNameTheFrontMostCounts) {
  TestGame game;
  Node &back = Box("Back", {-300, 0}, {400, 400}), &front = Box("Front", {300, 0}, {400, 400});
  Node& own = Box("Cell", {0, 100}, {100, 50}, back);
  Box("Cell", {0, 100}, {100, 50}, front);
  Node& second = Box("Cell", {0, 0}, {100, 50}, front);
  game.Advance(.1);
  EXPECT_EQ(game.Find("Cell"), &second);
  // Back has one Cell and Front has two, so index 1 fits Front's second alone.
  EXPECT_EQ(game.Find("Cell[1]"), &second);
  EXPECT_EQ(game.Find("Canvas/Back/Cell"), &own);
  EXPECT_EQ(game.Find("Back/Cell[1]"), nullptr);
  // Half the screen is 960 wide, so 5000 from Front's middle is far outside.
  second.SetLocalPosition({5000, 0});
  game.Advance(.1);
  EXPECT_EQ(game.Find("Front/Cell"), front.Child(0)) << "what is out of view does not count";
}

TEST(TestGame, TwoFingersPinchAndOneHolds) {
  struct Watcher : Component {
    std::vector<float> distances;
    int held = 0;
    void OnUpdate() override {
      auto& touches = Input::Touches();
      if (touches.size() == 2) distances.push_back(Distance(touches[0].Position, touches[1].Position));
      held += touches.size() == 1;
    }
  };
  TestGame game;
  auto* watcher = Box("Board", {}, {800, 800}).Add<Watcher>();
  game.Hold("Board", .5);
  // Half a second is 30 frames of 1/60 s, and one or two more may see the finger.
  EXPECT_NEAR(watcher->held, 31, 1);
  game.Pinch({960, 540}, 100, 400, .2);
  ASSERT_FALSE(watcher->distances.empty());
  EXPECT_EQ(watcher->distances.front(), 100);
  EXPECT_EQ(watcher->distances.back(), 400);
  EXPECT_TRUE(std::ranges::is_sorted(watcher->distances));
}

TEST(TestGame, EachBeginsAnew) {
  std::int64_t frame = 0;
  float luck = 0;
  for (int run : {0, 1}) {
    TestGame game;
    EXPECT_EQ(Time::Utc(), 1768471200);
    EXPECT_FALSE(Settings::Has("left"));
    Settings::SetInt("left", 1);
    Time::SetScale(0);
    EventSystem::SetEnabled(false);
    game.Advance(60);
    // The wall clock goes on although the scale is 0: 1768471200 + 60.
    EXPECT_EQ(Time::Utc(), 1768471260);
    float drawn = Random::Value();
    if (run == 0) {
      frame = Time::Frame();
      luck = drawn;
    }
    EXPECT_EQ(Time::Frame(), frame);
    EXPECT_EQ(drawn, luck);
  }
}
