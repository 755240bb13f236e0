#pragma once
#include "engine/core/event.h"
#include "game/foundation/time_provider.h"
#include "game/model/restrictions.h"
#include "game/model/rewards.h"

// Bibi's cards: who paints charges her hat, and a full one lets him pick a card, for an ad. A pack has one card of each
// kind, and lasts some hours.
namespace events {

struct PickerContextDef {
  std::string Id;
  model::Restrictions Restriction;
};
struct PickerRewardDef {
  int Id = 0;
  float Weight = 0;
  model::Reward DefaultReward;
  OrderedMap<std::string, model::Reward> SpecialRewards;  // the first whose context is on is given instead
};
enum class PickerLayout { Right = 0, Left, WithProgress };  // where the hat stands; the last: above the picture

struct PickerDef {
  std::string AdPlacementId;
  bool CanBeStarted = false;
  int Cooldown = 0;  // of a pack, from its start. All times are seconds
  int FirstChargingTimeMin = 0, FirstChargingTimeMax = 0;
  int OtherChargingTimeMin = 0, OtherChargingTimeMax = 0;
  float DelayBeforeOpenOtherItems = 0, OpeningTimeRange = 0, DelayBeforeClosingItems = 0, DelayBeforeAutoOpening = 0;
  float FlyingRewardDelay = 0;
  int MaximumChargesCount = 0;
  int AdsBehaviourCooldown = 0;
  PickerLayout Layout = PickerLayout::Left;
  std::vector<PickerContextDef> Contexts;
  model::Restrictions Restrictions;
  std::vector<PickerRewardDef> Rewards;
};

struct PickerSave {  // as it is stored
  std::int64_t LastInitialisationTime = 0;
  int ChargeCount = 0;
  std::int64_t LastChargingTime = 0;
  int ChargingCooldown = 0, ElapsedChargingTime = 0, AdsWatched = 0;
  std::vector<int> Rewards;
  bool IsCompleted = false;
  std::vector<std::optional<bool>> IsAdsShowed;  // for each of the last two packs
  bool MayPick = false;
};
struct PickerData {
  std::int64_t LastInitialisationTime = 0, LastChargingTime = 0;
  int ChargeCount = 0, ChargingCooldown = 0;
  int ElapsedChargingTime = 0;  // while no picture is open, time stands still
  int AdsWatched = 0;
  int PacksSinceAd = 0;
  bool IsCompleted = false;
  bool MayPick = false;      // a card is paid, or free, and not picked yet
  std::vector<int> Rewards;  // cards that are left

  PickerSave Save() const;
  void Restore(const PickerSave& save);
};

class PickerController {
public:
  PickerController(const PickerDef& def, PickerData& data, TimeProvider& time) : Def(def), data(data), time(time) {}
  const PickerDef& Def;
  Event<> DataChanged;
  bool IsEnabled = false;                                // a picture is open
  bool IsCompleted() const { return data.IsCompleted; }  // all cards are taken

  bool CanBeStarted();  // now, with a new pack or the last one
  bool Start();         // true: the cards lie there by themselves
  void Stop();

  int ChargeCount() const { return data.ChargeCount; }
  bool IsFullCharged() const { return data.ChargeCount >= Def.MaximumChargesCount; }
  bool IsChargeCooldownReceived() const { return Now() - data.LastChargingTime >= data.ChargingCooldown; }
  void TryToAddCharge();
  void ChargePickerImmediately();
  bool IsAdAvailable() const;
  Task<bool> ShowAd();  // for the cards

  std::vector<model::Reward> PrepareRewards() const;  // of the cards that are left
  model::Reward TakeRandomReward();                   // whoever draws gives it, and saves
  int GetTimeToRestart() const;
  // For testers.
  void ResetCooldown() { data.LastInitialisationTime = Now() - Def.Cooldown; }
  void ResetChargeCooldown() { data.LastChargingTime = Now() - data.ChargingCooldown; }
  int GetTimeToCharge() const;
  int ChargingCooldown() const { return data.ChargingCooldown; }

private:
  std::int64_t Now() const { return time.GetUtcTime(); }
  bool IsCooldownReached() const { return Now() - data.LastInitialisationTime >= Def.Cooldown; }
  bool CanContinue() const { return !IsCooldownReached() && !data.IsCompleted; }
  void StartPack();
  void DrawChargingTime();
  const PickerRewardDef* Find(int id) const;
  const model::Reward& RewardOf(const PickerRewardDef& card) const;
  PickerData& data;
  TimeProvider& time;
};

}  // namespace events
