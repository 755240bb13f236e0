#include "game/story/quests/testing.h"
#include "tools/player/command.h"

namespace library {
namespace {

const ::Command open("library TOPIC", [](TestGame& game, Words& words) {
  auto tab = "Tabs/" + words.Next();
  if (!game.Find("MainScreen") && !game.Find("PineWindow")) {
    game.WaitFor("Start");
    story::Tell();
    game.Tap("Start");
  }
  if (!game.Find("PineWindow")) game.Tap("Play");
  game.WaitFor("PineWindow");
  if (!game.Find("PineThematicPage")) game.Tap("TabItemThematic");
  game.Advance(.5);
  auto isInReach = [&] {
    auto* found = game.Find(tab);
    return found && std::abs(found->Position().x) < 8;
  };
  int pushes = 0;
  for (; !isInReach() && pushes < 20; ++pushes) {  // back to the first tabs, then through all of them
    float by = pushes < 5 ? 400 : -400;
    game.Drag({960 - by, 216}, {960 + by, 216});
    game.Advance(.5);
  }
  if (pushes > 0) game.Advance(1.5);  // a touch on a row that still glides only stops it
  game.Tap(tab);
});

}  // namespace
}  // namespace library
