/*
 * Plays a short game so that resources, cooldowns, purchases and the generator all leave something
 * in the saved state, then puts an extreme value in place of one number at a time, loads that text
 * and plays the same game again. The test walks through the numbers by their place until
 * FindNumber has none left. It asks only that the game still runs and saves, not which values come
 * out.
 */
#include <gtest/gtest.h>

#include <limits>

#include "game/analytics/resources.h"
#include "game/model/economy/cooldowns.h"
#include "game/model/economy/generator.h"
#include "game/model/economy/purchases.h"
#include "game/model/start.h"
#include "game/state/testing.h"

namespace state {
namespace {

using model::ResourceType;

void Play(TestState& game) {
  Get<model::GeneratorDef>() = {300, 1, 600};
  Fill(Get<model::CooldownsDef>(), ParseJson(R"({"Cooldowns": {"Ad": {"Count": 3, "Reload": 3600},
      "Daily": {"Count": 1, "Reload": 604800, "Refill": {"Period": 86400, "UseLocalTime": true}}}})"));
  model::Start();
  Get<model::ResourcesController>().Add(ResourceType::Gold, 10, model::ResourceChangedReason::LevelCompleted);
  Get<model::ResourcesController>().Charge(ResourceType::Energy, 5, model::ResourceChangedReason::AdShown);
  for (auto id : {"Ad", "Daily"}) {
    Get<model::CooldownsController>().IsUnlocked(id);
    Get<model::CooldownsController>().UseCooldown(id);
  }
  Get<model::InAppsController>().RegisterPurchase("gold", "1");
  Get<model::InAppsController>().CalculateCheck(model::InAppsController::Month);
  Get<model::GeneratorController>().CalculateTimeTo(100);
  game.Advance(6);
  game.Controller().Save("Played", true);
  game.Advance(0);
}

// The number at this place among all numbers; null when there are no more.
Json* FindNumber(Json& in, int& place) {
  // The countdown is shared by the whole walk: in {"a":5,"b":[6,7]} place 2 passes 5 and 6 and
  // gives 7.
  if (in.is_number()) return place-- == 0 ? &in : nullptr;
  if (in.is_object())
    for (auto& [name, member] : in.get_object())
      if (auto* found = FindNumber(member, place)) return found;
  if (in.is_array())
    for (auto& item : in.get_array())
      if (auto* found = FindNumber(item, place)) return found;
  return nullptr;
}

}  // namespace

// Each number of a saved state may be the worst that fits there: the game goes on with it.
TEST(HostileStates, AreLivedWith) {
  TestState game;
  Play(game);
  const Json sound = ParseJson(game.Stored());
  using Least = std::numeric_limits<std::int64_t>;
  for (int number = 2;; ++number) {  // the first ones are the version and the time
    // A fresh copy each time, so that only one number is bad.
    Json state = sound;
    int place = number;
    auto* found = FindNumber(state, place);
    if (!found) break;
    // Numbers above half the int range are taken for times and also get the 64-bit limits. Smaller
    // ones are only tried with values that fit an int.
    bool isTime = found->as_int64() > std::numeric_limits<int>::max() / 2;
    for (std::int64_t worst : {std::int64_t{-1}, std::int64_t{std::numeric_limits<int>::min()},
                               std::int64_t{std::numeric_limits<int>::max()}, Least::min(), Least::max()}) {
      if (!isTime && worst != static_cast<int>(worst)) continue;
      *found = worst;
      SCOPED_TRACE(Write(state));
      game.End(true);
      Settings::Open(game.folder.path);
      KeyValueStorage("stateSaver").SetString("localState", Write(state));
      game.Start();
      Play(game);
      EXPECT_TRUE(game.Controller().IsSaved());
    }
  }
}

}  // namespace state
