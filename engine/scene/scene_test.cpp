/*
 * Checks the life of nodes and components by what their hooks write, and placement by worked
 * numbers. Witness appends its name and the hook to the shared string said, and tests compare the
 * whole string, so the order and the absence of calls count as much as their presence. Frame plays
 * one turn of the frame loop. The fixture empties said before a test and clears the scene and the
 * time after it.
 */
#include "engine/scene/scene.h"

#include <gtest/gtest.h>

#include "engine/async/waits.h"
#include "engine/core/testing.h"
#include "engine/core/time.h"

using namespace engine;

namespace {

std::string said;

struct Witness : Component {
  std::string Says;
  Ref<Node> Friend;
  std::vector<Ref<Witness>> Others;
  // Not listed in REFLECT, so copies start without handlers and a test must set them on the copy.
  std::function<void()> onWake, onEnable, onUpdate, onDisable;

  void Say(const char* what) { said += Says + what + " "; }
  void OnWake() override {
    Say(".wake");
    if (onWake) onWake();
  }
  void OnEnable() override {
    Say(".on");
    if (onEnable) onEnable();
  }
  void OnStart() override { Say(".start"); }
  void OnUpdate() override {
    Say(".update");
    if (onUpdate) onUpdate();
  }
  void OnDisable() override {
    Say(".off");
    if (onDisable) onDisable();
  }
  void OnDestroy() override { Say(".end"); }
  Task<> Wait(std::string text) {
    co_await NextFrame();
    if (text.empty()) throw std::runtime_error("nothing to say");
    said += text + " ";
  }
};
REFLECT(Witness, Component, Says, Friend, Others)

struct Hider : Component {
  void OnWake() override { Object().Find("below")->SetActive(false); }
};
REFLECT(Hider, Component)

struct Marker {
  virtual ~Marker() = default;
};
// Marker is no Component, so the lists must find it by a cast across the bases.
struct Marked : Component, Marker {};
REFLECT(Marked, Component)

class Scenes : public testing::Test {
protected:
  void SetUp() override { said.clear(); }
  void TearDown() override {
    Scene::Clear();
    Time::Reset();
  }
  static Witness& Add(std::string name, Node& parent = Scene::Root()) {
    auto node = std::make_unique<Node>(name);
    // Named before the node enters the live tree, since it wakes inside AddChild.
    node->Add<Witness>()->Says = name;
    return *parent.AddChild(std::move(node)).Get<Witness>();
  }
  static void Frame() {
    Time::Advance(.01f);
    Scene::RunStarts();
    Scene::RunUpdates();
    RunTasks();
    // Again, so that what updates or tasks have enabled starts before the late updates.
    Scene::RunStarts();
    Scene::RunLateUpdates();
    Scene::EndFrame();
  }
  static std::string Said() { return std::exchange(said, ""); }
};

}  // namespace

TEST_F(Scenes, AllWakeBeforeTheFirstIsEnabledAndStartBeforeTheirFirstUpdate) {
  Node tree("a");
  tree.Add<Witness>()->Says = "a";
  tree.AddChild("b").Add<Witness>()->Says = "b";
  tree.AddChild("hidden").Add<Witness>()->Says = "hidden";
  tree.Find("hidden")->SetActive(false);
  EXPECT_EQ(Said(), "");
  Node& live = Instantiate(tree);
  EXPECT_EQ(Said(), "a.wake b.wake a.on b.on ");
  Frame();
  EXPECT_EQ(Said(), "a.start b.start a.update b.update ");
  live.SetActive(false);
  live.SetActive(true);
  EXPECT_EQ(Said(), "a.off b.off a.on b.on ");
  live.Destroy();
  // Destroy only marks it; the coming frame still updates both before they go.
  EXPECT_EQ(Scene::Root().ChildCount(), 1);
  Frame();
  EXPECT_EQ(Said(), "a.update b.update a.off b.off a.end b.end ");
}

TEST_F(Scenes, AHiddenCopyWakesButEnablesNothing) {
  Node tree("a");
  tree.Add<Witness>()->Says = "a";
  Node& live = Instantiate(tree, nullptr, {.Hidden = true});
  EXPECT_EQ(Said(), "a.wake ");
  live.SetActive(true);
  EXPECT_EQ(Said(), "a.on ");
}

TEST_F(Scenes, AHookMayEndItsOwnObjectAndItsNeighbours) {
  auto& first = Add("a");
  auto& second = Add("b");
  Ref<Witness> a = first, b = second;
  first.onUpdate = [&] {
    // b is still to come in the running round of updates; its emptied entry keeps it from being
    // called.
    b->Object().DestroyNow();
    a->Object().DestroyNow();
    // The reference is null at once, while the component's memory lasts until EndFrame: this
    // handler is stored in it and is still running.
    EXPECT_FALSE(a);
    EXPECT_EQ(Scene::Root().ChildCount(), 0);
  };
  Said();
  Frame();
  EXPECT_EQ(Said(), "a.start b.start a.update b.off b.end a.off a.end ");
  Frame();
  EXPECT_EQ(Said(), "");
}

TEST_F(Scenes, ABranchSwitchedOffWhileItIsEnabledStaysOff) {
  Node tree("a");
  auto* a = tree.Add<Witness>();
  a->Says = "a";
  tree.AddChild("b").Add<Witness>()->Says = "b";
  // Inactive, so the copy stays asleep until its handler is set.
  tree.SetActive(false);
  Node& live = Scene::Root().AddChild(Instantiate(tree).Name);  // just a neighbour
  Node* copy = Scene::Root().Child(0);
  copy->Get<Witness>()->onEnable = [&] { copy->Find("b")->SetActive(false); };
  copy->SetActive(true);
  // b wakes with its tree before a is enabled, but is switched off before its own turn.
  EXPECT_EQ(Said(), "a.wake b.wake a.on ");
  EXPECT_TRUE(live.IsActive());
}

TEST_F(Scenes, AWakingHookMaySwitchOffItsBranchOrEndItsNeighbours) {
  Node tree("tree");
  tree.SetActive(false);
  auto add = [](Node& node, std::string says) -> Witness& {
    auto* witness = node.Add<Witness>();
    witness->Says = says;
    return *witness;
  };
  add(tree, "a");
  add(tree, "b");
  add(tree.AddChild("below"), "c");
  Node& live = Instantiate(tree);
  auto* a = live.Get<Witness>();
  // Switching the tree off from the first hook stops the rest: b and c do not wake yet, and not
  // even a is enabled.
  a->onWake = [&] { live.SetActive(false); };
  live.SetActive(true);
  EXPECT_EQ(Said(), "a.wake ");
  live.SetActive(true);
  EXPECT_EQ(Said(), "b.wake c.wake a.on b.on c.on ");

  Node& second = Instantiate(tree);
  a = second.Get<Witness>();
  a->onWake = [&] { a->DestroyNow(); };
  second.GetAll<Witness>()[1]->onWake = [&] {  // what it adds wakes inside the call, and is enabled with the others
    second.Add<Witness>();
    said += "added ";
  };
  second.SetActive(true);
  EXPECT_EQ(Said(), "a.wake a.end b.wake .wake added c.wake b.on .on c.on ");
  // Only the two on the node itself end this way; c lies below it and just goes off.
  for (auto* witness : second.GetAll<Witness>()) witness->onDisable = [witness] { witness->DestroyNow(); };
  second.SetActive(false);
  EXPECT_EQ(Said(), "b.off b.end .off .end c.off ");

  Node hiding("hiding");
  hiding.Add<Hider>();
  add(hiding.AddChild("below"), "d");
  Instantiate(hiding, nullptr, {.Hidden = true});
  // Hider wakes first and switches the branch off, so d does not wake.
  EXPECT_EQ(Said(), "");
}

TEST_F(Scenes, CopiesPointIntoThemselvesAndKeepOutsideReferences) {
  Node outside("outside");
  Node tree("tree");
  auto* witness = tree.Add<Witness>();
  witness->Friend = &tree.AddChild("inside");
  witness->Others = {tree.AddChild("other").Add<Witness>()};
  auto& copy = *Instantiate(tree).Get<Witness>();
  EXPECT_EQ(copy.Friend, copy.Object().Find("inside"));
  EXPECT_EQ(&copy.Others[0]->Object(), copy.Object().Find("other"));
  witness->Friend = &outside;
  Node& below = Instantiate(tree, &copy.Object());
  EXPECT_EQ(below.Get<Witness>()->Friend, &outside);
  // The slash leads to the top of the inner copy, though the outer one has a child of that name
  // too.
  EXPECT_EQ(below.Find("other")->Find("/inside"), below.Find("inside"));
}

TEST_F(Scenes, HidingAnObjectEndsWhatItRunsButNotWhatItDetached) {
  auto& a = Add("a");
  a.Run(a.Wait("run"));
  Detach(a.Wait("detached"));
  a.Object().SetActive(false);
  Said();
  Frame();
  EXPECT_EQ(Said(), "detached ");
  ExpectLog("runs a task while it is inactive");
  auto stopped = a.Run(a.Wait("hidden"));
  EXPECT_TRUE(stopped.IsOver());
  a.Object().SetActive(true);
  int faults = 0;
  auto log = Console::Written().Subscribe([&](auto&) { ++faults; });
  auto failed = a.Run(a.Wait(""));
  ExpectLog("nothing to say");
  Frame();
  EXPECT_EQ(faults, 1) << "told at once, though somebody holds it";
  // A detached task outlives switching off, but not the end of its component.
  Detach(a.Wait("never"));
  a.Object().DestroyNow();
  Said();
  Frame();
  EXPECT_EQ(Said(), "");
}

TEST_F(Scenes, ObjectsAndComponentsMayEndLater) {
  auto& a = Add("a");
  a.Object().Add<Marked>();
  EXPECT_EQ(a.Object().Get(*FindType(typeid(Witness))), &a);
  // Frames last .01 s: at .01 it is not yet due, at .02 it is.
  a.Destroy(.015f);
  Frame();
  EXPECT_TRUE(a.Object().Get<Witness>());
  // Taken while a still exists, since the next frame ends it.
  Node& node = a.Object();
  Frame();
  EXPECT_FALSE(node.Get(*FindType(typeid(Witness))));
  EXPECT_TRUE(node.Get(*FindType(typeid(Component))));
  node.Destroy(.015f);
  Time::SetScale(0);
  // Game time stands still, so nine frames bring the end no nearer. It is due at .035, which the
  // second frame after the scale returns passes.
  for (int i = 0; i < 9; ++i) Frame();
  EXPECT_EQ(Scene::Root().ChildCount(), 1);
  Time::SetScale(1);
  Frame();
  Frame();
  EXPECT_EQ(Scene::Root().ChildCount(), 0);
}

TEST_F(Scenes, FindsByInterfaceAsThingsComeAndGo) {
  // The first question creates the list, so what follows tests its upkeep and not the walk.
  EXPECT_EQ(Scene::First<Marker>(), nullptr);
  Node& node = Scene::Root().AddChild("a");
  auto* marked = node.Add<Marked>();
  EXPECT_EQ(Scene::First<Marker>(), marked);
  node.SetActive(false);
  EXPECT_TRUE(Scene::All<Marker>().empty());
  node.SetActive(true);
  node.DestroyNow();
  EXPECT_EQ(Scene::First<Marker>(), nullptr);

  // Also what is ended while the branch above it is being switched off.
  auto& top = Add("top");
  top.Object().AddChild("below").Add<Marked>();
  top.onDisable = [&] { top.Object().Child(0)->DestroyNow(); };
  top.Object().SetActive(false);
  EXPECT_EQ(Scene::First<Marker>(), nullptr);
}

TEST_F(Scenes, ReloadEndsAllButWhatIsKept) {
  auto& kept = Add("kept");
  kept.Object().Keep();
  Add("gone");
  Said();
  Scene::Reload([] { said += "load "; });
  EXPECT_EQ(Said(), "");
  Scene::EndFrame();
  // No word from kept, and load comes after gone has ended.
  EXPECT_EQ(Said(), "gone.off gone.end load ");
  EXPECT_EQ(Scene::Root().ChildCount(), 1);
}

TEST_F(Scenes, PlacementFollowsTheParentAndSurvivesAMove) {
  Node& a = Scene::Root().AddChild("a");
  a.SetLocalPosition({1, 2, 0});
  a.SetLocalRotation(Quat::Around({0, 0, 1}, 90));
  a.SetLocalScale({2, 2, 2});
  Node& b = a.AddChild("b");
  b.SetLocalPosition({1, 0, 0});
  // The local 1 is scaled to 2, turned from x to y by the 90 degrees and added to (1, 2, 0).
  EXPECT_EQ(b.Position(), Vec3(1, 4, 0));
  auto before = b.Version();
  a.SetLocalPosition({0, 0, 0});
  EXPECT_NE(b.Version(), before);
  EXPECT_EQ(b.Position(), Vec3(0, 2, 0));
  b.SetParent(nullptr);
  // The default placement keeps the world position, so what came from a is now in b's own values.
  EXPECT_EQ(b.LocalPosition(), Vec3(0, 2, 0));
  EXPECT_EQ(b.LocalScale(), Vec3(2, 2, 2));
}

TEST_F(Scenes, RectanglesHangOnTheirAnchors) {
  Node& screen = Scene::Root().AddChild("screen");
  screen.SetRectAnchors({.Size = {1920, 1080}});
  Node& panel = screen.AddChild("panel");
  panel.SetRectAnchors({.Min = {0, 0}, .Max = {1, 0}, .Pivot = {.5f, 0}, .Position = {0, 10}, .Size = {-100, 200}});
  // Anchors spanning the whole width make Size.x a margin: 1920 - 100 = 1820. In height they
  // coincide, so 200 stands alone.
  EXPECT_EQ(panel.Size(), Vec2(1820, 200));
  // The screen's pivot is its middle, so its lower edge is at -540; Position.y of 10 makes that
  // -530.
  EXPECT_EQ(panel.LocalPosition(), Vec3(0, -530, 0));
  screen.SetSize(0, 1000);
  EXPECT_EQ(panel.Size(), Vec2(900, 200));
  panel.SetPosition({5, 5, 0});
  EXPECT_EQ(panel.RectAnchors().Position, Vec2(5, 545));
  // Half the width of 900 to the left of x 5, and at y 5 because the pivot is on the lower edge.
  EXPECT_EQ(panel.WorldCorners()[0], Vec3(-445, 5, 0));
}
