#include "engine/device/files.h"
#include "game/meta/links/deep_links_service.h"
#include "tools/player/command.h"

namespace meta {

// The player taps it in a browser, and the game comes to the front.
const ::Command follow("link ADDRESS", [](TestGame& game, Words& words) {
  Files::Write(DeepLinksService::File, words.Next());
  game.Away(1);
});

}  // namespace meta
