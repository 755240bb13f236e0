/*
 * Adds developer cheats for ads, tickets and their cooldowns. Small functions build the entries
 * that recur, pairing a title with an action, and some titles carry the present balance or the
 * time left. Actions find their services when they are pressed. Ads played from here go straight
 * to AdProvider, past AdsController, while the resets work on the controllers' own state. Two
 * entries flip IsOff, the flag that the integration window reports.
 */
#include "game/foundation/cheats.h"

#include <fmt/format.h>

#include "game/ads/ads_controller.h"
#include "game/ads/banners.h"
#include "game/analytics/resources.h"
#include "game/foundation/time_provider.h"
#include "game/model/economy/cooldowns.h"
#include "game/ui/windows/custom_window.h"

namespace ads {
namespace {

using model::ResourceType, model::ResourceChangedReason;

Cheat Play(const char* name, AdType type, const char* placement) {  // whatever limits there are; it pays nothing
  // The lambda copies its values because it runs after this function has returned. Nobody waits
  // for the result, so the task is detached.
  return {name, [=] { Detach(Get<AdProvider>().ShowAd(type, placement)); }};
}
std::string Left(const std::string& cooldown) {
  auto until = Get<model::CooldownsController>().GetUnlockTime(cooldown);
  // No lock is reported as -1 and shown as 00:00:00. With 3725 seconds left the parts are 1, 62 %
  // 60 = 2 and 5, which gives 01:02:05; hours are not wrapped, so a day and an hour read 25:00:00.
  auto left = until == -1 ? 0 : until - Get<TimeProvider>().GetUtcTime();
  return fmt::format("{:02}:{:02}:{:02}", left / 3600, left / 60 % 60, left % 60);
}
Cheat Reset(const char* name, const char* cooldown) {
  // The time is put into the title when the entry is built, not when it is pressed.
  return {fmt::format("{} ({})", name, Left(cooldown)),
          [=] { Get<model::CooldownsController>().ResetCooldown(cooldown); }};
}
Cheat AddTickets(int amount) {
  return {Format("+{0} AdTickets (now is {1})", amount, Get<model::ResourcesController>().Get(ResourceType::AdTicket)),
          [=] { Get<model::ResourcesController>().Add(ResourceType::AdTicket, amount, ResourceChangedReason::None); }};
}

void ShowIntegration() {
  auto& provider = Get<AdProvider>();
  std::string text = provider.IsOff ? "Real ones are off\n" : "";
  // Lists the three kinds that the cheats here can play, and asks the provider about each at this
  // moment.
  for (auto type : {AdType::Interstitial, AdType::RewardedVideo, AdType::AppOpen})
    text += EnumName(type) + (provider.IsAdAvailable(type) ? ": loaded\n" : ": not loaded\n");
  ui::Make<ui::MessageWindow>("Ad Integration", text)->SetActive(true);
}

// The first entry makes up its own banner, so content and restrictions have no say, and without a
// size it gets the smallest icon. The second looks up its id in content and does nothing if that
// is not allowed.
CHEATS_AT(After("FAVORITES"), "AudioBanner",
          {"Show banner", [] { Get<AudioBannerProvider>().ShowAudioAd({.IsEnabled = true, .Id = "TestAudioBanner"}); },
           true},
          {"Show banner (using controller)", [] { ShowAudioAd("AudioCoreBanner"); }})
CHEATS_AT(After("AudioBanner"), "AD TICKETS", AddTickets(1), AddTickets(10),
          {Format("Reset AdTickets (now is {0})", Get<model::ResourcesController>().Get(ResourceType::AdTicket)),
           [] {
             Get<model::ResourcesController>().ResetResource(ResourceType::AdTicket, ResourceChangedReason::None);
           }},
          Reset("Reset AdTickets cdwn", "AdTicketsCooldown"))
CHEATS_AT(After("UI"), "AD", Play("PlayRewardedVideo", AdType::RewardedVideo, "QuestGold"),
          Play("PlayInterstitial", AdType::Interstitial, "StartLevel"),
          Play("PlayAppOpen", AdType::AppOpen, "ColdStart"), {"Show Ad Integration", ShowIntegration, true},
          {"ResetAdsViewTime", [] { Get<AdsController>().ResetAdsViewTime(); }},
          {"Reset Energy Shop Cooldown", [] { Get<AdsController>().ClearLimitation("EnergyStore"); }},
          Reset("Reset No Ads cdwn", "NoAdsOfferCooldown"))
CHEATS("AD|FAVORITES", {"Switch off Ads", [] { Get<AdProvider>().IsOff = true; }, true})
CHEATS("AD", {"Turn on Ads", [] { Get<AdProvider>().IsOff = false; }, true})

}  // namespace
}  // namespace ads
