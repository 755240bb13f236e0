#pragma once
#include "game/binding/context.h"
#include "game/binding/property.h"
#include "game/foundation/container.h"
#include "game/model/economy/buffs.h"
#include "game/model/economy/subscription.h"
#include "game/model/rewards.h"
#include "game/offers/subscription/timed_buffs.h"
#include "game/state/game_state_controller.h"

// A subscription: sold by the store in periods, which it reports again at every start. What it brings stands in
// content/definitions/Subscription.json.
namespace offers {

enum class SubscriptionConditionVisibility { ShowAlways, ShowOnce, ShowNever };

struct SubscriptionDurationDef {
  std::string Name, ProductId;
  std::string Duration;    // the key of its word: "month"
  int TrialDays = 0;       // for those who never had one
  bool IsPopular = false;  // the one that windows offer
};

struct SubscriptionVariantDef {
  std::string Id;
  std::vector<SubscriptionDurationDef> Durations;
  model::Reward DailyReward, PeriodicReward;  // to be collected each day; given as a period begins
  std::vector<std::shared_ptr<model::BuffDef>> Buffs;
  bool HasProductId(std::string_view productId) const;
  const SubscriptionDurationDef& Offered() const;  // throws when none is
};

struct SubscriptionVariantSelectionDef {
  std::string Id;
  model::Restrictions Restrictions;
};

struct SubscriptionDef {
  std::string DefaultVariant;
  SubscriptionConditionVisibility ConditionVisibility{};
  bool VipSubscriptionEnabled = false;  // the VIP window opens in place of the plain one
  std::vector<SubscriptionVariantSelectionDef> DefaultVariantSelectionList, VipVariantSelectionList;
  std::vector<SubscriptionVariantDef> Variants;
  model::Restrictions BannersRestrictions, StartGameRestrictions;

  // Null when there is no such variant.
  const SubscriptionVariantDef* GetVariant(std::string_view id) const;
  const SubscriptionVariantDef* GetDefaultVariant() const;
  const SubscriptionVariantDef* GetVipVariant() const;
  const SubscriptionVariantDef* FindVariantByProductId(std::string_view productId) const;
};

struct SubscriptionData : Context {
  Property<bool> HasSubscription;
  std::string ProductId;       // what the store has told of last
  int SubscriptionNumber = 0;  // periods that have begun
  std::int64_t ExpireTime = 0, LastDailyRewardTime = 0;
  int AutoShowCounter = 0, ManualShowCounter = 0;  // of the offer without ads
};

// Below models with a button that leads to a subscription: it goes as soon as the player has one.
struct SubscriptionOffered {
  Property<bool> IsOffered{!model::HasSubscription()};

private:
  engine::Subscription told =
      Get<SubscriptionData>().HasSubscription.OnChange.Subscribe([this] { IsOffered = !model::HasSubscription(); });
};

class SubscriptionController : public model::ISubscription {
public:
  static constexpr auto NoAds = "NoAdsSubscription", Vip = "VipSubscription";

  SubscriptionController(SubscriptionDef& def, SubscriptionData& data, TimedBuffsController& buffs,
                         model::RewardsController& rewards, TimeProvider& time, state::GameStateController& state)
      : def(def), data(data), buffs(buffs), rewards(rewards), time(time), state(state) {}

  bool HasSubscription() const override { return data.HasSubscription; }
  void ShowSubscriptionWindow(const std::string& source) override;
  const SubscriptionVariantDef* GetVariant() const { return def.FindVariantByProductId(data.ProductId); }

  // What is paid counts from the start on: the store may not answer, or be that of another device.
  void Resume() { data.HasSubscription = time.GetUtcTime() < data.ExpireTime; }
  // The store says so; true when a period has begun. One that it tells of again adds nothing.
  bool ContinueSubscription(const std::string& productId, std::int64_t expireTime);
  model::Rewards TryAccrueDailyReward();  // once in each day of the calendar; throws without a subscription
  bool IsSubscriptionBannersActive() const { return !HasSubscription() && IsPasses(def.BannersRestrictions); }
  bool IsShowBannerBeforeStartLevel() const { return !HasSubscription() && IsPasses(def.StartGameRestrictions); }

private:
  SubscriptionDef& def;
  SubscriptionData& data;
  TimedBuffsController& buffs;
  model::RewardsController& rewards;
  TimeProvider& time;
  state::GameStateController& state;
};

}  // namespace offers
