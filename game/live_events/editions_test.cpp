/*
 * Checks which edition folders add to the event definitions, and in which order. A temporary
 * folder holds a base file and five more folders with one event each. Every case writes other
 * values from afar, patches new definitions, steps the loop until they are loaded and compares the
 * ids found.
 */
#include "game/live_events/editions.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/assets/catalogue.h"
#include "engine/core/testing.h"
#include "engine/device/files.h"
#include "engine/device/settings.h"
#include "engine/device/testing.h"
#include "engine/loop.h"
#include "engine/scene/scene.h"
#include "game/foundation/container.h"
#include "game/live_events/event_def.h"
#include "game/state/definitions/definitions.h"
#include "game/state/definitions/remote.h"

namespace live_events {
namespace {

EVENT_EDITIONS(.Key = "testfair", .Tag = "TestFair{0}Event", .Shipped = 2)
EVENT_EDITIONS(.Key = "testguests")

TEST(Editions, BringTheirOwnDefinitions) {
  TempFolder folder;
  std::ofstream index(folder.path / "index.txt");
  auto write = [&](const std::string& path, const std::string& text) {
    std::filesystem::create_directories((folder.path / path).parent_path());
    std::ofstream(folder.path / path) << text;
    index << "definition\t" << path.substr(0, path.rfind('.')) << "\t" << path << "\n";
  };
  // Comes from the base file, which no edition replaces, so "Old" leads every expected result.
  write("definitions/Events.json", R"({"Events": [{"Id": "Old"}]})");
  for (std::string tag : {"TestFair2Event", "TestFair3Event", "TestFair4Event", "Ina", "Ona"})
    write("definitions/" + tag + "/Events.json", R"({"Events": [{"Id": ")" + tag + "\"}]}");
  // Closed first, so that all its lines are on disk when the catalogue is opened.
  index.close();
  Catalogue::Open(folder.path);
  Files::Open(folder.path);
  Settings::Open(folder.path);

  // From 3 to two billion yields just 3 and 4, the folders that exist. An upside-down range, 5 to
  // 3, yields none, not even the shipped one, while a minimum that is no number falls back to the
  // shipped 2. In the list, blanks around names, empty entries and unknown folders don't matter,
  // and its order is kept.
  struct Case {
    const char *values, *events;
  } cases[] = {
      {"{}", "Old TestFair2Event "},
      {R"({"_events_testfair_min_version": "3", "_events_testfair_max_version": "2000000000"})",
       "Old TestFair3Event TestFair4Event "},
      {R"({"_events_testfair_min_version": "5", "_events_testfair_max_version": "3"})", "Old "},
      {R"({"_events_testfair_min_version": "two", "_events_testfair_max_version": "3"})", "Old TestFair2Event "},
      {R"({"_events_testguests": "Ona,, Ina , Nobody"})", "Old TestFair2Event Ona Ina "},
  };
  for (auto& [values, events] : cases) {
    SCOPED_TRACE(values);
    Files::Write("RemoteConfig.json", values);
    model::GameDef def;
    Detach(Get<state::RemoteConfigService>().TryLoad());
    state::Definitions definitions;
    PatchEditions(definitions);
    auto load = definitions.Load(def);
    while (!load.IsOver()) Loop::Step(.01f, false);
    // Each id is followed by a blank, hence the one at the end of the expected strings.
    std::string found;
    for (auto& event : def.Get<EventsDef>().Events) found += event->Id + " ";
    EXPECT_EQ(found, events);
    // The next case needs services without the values and definitions of this one.
    Container::Clear();
  }
  Scene::Clear();
  Settings::Close();
}

}  // namespace
}  // namespace live_events
