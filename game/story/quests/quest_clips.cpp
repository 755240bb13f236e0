#include "engine/async/waits.h"
#include "game/foundation/container.h"
#include "game/meta/rewards/reward_windows.h"
#include "game/platform/localization.h"
#include "game/story/quests/quest_rewards.h"
#include "game/story/quests/quests_controller.h"
#include "game/story/scenes/clips.h"

namespace story {

Task<> ShowQuestRewards(model::Rewards rewards) {
  if (rewards.empty()) co_return;
  auto& data = Get<QuestsData>();
  auto& done = data.CompletedQuests.Items();
  auto day = done.empty() ? std::nullopt : Get<QuestsDef>().GetDayIndexForQuest(done.back());
  if (!day || *day >= data.CurrentDayIdx) {  // the quest's own
    auto window = ui::Make<meta::RewardWindow>(platform::Localize("ui.common.reward"), rewards);
    window->SetActive(true);
    co_await std::exchange(window, nullptr)->WhenDestroyed();
    co_return;
  }
  auto window = ui::Make<meta::DayRewardWindow>(platform::Localize("REWARDS FOR DAY"), rewards);
  window->NeedToPlayEffect = true;
  window->SetActive(true);
  co_await window->WhenDestroyed();
}

// The end of a step. People stay as they are while the player looks at what he has got. A scene that is played for its
// own sake finishes nothing.
struct FinishQuestBehaviour : TimelinePlayableBehaviour {
  void OnClipStarted() override {
    auto& quests = Get<QuestsController>();
    if (quests.IsPlaying()) Detach(Show(Player(), quests.FinishCurrentQuest()));
  }

private:
  static Task<> Show(Ref<TimelinePlayer> player, model::Rewards rewards) {
    if (rewards.empty()) co_return;
    player->Speed = 0;
    co_await ShowQuestRewards(std::move(rewards));
    if (player) player->Speed = 1;
  }
};
REFLECT(FinishQuestBehaviour, TimelinePlayableBehaviour)

}  // namespace story
