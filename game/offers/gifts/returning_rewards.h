#pragma once
#include "game/foundation/time_provider.h"
#include "game/model/rewards.h"
#include "game/state/game_state_controller.h"

// Something for players who were away for a while.
namespace offers {

struct ReturningRewardDef {
  std::string Id;
  bool IsOneTime = false;
  int AbsenceTime = 0;  // seconds from which it is due; the longest that was reached counts
  model::Reward Reward;
};
struct ReturningRewardsDef {
  bool IsFeatureEnabled = false;
  std::vector<ReturningRewardDef> Rewards;
};
struct ReturningRewardsData {
  std::int64_t LastTimestamp = 0;    // when the player was last seen, in UTC; 0: never
  std::int64_t LatestTimestamp = 0;  // the same, but for a clock that was put back since
  std::vector<std::string> ReceivedRewards;
};

class ReturningRewardsController {
public:
  ReturningRewardsController(ReturningRewardsDef& def, ReturningRewardsData& data, state::GameStateController& state,
                             model::RewardsController& rewards, TimeProvider& time)
      : def(def), data(data), state(state), rewards(rewards), time(time) {}

  bool CanReceiveRewards() const { return def.IsFeatureEnabled && data.LastTimestamp > 0; }
  std::int64_t GetTimeToReward(const std::string& id) const;  // negative when it is overdue; 0 when it never comes
  void UpdateTimestamp();                                     // the player is here
  model::Rewards InitializeReturningRewards();                // the player has come home; answers what that gives

private:
  bool IsReceived(const ReturningRewardDef& reward) const;
  std::int64_t LastSeen() const;
  ReturningRewardsDef& def;
  ReturningRewardsData& data;
  state::GameStateController& state;
  model::RewardsController& rewards;
  TimeProvider& time;
  bool isInitialized = false;
};

}  // namespace offers
