/*
 * Sends paid ads over the bus, during the first day and after it, and compares the amounts a
 * provider hears, in their order.
 */
#include "game/ads/revenue.h"

#include <gtest/gtest.h>

#include "game/analytics/analytics.h"
#include "game/foundation/events_manager.h"
#include "game/testing.h"

namespace ads {
namespace {

struct Paid : analytics::IAnalyticsProvider {
  // Static, because the controller owns the provider and destroys it when the providers are
  // replaced, before the test reads these.
  inline static std::string told;
  inline static std::string worth;
  void Attribute(const analytics::Attribution& ad, const analytics::EventParams& params) override {
    worth +=
        analytics::TextOf(*ad.PartnerParams.Find("ad_type")) + "/" + analytics::TextOf(*params.Find("ad_format")) + " ";
  }
  void SendEvent(const std::string& id, const analytics::EventParams& params) override {
    // "value" is in the report of one ad, "revenue" in that of the day, so one loop hears both.
    for (auto* name : {"value", "revenue"})
      if (auto* value = params.Find(name)) told += id + " " + analytics::TextOf(*value) + "\n";
  }
};

TEST(AdRevenue, IsToldAdByAdAndOnceForTheFirstDay) {
  TestGame game;
  game.Advance(1);
  std::vector<std::unique_ptr<analytics::IAnalyticsProvider>> providers;
  providers.push_back(std::make_unique<Paid>());
  analytics::AnalyticsController::SetProviders(std::move(providers));
  Emit(AdPaid{.Type = AdType::Interstitial, .Revenue = .5});
  Emit(AdPaid{.Type = AdType::Banner, .Revenue = 4});  // doesn't count for the day
  Emit(AdPaid{.Type = AdType::RewardedVideo, .Revenue = .25});
  // 90000 seconds are more than the 86400 of the first day. The next ad is told first, then the
  // day's .5 + .25 = 0.75; the one after it finds the flag set.
  game.Away(90000);
  Emit(AdPaid{.Type = AdType::Interstitial, .Revenue = 2});
  Emit(AdPaid{.Type = AdType::Interstitial, .Revenue = 2});
  analytics::AnalyticsController::SetProviders({});
  EXPECT_EQ(Paid::told,
            "ad_impression 0.5\nad_impression 4\nad_impression 0.25\n"
            "ad_impression 2\nad_revenue_1_day 0.75\nad_impression 2\n");
  EXPECT_TRUE(Paid::worth.starts_with("interstitial/Interstitial banner/Banner rewarded/RewardedVideo "));
}

}  // namespace
}  // namespace ads
