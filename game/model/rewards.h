#pragma once
#include <functional>
#include <typeindex>
#include <unordered_map>

#include "engine/core/console.h"
#include "engine/core/reflect.h"
#include "game/model/restrictions.h"

namespace analytics {
enum class ResourceChangedReason;
}

// What the game gives. A reward may stand for others, or for none, which is decided when it is given. Each kind has an
// applier that gives it, beside it in the same file:
//
//   struct StarRewardDef : RewardDef { … };
//   REFLECT(StarRewardDef, RewardDef)
//   struct StarRewardApplier : RewardApplier<StarRewardDef> {
//     void Apply(const StarRewardDef& reward, ResourceChangedReason reason) override { … }
//   };
//   REWARD_APPLIER(StarRewardApplier)
namespace model {

using analytics::ResourceChangedReason;

struct RewardDef {
  using Each = std::function<void(const RewardDef& part)>;

  int Amount = 0;
  std::string Icon, Description;  // an icon instead of the usual one
  std::vector<std::string> Tags;

  virtual ~RewardDef() = 0;  // only kinds are made
  virtual int GetAmount() const { return Amount; }
  virtual std::string GetRewardType() const { return ""; }       // "Gold", "Bomb": its name in reports and lists
  virtual std::string GetDefaultIconName() const { return ""; }  // below Icons/Rewards/
  virtual std::string GetPicture() const { return ""; }          // in place of that: this very thing
  virtual bool IsTimeReward() const { return false; }            // the amount is a duration
  // Calls for each single reward that this one stands for. The next one is not looked at before the call returns, so a
  // condition meets what those before it have changed.
  virtual void Unpack(const Each& each) const { each(*this); }
  virtual std::string GetGroupId() const { return ""; }             // rewards with the same one are shown as one
  virtual void Randomize() {}                                       // draws the amount
  virtual std::string GetRewardEffectTarget() const { return ""; }  // where its icon flies to
  virtual std::string ToString() const;                             // for the log
};

using Reward = std::shared_ptr<RewardDef>;
using Rewards = std::vector<Reward>;

std::string GetIcon(const RewardDef& reward);
std::string GetDefaultIcon(const RewardDef& reward);
std::string GetEffectTarget(const RewardDef& reward);
bool HasIcon(const RewardDef& reward);  // else no card shows it
bool HasTag(const RewardDef& reward, std::string_view tag);
std::vector<const RewardDef*> Unpack(const Rewards& rewards);  // as things are now
Rewards Group(const Rewards& rewards);                         // like ones added up, in copies
std::string InWords(const Rewards& rewards);                   // "Gold × 3,000", a line each: needs no grammar

struct IRewardApplier {
  virtual ~IRewardApplier() = default;
  virtual bool CanBeApplied(const RewardDef& reward) = 0;
  virtual void Apply(const RewardDef& reward, ResourceChangedReason reason) = 0;
  virtual std::optional<bool> IsNeeded(const RewardDef& reward) = 0;
};

template <class T>
struct RewardApplier : IRewardApplier {
  using Type = T;
  virtual bool CanBeApplied(const T& reward) { return true; }
  virtual void Apply(const T& reward, ResourceChangedReason reason) = 0;
  // Whether the player still lacks it: what one has once, or what nothing is left for. Gold has no opinion.
  virtual std::optional<bool> IsNeeded(const T& reward) { return std::nullopt; }

  bool CanBeApplied(const RewardDef& reward) final { return CanBeApplied(dynamic_cast<const T&>(reward)); }
  void Apply(const RewardDef& reward, ResourceChangedReason reason) final {
    Apply(dynamic_cast<const T&>(reward), reason);
  }
  std::optional<bool> IsNeeded(const RewardDef& reward) final { return IsNeeded(dynamic_cast<const T&>(reward)); }
};

class RewardsController {
public:
  // `params` say in reports what the reward was for. A part that fails ends the rest of the reward.
  void Apply(const RewardDef& reward, ResourceChangedReason reason, const std::string& params = {});
  void Apply(const Rewards& rewards, ResourceChangedReason reason, const std::string& params = {});
  // For what was paid: a part that fails is logged, and the player gets all others.
  void ApplyAll(const Rewards& rewards, ResourceChangedReason reason, const std::string& params = {});
  bool CanBeApplied(const RewardDef& reward);
  bool IsAlreadyApplied(const RewardDef& reward);  // all of its parts; throws where nobody can say
  // Whether the player lacks any of it; nothing when it is all of a kind that one can always use. Such parts don't
  // count beside others: 600 gold don't sell a coat twice.
  std::optional<bool> IsNeeded(const Rewards& rewards);

private:
  IRewardApplier& GetApplier(const RewardDef& reward);
  void ApplySingleReward(const RewardDef& part, ResourceChangedReason reason, const std::string& params);
  std::unordered_map<std::type_index, std::unique_ptr<IRewardApplier>> appliers;  // by the exact kind of reward
};

namespace detail {
using MakeApplier = std::unique_ptr<IRewardApplier> (*)();
bool AddRewardApplier(const std::type_info& reward, MakeApplier make);
}  // namespace detail

}  // namespace model

// Made when the first reward of its kind is given, with the services that its constructor asks for.
#define REWARD_APPLIER(T)                                                                                   \
  [[maybe_unused]] static const bool ENGINE_JOIN(applier, __COUNTER__) = ::model::detail::AddRewardApplier( \
      typeid(T::Type), []() -> std::unique_ptr<::model::IRewardApplier> { return Create<T>(); });
