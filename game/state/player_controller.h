#pragma once
#include "game/foundation/time_provider.h"
#include "game/state/player_data.h"

namespace state {

// Counts how often and how long the player plays.
class PlayerController {
public:
  PlayerController(PlayerData& playerData, TimeProvider& timeProvider)
      : playerData(playerData), timeProvider(timeProvider) {}

  void Initialize();  // after the state was restored
  void StartSession();
  void EndSession(std::int64_t lastActiveTime);  // 0: now
  void UpdateTotalGameDuration(int deltaSeconds);
  int GetTimeFromFirstLaunch() const;

  Event<> SessionStarted, SessionEnded;

private:
  PlayerData& playerData;
  TimeProvider& timeProvider;
};

}  // namespace state
