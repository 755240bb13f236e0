/*
 * Tests, with a pretended kit and time advanced by hand, that loading goes on after failures, how
 * each ending is reported, and which of two kits testers get to see.
 */
#include "game/ads/ad_kit.h"

#include <gtest/gtest.h>

#include <thread>

#include "game/testing.h"

namespace ads {
namespace {

// A kit as phones have them: late, moody, and on a thread of its own.
struct PretendedKit : IAdKit {
  bool hasAds = true, canShow = true, pays = true;
  int loads = 0;
  void Load(AdType type, std::shared_ptr<AdProgress> progress) override {
    // Counts one kind only, since three units ask this kit for ads.
    loads += type == AdType::RewardedVideo;
    // Joined at once: the answer comes from another thread, but is there when Load returns.
    std::thread([=, this] { progress->Load = hasAds ? AdProgress::Done : AdProgress::Failed; }).join();
  }
  void Show(AdType, const std::string&, std::shared_ptr<AdProgress> progress) override {
    progress->NumClicks = 2;
    progress->Show = canShow ? AdProgress::Done : AdProgress::Failed;
    if (pays) progress->Reward = AdProgress::Done;
  }
};

TEST(AdKit, KeepsOneLoadedAndSaysHowItEnded) {
  TestGame game;
  auto kit = std::make_shared<PretendedKit>();
  AdProvider provider;
  kit->hasAds = false;
  UseAdKit(provider, kit);
  // With 3 seconds between attempts, 10 seconds bring about four.
  game.Advance(10);
  EXPECT_FALSE(provider.IsAdAvailable(AdType::RewardedVideo));
  EXPECT_GT(kit->loads, 2);  // it goes on asking
  kit->hasAds = true;
  game.Advance(4);
  auto watch = [&] {
    auto ad = provider.ShowAd(AdType::RewardedVideo, "EnergyStore");
    // Longer than the 2 seconds granted for a late reward, so an ad that doesn't pay has ended as
    // Aborted by then.
    game.Advance(4);
    return ad.Take();
  };
  auto result = watch();
  EXPECT_EQ(result.Status, AdStatus::Viewed);
  EXPECT_EQ(result.NumClicks, 2);
  kit->pays = false;
  EXPECT_EQ(watch().Status, AdStatus::Aborted);
  kit->canShow = false;
  EXPECT_EQ(watch().Status, AdStatus::Failed);
  EXPECT_FALSE(provider.IsAdAvailable(AdType::Banner));
}

TEST(AdKit, TestersSeeActedAdsInPlaceOfRealOnes) {
  TestGame game;
  auto acted = std::make_shared<PretendedKit>(), real = std::make_shared<PretendedKit>();
  AdProvider provider;
  UseAdKit(provider, acted);
  provider.IsOff = true;
  EXPECT_FALSE(provider.IsAdAvailable(AdType::RewardedVideo));  // no real ones yet
  UseAdKit(provider, real);
  // The two kits end differently, so the status tells which of them was shown.
  real->pays = false;
  for (bool isOff : {false, true}) {
    provider.IsOff = isOff;
    auto ad = provider.ShowAd(AdType::RewardedVideo, "EnergyStore");
    game.Advance(4);
    EXPECT_EQ(ad.Take().Status, isOff ? AdStatus::Viewed : AdStatus::Aborted);
  }
}

}  // namespace
}  // namespace ads
