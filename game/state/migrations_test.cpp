/*
 * Checks that Migrate starts at the state's own version, runs the step of that number, counts up,
 * and stops where no step has the next number.
 */
#include "game/state/migrations.h"

#include <gtest/gtest.h>

namespace state {
namespace {

void Rename(Json& state) { state.as_object()["Coins"] = ReadMember<int>(state, "Gold"); }
void Double(Json& state) { state.as_object()["Coins"] = 2 * ReadMember<int>(state, "Coins"); }
void Fail(Json& state) { RequireMember<int>(state, "Missing"); }

TEST(Migrations, BeginWithTheVersionOfTheState) {
  // Gold 7 comes without a version: step 0 makes it 7 Coins, step 1 makes 14. Step 5 lies beyond
  // the gap at 2 and is not reached.
  const Migration migrations[] = {{1, "Double", Double}, {0, "Rename", Rename}, {5, "Fail", Fail}};
  struct {
    std::string before;
    int version, coins;
  } cases[] = {
      {R"({"Gold":7})", 2, 14},
      {R"({"Version":1,"Coins":7})", 2, 14},
      {R"({"Version":2,"Coins":7})", 2, 7},
      {R"({"Version":-1,"Coins":7})", -1, 7},
      {R"({"Version":41,"Coins":7})", 41, 7},
  };
  for (auto& [before, version, coins] : cases) {
    auto state = ParseJson(before);
    Migrate(state, migrations);
    EXPECT_EQ(ReadMember<int>(state, "Version"), version) << before;
    EXPECT_EQ(ReadMember<int>(state, "Coins"), coins) << before;
  }
  // This state does begin at 5, and the step's exception comes out through Migrate.
  auto broken = ParseJson(R"({"Version":5})");
  EXPECT_THROW(Migrate(broken, migrations), std::runtime_error);
}

}  // namespace
}  // namespace state
