/*
 * Tests walking and triggers in a real scene that moves only when a test calls Step. The walking
 * tests arrange furniture and people in the room that Floors builds, then ask Walking directly or
 * step until the agents have arrived. Moved furniture counts only after RefreshNow has rebuilt the
 * mesh. The expected numbers come from the furniture: the mesh ends about 0.3 m short of whatever
 * stands there, so a table side at x = 0.4 puts the nearest free spot at 0.7.
 */
#include <gtest/gtest.h>

#include "engine/assets/catalogue.h"
#include "engine/assets/template.h"
#include "engine/async/worker.h"
#include "engine/core/testing.h"
#include "engine/core/time.h"
#include "engine/scene/scene.h"
#include "engine/space/collider.h"
#include "engine/walking/agent.h"
#include "engine/walking/walk_mesh.h"

using namespace engine;

namespace {

// A floor of 8 by 4 metres with a rug, and a table across the middle that leaves a way at the far end.
struct Floors : testing::Test {
  Node* room;
  Floors() {
    Catalogue::Open("build/content");
    Time::Reset();
    room = &Instantiate(*ParseTemplate(R"(<Object><WalkMesh/>
      <Body><Sheet At="-4,0,-2" Right="8,0,0" Up="0,0,4" Faces="0,1,0" Cell=".5"/></Body>
      <Body><Box At="-2,0,0" Size="1,.03,1" Round=".01"/></Body>
      <Object Name="Table"><Body><Box At="0,0,-.6" Size=".8,.7,2.8"/></Body></Object></Object>)",
                                       "test"));
    room->SetPosition({10, 0, 500});
    room->Get<WalkMesh>()->RefreshNow();
  }
  // Workers are awaited before the posts run, so what they post at the last moment runs here and
  // not in the next test.
  ~Floors() override {
    Scene::Clear();
    FinishWorkers();  // one may still look for a floor
    RunPosts();
  }
  Vec3 In(float x, float z) const { return room->ToWorld({x, 0, z}); }
  Agent& Add(Vec3 at) {
    auto& agent = *Scene::Root().AddChild("Somebody").Add<Agent>();
    agent.Object().SetPosition(at);
    return agent;
  }
  void Step() {
    Time::Advance(1 / 30.f);
    Scene::RunStarts();
    Scene::RunUpdates();
    Scene::RunLateUpdates();
    Scene::EndFrame();
  }
};

}  // namespace

TEST_F(Floors, LeadRoundWhatStandsThereAndOverRugs) {
  auto way = Walking::Way(In(-3, -1), In(3, -1));
  ASSERT_GE(way.size(), 3u);
  EXPECT_LT(Distance(way.back(), In(3, -1)), .1f);
  // The start isn't part of the way, and the points before the goal lie past the table's far end,
  // at z = -0.6 + 1.4 = 0.8.
  for (std::size_t i = 0; i + 1 < way.size(); ++i) EXPECT_GT(room->ToLocal(way[i]).z, .9f);
  EXPECT_EQ(Walking::Way(In(-3, 0), In(-1, 0)).size(), 1u);

  // The middle of the table is 0.7 m from free ground, too far for 0.3. From x = 0.1 the right
  // side is nearer, 0.6 m against 0.8.
  EXPECT_FALSE(Walking::Nearest(In(0, -1), .3f));
  auto beside = Walking::Nearest(In(.1f, -1));
  ASSERT_TRUE(beside);
  EXPECT_NEAR(room->ToLocal(*beside).x, .7f, .1f);
  auto edge = Walking::ClosestEdge(In(-3, -1000));
  ASSERT_TRUE(edge);
  EXPECT_NEAR(room->ToLocal(edge->Point).z, -1.7f, .1f);

  room->Find("Table")->SetActive(false);
  room->Get<WalkMesh>()->RefreshNow();
  EXPECT_TRUE(Walking::Nearest(In(0, -1), .05f));
}

TEST_F(Floors, TellWhereNobodyGetsAwayFrom) {
  EXPECT_FALSE(Walking::IsShutIn(In(3.4f, 0)));
  Node& table = *room->Find("Table");
  // Doubled in depth, the table covers z from -4 to 1.6. The 0.4 m left before the floor's border
  // can't hold 0.3 m of clearance on both sides, so the strip on the right is cut off.
  table.SetLocalPosition({2, 0, 0});
  table.SetLocalScale({1, 1, 2});  // from wall to wall
  room->Get<WalkMesh>()->RefreshNow();
  EXPECT_TRUE(Walking::IsShutIn(In(3.4f, 0)));
  EXPECT_FALSE(Walking::IsShutIn(In(-3, 0)));

  Node& pavement = Instantiate(*ParseTemplate(R"(<Object><WalkMesh From="-4,0,-4" To="4,2,-3"/>
      <Body><Sheet At="-4,0,-4" Right="8,0,0" Up="0,0,1" Faces="0,1,0"/></Body></Object>)",
                                              "test"),
                               room);
  pavement.Get<WalkMesh>()->RefreshNow();
  EXPECT_TRUE(Walking::IsShutIn(In(-3, -3.5f)));
}

TEST_F(Floors, LeadOverGapsAtHalfSpeed) {
  room->Find("Table")->SetLocalScale({1, 1, 2});  // from wall to wall
  auto& plank = room->AddChild("Plank");
  plank.SetLocalPosition({-.4f, 0, 1});
  // To counts from the plank, so the crossing leads from x = -0.4 to 0.4, right through the table.
  plank.Add<Crossing>()->To = {.8f, 0, 0};
  room->Get<WalkMesh>()->RefreshNow();
  EXPECT_FALSE(Walking::IsShutIn(In(3, 0)));
  auto& one = Add(In(-1.5f, 1));
  ASSERT_TRUE(one.SetDestination(In(1.5f, 1)));
  int frames = 0, over = 0;
  for (; frames < 300 && one.HasPath(); ++frames) {
    Step();
    over += one.IsCrossingGap();
    // HasPath must stay true after the reset, or the loop would end before frame 61 gives him his
    // goal again, and he would never reach it.
    if (frames == 60) one.ResetPath();  // nobody stays in between
    if (frames == 61) one.SetDestination(In(1.5f, 1));
  }
  EXPECT_LT(Distance(one.Object().Position(), In(1.5f, 1)), .1f);
  // The mesh stops at x = -0.7 and 0.7, so 1.4 m are crossed at 0.75 m/s: about 56 frames.
  EXPECT_NEAR(over, 1.4f / .75f * 30, 8) << "the table and what people keep clear of it";
}

TEST_F(Floors, CarryPeopleWhoKeepClearOfEachOther) {
  auto &one = Add(In(-3, -1)), &other = Add(In(3, -1));
  ASSERT_TRUE(one.SetDestination(In(3, -1)));  // somebody is there: beside him
  ASSERT_TRUE(other.SetDestination(In(-3, -1)));
  float nearest = 10;
  int frames = 0;
  for (; frames < 600 && (one.HasPath() || other.HasPath()); ++frames) {
    Step();
    nearest = std::min(nearest, Distance(one.Object().Position(), other.Object().Position()));
    for (auto* agent : {&one, &other}) ASSERT_TRUE(agent->IsOnMesh()) << frames;
  }
  EXPECT_LT(frames, 450);
  EXPECT_GT(nearest, .45f);
  EXPECT_LT(Distance(one.Object().Position(), In(3, -1)), .9f);

  // A table is put where he stands.
  Vec3 here = one.Object().Position();
  // The box stands at z = -0.6 from the table's own origin, so this offset puts its centre right
  // on him.
  room->Find("Table")->SetPosition({here.x, 0, here.z + .6f});
  room->Get<WalkMesh>()->RefreshNow();
  EXPECT_FALSE(one.IsOnMesh());
  Step();
  EXPECT_TRUE(one.IsOnMesh());
}

TEST_F(Floors, LeadPastWhoStandsInTheOnlyWay) {
  Add(In(0, 1.3f));
  auto& one = Add(In(-3, -1));
  ASSERT_TRUE(one.SetDestination(In(3, -1)));
  for (int frames = 0; frames < 600 && one.HasPath(); ++frames) Step();
  EXPECT_LT(Distance(one.Object().Position(), In(3, -1)), .2f);
}

TEST_F(Floors, LeadRoundWhoStandsBeforeFurniture) {
  Node& table = *room->Find("Table");
  // The table now ends at z = 0 and the mesh begins at 0.3, only 0.3 m from whoever stands at 0.6.
  // Staying 0.42 m away takes a wider turn.
  table.SetLocalPosition({0, 0, -.8f});  // the shortest way leads past its far end, where somebody stands
  room->Get<WalkMesh>()->RefreshNow();
  auto& other = Add(In(0, .6f));
  auto& one = Add(In(-2.5f, -.5f));
  ASSERT_TRUE(one.SetDestination(In(2.5f, -.5f)));
  float nearest = 10;
  int frames = 0;
  for (; frames < 300 && one.HasPath(); ++frames) {
    Step();
    nearest = std::min(nearest, Distance(one.Object().Position(), other.Object().Position()));
  }
  EXPECT_LT(frames, 180);
  EXPECT_GT(nearest, .42f);
}

// ---- triggers ----

namespace {
struct Guest : Component {
  std::string* said = nullptr;
  void OnTriggerEnter(Collider& other) override { *said += "+" + other.Object().Name; }
  void OnTriggerLeave(Collider& other) override { *said += "-" + other.Object().Name; }
};
// Ends its own object in the middle of the call and then throws, touching no member after
// DestroyNow.
struct Trap : Component {
  void OnTriggerEnter(Collider&) override {
    Object().DestroyNow();
    throw std::runtime_error("it snaps");
  }
};
}  // namespace

TEST_F(Floors, TriggersTellOnceOfEachWhoComesAndGoes) {
  std::string said;
  auto& box = Instantiate(*ParseTemplate("<Object><BoxCollider Size=\"2,2,2\"/><Trigger/></Object>", "test"));
  box.Add<Guest>()->said = &said;
  auto add = [](std::string name) -> Node& {
    auto& node = Scene::Root().AddChild(std::move(name));
    node.Add<BoxCollider>();
    return node;
  };
  auto expect = [&](const char* what) {
    Step();
    EXPECT_EQ(std::exchange(said, ""), what);
  };
  auto &a = add("A"), &b = add("B"), &c = add("C");
  c.SetPosition({5, 0, 0});
  expect("+A+B");
  expect("");
  c.SetPosition({1, 0, 0});
  expect("+C");
  // Destroy is told of in the next frame, SetActive(false) below at once, without a Step.
  a.Destroy();
  expect("-A");
  b.SetActive(false);
  EXPECT_EQ(std::exchange(said, ""), "-B");
  b.SetActive(true);
  expect("+B");
  // Those still inside are told of in the order they came: B left and came back after C.
  box.SetActive(false);
  EXPECT_EQ(said, "-C-B");
}

TEST_F(Floors, ATriggerMayFailWhenItHasEndedItself) {
  Node& trap = Scene::Root().AddChild("Trap");
  trap.Add(*FindType<Component>("Trigger"));
  trap.Add<BoxCollider>();
  trap.Add<Trap>();
  Scene::Root().AddChild("Mouse").Add<BoxCollider>();
  ExpectLog("Trap: Trap.OnTriggerEnter: it snaps");
  Step();
  EXPECT_EQ(Scene::First<Trap>(), nullptr);
}
