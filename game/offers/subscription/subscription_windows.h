#pragma once
#include "game/analytics/offers.h"
#include "game/model/actions.h"
#include "game/offers/subscription/subscription.h"
#include "game/ui/windows/window.h"

namespace offers {

std::string GetCostPerPeriod(const SubscriptionDurationDef& duration);  // "6.99 €/month"

// Offers one duration of a subscription. It stays open when the store has said no.
struct SubscriptionOfferWindow : ui::Window {
  Property<int> TrialDays;                           // for those who never had one
  Property<std::string> CostPerPeriod, Description;  // "6.99 €/month"; the same, or "7 days free, then 6.99 €/month"
  bool HasPages;                                     // of the terms, and of what happens to one's data

  // The placement is where it was opened, for reports; else the open windows tell.
  SubscriptionOfferWindow(std::string view, const SubscriptionVariantDef* variant, std::string placement = {});
  void OnSubscribeButtonClick() { Detach(ToEnd(Subscribe())); }
  void OnCloseButtonClick() { Destroy(); }
  void OnTermsOfUseButtonClick();
  void OnPrivacyPolicyButtonClick();

protected:
  virtual void OnSubscribed() {}
  const std::string placement;
  std::string productId;
  analytics::OfferViewResult result;
  bool bringsDailyReward = true;  // at once, when the thanks have been closed

private:
  Task<> Subscribe();
  void ShowPrice(const SubscriptionDurationDef& duration);
  Subscription language;
};

struct SubscriptionWindow : SubscriptionOfferWindow {
  Property<bool> IsFolded;  // its conditions, until the player asks for them
  bool CanRestorePurchases;

  explicit SubscriptionWindow(const std::string& parentWindow);
  void OnConditionsButtonClick() { IsFolded = !IsFolded; }
  void OnRestoreIapsButtonClick() { Detach(Restore()); }

private:
  Task<> Restore();
};

struct VipSubscriptionModel : SubscriptionOfferWindow {
  explicit VipSubscriptionModel(const std::string& source);

protected:
  void Dispose() override;
};

void ShowNoAdsOffer();  // the player has asked for it

// Gives what a subscription brings each day, if it is time, and shows it until the player has collected it.
Task<model::ActionResult> ShowDailySubscriptionRewards();

}  // namespace offers
