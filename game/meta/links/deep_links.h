#pragma once
#include "game/foundation/key_value_storage.h"
#include "game/foundation/time_provider.h"
#include "game/meta/links/deep_links_service.h"
#include "game/model/rewards.h"
#include "game/state/game_state_controller.h"

// What links bring: a gift that content knows by its id, once; or a promotion that is on for a while.
namespace meta {

struct DeepLinkRewardDef {
  std::string Id;
  model::Reward Reward;
  model::Restrictions Restrictions;
  std::vector<std::string> Tags;  // who hands it out
};
struct ExpirationTimeDef {
  virtual ~ExpirationTimeDef() = default;
  virtual std::int64_t GetExpirationTime() const = 0;  // in seconds of UTC
};
struct DeepLinkPromoDef {
  std::string Id;
  std::shared_ptr<ExpirationTimeDef> ExpirationTime;
};
struct DeepLinksDefs {
  std::vector<DeepLinkRewardDef> Rewards;
  std::vector<DeepLinkPromoDef> Promos;
};

struct DeeplinkPromoData {
  std::string Id;
  std::int64_t ExpirationTime = 0;
};
struct DeepLinksData {
  std::vector<std::string> UsedRewardIds;
  std::vector<DeeplinkPromoData> UsedPromoIds;  // in the order of their links
};
struct DeepLinksDeviceData {
  std::vector<std::string> RewardIds;  // not handed out yet; the newest first
};

class DeepLinksController {
public:
  DeepLinksController(DeepLinksDefs& def, DeepLinksData& data, DeepLinksService& service,
                      state::GameStateController& state, model::RewardsController& rewards, TimeProvider& time);
  void Initialize();
  void OnLinkReceived(const Deeplink& link);
  model::Rewards ClaimRewards(const std::string& tag);  // which are the player's now
  bool HasHadIt = false;                                // what the last link brings; until he has been told

private:
  void ProcessRewardLinks(const Deeplink& link);
  void ProcessPromoLinks(const Deeplink& link);
  const DeepLinkRewardDef* FindReward(const std::string& id) const;  // that can still be given
  void Save() const;

  DeepLinksDefs& def;
  DeepLinksData& data;
  DeepLinksDeviceData device;
  DeepLinksService& service;
  state::GameStateController& state;
  model::RewardsController& rewards;
  TimeProvider& time;
  KeyValueStorage storage{"deepLinks"};
  Subscription links;
};

}  // namespace meta
