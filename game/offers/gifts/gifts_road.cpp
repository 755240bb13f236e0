#include "tools/player/command.h"

// The player comes home on so many mornings, and takes in what lies on the doorstep.
static const ::Command mornings("mornings N", [](TestGame& game, Words& words) {
  for (int days = static_cast<int>(words.Number()); days > 0; --days) {
    game.Away(86400);
    game.Tap("DailyRewardsWindow/Open");
    game.Tap("DailyRewardsWindow/Take");
    game.WaitFor("Furnish");
    game.Advance(1);
  }
});
