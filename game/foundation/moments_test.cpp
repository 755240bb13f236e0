/*
 * Adds four steps to a moment of its own and reaches it, with one step held back by a completion
 * and one that throws.
 */
#include "game/foundation/moments.h"

#include <gtest/gtest.h>

#include "engine/core/testing.h"

namespace foundation {
namespace {

TEST(Moments, RunTheirStepsInTurn) {
  constexpr Moment Fairytale{100};  // the game has none
  static std::string calls;
  static Completion<> loaded;
  detail::ListStep(Fairytale, After("CallFairy"), "LoadFairy", []() -> Task<> {
    co_await loaded;
    calls += "loaded ";
  });
  detail::ListStep(Fairytale, After("LoadFairy"), "DressFairy", [] { throw std::runtime_error("no dress"); });
  detail::ListStep(Fairytale, "ShowFairy", [] { calls += "shown "; });
  detail::ListStep(Fairytale, BeforeAll, "CallFairy",
                   [](const std::any& name) { calls += std::any_cast<const char*>(name) + std::string(" called "); });

  auto run = Reach(Fairytale, "Ina");
  // LoadFairy still waits, and the steps after it must not start before it is over.
  EXPECT_EQ(calls, "Ina called ");
  ExpectLog("no dress");
  loaded.Complete();
  // DressFairy has thrown before adding to the text, yet ShowFairy still ran.
  EXPECT_EQ(calls, "Ina called loaded shown ");
  EXPECT_TRUE(run.IsOver());
}

}  // namespace
}  // namespace foundation
