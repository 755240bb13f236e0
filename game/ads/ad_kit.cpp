/*
 * Keeps one ad of each kind loaded from a kit, and gives the provider the functions that ask for
 * it and show it. A loop in each AdUnit fills ad; Show takes it out, which is the loop's sign to
 * load the next.
 */
#include "game/ads/ad_kit.h"

#include "engine/core/time.h"

namespace ads {
namespace {

// One kind of ad that fills the screen.
class AdUnit {
public:
  AdUnit(AdType type, std::shared_ptr<IAdKit> kit) : type(type), kit(std::move(kit)) { Detach(KeepOneLoaded()); }
  bool IsLoaded() const { return ad && ad->Load == AdProgress::Done; }

  Task<AdResult> Show(std::string placement) {
    constexpr double Grace = 2;  // seconds in which a reward may still come
    if (!IsLoaded()) co_return AdResult{AdStatus::Failed};
    auto shown = std::exchange(ad, nullptr);
    kit->Show(type, placement, shown);
    co_await Until([&] { return shown->Show != AdProgress::Waiting; });
    if (shown->Show == AdProgress::Failed) co_return AdResult{AdStatus::Failed};
    bool isPaid = type == AdType::RewardedVideo;
    if (double end = Time::Real() + Grace; isPaid)
      co_await Until([&] { return shown->Reward != AdProgress::Waiting || Time::Real() >= end; });
    // A rewarded ad counts only if the reward came in time; other kinds count unless the kit says
    // it failed.
    bool isSeen = isPaid ? shown->Reward == AdProgress::Done : shown->Reward != AdProgress::Failed;
    co_return AdResult{isSeen ? AdStatus::Viewed : AdStatus::Aborted, shown->NumClicks};
  }

private:
  Task<> KeepOneLoaded() {
    while (true) {
      ad = std::make_shared<AdProgress>();
      kit->Load(type, ad);
      co_await Until([this] { return !ad || ad->Load == AdProgress::Failed; });
      // Only a failed load is followed by a pause; an ad that was taken is replaced at once.
      if (ad) co_await DelayReal(3);
    }
  }
  AdType type;
  std::shared_ptr<IAdKit> kit;
  std::shared_ptr<AdProgress> ad;

public:
  Scope scope;
};

}  // namespace

void UseAdKit(AdProvider& provider, std::shared_ptr<IAdKit> kit) {
  std::map<AdType, std::shared_ptr<AdUnit>> units;
  for (auto type : {AdType::Interstitial, AdType::RewardedVideo, AdType::AppOpen})
    units[type] = std::make_shared<AdUnit>(type, kit);
  // Copies just the AdSource part: whatever showed ads before becomes Acted, so a second call
  // moves the first kit there.
  provider.Acted = provider;
  provider.IsLoaded = [units](AdType type) { return units.contains(type) && units.at(type)->IsLoaded(); };
  provider.Play = [units](AdType type, std::string placement) { return units.at(type)->Show(std::move(placement)); };
}

}  // namespace ads
