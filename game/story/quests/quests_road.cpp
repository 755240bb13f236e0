#include "game/binding/input_lock.h"
#include "game/story/quests/quest_player.h"
#include "game/story/quests/quests_controller.h"
#include "game/story/scenes/scenario_player.h"
#include "game/story/scenes/scenarios.h"
#include "game/world/slots/slots_controller.h"
#include "tools/player/command.h"

namespace story {
namespace {

// As if so many quests had been played already: what they furnish can be chosen, and stands there in white. Nothing
// more is told by itself.
const ::Command told("told QUESTS", [](TestGame& game, Words& words) {
  game.WaitFor("LaunchScreen/Start");
  Get<ScenariosController>().SkipScheduledScenarios();
  auto& quests = Get<QuestsDef>().Quests;
  auto& data = Get<QuestsData>();
  data.ActiveQuests.Clear();
  for (std::size_t i = 0, last = std::stoul(words.Next()); i < std::min(last, quests.size()); ++i) {
    data.CompletedQuests.Add(quests[i].Id);
    for (auto& slot : quests[i].Scenarios.back().Slots) Get<world::SlotsController>().UnlockSlot(slot);
  }
  for (auto* day = data.GetCurrentDayDef();
       day && Get<QuestsController>().CalculateCompletedDayQuests(*day) == std::ssize(day->Quests);
       day = data.GetCurrentDayDef())
    data.CurrentDayIdx += 1;
  Get<QuestsController>().UpdateNewQuests();
  for (auto quest : data.ActiveQuests) quest->State = QuestState::Ready;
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
