/*
 * Turns every AdPaid event from the bus into an "ad_impression" report with attribution data, and
 * adds up what interstitials and rewarded videos pay within 86400 seconds of the stored install
 * time. The sum, the install time and a done flag are kept in the "AdRevenue" storage. Once the
 * day is over, the next check, at construction or after an ad, reports the sum and sets the flag,
 * so that later checks stay silent.
 */
#include "game/ads/revenue.h"

#include "game/analytics/analytics.h"
#include "game/foundation/events_manager.h"
#include "game/foundation/key_value_storage.h"
#include "game/foundation/moments.h"
#include "game/foundation/time_provider.h"

// What ads pay is reported, each of them, and once the sum of a player's first day.
namespace ads {

REFLECT(AdPaid, IEvent, Type, Platform, Network, Unit, Placement, Revenue, Currency)

struct AdRevenueEvent {  // the names are the receiver's
  std::string ad_platform, ad_source, ad_unit_name, ad_format;
  double value = 0;
  std::string currency;
};
REFLECT(AdRevenueEvent, void, ad_platform, ad_source, ad_unit_name, ad_format, value, currency)
struct AdRevenue1DayEvent {
  double revenue = 0;
};
REFLECT(AdRevenue1DayEvent, void, revenue)

// What an ad is called there, and by those who attribute players.
struct AdNames {
  std::string Format, Type;
};
AdNames NamesOf(AdType type) {
  switch (type) {
    case AdType::Interstitial: return {"Interstitial", "interstitial"};
    case AdType::RewardedVideo: return {"RewardedVideo", "rewarded"};
    case AdType::Banner: return {"Banner", "banner"};
    case AdType::AudioIcon: return {"AudioBanner", "audio_banner"};
    case AdType::Immersive: return {"ImmersiveBanner", "Immersive"};
    case AdType::AppOpen: return {"AppOpen", "app_open"};
  }
  return {};
}

class AdRevenueController {
public:
  explicit AdRevenueController(AdsData& ads, TimeProvider& time) : ads(ads), time(time) {
    paid = Subscribe([this](const AdPaid& ad) { Track(ad); });
    // Catches a first day that ended while the game was closed, without waiting for an ad.
    Update();
  }

private:
  void Update() {  // the first day's sum, when that is over
    int now = static_cast<int>(time.GetUtcTime());
    if (!kept.GetInt("InstallTime")) kept.SetInt("InstallTime", now);
    // Counts from the stored second, not from midnight: 86399 seconds later is still the first
    // day, 86400 is not.
    isFirstDay = now - *kept.GetInt("InstallTime") < 86400;
    if (isFirstDay || kept.GetBool("IsCompleted").value_or(false)) return;
    analytics::Send(AdRevenue1DayEvent{Total()}, {.Id = "ad_revenue_1_day", .WithCommonParams = false});
    kept.SetBool("IsCompleted", true);
  }
  void Track(const AdPaid& ad) {
    auto names = NamesOf(ad.Type);
    analytics::Attribution worth{.Token = "ad_revenue", .Revenue = ad.Revenue, .CurrencyCode = ad.Currency};
    worth.PartnerParams["ad_type"] = names.Type;
    worth.PartnerParams["ad_paid_views_interstitial"] = std::int64_t{ads.NumViewedInterstitial};
    worth.PartnerParams["ad_paid_views_rewarded"] = std::int64_t{ads.NumViewedRewardedVideo};
    analytics::Send(AdRevenueEvent{ad.Platform, ad.Network, ad.Placement, names.Format, ad.Revenue, ad.Currency},
                    {.Id = "ad_impression", .WithCommonParams = false, .Attribution = std::move(worth)});
    // Must run before the sum is touched. It refreshes isFirstDay, so an ad that comes after the
    // day's end sets off the report of the old sum and isn't added to it.
    Update();
    if (isFirstDay && (ad.Type == AdType::Interstitial || ad.Type == AdType::RewardedVideo))
      kept.SetDouble("TotalRevenue", Total() + ad.Revenue);
  }
  double Total() const { return kept.GetDouble("TotalRevenue").value_or(0); }

  AdsData& ads;
  TimeProvider& time;
  KeyValueStorage kept{"AdRevenue"};
  bool isFirstDay = true;
  // Declared last and so destroyed first, before the storage its callback writes to.
  Subscription paid;
};
SERVICE(AdRevenueController)
AT(Init, "AdRevenue", [] { Get<AdRevenueController>(); })

}  // namespace ads
