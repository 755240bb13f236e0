#include "game/state/player_controller.h"

#include "engine/device/device.h"
#include "game/model/sections.h"

namespace state {

REFLECT(PlayerSave, void, FirstLaunchUtcTime, LastLaunchUtcTime, FirstLaunchVersion, SessionNumber, TotalGameDuration,
        CurrentSessionDuration, Nickname, PublicNickname, Email, FunnelStepIndex)
REFLECT(PlayerData, Context, FirstLaunchUtcTime, LastLaunchUtcTime, SessionNumber, TotalGameDuration, Nickname,
        PublicNickname, Email)
SAVED_SECTION(PlayerData, "Player", 3)

void PlayerData::Restore(const PlayerSave& save) {
  int step = FunnelStepIndex;
  static_cast<PlayerSave&>(*this) = save;
  FunnelStepIndex = step;  // each run begins anew
}

void PlayerController::Initialize() {
  if (playerData.FirstLaunchVersion.empty()) playerData.FirstLaunchVersion = Device::Version();
}

void PlayerController::StartSession() {
  if (playerData.IsInSession) return;
  auto now = timeProvider.GetUtcTime();
  if (playerData.FirstLaunchUtcTime == 0) playerData.FirstLaunchUtcTime = now;
  playerData.StartSessionTime = now;
  ++playerData.SessionNumber;
  playerData.CurrentSessionDuration = 0;
  playerData.IsInSession = true;
  SessionStarted();
}

void PlayerController::EndSession(std::int64_t lastActiveTime) {
  if (!playerData.IsInSession) return;
  playerData.LastLaunchUtcTime = lastActiveTime > 0 ? lastActiveTime : timeProvider.GetUtcTime();
  playerData.IsInSession = false;
  SessionEnded();
}

void PlayerController::UpdateTotalGameDuration(int deltaSeconds) {
  playerData.TotalGameDuration += deltaSeconds;
  playerData.CurrentSessionDuration += deltaSeconds;
}

int PlayerController::GetTimeFromFirstLaunch() const {
  return static_cast<int>(timeProvider.GetUtcTime() - playerData.FirstLaunchUtcTime);
}

}  // namespace state
