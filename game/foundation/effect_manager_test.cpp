/*
 * Plays through the life of effects against a small catalogue on disk: pooled copies return and
 * are used again, a shared one stays the same, and missing or wrongly typed ones come back as null
 * with a log entry. The fixture writes the views and opens the catalogue before each test and
 * clears the scene after it. The last test needs no effects and covers the scene helpers.
 */
#include "game/foundation/effect_manager.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/async/waits.h"
#include "engine/core/testing.h"
#include "engine/core/time.h"
#include "engine/device/testing.h"
#include "engine/scene/scene.h"
#include "game/foundation/scene_utils.h"

using namespace foundation;

namespace {

struct StarEffect : Effect {
  int enabled = 0;
  void OnEnable() override { ++enabled; }
};
struct RainEffect : Effect {};
REFLECT(StarEffect, Effect)
REFLECT(RainEffect, Effect)

struct Effects : testing::Test {
  TempFolder folder;
  Node& elsewhere = Scene::Root().AddChild("Elsewhere");

  Effects() {
    std::ofstream index(folder.path / "index.txt");
    for (auto [name, xml] : {std::pair("Star", "<Object Name='Star'><StarEffect/></Object>"),
                             {"Rain", "<Object Name='Rain'><RainEffect Type='Shared'/></Object>"},
                             {"Empty", "<Object Name='Empty'/>"}}) {
      std::ofstream(folder.path / name) << xml;
      index << "view\tEffects/" << name << "\t" << name << "\n";
    }
    // Closed before the catalogue opens, so that no line is still in the buffer.
    index.close();
    Catalogue::Open(folder.path);
  }
  // The manager hangs under the scene root; clearing drops its views and pools before the next
  // test brings another folder.
  ~Effects() override { Scene::Clear(); }
};

}  // namespace

TEST_F(Effects, PooledOnesAreUsedAgain) {
  auto* first = EffectManager::Get<StarEffect>("Star");
  auto* second = EffectManager::Get<StarEffect>("Star");
  ASSERT_TRUE(first && second && first != second);
  EXPECT_TRUE(first->IsActive());
  EXPECT_EQ(first->enabled, 1);
  // Moved away, so that the checks below can tell whether the pool takes it home and resets its
  // position.
  first->Object().SetParent(&elsewhere);
  first->Object().SetPosition({1, 2, 3});

  first->Unspawn(.5f);
  // Four steps of .1 make .4 seconds, short of the .5 asked for; the fifth step below reaches it.
  for (int frame = 0; frame < 4; ++frame) {
    Time::Advance(.1f);
    RunTasks();
  }
  EXPECT_TRUE(first->IsActive());
  Time::Advance(.1f);
  RunTasks();
  EXPECT_FALSE(first->Object().IsActiveSelf());
  EXPECT_EQ(elsewhere.ChildCount(), 0);
  EXPECT_EQ(first->Object().LocalPosition(), Vec3());
  first->Unspawn();  // once more does not offer it twice
  // The pool must hold it exactly once: this call gets it, the next one another copy.
  EXPECT_EQ(EffectManager::Get("Star"), first);
  EXPECT_NE(EffectManager::Get("Star"), first);

  // Destroyed while still spawned: UnspawnAll has to get past it and reach the others.
  second->Object().DestroyNow();
  EffectManager::UnspawnAll();
  EXPECT_FALSE(first->IsActive());
}

TEST_F(Effects, SharedOnesAreTheSameForAll) {
  auto* rain = EffectManager::Get("Rain");
  ASSERT_TRUE(rain);
  EffectManager::UnspawnAll();
  EXPECT_TRUE(rain->IsActive());
  rain->Unspawn();
  EXPECT_EQ(EffectManager::Get("Rain"), rain);
  EXPECT_FALSE(rain->IsActive());
  // This takes the manager and the hidden rain along, so the next Get builds both anew, and the
  // new rain is active.
  Scene::Clear();
  EXPECT_TRUE(EffectManager::Get("Rain")->IsActive());
}

TEST_F(Effects, WhatIsMissingIsNone) {
  ExpectLog("There is no effect Snow");
  EXPECT_EQ(EffectManager::Get("Snow"), nullptr);
  ExpectLog("There is no effect Empty");
  EXPECT_EQ(EffectManager::Get("Empty"), nullptr);
  ExpectLog("The effect Rain is a RainEffect, no StarEffect");
  EXPECT_EQ(EffectManager::Get<StarEffect>("Rain"), nullptr);
}

TEST(SceneUtils, DestroyWhatTheyAreToldTo) {
  Node& node = Scene::Root().AddChild("Grid");
  for (auto name : {"a", "b", "c", "d"}) node.AddChild(name);
  struct Lamp : Component {};
  EXPECT_EQ(&GetOrAdd<Lamp>(node), &GetOrAdd<Lamp>(node));
  DestroyChildren(node, [](Node& child) { return child.Name == "a" || child.Name == "c"; });
  ASSERT_EQ(node.ChildCount(), 2);
  EXPECT_EQ(node.Child(0)->Name + node.Child(1)->Name, "bd");
  node.SetRectAnchors({.Position = {1, 2}, .Size = {4, 6}});
  // The corner lies half the size from the position: 1 - 4 / 2 = -1 and 2 - 6 / 2 = -1.
  EXPECT_EQ(GetWorldRect(node), (Rect{-1, -1, 4, 6}));
  DestroyChildren(node);
  EXPECT_EQ(node.ChildCount(), 0);
  Scene::Clear();
}
