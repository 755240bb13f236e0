#pragma once
#include "game/model/rewards.h"
#include "game/state/game_state_controller.h"

// Gifts for all players of whom something is true: those who had bad luck with a version, or have come so far.
namespace meta {

struct ConditionalRewardDef {
  std::string Id;
  bool IsRepeatable = false;
  std::string Title = "ui.common.reward";  // the key of what it is for
  model::Reward Reward;
  model::Restrictions Restriction;
};
struct ConditionalRewardsDef {
  std::vector<ConditionalRewardDef> Rewards;
};
struct ConditionalRewardsData {
  std::vector<std::string> ClaimedRewards;
};

class ConditionalRewardsController {
public:
  using Available = std::vector<ConditionalRewardDef>;
  ConditionalRewardsController(ConditionalRewardsDef& def, ConditionalRewardsData& data,
                               model::RewardsController& rewards, state::GameStateController& state)
      : def(def), data(data), rewards(rewards), state(state) {}

  Available GetConditionalRewards() const;
  static model::Rewards GetRewards(const Available& conditionalRewards);  // like ones added up
  void ClaimRewards(const Available& conditionalRewards);                 // those that the player was shown

private:
  ConditionalRewardsDef& def;
  ConditionalRewardsData& data;
  model::RewardsController& rewards;
  state::GameStateController& state;
};

}  // namespace meta
