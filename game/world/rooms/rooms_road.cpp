#include "game/foundation/container.h"
#include "game/world/rooms/locations.h"
#include "tools/player/command.h"

namespace world {

const ::Command visit("visit PLACE", [](TestGame& game, Words& words) {
  Detach(GoTo(words.Next()));
  game.Advance(3);
});

}  // namespace world
