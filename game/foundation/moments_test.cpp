#include "game/foundation/moments.h"

#include <gtest/gtest.h>

#include "engine/core/testing.h"

namespace foundation {
namespace {

std::string calls;
Completion<>* loaded;

AT(QuestStarted, 20, "LoadFairy", []() -> Task<> {
  if (!loaded) co_return;
  co_await *loaded;
  calls += "loaded ";
})
AT(QuestStarted, 30, "DressFairy", [] {
  if (loaded) throw std::runtime_error("no dress");
})
AT(QuestStarted, 40, "ShowFairy", [] {
  if (loaded) calls += "shown ";
})
AT(QuestStarted, 10, "CallFairy", [](const std::any& name) {
  if (loaded) calls += std::any_cast<const char*>(name) + std::string(" called ");
})

TEST(Moments, RunTheirStepsByPlace) {
  Completion<> done;
  loaded = &done;
  auto run = Reach(Moment::QuestStarted, "Ina");
  EXPECT_EQ(calls, "Ina called ");
  ExpectLog("no dress");
  done.Complete();
  EXPECT_EQ(calls, "Ina called loaded shown ");
  EXPECT_TRUE(run.IsOver());
  loaded = nullptr;
}

}  // namespace
}  // namespace foundation
