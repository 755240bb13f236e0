/*
 * Registers cheats for the clock, for a fresh start, and for the groups of tests and segments. The
 * buttons for groups and segments are built from the definitions. Choosing one stores it through
 * its controller and then asks for a restart with AskToRestart.
 */
#include "game/foundation/cheats.h"

#include <fmt/format.h>

#include "engine/core/time.h"
#include "engine/device/device.h"
#include "game/foundation/events_manager.h"
#include "game/foundation/key_value_storage.h"
#include "game/foundation/time_provider.h"
#include "game/state/ab_tests.h"
#include "game/state/account/state_choice.h"
#include "game/state/profile_deletion.h"
#include "game/state/segmentation.h"
#include "game/ui/windows/custom_window.h"

// The clock, the groups of tests, and a fresh start.
namespace state {
namespace {

CHEATS_AT(After("Stars"), "FAVORITES", {"Reset Player Data", [] { Get<ProfileDeletion>().ResetPlayerData(); }})
CHEATS("DEV", {"Reload App", [] { Emit(GameMustReload{}); }, true})

Cheat Shift(std::string name, int seconds) {
  return {std::move(name), [seconds] {
            // Moves the clock of the running game and adds the same seconds to the stored
            // DebugTimeShift, so shifts add up: +1 hour and then -24 hours leave 3600 - 86400 =
            // -82800.
            auto& time = Get<TimeProvider>();
            time.SyncTime(time.GetUtcTime() + seconds);
            KeyValueStorage kept;
            kept.SetInt("DebugTimeShift", kept.GetInt("DebugTimeShift").value_or(0) + seconds);
          }};
}
// The format {:+} writes the sign of positive numbers, too: Hours(1) is "Add +1 Hour (Danger)"
// with 3600 seconds, Hours(-24) has -86400.
Cheat Hours(int hours) { return Shift(fmt::format("Add {:+} Hour (Danger)", hours), hours * 3600); }

CHEATS("DEV", Shift("Add +1 Minutes (Danger)", 60), Shift("Add +10 Minutes (Danger)", 600), Hours(1), Hours(24),
       Hours(720), Hours(-24), Hours(-720),
       {"Reset Time", [] { KeyValueStorage().SetInt("DebugTimeShift", 0); }})  // from the next start on
CHEATS("DEV", CheatsFor(std::vector{100.f, 5.f, 3.f, 2.f, 1.f, .75f}, [](float speed) {
         return Cheat{fmt::format("Set {} time speed", speed), [speed] { Time::SetScale(speed); }};
       }))

void Say(const std::string& text) { ui::Make<ui::MessageWindow>("AbTestsController", text)->SetActive(true); }

CHEATS_AT(After("LOCATIONS"), "AB_TESTS",
          {"Show Ab Groups",
           [] {
             std::string groups;
             // The comma goes before a group unless it is the first, so two groups read "A, B"
             // with none left at the end.
             for (auto& group : Get<AbTestsController>().GetAbGroups()) groups += (groups.empty() ? "" : ", ") + group;
             Say("AbGroups: " + groups);
           },
           true})

void AskToRestart() {
  auto window = ui::Make<ui::CustomWindow>("AbTestsController", "All ok. Application will be restarted");
  window->AddButton("Ok", [] { Device::Quit(); });
  window->SetActive(true);
}
void SetGroup(const std::string& test, const std::string& group) {
  try {
    Get<AbTestsController>().SetAbGroup(test, group);
  } catch (const std::exception& error) {
    // Shows why the group was refused and leaves, so no restart is asked for when nothing was set.
    return Say(error.what());
  }
  AskToRestart();
}
std::vector<Cheat> Groups() {
  std::vector<Cheat> all;
  // The handlers outlive these loops, so they take copies of the test's id and the group's name.
  for (auto& test : Get<AbTestsDef>().AbTests)
    for (auto& group : test.Groups)
      all.push_back({"Set Ab Group " + group.Name, [=, id = test.Id, name = group.Name] { SetGroup(id, name); }, true});
  return all;
}
CHEATS("AB_TESTS", Groups())

// Segments to choose, in place of what the server says.
std::vector<Cheat> Segments() {
  // The set sorts the ids and drops those that several segmentations share; 0 is offered even if
  // no group has it. Groups with 3, 1 and 3 give buttons for 0, 1 and 3.
  std::set<int> ids{0};
  for (auto& segmentation : Get<SegmentationsDef>().Segmentations)
    for (auto& group : segmentation.Groups) ids.insert(group.Id);
  auto all = CheatsFor(std::vector(ids.begin(), ids.end()), [](int id) {
    // Unlike "Clear Segment" below, which just drops the forced group, this asks for a restart
    // afterwards.
    auto set = [id] {
      Get<SegmentationController>().SetForcedGroup(id);
      AskToRestart();
    };
    return Cheat{"Set Segment " + std::to_string(id), set, true};
  });
  all.push_back({"Clear Segment", [] { Get<SegmentationController>().ClearForcedGroup(); }});
  return all;
}
CHEATS("AB_TESTS", Segments())

}  // namespace
}  // namespace state
