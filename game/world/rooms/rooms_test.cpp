/*
 * Tests of the rooms' bookkeeping: which location is current, previewed or explored, which decors
 * are shown, which categories of things are hidden, and which object answers to a name. Each test
 * builds its own TestState first and then takes the controllers from the container. Definitions
 * are filled from short JSON texts, and refusals of the location tasks are compared by their
 * message.
 */
#include <gtest/gtest.h>

#include "engine/assets/catalogue.h"
#include "engine/core/testing.h"
#include "engine/scene/scene.h"
#include "game/model/testing.h"
#include "game/state/testing.h"
#include "game/world/rooms/decors.h"
#include "game/world/rooms/locations.h"
#include "game/world/rooms/scene_objects.h"
#include "game/world/rooms/scene_visibility.h"

namespace world {
namespace {

// Runs a task and returns the message of its exception, or nothing if there was none. The string
// is read as soon as Detach returns and the coroutine holds it by reference, so the task has to
// finish without waiting for a frame.
template <class T>
std::string Failure(Task<T> task) {
  std::string said;
  // Task and string are parameters, not captures: the lambda itself is gone after this statement,
  // while a coroutine keeps its parameters in its own frame.
  Detach([](Task<T> task, std::string& said) -> Task<> {
    try {
      co_await task;
    } catch (const std::exception& error) {
      said = error.what();
    }
  }(std::move(task), said));
  return said;
}

TEST(Locations, AreVisitedAndLookedAt) {
  state::TestState game;
  Fill(Get<LocationsDef>(), ParseJson(R"({"Locations": [{"Id": "Home"},
      {"Id": "Stop", "Restriction": [{"$Type": "AlwaysRestrictionDef"}]},
      {"Id": "Attic", "Restriction": [{"$Type": "NeverRestrictionDef"}]}]})"));
  auto& locations = Get<LocationsController>();
  EXPECT_EQ(Failure(locations.ChangeLocation("Home")), "Попытка сменить локацию на текущую");
  EXPECT_EQ(Failure(locations.ChangeLocation("Cellar")), "Неизвестная локация");
  EXPECT_EQ(Failure(locations.ChangeLocation("Attic")), "Локация недоступна");
  EXPECT_EQ(Failure(locations.PreviewLocation("Cellar")), "Неизвестная локация");
  EXPECT_EQ(Failure(locations.CancelPreview()), "Нет локации на предпросмотре");

  // Both ask for the same place, but the preview belongs to the command that began it: the Abort
  // of the second leaves it, that of the first ends it.
  PreviewLocationCommand preview("Attic"), second("Attic");
  EXPECT_EQ(Failure(preview.Execute()), "");
  EXPECT_EQ(Failure(second.Execute()), "");
  EXPECT_EQ(locations.GetViewingLocation(), "Attic");
  EXPECT_EQ(locations.GetCurrentLocation(), "Home");
  EXPECT_EQ(Failure(second.Abort()), "");  // it has not begun the preview
  EXPECT_EQ(locations.GetViewingLocation(), "Attic");
  EXPECT_EQ(Failure(preview.Abort()), "");
  EXPECT_EQ(locations.GetViewingLocation(), "Home");
  // This command is a temporary and is destroyed at the end of the statement without an Abort; one
  // tick later the preview has to be over.
  EXPECT_EQ(Failure(PreviewLocationCommand("Attic").Execute()), "");
  game.Advance(.1);
  EXPECT_EQ(locations.GetViewingLocation(), "Home") << "nobody was left to end the preview";

  // Attic is closed and Home is where the player is, which leaves Stop.
  ASSERT_EQ(locations.GetNewUnexploredLocations().size(), 1u);
  EXPECT_EQ(Failure(GoTo("Stop")), "");
  EXPECT_TRUE(locations.GetNewUnexploredLocations().empty()) << "who was there knows that it is open";
  game.Controller().Save("Test");
  game.Advance(.1);
  game.Restart();
  // Fetched anew, as the reference above was taken before the restart. Place and explored set have
  // to come out of the save.
  EXPECT_EQ(Get<LocationsController>().GetCurrentLocation(), "Stop");
  EXPECT_TRUE(Get<LocationsData>().ExploredLocations.contains("Stop"));
}

TEST(Decors, FollowTheirConditions) {
  state::TestState game;
  auto& def = Get<DecorsDef>();
  Fill(def, ParseJson(R"({"Decors": [{"Id": "Bucket", "Location": "Home", "DefaultVisibility": true},
      {"Id": "Roses", "Location": "Stop", "Restriction": [{"$Type": "AlwaysRestrictionDef"}]}, {"Id": "Key"}]})"));
  auto& decors = Get<DecorsController>();
  auto& shown = Get<DecorsData>().Decors;
  decors.UpdateDecors();
  // Bucket enters by its default and Roses by its condition; Key has neither.
  EXPECT_EQ(shown.Items().size(), 2u);
  decors.SetDecorVisible("Bucket", false);
  EXPECT_THROW(decors.SetDecorVisible("Bouquet", true), std::out_of_range);
  // With a condition that fails, the next update has to take out the entry of Roses, while Bucket
  // keeps what was set by hand.
  def.Decors[1].Restriction = {nullptr, model::Read<model::RestrictionDef>(R"({"$Type": "NeverRestrictionDef"})")};
  decors.UpdateDecors();
  EXPECT_FALSE(shown.Find("Bucket")->IsVisible);  // its default came once
  EXPECT_FALSE(shown.Find("Roses"));
  EXPECT_EQ(decors.GetVisibleDecor("Home").size(), 1u);
}

TEST(SceneVisibility, ComesBackStepByStep) {
  Catalogue::Open("build/content");
  state::TestState game;
  auto& walker = Instantiate(Node("Walker"));
  // The category is set after Add, so it takes effect with the next change of state.
  walker.Add<SceneVisibilityComponent>()->Category = SceneVisibilityCategory::Crowd;
  auto& manager = Get<SceneVisibilityManager>();
  manager.SetInvisible(SceneVisibilityCategory::Crowd);
  {
    Undisturbed undisturbed;
    EXPECT_FALSE(walker.IsActiveSelf());
  }
  // Undisturbed went back to the state it found, in which Crowd was already hidden. It takes the
  // Revert of the first SetInvisible to bring the walker back.
  EXPECT_FALSE(walker.IsActiveSelf());
  manager.Revert();
  EXPECT_TRUE(walker.IsActiveSelf());
  // The history is empty by now, and one Revert too many changes nothing.
  manager.Revert();
  EXPECT_EQ(manager.GetVisibleCategories(), SceneVisibilityCategory::All);
}

TEST(SceneObjects, AreFoundByName) {
  state::TestState game;
  auto &first = Instantiate(Node("Door")), &second = Instantiate(Node("Door"));
  auto* door = first.Add<SceneObject>();
  auto& manager = Get<SceneObjectsManager>();
  EXPECT_EQ(manager.Get("Door"), door);
  // Register throws for the second Door, and that is expected as a line in the log, not as an
  // exception here.
  ExpectLog("There are two scene objects Door");
  second.Add<SceneObject>();
  // The second was not entered, so its end must not take the first one's name away.
  second.DestroyNow();
  EXPECT_EQ(manager.Get("Door"), door);
  EXPECT_EQ(manager.Get("Window"), nullptr);
}

}  // namespace
}  // namespace world
