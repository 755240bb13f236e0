/*
 * Shows what a quest has brought in one of three windows, and lets a clip on a timeline end the
 * current step. When the clip starts while a quest is playing, the step is finished at once; if it
 * brought something, the timeline stands still until the window is destroyed. ShowQuestRewards
 * picks the window and can be awaited without any clip too.
 */
#include "engine/async/waits.h"
#include "game/foundation/container.h"
#include "game/platform/localization.h"
#include "game/rewards/reward_windows.h"
#include "game/story/quests/quest_rewards.h"
#include "game/story/quests/quests_controller.h"
#include "game/story/scenes/clips.h"
#include "game/story/scenes/timeline_references.h"

namespace story {

REFLECT_ENUM(RewardWindowType, DayRewardWindow, LetterWindow, RewardWindow)

Task<> ShowQuestRewards(model::Rewards rewards, QuestRewardsView view) {
  if (rewards.empty()) co_return;
  auto& done = Get<QuestsData>().CompletedQuests.Items();
  // The day of the quest completed last decides which window is usual. If that quest belongs to
  // day 2 and CurrentDayIdx is already 3, it has closed its day; if both are 2, the plain window
  // comes up. So the step has to be finished before this is called.
  auto day = done.empty() ? std::nullopt : Get<QuestsDef>().GetDayIndexForQuest(done.back());
  bool isDay = day && *day < Get<QuestsData>().CurrentDayIdx;
  auto text = [&view](const char* usual) { return platform::Localize(view.Text.empty() ? usual : view.Text); };
  std::shared_ptr<ui::Window> window;
  switch (view.RewardWindow.value_or(isDay ? RewardWindowType::DayRewardWindow : RewardWindowType::RewardWindow)) {
    case RewardWindowType::DayRewardWindow: {
      auto all = ui::Make<rewards::DayRewardWindow>(text("REWARDS FOR DAY"), rewards);
      all->NeedToPlayEffect = true;
      window = all;
      break;
    }
    case RewardWindowType::LetterWindow:
      window = ui::Make<rewards::LetterWindow>(std::string(view.Image ? view.Image.Key() : "Icons/mail"),
                                               TimelineVariables::Expand(text("")), rewards);
      break;
    case RewardWindowType::RewardWindow: window = ui::Make<rewards::RewardWindow>(text("ui.common.reward"), rewards);
  }
  window->SetActive(true);
  co_await window->WhenDestroyed();
}

// The end of a step. People stay as they are while the player looks at what he has got. A scene that is played for its
// own sake finishes nothing.
struct FinishQuestBehaviour : TimelinePlayableBehaviour, QuestRewardsView {
  void OnClipStarted() override {
    auto& quests = Get<QuestsController>();
    // FinishCurrentQuest runs here, before the task begins. The task gets a copy of the
    // QuestRewardsView part of this clip, so it doesn't need the clip while the window is open.
    if (quests.IsPlaying()) Detach(Show(Player(), quests.FinishCurrentQuest(), *this));
  }

private:
  static Task<> Show(Ref<TimelinePlayer> player, model::Rewards rewards, QuestRewardsView view) {
    if (rewards.empty()) co_return;
    player->Speed = 0;
    co_await ShowQuestRewards(std::move(rewards), std::move(view));
    // The timeline may have gone while the player was looking at the window, so the reference is
    // tested again.
    if (player) player->Speed = 1;
  }
};
REFLECT(FinishQuestBehaviour, TimelinePlayableBehaviour, RewardWindow, Text, Image)

}  // namespace story
