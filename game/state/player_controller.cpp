/*
 * Opens and closes play sessions on the saved player data, counting how many there were and the
 * seconds played. StartSession and EndSession are paired through IsInSession, so a repeated call
 * returns early, and UpdateTotalGameDuration adds to both duration counters. The parameters
 * registered at the end read the same record whenever they are called.
 */
#include "game/state/player_controller.h"

#include "engine/device/device.h"
#include "game/analytics/analytics.h"
#include "game/foundation/service.h"
#include "game/model/sections.h"
#include "game/state/user_status.h"

namespace state {

SERVICE(PlayerController)

REFLECT(PlayerSave, void, FirstLaunchUtcTime, LastLaunchUtcTime, FirstLaunchVersion, SessionNumber, TotalGameDuration,
        CurrentSessionDuration, Nickname, PublicNickname, Email, FunnelStepIndex)
REFLECT(PlayerData, Context, FirstLaunchUtcTime, LastLaunchUtcTime, SessionNumber, TotalGameDuration, Nickname,
        PublicNickname, Email)
SAVED_SECTION(PlayerData, "Player")

struct UserStatusEvent {
  int LastSessionTime = 0;
};
REFLECT(UserStatusEvent, void, LastSessionTime)
struct SessionEndEvent {};
REFLECT(SessionEndEvent, void)

void PlayerData::Restore(const PlayerSave& save) {
  // The assignment below overwrites the whole PlayerSave part, this field included, so the running
  // value is put aside first.
  int step = FunnelStepIndex;
  static_cast<PlayerSave&>(*this) = save;
  FunnelStepIndex = step;  // each run begins anew
}

void PlayerController::Initialize() {
  // Restore replaces the version too, so one filled in before it would be lost to a save that has
  // none.
  if (playerData.FirstLaunchVersion.empty()) playerData.FirstLaunchVersion = Device::Version();
}

void PlayerController::StartSession() {
  if (playerData.IsInSession) return;
  auto now = timeProvider.GetUtcTime();
  if (playerData.FirstLaunchUtcTime == 0) playerData.FirstLaunchUtcTime = now;
  playerData.StartSessionTime = now;
  // Adding 1. makes the sum a double, so 2147483647 + 1 doesn't overflow before ToInt sees it.
  playerData.SessionNumber = ToInt(playerData.SessionNumber + 1.);  // counters of a damaged state stop at their ends
  analytics::EventParams more;
  for (auto& [name, value] : toldOfPlayer) more[name] = std::int64_t{value()};
  // CurrentSessionDuration still holds the seconds of the previous session here; zeroing it before
  // this line would report 0.
  analytics::Send(UserStatusEvent{playerData.CurrentSessionDuration}, {.More = std::move(more)});
  playerData.CurrentSessionDuration = 0;
  playerData.IsInSession = true;
  SessionStarted();
}

void PlayerController::EndSession(std::int64_t lastActiveTime) {
  if (!playerData.IsInSession) return;
  // Takes the end of the session, not its start: EndSession(1000) stores 1000, EndSession(0) the
  // current time.
  playerData.LastLaunchUtcTime = lastActiveTime > 0 ? lastActiveTime : timeProvider.GetUtcTime();
  analytics::Send(SessionEndEvent{});
  playerData.IsInSession = false;
  SessionEnded();
}

void PlayerController::UpdateTotalGameDuration(int deltaSeconds) {
  for (int* duration : {&playerData.TotalGameDuration, &playerData.CurrentSessionDuration})
    *duration = ToInt(*duration + 1. * deltaSeconds);
}

// Until StartSession has set FirstLaunchUtcTime it is 0, and the result is the whole UTC time, far
// past any first day.
int PlayerController::GetTimeFromFirstLaunch() const {
  return static_cast<int>(timeProvider.GetUtcTime() - playerData.FirstLaunchUtcTime);
}

// ---- what every report tells ----

namespace {
template <int PlayerSave::* Value>
analytics::EventValue Tell() {
  auto* player = Find<PlayerData>();
  if (!player) return "";
  return std::int64_t{player->*Value};
}
COMMON_PARAM("SessionId", Tell<&PlayerSave::SessionNumber>)
COMMON_PARAM("session_id", Tell<&PlayerSave::SessionNumber>)
COMMON_PARAM("SessionTime", Tell<&PlayerSave::CurrentSessionDuration>)
COMMON_PARAM("InGameTime", Tell<&PlayerSave::TotalGameDuration>)
COMMON_PARAM("total_playtime", Tell<&PlayerSave::TotalGameDuration>)
}  // namespace

}  // namespace state
