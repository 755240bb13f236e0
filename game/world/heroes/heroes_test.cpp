/*
 * Tests the heroes from their skins, names and places to their actions, their sight, their
 * animator and their pets. Most tests build small object trees from text and let time pass with
 * game.Advance or single updates with Step. The action tests share the string done, in which an
 * action writes its object's name when it begins and a full stop when it ends, so the expected
 * strings read as a timeline.
 */
#include <gtest/gtest.h>

#include "engine/assets/template.h"
#include "engine/async/waits.h"
#include "engine/core/testing.h"
#include "engine/core/time.h"
#include "engine/device/input.h"
#include "engine/render/camera.h"
#include "engine/scene/scene.h"
#include "engine/walking/walk_mesh.h"
#include "game/model/testing.h"
#include "game/model/variables.h"
#include "game/state/game_state_controller.h"
#include "game/state/testing.h"
#include "game/world/heroes/behaviour/interactions.h"
#include "game/world/heroes/hero_animator.h"
#include "game/world/heroes/hero_skins.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/heroes/heroes_controller.h"
#include "game/world/heroes/nav_mesh_utils.h"
#include "game/world/heroes/sight.h"
#include "game/world/minions/minions.h"
#include "game/world/rooms/locations.h"

namespace world {
namespace {

// The current skin is the equipped one if there is one, then that of the scenario, then Default.
// The scenario's skin stays readable beneath an equipped one.
TEST(HeroSkins, OfThePlayerCountInTheRoomAndThoseOfTheStoryInScenes) {
  state::TestState game;
  auto& skins = Get<HeroSkinsController>();
  auto hero = HeroType::Painter;
  EXPECT_EQ(skins.CurrentSkin(hero), "Default");
  EXPECT_TRUE(skins.SavedHeroes().empty());
  skins.SetScenarioSkin(hero, "Raincoat");
  EXPECT_EQ(skins.CurrentSkin(hero), "Raincoat");
  skins.SetEquippedSkin(hero, "Studio");
  EXPECT_EQ(skins.CurrentSkin(hero), "Studio");
  EXPECT_EQ(skins.CurrentScenarioSkin(hero), "Raincoat");
  int acquired = 0;
  auto heard = skins.SkinAcquired.Subscribe([&](HeroType, const std::string&) { ++acquired; });
  skins.AcquireSkin(hero, "Studio");
  // The second time changes nothing, so the event is heard once.
  skins.AcquireSkin(hero, "Studio");
  EXPECT_EQ(acquired, 1);
  // An empty skin id stands for the default skin.
  EXPECT_EQ(FullSkinName(HeroType::Builder, ""), "BuilderDefaultSkin");
  game.Controller().Save("Test");
  game.Advance(.1);
  game.Restart();
  // The controller is fetched again after the restart, so what it tells comes from the save.
  EXPECT_EQ(Get<HeroSkinsController>().CurrentScenarioSkin(hero), "Raincoat");
  EXPECT_TRUE(Get<HeroSkinsController>().IsSkinAcquired(hero, "Studio"));
}

// The name follows the bound variable, ignores other variables, and keeps its last value when the
// variable is removed.
TEST(Heroes, AreCalledWhatThePlayerWrites) {
  state::TestState game;
  auto& variables = Get<model::VariablesController>();
  variables.SetVariable("Name", "Pim");
  auto& cat =
      Instantiate(*ParseTemplate(R"(<Object><HeroView/><VariableHeroNameBinding Variable="Name"/></Object>)", "test"));
  auto& hero = *cat.Get<HeroView>();
  EXPECT_EQ(hero.GetName(), "Pim");
  variables.SetVariable("Name", "Pom");
  variables.SetVariable("Hour", "9");
  EXPECT_EQ(hero.GetName(), "Pom");
  variables.SetVariable("Name", std::nullopt);
  EXPECT_EQ(hero.GetName(), "Pom") << "nobody loses his name";
}

// Follows the painter through two locations: her position in Home must survive a stay in Stop, and
// the one in Stop must survive a restart. The builder lives only in Home, and only once he is
// acquired, which shows that people come and go.
TEST(Heroes, KeepTheirPlaceInEachLocation) {
  Catalogue::Open("build/content");
  state::TestState game;
  Fill(Get<LocationsDef>(), ParseJson(R"({"Locations": [{"Id": "Home"}, {"Id": "Stop"}]})"));
  Fill(Get<HeroesDef>(), ParseJson(R"({"Heroes": [
      {"Id": "Painter", "Template": "People/Mira", "Locations": {"Home": {}, "Stop": {}}},
      {"Id": "Builder", "Template": "People/Tobi", "Locations": {"Home": {"Restriction": [{"$Type": "HeroAcquiredRestrictionDef", "Hero": "Builder"}]}}}]})"));
  auto& room = Instantiate(*ParseTemplate(R"(<Object><WalkMesh From="-9,0,-9" To="9,2,9"/>
      <Body><Sheet At="-9,0,-9" Right="18,0,0" Up="0,0,18" Faces="0,1,0"/></Body></Object>)",
                                          "test"));
  room.Get<WalkMesh>()->RefreshNow();
  auto& heroes = Get<HeroesController>();
  int updates = 0;
  auto heard = heroes.VisibilityUpdated.Subscribe([&] { ++updates; });
  // Visibility isn't enabled yet, so this request is dropped and nobody comes, not even later.
  heroes.UpdateVisibility(false);
  EXPECT_FALSE(heroes.GetHeroView(HeroType::Painter));
  heroes.EnableVisibility();
  heroes.UpdateVisibility(false);
  // Comes while the first may still be loading her. The single child below the root shows that she
  // isn't loaded twice.
  heroes.UpdateVisibility(false);
  game.Advance(2);
  auto* mira = heroes.GetHeroView(HeroType::Painter);
  ASSERT_TRUE(mira);
  EXPECT_GT(updates, 0);  // one for both, unless a worker had read her before the second
  EXPECT_EQ(heroes.Root().ChildCount(), 1);
  EXPECT_FALSE(heroes.GetHeroView(HeroType::Builder));
  // Acquiring asks for the update by itself, so no call to UpdateVisibility is needed here.
  heroes.AcquireHero(HeroType::Builder);
  game.Advance(2);
  EXPECT_TRUE(heroes.GetHeroView(HeroType::Builder));

  // This is the position that has to come back at the end. It differs from the later 5, 0, 5 in x
  // and z, so a mix-up of the two locations would show.
  mira->Object().SetLocalPosition({1, 0, 2});
  Detach(Get<LocationsController>().ChangeLocation("Stop"));
  heroes.SavePositions();  // before anybody has been placed there: these are still those of home
  heroes.SetEnabled(true);
  EXPECT_FALSE(heroes.GetHeroView(HeroType::Builder)->Object().IsActive());  // he goes in a moment
  heroes.UpdateVisibility(false);
  // Ties her to Stop. What is saved from now on no longer touches her position in Home.
  heroes.RestorePositions();
  game.Advance(1);
  EXPECT_FALSE(heroes.GetHeroView(HeroType::Builder));
  mira->Object().SetLocalPosition({5, 0, 5});
  // The controller hears of the save beforehand and writes 5, 0, 5 for Stop.
  game.Controller().Save("Test");
  Detach(Get<LocationsController>().ChangeLocation("Home"));
  heroes.RestorePositions();
  EXPECT_EQ(mira->Object().LocalPosition().x, 1);
  game.Advance(.1);
  game.Restart();
  // Read from the data directly, since no view is needed to see what was saved.
  EXPECT_EQ(Get<HeroesData>().Heroes[HeroType::Painter]["Stop"].Position.z, 5);
}

// ---- what they do ----

std::string done;
// Leaves its trace in done. With no frames it ends while it begins, as in "a."; with two it writes
// "b" and adds the stop at the second tick.
struct NoteHeroAction : HeroAction {
  int frames = 0;
  int left = 0;
  void OnEnter() override {
    done += Object().Name;
    left = frames;
    if (!left) Finish();
  }
  void OnTick() override {
    if (!--left) Finish();
  }
  // Also reached when the action is broken off, so a full stop alone doesn't prove that it ran to
  // its end.
  void OnExit() override { done += "."; }
};
REFLECT(NoteHeroAction, HeroAction, frames)

struct HeroActions : testing::Test {
  state::TestState game;
  // Without a stir at the start the heroes could count as unwatched, and would begin nothing.
  HeroActions() { Stir(); }
  static void Stir() {  // the player's hand
    Input::Push({InputEvent::MouseMove, {1, 1}});
    Input::BeginFrame();
  }
  Node* Make(const std::string& tree) {
    // Cleared before the tree is made, because its root action begins at once and may already
    // write.
    done.clear();
    return &Instantiate(*ParseTemplate(
        "<Object><HeroBlackboard/><HeroAgent rootAction=\"Root\"/><Object Name=\"Root\">" + tree + "</Object></Object>",
        "test"));
  }
  void Step(int frames) {
    while (frames--) Scene::RunUpdates();
  }
};

// The first action ends on entering, but the second begins only with the next update. It takes two
// more, and the repeat begins anew within the last of them. Switching the hero off ends the
// running action, and switching him on starts from the first one, not where he was.
TEST_F(HeroActions, FollowOneAnother) {
  auto* hero = Make(R"(<RepeatHeroAction/><Object><SequenceHeroAction/>
      <Object Name="a"><NoteHeroAction/></Object><Object Name="b"><NoteHeroAction frames="2"/></Object></Object>)");
  EXPECT_EQ(done, "a.");
  Step(1);
  EXPECT_EQ(done, "a.b");
  Step(2);
  EXPECT_EQ(done, "a.b.a.");  // anew in the frame in which it ended
  Step(1);
  hero->SetActive(false);
  EXPECT_EQ(done, "a.b.a.b.");
  hero->SetActive(true);
  EXPECT_EQ(done, "a.b.a.b.a.");
}

TEST_F(HeroActions, ComeToRestWhenNobodyStirs) {
  Make(R"(<RepeatHeroAction/><Object Name="a"><NoteHeroAction frames="3"/></Object>)");
  // After 25 seconds without a stir the running action still goes on to its third tick, but the
  // repeat doesn't begin it again.
  Time::Advance(25);
  Step(2);
  EXPECT_EQ(done, "a");  // who is on his way arrives
  Step(9);
  EXPECT_EQ(done, "a.");
  Stir();
  Step(1);
  EXPECT_EQ(done, "a.a");
  // After 31 seconds even a running action is broken off: one tick of three has passed when the
  // stop appears.
  Time::Advance(31);
  Step(1);
  EXPECT_EQ(done, "a.a.") << "on a machine that draws slowly the way would take minutes";
}

// Do ends the current action and enters the other at once. When that is over the day begins anew:
// "a" is entered a second time and not continued. Switching the hero off ends the called action
// too.
TEST_F(HeroActions, AreLeftForWhatSomebodyIsCalledTo) {
  auto* hero = Make(R"(<RepeatHeroAction/><Object Name="a"><NoteHeroAction frames="9"/></Object>)");
  auto* thing = &Instantiate(*ParseTemplate(R"(<Object Name="b"><NoteHeroAction frames="2"/></Object>)", "test"));
  auto call = [&] { hero->Get<HeroAgent>()->Do(*thing->Get<HeroAction>()); };
  call();
  EXPECT_EQ(done, "a.b");
  Step(2);
  EXPECT_EQ(done, "a.b.a");  // and the day goes on
  call();
  hero->SetActive(false);
  EXPECT_EQ(done, "a.b.a.b.");
}

// One task waits for another that never returns, so "w" can't appear while "h" is added frame
// after frame.
struct WorkHeroAction : HeroAction {
  void OnEnter() override { Do(Work()); }
  Task<> Work() {
    co_await Hammer();
    done += "w";
  }
  Task<> Hammer() {
    // The wait stands in the loop's last part, so the first "h" is written before any frame has
    // passed.
    for (;; co_await NextFrame()) done += "h";
  }
};
REFLECT(WorkHeroAction, HeroAction)

TEST_F(HeroActions, LeaveNothingBehind) {
  auto* hero = Make("<WorkHeroAction/>");
  game.Advance(.05);
  // Two or more show that the inner task came back after a wait, and so was really running when
  // the agent is switched off.
  EXPECT_GE(done.size(), 2u);
  hero->Get<HeroAgent>()->SetEnabled(false);
  // Whatever is written from here on would come from a task that outlived its action.
  done.clear();
  game.Advance(.1);
  EXPECT_EQ(done, "");
}

// A floor, which the player sees from the front, and a button before its left half.
struct PeopleInSight : HeroActions {
  // The mesh is 8 wide and 4 deep, the volume 7 by 3.6: between the volume and the edge of the
  // floor .5 is left at each side, and .2 in front and behind. The camera looks along z from
  // -10.4, so a smaller z is nearer to the player.
  Node& place = Instantiate(*ParseTemplate(R"(<Object><WalkMesh From="-4,0,-2" To="4,2,2"/>
      <Body><Sheet At="-4,0,-2" Right="8,0,0" Up="0,0,4" Faces="0,1,0"/></Body>
      <Object Position="0,2.4,-10.4" Rotation="4,0,0"><Object><VirtualCamera/></Object></Object>
      <Object Name="Floor"><BoxCollider Size="7,1,3.6"/><Trigger/><HeroVolume/></Object></Object>)",
                                           "test"));
  PeopleInSight() {
    // The mesh has to be built before anybody is brought or a place is looked for.
    place.Get<WalkMesh>()->RefreshNow();
    Scene::Root().AddChild("Interface").Add<Camera>();
    Instantiate(*ParseTemplate(R"(<Object Rect="center 10x10"><CoversRoom/>
        <Object Rect="center -4,-3 8x4"><Image/></Object></Object>)",
                               "test"));
  }
  Node& Bring(Vec3 to, float radius = .3f) {
    auto& guest = Instantiate(*ParseTemplate("<Object><Agent/><HeroView/><HeroBlackboard/></Object>", "test"));
    guest.Get<Agent>()->Radius = radius;
    guest.SetPosition(to);
    return guest;
  }
};

TEST_F(PeopleInSight, StayWhereNothingHidesThemAndTheyHideNobody) {
  // He is behind at z 1 and the guest before him at z -1, on the same x. Both count as badly
  // placed: one is hidden and the other hides him.
  auto& sitter = Bring({2, .5f, 1});
  auto& guest = Bring({2, 0, -1});
  EXPECT_GT(HiddenNow(guest), 1) << "he stands before the other one";
  EXPECT_GT(HiddenNow(sitter), 1);
  for (float x = -3.5f; x < 4; x += .5f)
    for (float z : {-1.5f, 0.f, 1.5f}) {
      // Tries 15 places across and 3 in depth. Wherever the wish lies, the answer must be in sight
      // and on the floor, within .1 of the mesh.
      Vec3 there = PlaceInSight(guest, {x, 0, z});
      EXPECT_LT(HiddenAt(guest, there), 1) << x << " " << z;
      EXPECT_TRUE(Walking::Nearest(there, .1f));
    }
  EXPECT_GT(HiddenAt(guest, {-2, 0, -1}), 1) << "behind the button";
  // He hasn't moved yet: the goal of his walk alone is enough to make the place a bad one.
  sitter.Get<Agent>()->SetDestination({0, 0, -1});
  EXPECT_GT(HiddenAt(guest, {0, 0, -1}), 1) << "where somebody is going to stand";
}

// The action picks its point at random, so it is tried twenty times, with somebody standing there
// who could be hidden or hide the hero.
TEST_F(PeopleInSight, WanderOnlyThere) {
  Bring({2, 0, 1});
  auto life = ParseTemplate(R"(<Object><Agent/><HeroView/><HeroBlackboard/><HeroAgent rootAction="."/>
      <GeneratePointInNeighborVolumeHeroAction positionVariable="there"/></Object>)",
                            "test");
  for (int i = 0; i < 20; ++i) {
    auto& hero = Instantiate(*life);
    EXPECT_LT(HiddenAt(hero, hero.Get<HeroBlackboard>()->Get<Vec3>("there")), 1);
    // Removed at once, or the heroes of earlier rounds would take up the floor for the later ones.
    hero.DestroyNow();
  }
}

TEST_F(PeopleInSight, ComeToTheFloorAlsoFromFarBesideIt) {
  // The point lies 5 beyond the edge of the floor at x -4, and the answer must still be a place
  // where one can walk.
  EXPECT_TRUE(Walking::Nearest(GetPointWithRadiusInBounds({-9, .5f, 0}, .4f), .1f));
}

// Two who are put on the same spot are moved apart, and neither begins an action at first. After
// 3.2 seconds in all nothing has been written, and by 4.7 somebody has begun.
TEST_F(PeopleInSight, RestForAMomentWhenThePlayerComes) {
  auto life = ParseTemplate(R"(<Object><Agent/><HeroView/><HeroBlackboard/><HeroAgent rootAction="Day"/>
      <Object Name="Day"><RepeatHeroAction/><Object Name="a"><NoteHeroAction frames="1"/></Object></Object></Object>)",
                            "test");
  auto &one = Instantiate(*life), &other = Instantiate(*life);
  for (auto* hero : {&one, &other}) hero->Get<HeroView>()->SetOrientation({2, 0, 0}, {});
  game.Advance(.2);
  EXPECT_GT(Distance(one.Position(), other.Position()), .6f);
  // Drops what was written before they were placed, so that only the rest afterwards is judged.
  done.clear();
  game.Advance(3);
  EXPECT_EQ(done, "");
  game.Advance(1.5);
  EXPECT_NE(done, "");
}

// Both enter at once, which gives "ab". The first ends at the first tick and the second at the
// third, and the parent runs until the last of them is through.
TEST_F(HeroActions, RunSideBySide) {
  auto* hero = Make(R"(<ParallelHeroAction/><Object Name="a"><NoteHeroAction frames="1"/></Object>
      <Object Name="b"><NoteHeroAction frames="3"/></Object>)");
  Step(2);
  EXPECT_EQ(done, "ab.");
  EXPECT_TRUE(hero->Get<HeroAgent>()->GetRoot()->IsRunning());
  Step(1);
  EXPECT_FALSE(hero->Get<HeroAgent>()->GetRoot()->IsRunning());
}

// Clips can be attached only in graph mode, where there are two ports. They are given out from 1
// down to 0, and a third clip gets -1 and a line in the log.
TEST(HeroAnimators, PoseWithTwoClips) {
  Node tree("Hero");
  tree.Add<HeroAnimator>();
  auto& animator = *Instantiate(tree).Get<HeroAnimator>();
  auto clip = [](float value) {
    auto made = std::make_shared<Clip>();
    made->Tracks.push_back({"", "Position.x", Curve::Through({{0, value}})});
    return made;
  };
  EXPECT_THROW(animator.AttachClip(clip(1)), std::logic_error);
  animator.SetMode(HeroAnimatorMode::Graph);
  EXPECT_EQ(animator.AttachClip(clip(2)), 1);
  EXPECT_EQ(animator.AttachClip(clip(4)), 0);
  ExpectLog("There is no free ports");
  EXPECT_EQ(animator.AttachClip(clip(6)), -1);
  animator.SetWeight(1, .5f);
  animator.SetWeight(0, .5f);
  animator.Evaluate();
  // Half of 2 and half of 4 make 3, so both clips count by their weights.
  EXPECT_EQ(animator.Object().LocalPosition().x, 3);
  animator.SetMode(HeroAnimatorMode::StateMachine);
  // Leaving the graph takes its pose away again.
  EXPECT_EQ(animator.Object().LocalPosition().x, 0);
  ExpectLog("HeroAnimator must be in GraphMode");
  EXPECT_FALSE(animator.Evaluate());
  // There is no TestState in this test, so the scene is emptied by hand for the next one.
  Scene::Clear();
}

// A pet is out only while it is selected, its owner is in the place and the views are active. The
// dog's owner isn't among the heroes defined here, so selecting the dog leaves nobody out.
TEST(Minions, ComeWithTheirOwner) {
  state::TestState game;
  Fill(Get<HeroesDef>(),
       ParseJson(R"({"Heroes": [{"Id": "Painter", "Template": "People/Mira", "Locations": {"Home": {}}}]})"));
  Fill(Get<MinionsDef>(), ParseJson(R"({"Minions": [{"Id": "Cat", "Owner": "Painter", "Template": "People/Tuesday"},
      {"Id": "Dog", "Owner": "Builder", "Template": "People/Gustav"}]})"));
  auto& minions = Get<MinionsController>();
  auto& views = Get<MinionsViewController>();
  // Waits two seconds for loading and then names the one pet that is there. "several" would show a
  // former pet that was left behind.
  auto out = [&] {
    game.Advance(2);
    auto all = Scene::All<MinionView>();
    return all.empty() ? "" : all.size() > 1 ? "several" : all[0]->Id;
  };
  views.Activate();
  minions.SelectMinion("Cat");
  EXPECT_EQ(out(), "");  // she isn't there yet
  Get<HeroesController>().EnableVisibility();
  Get<HeroesController>().UpdateVisibility(false);
  EXPECT_EQ(out(), "Cat");
  minions.SelectMinion("Dog");
  EXPECT_EQ(out(), "");
  minions.SelectMinion("Cat");
  // Time hasn't moved since the selection. A pet whose loading ends after this must not appear.
  views.Deactivate();  // while it loads
  EXPECT_EQ(out(), "");
  views.Activate();
  EXPECT_EQ(out(), "Cat");
}

// A pet's interaction belongs to its owner alone, stops the pet's own walking and can't be had
// twice at a time. Once it is over the pet walks again and the owner stands beside it.
TEST(Minions, StayWhereTheyAreWhileTheirOwnerPlaysWithThem) {
  Catalogue::Open("build/content");
  state::TestState game;
  Fill(Get<HeroesDef>(),
       ParseJson(R"({"Heroes": [{"Id": "Painter", "Template": "People/Mira", "Locations": {"Home": {}}}]})"));
  Fill(Get<MinionsDef>(),
       ParseJson(R"({"Minions": [{"Id": "Cat", "Owner": "Painter", "Template": "People/Tuesday"}]})"));
  auto& room = Instantiate(*ParseTemplate(R"(<Object><WalkMesh From="-9,0,-9" To="9,2,9"/>
      <Body><Sheet At="-9,0,-9" Right="18,0,0" Up="0,0,18" Faces="0,1,0"/></Body></Object>)",
                                          "test"));
  auto& heroes = Get<HeroesController>();
  // Heroes are placed relative to that root, so the floor has to lie there too, and it must be
  // moved before the mesh is refreshed.
  room.SetPosition(heroes.Root().Position());
  room.Get<WalkMesh>()->RefreshNow();
  Get<MinionsViewController>().Activate();
  Get<MinionsController>().SelectMinion("Cat");
  heroes.EnableVisibility();
  heroes.UpdateVisibility(true);
  game.Advance(2);
  auto* mira = heroes.GetHeroView(HeroType::Painter);
  auto pets = Scene::All<MinionView>();
  ASSERT_EQ(pets.size(), 1);
  auto* walks = pets[0]->Get<Agent>();
  // Her agent is off, so the test itself has to initialize, run and tick the action below.
  mira->Get<HeroAgent>()->SetEnabled(false);  // she has nothing else to do
  auto& interactions = Get<HeroInteractionManager>();
  EXPECT_FALSE(interactions.GetRandomInteraction(HeroType::Builder));
  auto* play = interactions.GetRandomInteraction(HeroType::Painter);
  ASSERT_TRUE(play);
  auto* action = play->Action();
  action->Initialize({mira, mira->Get<HeroBlackboard>()});
  action->Run();
  play->OnInteractionStarted();
  EXPECT_FALSE(walks->IsEnabled());
  EXPECT_FALSE(interactions.GetRandomInteraction(HeroType::Painter));
  // At most 300 steps of .05, which is 15 seconds. An action that never ends fails the check below
  // instead of hanging the test.
  for (int i = 0; i < 300 && action->IsRunning(); ++i) {
    game.Advance(.05);
    action->Tick();
  }
  EXPECT_FALSE(action->IsRunning());
  EXPECT_TRUE(walks->IsEnabled());
  EXPECT_LT(Distance(mira->Object().Position(), pets[0]->Object().Position()), 1.2f);
}

}  // namespace
}  // namespace world
