#include "game/library/owned/rewarded_levels.h"
#include "tools/player/command.h"

// The player taps a picture that he has won, on whatever page of an event is open.
static const ::Command won("won PICTURE", [](TestGame& game, Words& words) {
  library::OpenRewardedLevel(words.Next());
  game.WaitFor("StartGameWindow");
});
