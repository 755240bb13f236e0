#include "game/foundation/container.h"
#include "game/play/booster_model.h"
#include "tools/player/command.h"

// The player has so many of each.
static const ::Command boosters("boosters N", [](TestGame&, Words& words) {
  int amount = std::stoi(words.Next());
  for (auto& def : Get<play::BoostersDef>().Boosters) def->Owned().Amount = amount;
});
