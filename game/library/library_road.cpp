#include "tools/player/command.h"

namespace library {
namespace {

const ::Command open("library TOPIC", [](TestGame& game, Words& words) {
  auto tab = "Tabs/" + words.Next();
  if (!game.Find("MainScreen") && !game.Find("PineWindow")) {
    game.WaitFor("Start");
    game.Tap("Start");
  }
  if (!game.Find("PineWindow")) game.Tap("Play");
  game.WaitFor("PineWindow");
  game.Advance(.5);
  for (int pushes = 0; !game.Find(tab) && pushes < 20; ++pushes) {
    game.Drag({1500, 216}, {700, 216});
    game.Advance(.5);
  }
  game.Tap(tab);
});

}  // namespace
}  // namespace library
