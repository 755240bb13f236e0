/*
 * Keeps what the player has paid for and hands out what it brings. A report from the store reaches
 * SubscriptionApplier, which finds the product and passes its id and expiry to
 * ContinueSubscription. That one updates the saved data, gives the periodic reward and lengthens
 * the endless energy; its answer, whether a new period has begun, decides if the purchase is
 * counted and tracked. At Init, Resume first derives the flag from the saved expiry, and only then
 * does the applier begin to listen. The restrictions at the end let content ask about the same
 * state.
 */
#include "game/offers/subscription/subscription.h"

#include "engine/core/time.h"
#include "game/analytics/analytics.h"
#include "game/analytics/resources.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/economy/purchases.h"
#include "game/model/sections.h"
#include "game/offers/gifts/daily_rewards.h"
#include "game/offers/receipts/receipts.h"
#include "game/offers/subscription/subscription_windows.h"
#include "game/state/definitions/definitions.h"

namespace offers {

using model::ResourceChangedReason;

REFLECT_ENUM(SubscriptionConditionVisibility, ShowAlways, ShowOnce, ShowNever)
REFLECT(SubscriptionDurationDef, void, Name, ProductId, Duration, TrialDays, IsPopular)
REFLECT(SubscriptionVariantDef, void, Id, Durations, DailyReward, PeriodicReward, Buffs)
REFLECT(SubscriptionVariantSelectionDef, void, Id, Restrictions)
REFLECT(SubscriptionDef, void, DefaultVariant, ConditionVisibility, VipSubscriptionEnabled, DefaultVariantSelectionList,
        VipVariantSelectionList, Variants, BannersRestrictions, StartGameRestrictions)
SECTION(SubscriptionDef, "Subscription")
REFLECT(SubscriptionData, Context, ProductId, SubscriptionNumber, ExpireTime, LastDailyRewardTime, AutoShowCounter,
        ManualShowCounter)
SAVED_SECTION(SubscriptionData, "Subscription")
SERVICE(SubscriptionController)
SERVICE(model::ISubscription, [] { return &Get<SubscriptionController>(); })

bool SubscriptionVariantDef::HasProductId(std::string_view productId) const {
  return std::ranges::find(Durations, productId, &SubscriptionDurationDef::ProductId) != Durations.end();
}
const SubscriptionDurationDef& SubscriptionVariantDef::Offered() const {
  // The first one marked popular wins, wherever it stands: of "week" and a popular "month" it is
  // "month".
  auto found = std::ranges::find(Durations, true, &SubscriptionDurationDef::IsPopular);
  if (found == Durations.end()) throw std::out_of_range("The subscription " + Id + " has no popular duration");
  return *found;
}

static const SubscriptionVariantDef* Select(const SubscriptionDef& def,
                                            const std::vector<SubscriptionVariantSelectionDef>& list,
                                            std::string_view usual) {
  // The order of the list is its priority: the first entry whose restrictions pass is taken, and
  // the usual id only when none does. An id without a variant still gives null.
  auto found = std::ranges::find_if(list, [](auto& entry) { return IsPasses(entry.Restrictions); });
  return def.GetVariant(found == list.end() ? usual : found->Id);
}
const SubscriptionVariantDef* SubscriptionDef::GetVariant(std::string_view id) const {
  auto found = std::ranges::find(Variants, id, &SubscriptionVariantDef::Id);
  // This points into Variants, so it holds only as long as that vector isn't changed.
  return found == Variants.end() ? nullptr : &*found;
}
const SubscriptionVariantDef* SubscriptionDef::GetDefaultVariant() const {
  return Select(*this, DefaultVariantSelectionList, DefaultVariant);
}
const SubscriptionVariantDef* SubscriptionDef::GetVipVariant() const {
  return Select(*this, VipVariantSelectionList, SubscriptionController::Vip);
}
const SubscriptionVariantDef* SubscriptionDef::FindVariantByProductId(std::string_view productId) const {
  auto found = std::ranges::find_if(Variants, [&](auto& variant) { return variant.HasProductId(productId); });
  return found == Variants.end() ? nullptr : &*found;
}

bool SubscriptionController::ContinueSubscription(const std::string& productId, std::int64_t expireTime) {
  // Looked up before anything is written, so a product of no variant leaves the saved data as it
  // was.
  auto* variant = def.FindVariantByProductId(productId);
  if (!variant) {
    Console::Error("[Subscription] No variant is sold as " + productId);
    return false;
  }
  // Written for a repeated report too, since GetVariant finds the variant by it.
  data.ProductId = productId;
  // The expiry alone tells a new period. The first report of a month finds 0 and is new; the same
  // expiry told again is equal, not less, and isn't.
  bool isNewPeriod = data.ExpireTime < expireTime;
  // Only the part that isn't paid yet is added to the buff. Paid until day 30 with an hour won, it
  // ends at day 30 and an hour; a renewal until day 60 adds 30 days, and the hour still comes
  // last. After a gap it counts from now, not from the old expiry.
  if (isNewPeriod) {
    ++data.SubscriptionNumber;
    // Hours that the player has won come after it, as before.
    if (auto begins = std::max(data.ExpireTime, time.GetUtcTime()); begins < expireTime)
      buffs.ActivateBuff(TimedBuffsController::InfiniteEnergy, expireTime - begins);
    // This has to come after the buff, which is reckoned from the old expiry.
    data.ExpireTime = expireTime;
    if (auto& gift = variant->PeriodicReward) rewards.ApplyAll({gift}, ResourceChangedReason::SubscriptionPeriodic);
  }
  // These are applied at each report, not only when a period begins; empty entries are passed
  // over.
  for (auto& buff : variant->Buffs)
    if (buff) buff->Apply();
  // Set after the expiry and the product, so whoever listens to the change, such as
  // SubscriptionOffered, finds them up to date.
  data.HasSubscription = true;
  // This never shortens the buff: it only helps when the buff would end before the paid time does.
  buffs.ActivateUntil(TimedBuffsController::InfiniteEnergy, data.ExpireTime);
  state.Save("ContinueSubscription");
  return isNewPeriod;
}

model::Rewards SubscriptionController::TryAccrueDailyReward() {
  auto* variant = GetVariant();
  // Both are needed: the flag may be set while the product id belongs to no variant.
  if (!HasSubscription() || !variant) throw std::logic_error("Игрок должен иметь подписку");
  // The saved time is in UTC but the day is that of the player's clock, hence the conversion. An
  // empty list means that today's reward has been taken.
  if (!Get<DailyRewardsController>().IsNewDay(Time::ToLocal(data.LastDailyRewardTime))) return {};
  model::Rewards daily;
  for (auto* part : model::Unpack({variant->DailyReward})) daily.push_back(Clone(*part));
  rewards.ApplyAll(daily, ResourceChangedReason::SubscriptionDaily);
  // Stamped before the save; otherwise a restart could find the old date and give the reward
  // twice.
  data.LastDailyRewardTime = time.GetUtcTime();
  state.Save("AccrueDailySubscriptionReward");
  return daily;
}

void SubscriptionController::ShowSubscriptionWindow(const std::string& source) {
  // Only the VIP window makes use of the source; the plain one ignores it.
  if (def.VipSubscriptionEnabled) ui::Make<VipSubscriptionModel>(source)->SetActive(true);
  else ui::Make<SubscriptionWindow>(source)->SetActive(true);
}

namespace {

struct TrialSubscriptionEvent {
  std::string purchase_placement;
};
REFLECT(TrialSubscriptionEvent, void, purchase_placement)
struct PaidSubscriptionEvent {
  std::string purchase_placement;
};
REFLECT(PaidSubscriptionEvent, void, purchase_placement)

// Hears what the store tells of subscriptions, also at each start.
class SubscriptionApplier {
public:
  SubscriptionApplier(model::InAppService& store, model::InAppsController& inApps, model::GameRewardApplier& others,
                      SubscriptionController& subscription, state::GameStateController& state)
      : inApps(inApps), others(others), subscription(subscription), state(state) {
    told = store.SubscriptionPurchased.Subscribe([this](const model::SubscriptionPurchasedArgs& args) { Apply(args); });
  }

private:
  void Apply(const model::SubscriptionPurchasedArgs& args) {
    auto& sku = args.Product.ProductId;
    // The store speaks of skus, while variants are found by the product's own id. RegisterPurchase
    // below takes the sku again.
    auto* product = inApps.FindProductBySku(sku);
    if (!product) throw std::runtime_error("Product not found: " + sku);
    bool isNewPeriod = subscription.ContinueSubscription(product->Id, args.ExpireDate);
    Console::Important("[Subscription] " + product->Id + (isNewPeriod ? " has begun" : " goes on") + " until " +
                       std::to_string(args.ExpireDate));
    // A repeated report ends here, or each start would count the same purchase again.
    if (!isNewPeriod) return;
    if (!args.IsTrial) inApps.RegisterPurchase(sku, args.Product.TransactionId);
    // A renewal that the store makes by itself unlocks no cashback, nor does a trial.
    if (!args.IsTrial && args.InitiatedByUser) Get<CashbackController>().TryUnlockNextReward();
    if (args.NeedToTrack) Track(args);
    if (!args.IsTrial) others.TrackNumber(args);
    state.Save("SubscriptionPurchased", true);  // the player's other device counts it
  }
  // A trial sends only its own event; a paid period also reports revenue.
  void Track(const model::SubscriptionPurchasedArgs& args) {
    if (args.IsTrial)
      return analytics::Send(TrialSubscriptionEvent{args.PurchasePlacement}, {.Attribution = {.Token = "subtry"}});
    others.TrackRevenue(args);
    analytics::Send(PaidSubscriptionEvent{args.PurchasePlacement}, {.Attribution = {.Token = "subpay"}});
  }

  model::InAppsController& inApps;
  model::GameRewardApplier& others;
  SubscriptionController& subscription;
  state::GameStateController& state;
  Subscription told;
};
SERVICE(SubscriptionApplier)
AT(Init, Before("Model"), "Subscription", [] {
  // HasSubscription isn't among the reflected fields of SubscriptionData, so it is worked out from
  // the expiry at each start.
  Get<SubscriptionController>().Resume();
  Get<SubscriptionApplier>();  // the store tells right after
})

struct HasSubscriptionRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override { return model::HasSubscription(); }
};
REFLECT(HasSubscriptionRestrictionDef, model::RestrictionDef)

struct VipSubscriptionRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override { return Get<SubscriptionDef>().VipSubscriptionEnabled; }
};
REFLECT(VipSubscriptionRestrictionDef, model::RestrictionDef)

struct HasNoAdsSubscriptionRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override {
    auto& subscription = Get<SubscriptionController>();
    auto* variant = subscription.GetVariant();
    // The variant is still found after the expiry, as the product id stays, so the flag has to be
    // asked as well.
    return subscription.HasSubscription() && variant && variant->Id == SubscriptionController::NoAds;
  }
};
REFLECT(HasNoAdsSubscriptionRestrictionDef, model::RestrictionDef)

COMMON_PARAM("IsActiveSubscriber", [] {
  // Without the section the answer is false rather than an error.
  auto* data = Find<SubscriptionData>();
  return analytics::EventValue(data && data->HasSubscription);
})

}  // namespace
}  // namespace offers
