#pragma once
#include "engine/core/ordered_map.h"
#include "game/ads/ads_controller.h"

// A wheel of rewards that turns for an ad or a ticket. Each sector comes up as often as it is meant to before the wheel
// begins anew.
namespace offers {

// A condition under which sectors give something else.
struct RouletteContextDef {
  std::string Id;
  model::Restrictions Restriction;
  std::string ButtonIcon;  // on the button that opens the wheel
};
struct RouletteSectorDef {
  float Weight = 0;  // its chance among those that are left
  int Amount = 0;    // how often it comes up in a round
  model::Reward DefaultReward;
  OrderedMap<std::string, model::Reward> SpecialRewards;  // by context; the first one that is on counts
  model::Reward GetReward(const std::vector<std::string>& contextIds) const;
};
struct RouletteDef {
  std::string AdPlacementId;
  std::vector<std::string> DefaultButtonIcons;
  int FirstSectorIdx = 0;  // where a player's first turn ever ends
  std::vector<RouletteContextDef> Contexts;
  std::vector<RouletteSectorDef> Sectors;
};

struct RouletteData : Context {
  std::vector<int> SectorAmounts;     // what is left of this round, by sector
  Property<int> NumAttempts;          // turns in the player's life
  model::Reward LastGeneratedReward;  // paid and drawn, but not yet the player's. It is saved, so that no kill takes it
  std::vector<std::string> ContextIds;  // that were on when the wheel was last shown
};

class RouletteController {
public:
  RouletteController(RouletteDef& def, RouletteData& data, ads::AdsController& ads, model::RewardsController& rewards,
                     state::GameStateController& state)
      : def(def), data(data), ads(ads), rewards(rewards), state(state) {}

  const std::string& AdPlacementId() const { return def.AdPlacementId; }
  bool IsAvailable() const;
  bool HasGeneratedReward() const { return data.LastGeneratedReward != nullptr; }
  std::vector<std::string> GetContextIds() const;
  std::vector<std::string> GetRouletteButtonIcons() const;
  model::Rewards PrepareRewards();  // what each sector gives now; the next turn keeps to it

  // Takes a ticket or shows the ad, and draws. Answers the sector, or -1 when it wasn't paid. Throws while a reward
  // waits.
  Completion<int> GenerateReward();
  model::Reward ApplyReward();  // gives what was drawn; null, and logged, when there is nothing
  int GenerateRewardIdx();

private:
  Task<> Draw(Completion<int> answer);
  RouletteDef& def;
  RouletteData& data;
  ads::AdsController& ads;
  model::RewardsController& rewards;
  state::GameStateController& state;
  bool isPaying = false;

public:
  Scope scope;
};

}  // namespace offers
