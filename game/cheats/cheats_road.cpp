/*
 * Gives the command player two commands: one runs a cheat, the other lists them all with their
 * tags.
 */
#include "game/foundation/cheats.h"
#include "tools/player/command.h"

// By its name, without the menu.
static const ::Command cheat("cheat NAME", [](TestGame&, Words& words) {
  auto name = words.Rest();
  // The first of equal names runs; case counts, and an unknown name throws.
  for (auto& cheat : GetCheats())
    if (cheat.Name == name) return cheat.Execute();
  throw std::runtime_error("no command is called " + name);
});

static const ::Command list("cheats", [](TestGame&, Words&) {
  for (auto& cheat : GetCheats()) {
    for (auto& tag : cheat.Tags) std::printf("%s\t", tag.c_str());
    std::printf("%s\n", cheat.Name.c_str());
  }
});
