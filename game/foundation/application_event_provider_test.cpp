/*
 * Drives the scene by hand through one frame, a loss of focus, a pause and a quit, and checks in
 * one string that the provider passes each on once and in order.
 */
#include "game/foundation/application_event_provider.h"

#include <gtest/gtest.h>

#include "engine/scene/scene.h"

using namespace foundation;

TEST(ApplicationEvents, ReachWhoIsNoComponent) {
  auto& events = *Scene::Root().AddChild("Application").Add<ApplicationEventProvider>();
  std::string told;
  events.ApplicationTick.Always([&] { told += "tick "; });
  events.ApplicationLateTick.Always([&] { told += "late "; });
  events.ApplicationPaused.Always([&](bool paused) { told += paused ? "paused " : "back "; });
  events.ApplicationFocus.Always([&](bool focused) { told += focused ? "focus " : "blur "; });
  events.ApplicationQuit.Always([&] { told += "quit"; });
  Scene::RunStarts();
  Scene::RunUpdates();
  Scene::RunLateUpdates();
  Scene::Focus(false);
  Scene::Pause(true);
  Scene::Pause(false);
  Scene::Quit();
  EXPECT_EQ(told, "tick late blur paused back quit");
  // The handlers write to a local of this test, so their node has to go before it does.
  Scene::Clear();
}
