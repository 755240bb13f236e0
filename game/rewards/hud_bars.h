#pragma once
#include "game/binding/lists/collection_binding.h"
#include "game/foundation/events_manager.h"

namespace model {
struct RewardDef;
}

// Small rewards during a picture: a bar comes, counts them up one by one, and goes.
//
//   panel.AddRewardBar(reward);
//   Emit(OnResourceRewardingRun{.UnitType = "Gold", .Amount = 5, .MiliSecPerUnit = 100, …});
//   Get<RewardsController>().Apply(reward, reason);
namespace rewards {

// Units are currencies and boosters, by their names.
struct OnResourceRewardingRun : IEvent {
  std::string UnitType;
  int Amount = 0, MiliSecPerUnit = 0, MiliSecBefore = 0, MiliSecAfter = 0;
};

// What bars tell. Their names on the bus are "Enabled", "ChangingFinished" and "Disabled".
struct OnResourceBar {
  struct Enabled : IEvent {};
  struct ChangingFinished : IEvent {
    std::string UnitType;
  };
  struct Disabled : IEvent {};
};

struct GenericBar : Context, IPageContext {
  Property<int> Amount, Income;
  Property<std::string> Icon;
  Property<std::string> TargetId;  // "Bar/ResourceType/Gold": a tween target
  bool IsCounting = false;         // the reward for which it came

  static std::shared_ptr<GenericBar> Create(const model::RewardDef* reward);  // throws for other kinds of reward

protected:
  using IPageContext::IPageContext;
};

struct GameResourcesPanel : Context, IPageContext {
  Collection<GenericBar> Bars;

  GameResourcesPanel();
  void AddRewardBar(const model::RewardDef* reward) { Bars.Add(GenericBar::Create(reward)); }

private:
  engine::Subscription disabled;
};

}  // namespace rewards
