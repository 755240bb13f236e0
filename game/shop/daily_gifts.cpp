/*
 * Gives the shop its presents that come back, free or for an ad. A def chooses the present in
 * GetGift: one kind draws by weight, the other goes through its list. DailyElement is the card; it
 * copies the choice into gift, works out from the cooldowns whether it can be taken, and grants
 * that copy on a click. The ids remembered in GlobalStoreController tie the two together, since
 * GetGift reads what an earlier click or draw wrote there.
 */
#include "game/shop/daily_gifts.h"

#include "game/ads/ads_controller.h"
#include "game/analytics/resources.h"
#include "game/foundation/random_utils.h"
#include "game/state/game_state_controller.h"
#include "game/ui/motion/flight.h"

namespace shop {

REFLECT(DailyElement, GlobalStorePageElement, RewardIcon, RewardAmount, NeedWatchAds, IsAcquired, Cooldown, LeftAd,
        MaxAd, OnGetClick, OnAdClick)
STORE_ELEMENT(DailyElement)

struct DailyRewardVariantDef {
  std::string Id;
  model::Restrictions Restriction;
  model::Rewards Rewards;
  int Weight = 1;
};
REFLECT(DailyRewardVariantDef, void, Id, Restriction, Rewards, Weight)

static bool AreUnlocked(const std::vector<std::string>& cooldowns) {
  // An empty list counts as unlocked, so a def without UpdateCooldowns draws anew at each call of
  // GetGift.
  return std::ranges::all_of(cooldowns, [](auto& id) { return Get<model::CooldownsController>().IsUnlocked(id); });
}

// One of several, by luck. What was drawn stays until it may be drawn anew.
struct AdDailyRewardStoreElementDef : DailyGiftDef {
  // Cooldowns go along with the gift and lock its taking; UpdateCooldowns decide when another
  // variant may be drawn.
  std::vector<std::string> Cooldowns, UpdateCooldowns;
  std::vector<DailyRewardVariantDef> RewardVariants;

  std::optional<DailyGift> GetGift() const override {
    auto& store = Get<GlobalStoreController>();
    auto make = [this](const DailyRewardVariantDef& variant) {
      // Only the first reward of a variant is given. A variant without rewards yields a null one,
      // which GetElements and ShowGift treat as no gift.
      return DailyGift{variant.Id, variant.Rewards.empty() ? nullptr : variant.Rewards[0], Cooldowns};
    };
    auto& last = AdPlacementsId.empty() ? store.GetLastFreeReward() : store.GetLastAdReward();
    if (!AreUnlocked(UpdateCooldowns) && !last.empty()) {
      auto found = std::ranges::find(RewardVariants, last, &DailyRewardVariantDef::Id);
      // If the remembered id is no longer among the variants, there is no gift until the update
      // cooldowns unlock, rather than a new draw.
      return found == RewardVariants.end() ? std::nullopt : std::optional(make(*found));
    }
    std::vector<const DailyRewardVariantDef*> candidates;
    for (auto& variant : RewardVariants)
      if (IsPasses(variant.Restriction)) candidates.push_back(&variant);
    auto* drawn =
        GetWeightedRandom(candidates, [&](int index) { return static_cast<float>(candidates[index]->Weight); });
    if (!drawn) return std::nullopt;
    // A draw for an ad is remembered at once, so merely asking for the gift changes the store's
    // state. A free one is remembered when it is taken, in OnGetClick.
    if (!AdPlacementsId.empty()) store.SetLastActivatedAdReward((*drawn)->Id);
    return make(**drawn);
  }
  std::vector<std::string> GetAllElementNames() const override {
    std::vector<std::string> names;
    for (auto& variant : RewardVariants) names.push_back(variant.Id);
    return names;
  }
};
// The base named here is StoreElementDef, so AdPlacementsId, a field of DailyGiftDef, is listed by
// hand.
REFLECT(AdDailyRewardStoreElementDef, StoreElementDef, AdPlacementsId, Cooldowns, UpdateCooldowns, RewardVariants)

struct RewardWithCooldownDef {
  std::string Id;
  std::vector<std::string> Cooldowns;
  model::Reward Reward;
};
REFLECT(RewardWithCooldownDef, void, Id, Cooldowns, Reward)

// One after the other; each day begins with the first.
struct AdOrderRewardDef : DailyGiftDef {
  std::vector<RewardWithCooldownDef> Rewards;

  std::optional<DailyGift> GetGift() const override {
    if (Rewards.empty()) return std::nullopt;
    auto last =
        std::ranges::find(Rewards, Get<GlobalStoreController>().GetLastFreeReward(), &RewardWithCooldownDef::Id);
    // With a, b and c in the list, a is followed by b and c by a again; an id that isn't in the
    // list also leads to a.
    auto& next = last == Rewards.end() || last + 1 == Rewards.end() ? Rewards[0] : last[1];
    return DailyGift{next.Id, next.Reward, next.Cooldowns};
  }
  std::vector<std::string> GetAllElementNames() const override { return {}; }  // each is news when it can be taken
};
REFLECT(AdOrderRewardDef, StoreElementDef, AdPlacementsId, Rewards)

StoreElements DailyGiftDef::GetElements() const {
  auto gift = GetGift();
  if (!gift || !gift->Reward || gift->Reward->GetAmount() == 0) return {};
  return {{gift->Id, Priority, ElementTemplate, "DailyElement", nullptr}};
}

std::optional<bool> DailyGiftDef::IsFree() const {
  if (!AdPlacementsId.empty()) return std::nullopt;
  auto gift = GetGift();
  return gift && AreUnlocked(gift->Cooldowns);
}

bool IsEnergyFree() {
  for (auto& page : Get<GlobalStoreController>().GetStoreElements())
    for (auto& element : page.Elements) {
      auto* def = dynamic_cast<const DailyGiftDef*>(element.Def.get());
      auto gift = def ? def->GetGift() : std::nullopt;
      if (!gift || !gift->Reward || TypeName(*gift->Reward) != "OverEnergyRewardDef") continue;
      auto* placement = Get<ads::AdsDef>().GetPlacementDef(def->AdPlacementsId);
      // For an ad the placement's cooldowns decide, as in ShowGift; without a placement the gift's
      // own do.
      if (AreUnlocked(placement ? placement->Cooldowns : gift->Cooldowns)) return true;
    }
  return false;
}

DailyElement::DailyElement(const StoreElementData& data)
    : GlobalStorePageElement(data), def(std::dynamic_pointer_cast<const DailyGiftDef>(data.Def)) {
  if (!def) throw std::runtime_error("it is no gift");
  // ShowGift reads NeedWatchAds, so it has to be set first.
  NeedWatchAds = !def->AdPlacementsId.empty();
  ShowGift();
  updates = Get<GlobalStoreController>().OnElementsUpdates.Subscribe([this] {
    // A present that can still be taken is left alone, as GetGift might draw another in its place.
    // While an ad runs, the gift it is watched for has to stay too.
    if (!IsAcquired || isWatching) return;
    UpdateCounter();
    if (!IsAcquired) ShowGift();  // the next one is there
  });
}

void DailyElement::ShowGift() {
  auto next = def->GetGift();
  if (!next || !next->Reward) return;
  gift = std::move(*next);
  // The ad uses the cooldowns of its placement, so they replace the gift's own and the counter
  // follows them.
  if (NeedWatchAds)
    if (auto* placement = Get<ads::AdsDef>().GetPlacementDef(def->AdPlacementsId))
      gift.Cooldowns = placement->Cooldowns;
  RewardIcon = model::GetDefaultIcon(*gift.Reward);
  RewardAmount = gift.Reward->GetAmount();
  UpdateCounter();
}

void DailyElement::UpdateCounter() {
  auto& cooldowns = Get<model::CooldownsController>();
  auto now = Get<TimeProvider>().GetUtcTime();
  std::int64_t unlock = 0;
  // The longest lock counts: locks until 1000 and 4000 give 4000. Without a lock 0 remains, and
  // the gift can be taken.
  for (auto& id : gift.Cooldowns)
    if (!cooldowns.IsUnlocked(id)) unlock = std::max(unlock, cooldowns.GetUnlockTime(id));
  Cooldown = unlock;
  IsAcquired = unlock != 0;
  if (!NeedWatchAds || gift.Cooldowns.empty()) return;
  auto& def = cooldowns.GetCooldownDef(gift.Cooldowns.back());
  auto& data = cooldowns.GetCooldownData(gift.Cooldowns.back());
  // A last use before the present refill period makes Counter stale. With a count of 3 and a
  // Counter of 2, 1 ad is left within the period, 3 once a new one has begun, and 0 while locked.
  bool isOver = def.Refill && data.UseTime < def.Refill->GetStartOfPeriod(now);
  MaxAd = Read(def.Count);
  LeftAd = IsAcquired ? 0 : isOver ? MaxAd.Value() : MaxAd - data.Counter;
}

void DailyElement::OnGetClick() {
  if (IsAcquired || NeedWatchAds) return;
  auto& cooldowns = Get<model::CooldownsController>();
  for (auto& id : gift.Cooldowns) cooldowns.GetCooldownDef(id);  // throws before anything has changed
  for (auto& id : gift.Cooldowns) cooldowns.UseCooldown(id);
  // AdOrderRewardDef finds the next in its list by this id.
  Get<GlobalStoreController>().SetLastActivatedFreeReward(gift.Id);
  ApplyReward();
}

void DailyElement::OnAdClick() {
  if (NeedWatchAds && !IsAcquired && !isWatching) Detach(ToEnd(WatchAd()));
}

Task<> DailyElement::WatchAd() {
  // Set before the first wait, so a second tap starts no other ad.
  isWatching = true;
  auto view = co_await Get<ads::AdsController>().ShowAd(def->AdPlacementsId);  // it uses the cooldowns
  isWatching = false;
  if (view.Status != ads::AdStatus::Viewed) co_return;
  // Written again, since a GetGift elsewhere may have drawn and stored another id during the ad.
  Get<GlobalStoreController>().SetLastActivatedAdReward(gift.Id);
  ApplyReward();
}

void DailyElement::ApplyReward() {
  Get<model::RewardsController>().Apply(*gift.Reward, model::ResourceChangedReason::FreeDailyGlobalStoreRewards);
  Get<state::GameStateController>().Save("DailyGiftTaken");
  UpdateCounter();
  // The reward is applied and saved by now. The flight is only for show, and without a Store it is
  // left out.
  Node* window = Store ? Store->SceneObject() : nullptr;
  if (!window) return;
  for (auto* card : window->AllBelow<ItemDataContext>())
    if (card->Context.get() == this) ui::FlyReward(ui::MiddleOf(card->Object()), *gift.Reward);
}

}  // namespace shop
