#pragma once
#include "game/ads/ad_provider.h"
#include "game/ads/ad_tickets.h"
#include "game/model/economy/cooldowns.h"
#include "game/state/game_state_controller.h"
#include "game/state/session_watcher.h"

// Through this the player watches an ad, or pays with a ticket, and gets what the placement gives:
//
//   auto view = co_await Get<AdsController>().UsePlacement("EnergyStore", ResourceChangedReason::GetEnergyByAdTicket);
//   if (view.Status == AdStatus::Viewed) …
//
// The answer always comes, once; a refused ad has failed, and the player is told. What was given is saved by then.
// Whoever has paid for no adverts gets at once what one gives, within its limits.
namespace ads {

using model::ResourceChangedReason;

struct AdView {
  AdStatus Status = AdStatus::Failed;
  model::Rewards Rewards;  // they are the player's already
};

class AdsController {
public:
  AdsController(AdsDef& def, AdsData& data, AdProvider& provider, AdTicketsController& tickets, TimeProvider& time,
                model::RewardsController& rewards, model::ResourcesController& resources,
                model::CooldownsController& cooldowns, state::PlayerController& player, state::SessionWatcher& session,
                state::GameStateController& state)
      : def(def),
        data(data),
        provider(provider),
        tickets(tickets),
        time(time),
        rewards(rewards),
        resources(resources),
        cooldowns(cooldowns),
        player(player),
        session(session),
        state(state) {}

  bool IsAdAvailable(const std::string& placementId);
  // Whether the next one there takes a ticket of the player's: never where it brings less than that costs.
  bool TakesTicket(const std::string& placementId);
  bool IsLimited(const AdPlacementDef& placement);
  std::int64_t GetAdUnlockTime(const std::string& placementId);  // -1 when nothing locks it
  std::int64_t GetAdLastViewTime(const std::string& placementId) const;

  enum class IfNone { Tell, Silence };  // the second where the player gets what he wants all the same
  Completion<AdView> ShowAd(const std::string& placementId, IfNone ifNone = IfNone::Tell);
  // Shows an ad, or takes a ticket, also while no ad is to be had.
  Completion<AdView> UsePlacement(const std::string& placementId, ResourceChangedReason reason,
                                  IfNone ifNone = IfNone::Tell);
  Completion<AdView> SkipByAdTicket(const std::string& placementId, ResourceChangedReason reason);

  void UpdatePlacementShowInfo(const std::string& placementId);  // the player sees the button of an ad
  void ShowAdTicketOfferWindow();                                // if it is time for it

  void SetLimitation(const std::string& placementId);
  void ClearLimitation(const std::string& placementId) { data.GetPlacementData(placementId).UnlockTime = 0; }
  void ResetAdsViewTime();

private:
  Task<> Show(AdPlacementDef placement, IfNone ifNone, Completion<AdView> answer);
  AdView Give(const AdPlacementDef& placement);
  void UseLimits(const AdPlacementDef& placement);
  void Count(AdType type);
  void SendMarketingEvents(AdType type);
  std::int64_t UnlockTime(const AdPlacementDef& placement);

  AdsDef& def;
  AdsData& data;
  AdProvider& provider;
  AdTicketsController& tickets;
  TimeProvider& time;
  model::RewardsController& rewards;
  model::ResourcesController& resources;
  model::CooldownsController& cooldowns;
  state::PlayerController& player;
  state::SessionWatcher& session;
  state::GameStateController& state;
  std::map<std::string, std::string> refusals;  // as last reported

public:
  Scope scope;
};

// An ad that belongs to a moment of the game, until it is over. An empty placement has none.
Task<> ShowAdTask(std::string placementId);

}  // namespace ads
