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
void Watch(TestGame& game, const std::string& how) {
  constexpr int Patience = 20;
  static constexpr const char* Buttons[] = {"LetterWindow/Close", "ChangeLocationWindow/Close", "PreviewItemWindow/Pay",
                                            "PreviewSkinWindow/Confirm/Wear", "LastDabWindow/Patch"};
  auto isSeen = [&](auto* button) { return game.Find(button) != nullptr; };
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
    } else if (auto* button = std::ranges::find_if(Buttons, isSeen); button != std::end(Buttons)) {
      game.Tap(*button);
      game.Advance(1);
    } else if (how == "skips" && game.Find("QuestScreen/Skip")) {
      game.Tap("QuestScreen/Skip");
    } else if (game.Find("NpcDialogWindow")) {
      game.Tap("NpcDialogWindow");
    }
  }
}

const ::Command watch("watch A|B|skips", [](TestGame& game, Words& words) { Watch(game, words.Next()); });

// Goes on like that from the list of quests, which he pays one after the other, until so many days are over.
const ::Command days("days N A|B|skips", [](TestGame& game, Words& words) {
  int last = static_cast<int>(words.Number());
  auto how = words.Next();
  while (Get<QuestsData>().CurrentDayIdx < last) {
    auto before = Get<QuestsData>().CompletedQuests.Items().size();
    game.Tap("QuestsPage/Start/Button");
    Watch(game, how);
    if (game.Find("DayRewardWindow")) {
      game.Tap("DayRewardWindow/Take");
      game.Tap("DayRewardWindow/Unpacked/Take");
      Watch(game, how);
    }
    if (Get<QuestsData>().CompletedQuests.Items().size() == before) throw std::runtime_error("no quest was finished");
  }
});

}  // namespace
}  // namespace story
