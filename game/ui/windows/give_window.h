#pragma once
#include <functional>

#include "game/binding/lists/collection_binding.h"
#include "game/ui/windows/window.h"

namespace model {
struct RewardDef;
}

namespace ui {

using GivenReward = std::shared_ptr<model::RewardDef>;

// An icon and an amount: a reward, wherever one is shown. With a view of its own it needs no template of its list.
struct Given : Context, IPageContext {
  GivenReward Reward;
  std::string Icon;  // the whole key: "Icons/Rewards/gold"
  Property<int> Amount;
  Property<std::string> AmountText;  // "3,000", or "30m" of what lasts for a while

  explicit Given(const GivenReward& reward, std::string view = {});
  void Set(const GivenReward& reward);
  void Add(int amount);  // more of the same
};

// Shows on a view of the family Give what the player has got already. Once collected, it flies from its cards to where
// it belongs:
//
//   Get<RewardsController>().Apply(rewards, reason);
//   Make<GiveWindow>("UI/Letters/Present", rewards)->SetActive(true);
struct GiveWindow : Window {
  using Landed = std::function<void(const model::RewardDef&, int share)>;

  Collection<Given> Rewards;

  GiveWindow(std::string view, const std::vector<GivenReward>& rewards, Landed landed = {});
  void Collect();

protected:
  explicit GiveWindow(const std::vector<GivenReward>& rewards) : GiveWindow(std::string(), rewards) {}
  void Fly();  // all that has a card now

private:
  Landed landed;
};

}  // namespace ui
