/*
 * Takes a player from a start window into a picture. Starts with and without an ad both end in
 * StartGame, which declines while a game is on, checks the launcher and clears the windows away
 * before the lobby takes over. Restarts reset their own copy of the launcher and then go the same
 * way. Start events are not sent along this path: whoever owns the window calls
 * SendStartGameEvent.
 */
#include "game/play/start/game_launcher.h"

#include "game/ads/ads_controller.h"
#include "game/analytics/resources.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/economy/subscription.h"
#include "game/painting/levels_progress.h"
#include "game/play/shop_controller.h"

namespace play {

SERVICE(GameLauncher)
REFLECT_ENUM(GameLaunchType, Free, Energy, Rewarded, Subscription, Pack)

namespace {
struct StartGameInteractionEvent {
  std::string LevelId;
  model::LevelSize LevelSize{};
  int LevelQuality = 0;
  std::string ModeType;
  bool IsReplaying = false, IsContinued = false;
  std::string result;
  int picture_fragments_total = 0, picture_fragments_painted = 0;
};
REFLECT(StartGameInteractionEvent, void, LevelId, LevelSize, LevelQuality, ModeType, IsReplaying, IsContinued, result,
        picture_fragments_total, picture_fragments_painted)
}  // namespace

bool GameLauncher::Check(const GameModeLauncher& launcher) {
  auto result = launcher.Check();
  // The check has effects: each refusal for energy opens the shop again, so call it for a player's
  // tap and not to poll.
  if (result == GameCheckResult::NotEnoughEnergy) OpenShop(model::ResourceType::Energy, "StartGameWindow");
  if (result == GameCheckResult::NoSubscription) model::FindSubscription()->ShowSubscriptionWindow("StartGameWindow");
  return result == GameCheckResult::Success;
}

void GameLauncher::StartGame(const GameModeLauncher& launcher) {
  if (lobby.IsInGame()) return;  // a second finger was quick
  if (!Check(launcher)) return;  // endless energy has ended meanwhile, and the window stays
  // What an earlier start put aside goes first and the asking window second, so that only the
  // windows below it are stashed.
  windows.DestroyStash();
  windows.DestroyHistory(1);
  windows.StashHistory();
  lobby.StartGame(launcher);
}

void GameLauncher::RestartGame(GameModeLauncher launcher) {
  launcher.ResetGame();
  StartGame(launcher);
}

void GameLauncher::StartGameWithAd(const GameModeLauncher& launcher, const std::string& placementId) {
  if (starting.IsOver()) starting = StartAfterAd(launcher, placementId);
}

void GameLauncher::RestartGameWithAd(GameModeLauncher launcher, const std::string& placementId) {
  launcher.ResetGame();
  StartGameWithAd(launcher, placementId);
}

// Both arguments are taken by value, because the task runs on after the caller has returned and
// references could dangle across the wait.
Task<> GameLauncher::StartAfterAd(GameModeLauncher launcher, std::string placementId) {
  auto& ads = Get<ads::AdsController>();
  bool isPaid = false;
  if (ads.IsAdAvailable(placementId)) {
    auto view = co_await ads.UsePlacement(placementId, analytics::ResourceChangedReason::ContinuePaintByAdTicket,
                                          ads::AdsController::IfNone::Silence);
    // Aborted ends the start here. A status that is neither Aborted nor Viewed still opens the
    // picture, but does not count as paid.
    if (view.Status == ads::AdStatus::Aborted) co_return;
    isPaid = view.Status == ads::AdStatus::Viewed;
  }
  // This may decline and return without a picture, so the level is looked up afterwards and may be
  // null.
  StartGame(launcher);
  // Whoever leaves before the first touch neither watches nor pays again.
  if (auto* playing = lobby.GetPlayingLevel(); isPaid && playing && !playing->IsContinuing)
    Get<painting::LevelsProgressController>().UpdateLevelProgress(0, playing->Level.Def);
}

void GameLauncher::SendStartGameEvent(const GameModeLauncher& launcher, const std::string& result,
                                      analytics::EventParams more) {
  auto& mode = *launcher.GetGameMode();
  auto& def = mode.GetDef();
  // A share from 0 to 1: multiplied by the segment count below and cut to a whole number, so 0.33
  // of 90 segments, 29.7, is sent as 29.
  float painted = Get<painting::LevelsProgressController>().GetCompletionPercent(def);
  for (auto& [name, value] : launcher.GetEventParams())
    if (!more.Find(name)) more[name] = value;
  analytics::Send(StartGameInteractionEvent{.LevelId = def.Id,
                                            .LevelSize = def.GetSize(),
                                            .LevelQuality = def.Quality,
                                            .ModeType = mode.GameModeType(),
                                            .IsReplaying = launcher.IsReplayingGame(),
                                            .IsContinued = launcher.IsContinuingGame(),
                                            .result = result,
                                            .picture_fragments_total = def.SegmentsCount,
                                            .picture_fragments_painted =
                                                static_cast<int>(static_cast<float>(def.SegmentsCount) * painted)},
                  {.More = std::move(more)});
}

// Stashed windows come back only if no other window is open when the picture is left; otherwise
// they are dropped.
AT(QuitCore, AfterAll, "StashedWindows", [] {
  auto& windows = Get<ui::HistoryWindowManager>();
  if (windows.History() < 1) windows.UnstashHistory();
  else windows.DestroyStash();
})

}  // namespace play
