#pragma once
#include "game/model/economy/resources.h"
#include "game/model/rewards.h"

// The kinds of reward that code makes or looks for. All others live in reward_kinds.cpp alone.
namespace model {

struct ResourceRewardDef : RewardDef {
  model::ResourceType ResourceType{};
  std::string GetRewardType() const override { return EnumName(ResourceType); }
  std::string GetDefaultIconName() const override;
  std::string GetGroupId() const override { return EnumName(ResourceType); }
  std::string ToString() const override;
};

struct StarRewardDef : RewardDef {
  std::string GetDefaultIconName() const override { return "star"; }
  std::string GetGroupId() const override { return "Star"; }
};

// Shown as a picture of what comes, and gives nothing.
struct FakeRewardDef : RewardDef {
  std::string Banner;
  Reward Like;  // it is written as this one, and flies where this one does
  std::string GetDefaultIconName() const override { return Like ? Like->GetDefaultIconName() : ""; }
  bool IsTimeReward() const override { return Like && Like->IsTimeReward(); }
  std::string GetGroupId() const override { return Like ? Like->GetGroupId() : ""; }
  std::string GetRewardEffectTarget() const override { return Like ? Like->GetRewardEffectTarget() : ""; }
};

// What they show now, for thanks that come when they have been given: then many can't tell any more what was missing.
Rewards Noted(const Rewards& rewards);

struct CollectionRewardDef : RewardDef {
  model::Rewards Rewards;
  int GetAmount() const override { return static_cast<int>(Rewards.size()); }
  void Unpack(const Each& each) const override;
};

}  // namespace model
