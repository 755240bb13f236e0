#include "game/binding/input_lock.h"
#include "game/story/quests/quest_player.h"
#include "game/story/quests/testing.h"
#include "game/story/scenes/scenario_player.h"
#include "tools/player/command.h"

namespace story {
namespace {

const ::Command told("told QUESTS", [](TestGame& game, Words& words) {
  game.WaitFor("LaunchScreen/Start");
  Tell(static_cast<std::size_t>(words.Number()));
});

// A player who reads all of a scene, or skips what he can; who gives the first answer or the second one, and takes the
// first thing. Over when the day's reward is there, the list of quests, or nothing more.
const ::Command watch("watch A|B|skips", [](TestGame& game, Words& words) {
  auto how = words.Next();
  constexpr int Patience = 20;
  for (int idle = 0; idle < Patience; ++idle) {
    game.Advance(.1);
    bool isTold = !Get<QuestPlayer>().IsPlaying() && !Get<ScenarioPlayer>().IsPlaying() && !InputLock::IsLocked();
    if (!isTold) idle = 0;
    if (game.Find("DayRewardWindow") || (isTold && game.Find("DashboardWindow"))) return;
    if (game.Find("SlotSelectorWindow/Items/0")) {
      game.Tap("SlotSelectorWindow/Items/0");
      game.Tap("SlotSelectorWindow/Confirm");
      game.Advance(.5);
    } else if (game.Find("NpcAnswerWindow/Answers/0")) {
      game.Tap("NpcAnswerWindow/Answers/" + std::string(how == "B" ? "1" : "0"));
    } else if (how == "skips" && game.Find("QuestScreen/Skip")) {
      game.Tap("QuestScreen/Skip");
    } else if (game.Find("NpcDialogWindow")) {
      game.Tap(Vec2{960, 900});
    }
  }
});

}  // namespace
}  // namespace story
