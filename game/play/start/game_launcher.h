#pragma once
#include "game/play/lobby/lobby_controller.h"
#include "game/ui/windows/history_window_manager.h"

namespace play {

// How the window before a picture lets the player in.
enum class GameLaunchType { Free = 0, Energy = 10, Rewarded = 20, Subscription = 30, Pack = 40 };

// The one door into a picture, for all windows that have a play button.
class GameLauncher {
public:
  GameLauncher(LobbyController& lobby, ui::HistoryWindowManager& windows) : lobby(lobby), windows(windows) {}

  bool Check(const GameModeLauncher& launcher);  // false: something is missing, and a window offers it
  // Closes the window that asks, puts those below it aside until the player is back, and opens the picture.
  void StartGame(const GameModeLauncher& launcher);
  void RestartGame(GameModeLauncher launcher);  // from its first colour
  // After an ad, or for a ticket. Who leaves the ad stays in the window; if there is none, or it breaks, the picture
  // just opens.
  void StartGameWithAd(const GameModeLauncher& launcher, const std::string& placementId);
  void RestartGameWithAd(GameModeLauncher launcher, const std::string& placementId);

  // What happened in such a window: "window_view", "window_click_play", "window_click_restart", "window_close".
  void SendStartGameEvent(const GameModeLauncher& launcher, const std::string& result,
                          analytics::EventParams more = {});

private:
  Task<> StartAfterAd(GameModeLauncher launcher, std::string placementId);
  Task<> starting;  // one at a time: the second tap of a quick finger neither pays nor gets past the ad
  LobbyController& lobby;
  ui::HistoryWindowManager& windows;

public:
  Scope scope;
};

}  // namespace play
