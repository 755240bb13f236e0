/*
 * Adds the running pass's id, level, score and activation to the common report parameters, each
 * with a fixed value for when no pass is running.
 */
#include "game/analytics/analytics.h"
#include "game/events/battle_pass/battle_pass.h"
#include "game/meta/events/event_window.h"

// What all reports tell of the running pass.
namespace events {
namespace {

// Returns a function that looks the pass up on every call, so a report gets the values of its own
// moment. `without` has the same kind of value as `tell` gives.
template <class Tell>
auto OfPass(Tell tell, analytics::EventValue without) {
  return [=]() -> analytics::EventValue {
    auto pass = meta::FindEvent<BattlePassEventData>();
    return pass ? analytics::EventValue(tell(*pass)) : without;
  };
}

COMMON_PARAM("CurrentBattlePassEventId", OfPass([](auto& pass) { return pass.RecordDef->Id; }, ""))
COMMON_PARAM("CurrentBattlePassLevelIdx",
             OfPass([](auto& pass) { return std::int64_t{pass.LevelIdx.Value()}; }, std::int64_t{-1}))
COMMON_PARAM("CurrentBattlePassScore",
             OfPass([](auto& pass) { return std::int64_t{pass.Score.Value()}; }, std::int64_t{-1}))
COMMON_PARAM("IsBattlePassActivated", OfPass([](auto& pass) { return pass.IsActivated.Value(); }, false))

}  // namespace
}  // namespace events
