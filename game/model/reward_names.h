#pragma once
#include "game/model/rewards.h"

// What players read of a reward that has a name of its own, as clothes and furniture do. All others are called as their
// icons: "ui.resource.gold". Each kind says it beside its applier, as the key of a text:
//
//   REWARD_NAME(MinionRewardDef, "minion." + reward.MinionId + ".name")
namespace model {

std::string GetName(const RewardDef& reward);  // "" when it has none

namespace detail {
using RewardName = std::string (*)(const RewardDef& reward);
bool AddRewardName(const std::type_info& reward, RewardName name);
}  // namespace detail

}  // namespace model

#define REWARD_NAME(T, key)                                                                        \
  [[maybe_unused]] static const bool ENGINE_JOIN(rewardName, __COUNTER__) =                        \
      ::model::detail::AddRewardName(typeid(T), [](const ::model::RewardDef& def) -> std::string { \
        [[maybe_unused]] auto& reward = static_cast<const T&>(def);                                \
        return key;                                                                                \
      });
