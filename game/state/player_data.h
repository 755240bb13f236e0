#pragma once
#include "game/binding/context.h"

namespace state {

struct PlayerSave {
  std::int64_t FirstLaunchUtcTime = 0, LastLaunchUtcTime = 0;
  std::string FirstLaunchVersion;
  int SessionNumber = 0, TotalGameDuration = 0, CurrentSessionDuration = 0;
  std::string Nickname, PublicNickname, Email;
  int FunnelStepIndex = 0;
};

// The player, apart from any feature. Times are seconds of UTC, durations seconds of play.
struct PlayerData : Context, PlayerSave {
  std::int64_t StartSessionTime = 0;
  bool IsInSession = false;

  const PlayerSave& Save() const { return *this; }
  void Restore(const PlayerSave& save);
};

}  // namespace state
