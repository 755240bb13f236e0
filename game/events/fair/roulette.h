#pragma once
#include "game/events/fair/fair.h"
#include "game/foundation/random_generator.h"

// Tobi's bicycle wheel, between the two stalls. Its sectors give likes and goods that the player doesn't have yet.
// Where it stops next is known before it turns, and what is there is given and saved before anybody sees it turn.
namespace events {

enum class RouletteRewardType { Likes, Level, Decor, Skin, Minion };
struct FairRouletteReward {
  RouletteRewardType Type{};
  std::string CategoryId, Id;  // who wears the clothes; of the good
  int Amount = 1;              // of likes
  int Quality = 0;             // how rare it looks
};

// As it is stored.
struct FairRouletteSave {
  std::vector<int> RewardPool, NumTakenRewards;
  std::vector<FairRouletteReward> GeneratedRewards;
  int NextRewardIdx = -1, NextRewardPoolIdx = 0;
  bool HasUnappliedReward = false;  // an older version hasn't given it yet
  bool HasUnseenReward = false;
  int NumSpins = 0, Seed = 0;
};
struct FairSave {
  FairRouletteSave Roulette;
};

struct FairRouletteData : Context {
  std::vector<int> RewardPool;                       // how often each kind is still to come in this round
  std::vector<int> NumTakenRewards;                  // … and was won in all
  std::vector<FairRouletteReward> GeneratedRewards;  // by sector
  int NextRewardIdx = -1, NextRewardPoolIdx = 0;     // where it stops next, or has stopped, and which kind that is
  bool HasUnappliedReward = false;                   // an older version has stopped there, and given nothing yet
  bool HasUnseenReward = false;                      // what it has stopped at is the player's; he hasn't seen it yet
  Property<int> NumSpins;                            // turns that are paid
  int Seed = 0;

  FairSave Save() const;
  void Restore(const FairSave& save);
};

class FairRouletteController {
public:
  FairRouletteController(const FairDef& def, FairRouletteData& data, FairController& fair,
                         state::GameStateController& state)
      : def(def.Roulette), data(data), fair(fair), state(state) {}

  const FairRouletteDef& GetDef() const { return def; }
  bool IsEnabled() const { return def.IsEnabled && !def.Tape.empty(); }
  void AddSpins(int amount, model::ResourceChangedReason reason);
  Property<int>& NumSpins() const { return data.NumSpins; }

  const std::vector<FairRouletteReward>& GetRewards();                     // new ones when the player has one of them
  std::optional<FairGood> GoodOf(const FairRouletteReward& reward) const;  // none: likes, or not for sale any more
  model::Reward Show(const FairRouletteReward& reward) const;              // as it looks
  int CountLeft(FairRouletteRewardType kind) const;                        // so often it stops there in this round
  bool CanSpin() const { return data.NumSpins > 0 && !data.HasUnseenReward; }
  int Spin();  // gives what was drawn and says where it is; throws without a turn
  model::Reward GetUnseenReward() const;
  void MarkAsSeen();
  void GiveUnappliedReward();

private:
  const FairRouletteReward& Next() const { return data.GeneratedRewards.at(data.NextRewardIdx); }
  void GiveNext();
  bool IsOutdated() const;
  void Fill();
  void Draw();
  const FairRouletteDef& def;
  FairRouletteData& data;
  FairController& fair;
  state::GameStateController& state;
  foundation::RandomGenerator random{[this] { return data.Seed; }, [this](int seed) { data.Seed = seed; }};
};

struct FairRouletteSpinRewardDef : model::RewardDef {
  std::string GetRewardType() const override { return "FairRouletteSpin"; }
  std::string GetDefaultIconName() const override { return "marketspin"; }
  std::string GetPicture() const override { return "Parts/wheel"; }
  std::string GetGroupId() const override { return "FairRouletteSpin"; }
};

}  // namespace events
