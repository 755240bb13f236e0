/*
 * Holds the rules and the saved state of the card game: the pack of card ids, the charges of the
 * hat, the cooldowns and whether a pick is owed. Start() continues a pack or begins one, charges
 * fill the hat, ShowAd() trades them for a pick, and TakeRandomReward() uses that pick up. MayPick
 * carries the right to pick from one step to the next and through a restart. Callers ask
 * CanBeStarted() before Start(), and Stop() freezes the charging clock until the next level.
 */
#include "game/events/cards/picker.h"

#include "engine/core/random.h"
#include "game/ads/ads_controller.h"
#include "game/analytics/resources.h"
#include "game/foundation/service.h"
#include "game/model/sections.h"
#include "game/ui/elements/tutorial_state.h"

namespace events {

REFLECT(PickerContextDef, void, Id, Restriction)
REFLECT(PickerRewardDef, void, Id, Weight, DefaultReward, SpecialRewards)
REFLECT_ENUM(PickerLayout, Right, Left, WithProgress)
REFLECT(PickerDef, void, Layout, AdPlacementId, CanBeStarted, Cooldown, FirstChargingTimeMin, FirstChargingTimeMax,
        OtherChargingTimeMin, OtherChargingTimeMax, DelayBeforeOpenOtherItems, OpeningTimeRange,
        DelayBeforeClosingItems, DelayBeforeAutoOpening, FlyingRewardDelay, MaximumChargesCount, AdsBehaviourCooldown,
        Contexts, Restrictions, Rewards)
SECTION(PickerDef, "Picker")
REFLECT(PickerSave, void, LastInitialisationTime, ChargeCount, LastChargingTime, ChargingCooldown, ElapsedChargingTime,
        AdsWatched, Rewards, IsCompleted, IsAdsShowed, MayPick)
SAVED_SECTION(PickerData, "Picker")
SERVICE(PickerController)

PickerSave PickerData::Save() const {
  // PacksSinceAd is stored as two flags: 0 gives true, true; 1 gives false, true; 2 or more gives
  // false, false. Restore() counts the false ones, so 5 comes back as 2, which is enough because
  // the code only asks whether it is below 2.
  return {LastInitialisationTime,
          ChargeCount,
          LastChargingTime,
          ChargingCooldown,
          ElapsedChargingTime,
          AdsWatched,
          Rewards,
          IsCompleted,
          {PacksSinceAd < 1, PacksSinceAd < 2},
          MayPick};
}
void PickerData::Restore(const PickerSave& save) {
  LastInitialisationTime = save.LastInitialisationTime;
  LastChargingTime = save.LastChargingTime;
  ChargeCount = save.ChargeCount;
  ChargingCooldown = save.ChargingCooldown;
  ElapsedChargingTime = save.ElapsedChargingTime;
  AdsWatched = save.AdsWatched;
  PacksSinceAd = static_cast<int>(std::ranges::count(save.IsAdsShowed, std::optional(false)));
  IsCompleted = save.IsCompleted;
  Rewards = save.Rewards;
  MayPick = save.MayPick;
}

using model::ResourceChangedReason;
constexpr auto Charge = "PickerCharge";

static bool Refuse(const std::string& why) {
  Console::Log("[Picker] Can't be started, because " + why);
  return false;
}

bool PickerController::CanBeStarted() {
  if (!Def.CanBeStarted) return Refuse("AB-group is not valid");
  // This changes state as well as asking. It must come before the check of IsCompleted, or a
  // finished pack would still be refused after its cooldown.
  if (IsCooldownReached()) data.IsCompleted = false;
  if (!IsPasses(Def.Restrictions)) return Refuse("restrictions are not completed");
  if (data.IsCompleted) return Refuse("cooldown not reached");
  if (!Get<ads::AdsController>().IsAdAvailable(Def.AdPlacementId)) return Refuse("ads is not available");
  if (ui::IsTutorialPlaying()) return Refuse("tutorial was started");
  return true;
}

// Whoever has taken a card for an ad lately finds the new ones there. Others do after a while; until then the hat is
// full.
bool PickerController::Start() {
  IsEnabled = true;
  if (CanContinue() && !PrepareRewards().empty()) {
    // Time away from the level doesn't count. With 40 seconds run before Stop() and 1000 now, the
    // clock is set to 960.
    if (data.ElapsedChargingTime != 0) data.LastChargingTime = Now() - std::exchange(data.ElapsedChargingTime, 0);
    DataChanged();
    return data.MayPick;  // the game was cut off before
  }
  // Worked out before StartPack(), which changes both values it reads. With one pack since the
  // last ad this one is free, and the count becomes 2; the next is free only after
  // AdsBehaviourCooldown.
  bool isFree = data.PacksSinceAd < 2 || Now() - data.LastInitialisationTime > Def.AdsBehaviourCooldown;
  StartPack();
  data.MayPick = isFree;
  // Must follow StartPack(), which empties the hat.
  if (!isFree) ChargePickerImmediately();
  return isFree;
}

void PickerController::Stop() {
  if (!std::exchange(IsEnabled, false) || data.IsCompleted) return;
  // A clock that was set back gives 0 here, not a negative time.
  data.ElapsedChargingTime = static_cast<int>(std::max<std::int64_t>(Now() - data.LastChargingTime, 0));
}

void PickerController::StartPack() {
  // Leftover charges are booked as spent before they are cleared, so that the totals received and
  // spent agree.
  if (data.ChargeCount > 0) analytics::TrackSpend(Charge, data.ChargeCount, ResourceChangedReason::PickerRestart);
  data.LastInitialisationTime = data.LastChargingTime = Now();
  data.ChargeCount = data.ElapsedChargingTime = data.AdsWatched = 0;
  data.PacksSinceAd += 1;
  data.IsCompleted = false;
  data.Rewards.clear();
  for (auto& card : Def.Rewards) data.Rewards.push_back(card.Id);
  DrawChargingTime();
  DataChanged();
}

void PickerController::DrawChargingTime() {
  // The counts must be up to date before the call. After an ad the charges are 0 again, but
  // AdsWatched isn't, so the other range applies.
  bool isFirst = data.ChargeCount == 0 && data.AdsWatched == 0;
  data.LastChargingTime = Now();
  data.ChargingCooldown = isFirst ? Random::Range(Def.FirstChargingTimeMin, Def.FirstChargingTimeMax + 1)
                                  : Random::Range(Def.OtherChargingTimeMin, Def.OtherChargingTimeMax + 1);
  Get<state::GameStateController>().Save("PickerCharged");
}

void PickerController::TryToAddCharge() {
  if (!IsFullCharged()) {
    data.ChargeCount += 1;
    analytics::TrackReceive(Charge, 1, ResourceChangedReason::PickerCharge);
  }
  // A full hat gains nothing, yet its cooldown starts again.
  DrawChargingTime();
  DataChanged();
}

void PickerController::ChargePickerImmediately() {
  if (IsFullCharged()) return;
  analytics::TrackReceive(Charge, Def.MaximumChargesCount - data.ChargeCount, ResourceChangedReason::PickerCharge);
  data.ChargeCount = Def.MaximumChargesCount;
  DrawChargingTime();
  DataChanged();
}

bool PickerController::IsAdAvailable() const { return Get<ads::AdsController>().IsAdAvailable(Def.AdPlacementId); }

Task<bool> PickerController::ShowAd() {
  // Asked before the ad is shown, because CanBeStarted() also depends on one being available.
  bool isNew = !CanContinue() && CanBeStarted();
  auto view = co_await Get<ads::AdsController>().UsePlacement(Def.AdPlacementId, ResourceChangedReason::PickerReward);
  if (view.Status != ads::AdStatus::Viewed) co_return false;
  // StartPack() resets AdsWatched and raises PacksSinceAd, so it has to come before both are set
  // for this ad.
  if (isNew) StartPack();
  data.AdsWatched += 1;
  data.PacksSinceAd = 0;
  data.MayPick = true;
  Get<state::GameStateController>().Save("PickerPaid");
  if (int charges = std::exchange(data.ChargeCount, 0))
    analytics::TrackSpend(Charge, charges, ResourceChangedReason::PickerReward);
  DataChanged();
  co_return true;
}

// ---- the cards ----

const PickerRewardDef* PickerController::Find(int id) const {
  auto found = std::ranges::find(Def.Rewards, id, &PickerRewardDef::Id);
  return found == Def.Rewards.end() ? nullptr : &*found;
}

const model::Reward& PickerController::RewardOf(const PickerRewardDef& card) const {
  // The order of SpecialRewards decides: if two contexts apply, the one listed first on the card
  // wins.
  for (auto& [context, reward] : card.SpecialRewards)
    for (auto& known : Def.Contexts)
      if (known.Id == context && IsPasses(known.Restriction)) return reward;
  return card.DefaultReward;
}

std::vector<model::Reward> PickerController::PrepareRewards() const {
  std::vector<model::Reward> rewards;
  // Ids from a save that no longer have a card are passed over, not removed.
  for (int id : data.Rewards)
    if (auto* card = Find(id)) rewards.push_back(RewardOf(*card));
  return rewards;
}

model::Reward PickerController::TakeRandomReward() {
  // Removed first, so that Find() can't return null in the sums below.
  std::erase_if(data.Rewards, [this](int id) { return !Find(id); });
  if (data.Rewards.empty()) throw std::logic_error("Picker. There is no card left");
  float sum = 0;
  for (int id : data.Rewards) sum += Find(id)->Weight;
  float luck = Random::Value() * sum;
  // Weights 1, 3 and 6 add up to 10. A value of .35 gives 3.5, then 2.5 after the first card and
  // -.5 after the second, which is drawn.
  auto drawn = std::ranges::find_if(data.Rewards, [&](int id) { return (luck -= Find(id)->Weight) <= 0; });
  // Rounding can leave a little luck after the last card; the first is taken then.
  if (drawn == data.Rewards.end()) drawn = data.Rewards.begin();
  auto reward = RewardOf(*Find(*drawn));
  data.MayPick = false;
  data.Rewards.erase(drawn);
  DrawChargingTime();
  if (data.Rewards.empty()) {
    // Set before Stop(), which then has no charging time to keep. The change reported afterwards
    // lets the level remove the hat.
    data.IsCompleted = true;
    Stop();
    DataChanged();
  }
  return reward;
}

int PickerController::GetTimeToRestart() const {
  // Counted from the start of the pack, not its end: begun at 1000 with a cooldown of 3600, it has
  // 600 left at 4000.
  return static_cast<int>(std::max<std::int64_t>(Def.Cooldown + data.LastInitialisationTime - Now(), 0));
}

int PickerController::GetTimeToCharge() const {
  // Outside a level the frozen time counts: stopped after 12 of 30 seconds, it stays at 18.
  auto run = IsEnabled ? Now() - data.LastChargingTime : data.ElapsedChargingTime;
  return static_cast<int>(std::max<std::int64_t>(data.ChargingCooldown - run, 0));
}

}  // namespace events
