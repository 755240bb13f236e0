/*
 * Adds a group of developer cheats that unlock boosters, give more of them, or take away NoAds.
 * They change the live definitions and the player's amounts directly.
 */
#include "game/foundation/cheats.h"

#include "game/play/booster_model.h"

namespace play {
namespace {

Cheat Add(BoosterType type, int amount) {
  // Type and amount are captured by value, because the action runs long after Add has returned.
  return {Format("Add {0}: {1}", EnumName(type), amount), [=] { Get<BoostersData>().GetBooster(type).Add(amount); }};
}

CHEATS_AT(After("DEV"), "BOOSTERS",
          {"Unlock All Boosters",
           [] {  // until the next start
             for (auto& booster : Get<BoostersDef>().Boosters) booster->Restriction.clear();
           }},
          Add(BoosterType::Search, 50), Add(BoosterType::Brush, 50), Add(BoosterType::Bucket, 50),
          Add(BoosterType::Glitter, 50), Add(BoosterType::Bomb, 10), Add(BoosterType::NoAds, 5),
          {"Reset booster NoAds", [] { Get<BoostersData>().GetBooster(BoosterType::NoAds).Amount = 0; }})

}  // namespace
}  // namespace play
