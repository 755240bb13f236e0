/*
 * Checks the conditions of the action wrappers, the order and limits of a pass through the queue,
 * and the moments at which the watcher lets it go on. The chores write what they saw to one shared
 * string: their name, an int argument if there was one, and a star for each entry found in the
 * bag. "C1* " is thus C, run with 1, after one other chore. The tests clear the string and compare
 * it with the expected trace.
 */
#include "game/model/continual_queue.h"

#include <gtest/gtest.h>

#include "engine/core/testing.h"
#include "game/foundation/application_event_provider.h"
#include "game/model/testing.h"
#include "game/testing.h"
#include "game/ui/elements/tutorial_state.h"
#include "game/ui/windows/window_manager.h"

namespace model {
namespace {

std::string done;

// "Skip" is never the moment, "Fail" fails, "Wait" takes half a second; all others are done at once.
struct ChoreActionDef : ActionDef {
  std::string Name;
  std::string GetDescription() const override { return Name; }
  Task<ActionResult> Execute(ActionContext* context) override {
    if (Name == "Skip") co_return ActionResult::Skipped;
    if (Name == "Fail") throw std::runtime_error("no hands free");
    if (Name == "Wait") co_await Delay(.5);
    done += Name;
    if (context) {
      if (auto* args = std::any_cast<int>(&context->Args)) done += std::to_string(*args);
      // Counted before the chore adds its own entry, so the first one of a pass has no star.
      done += std::string(context->Bag->size(), '*');
      (*context->Bag)[Name] = true;
    }
    done += " ";
    co_return ActionResult::Completed;
  }
};
REFLECT(ChoreActionDef, ActionDef, Name)

ContinualActionDef Chore(const char* name, float irritability = 0, bool alwaysRun = false) {
  auto action = std::make_shared<ChoreActionDef>();
  action->Name = name;
  return {name, action, irritability, alwaysRun};
}

TEST(Actions, RunOnlyWhenTheyMay) {
  TestEconomy economy(R"({"Cooldowns": {"Cooldowns": {"Daily": {"Count": 1, "Reload": 100}}}})");
  auto run = [](const std::string& type, const std::string& name = "A") {
    done.clear();
    // type is spliced in as raw JSON with its quotes, so it can carry further fields such as
    // CooldownId or Restriction.
    auto action = Read<ActionDef>(R"({"$Type": )" + type + R"(, "Action": {"$Type": "ChoreActionDef", "Name": ")" +
                                  name + "\"}}");
    auto result = action->Execute(nullptr).Take();
    EXPECT_TRUE(action->GetDescription().starts_with(name));
    EXPECT_EQ(result == ActionResult::Completed, !done.empty());
    return done;
  };
  const std::string never = R"(, "Restriction": [{"$Type": "NeverRestrictionDef"}])",
                    daily = R"("CooldownActionDef", "CooldownId": "Daily")";
  EXPECT_EQ(run(R"("RestrictedActionDef")"), "A ");
  EXPECT_EQ(run(R"("RestrictedActionDef")" + never), "");
  EXPECT_EQ(run(R"("CooldownActionDef")"), "A ");
  EXPECT_EQ(run(daily + never), "");
  EXPECT_EQ(run(daily, "Skip"), "");  // which does not count
  EXPECT_EQ(run(daily), "A ");
  EXPECT_EQ(run(daily), "");
  // Daily is locked by the run before last, yet JustSet lets this one through.
  EXPECT_EQ(run(daily + R"(, "JustSet": true)"), "A ");
  economy.Advance(102);
  EXPECT_EQ(run(daily), "A ");
}

TEST(ContinualQueue, BothersThePlayerOnlySoMuch) {
  ContinualQueueDef def{1,
                        {Chore("A", .5f), Chore("Skip", .5f), Chore("Fail"), Chore("B", .7f), Chore("C", .5f),
                         Chore("D", .1f), Chore("E", 5, true)}};
  ContinualQueueController queue(def);
  ExpectLog("no hands free");
  ExpectLog("[ContinualQueue] [0.5/1] ERROR: Id 'Fail' 'Fail'");
  done.clear();
  int completed = 0;
  queue.ActionCompleted.Always([&] { ++completed; });
  // The first call runs A (.5). The second tries Skip and Fail, which cost nothing, passes over B
  // (1.2 > 1) and runs C (1). The third passes over D (1.1) and runs E because of AlwaysRun. The
  // last two find the queue completed. The 1 throughout the trace shows that only the first
  // arguments count.
  for (int i = 1; i <= 5; ++i) Detach(queue.TryRunNextAction(i));
  EXPECT_EQ(done, "A1 C1* E1** ");
  EXPECT_EQ(completed, 3);
  EXPECT_TRUE(queue.IsCompleted());
  queue.Reset();
  done.clear();
  Detach(queue.TryRunNextAction());
  EXPECT_EQ(done, "A ");
}

struct HallScreen : ui::Window, IMainScreen {
  HallScreen() : Window("Gallery/GardenScreen/GardenScreen") {}
};
REFLECT(HallScreen, ui::Window)
struct NoteWindow : ui::Window {
  NoteWindow() : Window("Gallery/NoteWindow/NoteWindow") {}
};
REFLECT(NoteWindow, ui::Window)

TEST(ContinualQueue, GoesOnWhenThePlayerIdlesOnTheMainScreen) {
  TestGame game;
  while (!Find<ContinualQueueWatcher>()) game.Advance(.1);
  game.Advance(.1);
  // The game's own watcher must not act beside the one under test.
  Get<ContinualQueueWatcher>().Deactivate();
  ContinualQueueDef def{0, {Chore("A"), Chore("Wait"), Chore("B"), Chore("C")}};
  ContinualQueueController queue(def);
  ui::ITutorialController tutorial;
  ContinualQueueWatcher watcher(queue, Get<ui::HistoryWindowManager>(), &tutorial, Get<ApplicationEventProvider>());
  done.clear();
  auto expect = [&](const char* all) {
    game.Advance(1);
    EXPECT_EQ(done, all);
  };
  watcher.Activate(7);
  expect("");  // there is no main screen yet
  auto busy = watcher.IsBusy.Hold();
  ui::Make<HallScreen>()->SetActive(true);
  expect("");
  auto lesson = tutorial.Playing.Hold();
  busy.End();
  expect("");
  lesson.End();
  game.Advance(.1);
  EXPECT_EQ(done, "A7 ");  // it still knows what the pass is about
  // Wait has begun by now and finishes behind the note; B is held back while a window is open.
  auto note = ui::Make<NoteWindow>();
  note->SetActive(true);
  expect("A7 Wait7* ");
  note->Destroy();
  watcher.Deactivate();
  expect("A7 Wait7* ");
  // No arguments are given now, yet B still sees 7: the controller keeps the first ones until
  // Reset.
  watcher.Activate();
  expect("A7 Wait7* B7** C7*** ");
  done.clear();
  // 60 is below the 900 of LongAbsence, so no new pass begins and the completed queue stays
  // silent.
  game.Away(60);
  expect("");
  game.Away(3600);  // a new pass, about nothing
  game.Advance(2);
  expect("A Wait* B** C*** ");
}

}  // namespace
}  // namespace model
