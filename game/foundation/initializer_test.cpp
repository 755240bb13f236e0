/*
 * Follows an Initializer through a run that succeeds and one that fails. Its units do their
 * reporting at once and then wait for the test, which can so look at the text gathered from both
 * events between one unit and the next.
 */
#include "game/foundation/initializer.h"

#include <gtest/gtest.h>

#include "engine/core/format.h"
#include "engine/core/testing.h"

using namespace foundation;

namespace {

struct Unit : IInitializable {
  std::function<void(Progress&)> work;
  Completion<> over;
  explicit Unit(std::function<void(Progress&)> work) : work(std::move(work)) {}
  Task<> Initialize(Progress& progress) override {
    work(progress);
    co_await over;
  }
};

}  // namespace

TEST(Initializers, GoThroughTheirUnitsInOrder) {
  std::string told;
  Unit first([](Progress& progress) {
    progress.Report("first");
    progress.Report(.5f);
    progress.Report(1);
  });
  Unit second([](Progress& progress) { progress.Report(.5f); });
  Unit broken([](Progress&) { throw std::runtime_error("no network"); });
  Initializer initializer;
  initializer.OnProgressUpdated.Always([&](float value) { told += NumberText(value) + " "; });
  initializer.OnMessageUpdated.Always([&](const std::string& text) { told += "'" + text + "' "; });
  initializer.Add(first);
  initializer.Add(second);
  EXPECT_THROW(initializer.Add(first), std::logic_error);
  auto task = initializer.Initialize();
  // The first unit's .5 and 1 are halved, as there are two units; the second hasn't been started.
  EXPECT_EQ(told, "'first' 0.25 0.5 ");
  first.over.Complete();
  EXPECT_EQ(told, "'first' 0.25 0.5 '' 0.75 ");
  second.over.Complete();
  // The second unit never reported more than .5, so this last 1 comes from the Initializer itself.
  EXPECT_EQ(told, "'first' 0.25 0.5 '' 0.75 '' 1 '' ");
  EXPECT_TRUE(task.IsOver());

  ExpectLog("Initialization process failed. For reason see inner exception.: no network");
  Initializer failing;
  failing.Add(broken);
  // This one is never started, since the unit before it throws; otherwise the run would wait for
  // it.
  failing.Add(second);
  Detach(failing.Initialize());
  EXPECT_EQ(failing.ProgressValue, 1);
}
