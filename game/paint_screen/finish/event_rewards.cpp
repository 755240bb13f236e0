/*
 * Works out what live events add to a picture, both for the promise before it is played and for
 * the level itself. Both ask GetEventRewards, which clones and randomizes the rewards of each
 * event. The level part does this once, in its constructor, and keeps the list: the cards, the
 * midgame rewards and the payment all come from it.
 */
#include "engine/core/random.h"
#include "game/analytics/resources.h"
#include "game/live_events/events_controller.h"
#include "game/paint_screen/finish/game_rewards.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/play/start/start_game_windows.h"

namespace paint_screen {

static model::Rewards GetEventRewards(const model::LevelDef& picture, bool isNew) {
  model::Rewards rewards;
  SeededRandom luck(std::hash<std::string>()(picture.Id));  // looked at again, it promises the same
  // Each reward is cloned before it is randomized, so the event's own one stays as it was defined.
  for (auto event : Get<live_events::EventsController>().GetEvents())
    for (auto& reward : event->RecordDef->Event->GetPictureRewards(*event, picture, isNew))
      rewards.emplace_back(Clone(*reward))->Randomize();
  return rewards;
}
PICTURE_PROMISE("Events",
                [](const play::IGameMode& mode) { return GetEventRewards(mode.GetDef(), !mode.IsAlreadyCompleted()); })

// What live events add to each picture. It is promised when the picture opens, and kept when an event ends meanwhile.
struct EventRewards : LevelPart, IGameRewardProvider {
  model::Rewards rewards;
  std::string modeType;

  explicit EventRewards(Level&) {
    auto* playing = Get<play::LobbyController>().GetPlayingLevel();
    // The list then stays empty, and everything below shows and pays nothing.
    if (!playing) return;
    modeType = playing->Mode->GameModeType();
    // A replay doesn't count as new, nor does a picture completed before.
    rewards = GetEventRewards(playing->Level.Def, !playing->IsReplaying && !playing->Mode->IsAlreadyCompleted());
  }
  void OnGameEnded(GameEndReason reason) override {
    // Any other end of the game pays nothing.
    if (reason == GameEndReason::LevelCompleted)
      Get<model::RewardsController>().ApplyAll(rewards, model::ResourceChangedReason::LevelCompleted, modeType);
  }
  std::vector<GameRewardItem> GetRewards() override {
    std::vector<GameRewardItem> items;
    for (auto& reward : rewards) items.push_back(MakeCard(reward));
    return items;
  }
  model::Rewards GetMidgameRewards() override { return rewards; }
};
LEVEL_PART(EventRewards)

}  // namespace paint_screen
