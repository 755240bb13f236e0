/*
 * Decides whether a placement may show an ad, shows it and gives the reward: for an ad, for a
 * ticket, or at once to subscribers. UsePlacement chooses between SkipByAdTicket and ShowAd, and a
 * success on either path goes through Give, which applies the rewards and saves. UnlockTime is
 * asked before an ad, and UseLimits uses up limits and cooldowns after one. Times are the
 * milliseconds of GetUtcTime, but the player's age is in seconds. Further down come the ads at the
 * start and on return, and conditions and analytics parameters about past views.
 */
#include "game/ads/ads_controller.h"

#include "engine/core/format.h"
#include "game/analytics/resources.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/economy/subscription.h"
#include "game/platform/advertising_id.h"
#include "game/ui/sound/sound_manager.h"
#include "game/ui/windows/window_manager.h"

namespace ads {

SERVICE(AdsController)

namespace {

enum class AdViewStatus { Start, Click, Complete, AdTicketUsed };
REFLECT_ENUM(AdViewStatus, Start, Click, Complete, AdTicketUsed)

struct AdViewEvent {
  AdType Type{};
  std::string PlacementId;
  int Counter = 0;  // ads of this kind since the start
  AdViewStatus Status{};
  int ad_placement_view_counter = 0;
};
REFLECT(AdViewEvent, void, Type, PlacementId, Counter, Status, ad_placement_view_counter)

struct AdPlacementView {
  AdType ad_type{};
  std::string ad_placement;
  int ad_placement_view_counter = 0;
  std::string ad_ticket_skip_is_active;
};
REFLECT(AdPlacementView, void, ad_type, ad_placement, ad_placement_view_counter, ad_ticket_skip_is_active)

struct AdStatusEvent {
  std::string idfa, ad_placement, failure_reason;
};
REFLECT(AdStatusEvent, void, idfa, ad_placement, failure_reason)

struct AdTargetEvent {};  // tells only its name
REFLECT(AdTargetEvent, void)

void SendTarget(const char* id) { analytics::Send(AdTargetEvent{}, {.Id = id, .WithCommonParams = false}); }

// Reads the counters as they are now, so what Counter says depends on whether Count has run yet.
void SendView(const AdPlacementDef& placement, AdViewStatus status) {
  auto& data = Get<AdsData>();
  analytics::Send(AdViewEvent{.Type = placement.Type,
                              .PlacementId = placement.Id,
                              .Counter = data.GetStatPerSession(placement.Type),
                              .Status = status,
                              .ad_placement_view_counter = data.GetPlacementData(placement.Id).ShowCounter});
}

void TellOfNone() {
  if (Find<ui::WindowManager>()) ui::Window::Open("NoAdsWindow");
}

}  // namespace

// A lock never reaches further than one period into the future, whatever the clock has done.
std::int64_t AdsController::UnlockTime(const AdPlacementDef& placement) {
  // -1 stands for no lock at all.
  std::int64_t last = -1;
  auto* view = data.FindPlacementData(placement.Id);
  // The stored time is trimmed too. With a period of 1000 at time 5000, a stored 20000 becomes
  // 6000, and it stays 6000 when asked again at 5500, since 6500 is later.
  if (view && placement.Limit)
    last = view->UnlockTime = std::min(view->UnlockTime, time.GetUtcTime() + Read(placement.Limit->Period));
  for (auto& id : placement.Cooldowns) last = std::max(last, cooldowns.GetUnlockTime(id));
  return last;
}
std::int64_t AdsController::GetAdUnlockTime(const std::string& placementId) {
  auto* placement = def.GetPlacementDef(placementId);
  return placement ? UnlockTime(*placement) : -1;
}
std::int64_t AdsController::GetAdLastViewTime(const std::string& placementId) const {
  auto* view = data.FindPlacementData(placementId);
  return view ? view->LastViewTime : -1;
}
// The very moment of unlocking still counts as locked.
bool AdsController::IsLimited(const AdPlacementDef& placement) {
  return (placement.Limit || !placement.Cooldowns.empty()) && UnlockTime(placement) >= time.GetUtcTime();
}

bool AdsController::IsAdAvailable(const std::string& placementId) {
  auto* placement = def.GetPlacementDef(placementId);
  if (!placement) return false;
  bool isReady = model::HasSubscription() || provider.IsAdAvailable(placement->Type), isPasses = placement->IsPasses(),
       isLimited = IsLimited(*placement);
  if (isReady && isPasses && !isLimited) {
    // Forgotten, so that the same reason is reported again if it comes back.
    refusals.erase(placementId);
    return true;
  }
  auto word = [](bool value) { return value ? "True" : "False"; };
  auto text =
      Format("isAdAvailable={0}, isPasses={1}, isLimited={2}, ", word(isReady), word(isPasses), word(isLimited));
  // The time left joins the text only after this comparison: it changes all the time and would
  // make each frame's refusal look new.
  if (std::exchange(refusals[placementId], text) == text) return false;  // views ask in every frame
  auto left = UnlockTime(*placement) - time.GetUtcTime();
  if (placement->Limit && !placement->Cooldowns.empty() && left > 0)
    text += "Limit is ending in " + std::to_string(left) + " ms";
  analytics::Send(AdStatusEvent{.idfa = Get<platform::AdvertisingIdProvider>().GetId().Value,
                                .ad_placement = placementId,
                                .failure_reason = text},
                  {.Id = "ad_status", .WithCommonParams = false});
  return false;
}

Completion<AdView> AdsController::ShowAd(const std::string& placementId, IfNone ifNone) {
  Completion<AdView> answer;
  if (!IsAdAvailable(placementId)) {
    Console::Log("AdController: ShowAd: Ad is not available");
    answer.Complete(AdView{});
    if (ifNone == IfNone::Tell && !provider.IsShowing()) TellOfNone();  // else a second tap: one comes
  } else if (auto placement = *def.GetPlacementDef(placementId); model::HasSubscription()) {
    // Subscribers get the reward without an ad, but limits hold for them too. Nothing is counted
    // or sent as a view.
    UseLimits(placement);
    answer.Complete(Give(placement));
  } else {
    // This copy of answer shares its state with the one returned, and Show completes it when the
    // ad is over.
    Detach(Show(std::move(placement), ifNone, answer));
  }
  return answer;
}

AdView AdsController::Give(const AdPlacementDef& placement) {
  rewards.ApplyAll(placement.Rewards, ResourceChangedReason::AdShown);
  state.Save("AdShown");
  return {AdStatus::Viewed, placement.Rewards};
}

Task<> AdsController::Show(AdPlacementDef placement, IfNone ifNone, Completion<AdView> answer) {
  if (placement.Type == AdType::RewardedVideo) SendTarget("WatchRewardedVideo");
  SendView(placement, AdViewStatus::Start);
  AdResult result;
  {
    ui::Mute mute;
    // An ad that fails while it plays comes back as a result, not as an exception, so WatchAgain
    // is still reached.
    session.DontWatchOnce();
    result = co_await provider.ShowAd(placement.Type, placement.Id);
    session.WatchAgain();
  }
  AdView view{result.Status};
  if (result.Status == AdStatus::Viewed) {
    // Limits and counts come before Give, so that its save comes after them. SendMarketingEvents
    // compares exact counts and needs Count to have run.
    UseLimits(placement);
    Count(placement.Type);
    view = Give(placement);
    if (result.NumClicks > 0) SendView(placement, AdViewStatus::Click);
    SendView(placement, AdViewStatus::Complete);
    SendMarketingEvents(placement.Type);
    // Asked before Complete, while somebody may still be waiting. The reward has been given either
    // way.
    if (placement.Type == AdType::RewardedVideo && !answer.IsAwaited())
      Console::Error("[Ads] " + placement.Id + " was watched, and nobody waits for it any more: see Context::ToEnd");
  }
  answer.Complete(std::move(view));
  if (result.Status == AdStatus::Failed && ifNone == IfNone::Tell) TellOfNone();
  ui::SoundManager::RefreshAudioSettings();
}

void AdsController::UseLimits(const AdPlacementDef& placement) {
  auto& view = data.GetPlacementData(placement.Id);
  view.LastViewTime = time.GetUtcTime();
  // With a Count of 3 the third view locks the placement, and SetLimitation puts Counter back to
  // 0.
  if (placement.Limit && ++view.Counter >= Read(placement.Limit->Count)) SetLimitation(placement.Id);
  for (auto& id : placement.Cooldowns) try {
      // A cooldown that fails is logged and the others still run, and so does Give afterwards: a
      // wrong id costs nobody the reward.
      cooldowns.UseCooldown(id);
    } catch (...) {
      Console::Exception(std::current_exception(), "[Ads] " + placement.Id);
    }
}

void AdsController::Count(AdType type) {
  // Ads on opening the app count as interstitials.
  bool isRewarded = type == AdType::RewardedVideo;
  ++(isRewarded ? data.NumViewedRewardedVideo : data.NumViewedInterstitial);
  ++(isRewarded ? data.NumViewedRewardedVideoPerSession : data.NumViewedInterstitialPerSession);
}

void AdsController::SendMarketingEvents(AdType type) {
  constexpr int Day = 86400;
  int age = player.GetTimeFromFirstLaunch(), rewarded = data.NumViewedRewardedVideo,
      others = data.NumViewedInterstitial;
  // The last one that was missing has just been watched, of either kind.
  auto reaches = [&](int most, int least) {
    return (others == most && rewarded >= least) || (others > most && rewarded == least);
  };
  if (age <= Day) {
    // The kind is checked because a view of the other kind leaves this count at 3 and would send
    // the event again.
    if (type == AdType::Interstitial && others == 3) SendTarget("3IntsDay0");
    if (type == AdType::RewardedVideo && rewarded == def.RewardedVideoDayTarget) SendTarget("RewardedVideoDayTarget");
    if (type == AdType::RewardedVideo && rewarded == 3) SendTarget("3RevDay0");
    if (reaches(2, 1)) SendTarget("2Ints1RevDay0");
    if (reaches(1, 2)) SendTarget("1Ints2RevDay0");
    if (reaches(3, 2)) SendTarget("3Ints2RevDay0");
  }
  // The sum grows by one with each view, so it passes 5 just once, whatever the kinds.
  if (age <= 2 * Day && rewarded + others == 5) SendTarget("5AdsDay1");
}

// A subscriber keeps the ticket while the placement is free for him, and spends one only when a
// limit or a condition stands in the way.
bool AdsController::TakesTicket(const std::string& placementId) {
  auto* placement = def.GetPlacementDef(placementId);
  return placement && placement->IsWorthTicket && tickets.HasAdTickets() &&
         !(model::HasSubscription() && IsAdAvailable(placementId));
}

Completion<AdView> AdsController::UsePlacement(const std::string& placementId, ResourceChangedReason reason,
                                               IfNone ifNone) {
  return TakesTicket(placementId) ? SkipByAdTicket(placementId, reason) : ShowAd(placementId, ifNone);
}

Completion<AdView> AdsController::SkipByAdTicket(const std::string& placementId, ResourceChangedReason reason) {
  Completion<AdView> answer;
  auto* found = def.GetPlacementDef(placementId);
  if (!found || !tickets.HasAdTickets()) {
    answer.Complete(AdView{});
    return answer;
  }
  auto placement = *found;
  // Spent before Give, so that its save comes after both the spending and the reward. Limits are
  // neither asked nor used up: a ticket works while the ad is locked, and Counter stays as it was.
  resources.Spend(model::ResourceType::AdTicket, 1, reason);
  data.GetPlacementData(placementId).LastViewTime = time.GetUtcTime();
  answer.Complete(Give(placement));
  SendView(placement, AdViewStatus::AdTicketUsed);
  return answer;
}

// Raises ShowCounter, which SendView only reads, so it belongs where an offer comes into view and
// not in every frame.
void AdsController::UpdatePlacementShowInfo(const std::string& placementId) {
  auto* placement = def.GetPlacementDef(placementId);
  if (!placement) return;
  analytics::Send(AdPlacementView{.ad_type = placement->Type,
                                  .ad_placement = placementId,
                                  .ad_placement_view_counter = ++data.GetPlacementData(placementId).ShowCounter,
                                  .ad_ticket_skip_is_active = TakesTicket(placementId) ? "yes" : "no"});
}

void AdsController::ShowAdTicketOfferWindow() {
  constexpr auto Cooldown = "AdTicketsCooldown";
  if (!tickets.IsAdTicketsAvailable() || !cooldowns.IsUnlocked(Cooldown) ||
      resources.HasEnough(model::ResourceType::AdTicket, 1))
    return;
  // Starts as the window opens, so closing it quickly doesn't bring it back sooner.
  cooldowns.UseCooldown(Cooldown);
  ui::Window::Open("AdTicketOfferWindow");
}

void AdsController::SetLimitation(const std::string& placementId) {
  auto* placement = def.GetPlacementDef(placementId);
  if (!placement || !placement->Limit) return;
  auto& view = data.GetPlacementData(placementId);
  view.Counter = 0;
  view.UnlockTime = time.GetUtcTime() + Read(placement->Limit->Period);
}

void AdsController::ResetAdsViewTime() {
  // Counter and UnlockTime stay, so limits still hold. GetAdLastViewTime answers -1 again, as for
  // a placement never viewed.
  for (auto& view : data.Placements) view.LastViewTime = -1;
}

Task<> ShowAdTask(std::string placementId) {
  auto& ads = Get<AdsController>();
  // Asked first, so a missing ad passes without ShowAd's log line. The refusal itself is still
  // reported.
  if (ads.IsAdAvailable(placementId)) co_await ads.ShowAd(placementId, AdsController::IfNone::Silence);
}

AT(Prepare, BeforeAll, "Ads at the start", [] { return ShowAdTask("ColdStart"); })

namespace {

// An ad for players who come back to the running game, and stay a second.
struct AdOnReturn {
  Subscription paused;
  explicit AdOnReturn(ApplicationEventProvider& application) {
    paused = application.ApplicationPaused.Subscribe([this](bool isPaused) {
      // Whoever leaves again within the second stops the wait, and no ad comes.
      if (isPaused) scope.Stop();
      else Detach(Show());
    });
  }
  Task<> Show() {
    co_await DelayReal(1);
    co_await ShowAdTask("SoftLaunch");
  }
  Scope scope;
};
// Made by the Get below, after the ads at the start: pauses before that go unheard.
SERVICE(AdOnReturn)
AT(Prepare, After("Ads at the start"), "Ads on return", [] { Get<AdOnReturn>(); })

struct AdViewedRecentlyRestrictionDef : model::RestrictionDef {
  std::string AdPlacementId;
  int Duration = 0;
  bool IsPasses() const override {
    // A skip by ticket sets the last view time as well, so it counts as a view here. Exactly
    // Duration ago still passes.
    return Get<TimeProvider>().GetUtcTime() - Get<AdsController>().GetAdLastViewTime(AdPlacementId) <= Duration;
  }
};
REFLECT(AdViewedRecentlyRestrictionDef, model::RestrictionDef, AdPlacementId, Duration)

struct AdTypeViewedRecentlyRestrictionDef : model::RestrictionDef {
  ads::AdType AdType{};
  model::IntValue Duration;
  bool IsPasses() const override {
    // At time 100000 with a Duration of 30000, a view at 70000 still counts, while the -1 of a
    // placement never viewed doesn't.
    auto since = Get<TimeProvider>().GetUtcTime() - Read(Duration);
    return std::ranges::any_of(Get<AdsDef>().Placements, [&](auto& placement) {
      return placement.Type == AdType && Get<AdsController>().GetAdLastViewTime(placement.Id) >= since;
    });
  }
};
REFLECT(AdTypeViewedRecentlyRestrictionDef, model::RestrictionDef, AdType, Duration)

}  // namespace

COMMON_PARAM("AdViews", [] {
  // Rewarded videos only, over all sessions. Find may come back with nothing, and the event must
  // still go out.
  auto* data = Find<AdsData>();
  return data ? std::int64_t{data->NumViewedRewardedVideo} : analytics::EventValue("");
})
COMMON_PARAM("IsRewardedVideoAvailable", [] {
  auto* provider = Find<AdProvider>();
  return analytics::EventValue(provider && provider->IsAdAvailable(AdType::RewardedVideo));
})

}  // namespace ads
