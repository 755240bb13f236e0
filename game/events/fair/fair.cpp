/*
 * Runs the market where gold buys likes, and likes buy clothes, minions, slot items and pictures.
 * The goods aren't stored: they are gathered from the defs on each call, with restrictions checked
 * at that moment. A purchase checks ownership, spends, gives, saves and then announces, in that
 * order. Likes left over from the event are taken away, unless an exhibition is among the events
 * or the market is still serving. What the player has seen is kept apart, in a key-value storage.
 */
#include "game/events/fair/fair.h"

#include "game/analytics/resources.h"
#include "game/foundation/cheats.h"
#include "game/foundation/key_value_storage.h"
#include "game/foundation/service.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/live_events/events_controller.h"
#include "game/live_events/leftovers.h"
#include "game/meta/events/event_window.h"
#include "game/world/slots/slots_controller.h"

namespace events {

using model::ResourceChangedReason;
using model::ResourceType;

REFLECT(FairLikeCostDef, void, MinAmount, MaxAmount, Rate)
REFLECT(FairLikesDef, void, Cost)
REFLECT(FairRewardedSet, void, SetId, Restriction)
REFLECT(FairLevelsDef, void, Cost, RewardedSets)
REFLECT(FairSlotDef, void, ItemId, Cost, Restriction)
REFLECT(FairSlotsCategoryDef, void, Name, Items)
REFLECT(FairSlotsDef, void, Categories)
REFLECT_ENUM(FairRouletteRewardType, Likes50, Likes100, Likes150, Likes200, Level, Decor, SkinMinion)
REFLECT(FairRouletteRewardDef, void, Type, Quality, Amount)
REFLECT(FairRouletteDef, void, IsEnabled, Rewards, Tape, AdPlacementId, ProductId)
REFLECT(FairDef, void, Likes, Levels, Slots, Roulette)
SECTION(FairDef, "Fair")
REFLECT(FairEventData, live_events::IEventData, Openings)
REFLECT(FairEventSave, live_events::EventSave, NumOpenings)
SAVED_EVENTS(FairEventData, "FairEvents")
REFLECT(FairEventDef, live_events::EventDef, BonusLikesRestriction, BonusLikesAmount, HideTimer, EventName)
REFLECT(WardrobeFairDef, world::WardrobeItemAcquireDef, Reward, Cost)
REFLECT_ENUM(FairCategory, Skins, Levels, SlotItems, Minions)
SERVICE(FairController)

// Sets of pictures that say so are sold at the market.
struct FairRewardedLevelAcquirePolicyDef : library::RewardedLevelAcquirePolicyDef {
  static std::optional<FairGood> Find(const std::string& levelId) {
    return Get<FairController>().FindGood(FairCategory::Levels, levelId);
  }
  bool CanBePurchased(const std::string& levelId) const override {
    // Both are needed: a running event, and a set that is on sale to this player.
    return meta::FindEvent<FairEventData>() && Find(levelId);
  }
  std::string GetCostText(const std::string& levelId) const override {
    auto good = Find(levelId);
    // Empty for a picture that isn't on sale, as there is no price to show.
    return good ? std::to_string(good->Cost) : "";
  }
  std::string GetCostIcon() const override { return "Icons/likes"; }
  Task<bool> Purchase(std::string levelId) const override {
    // Find gives an empty optional for what isn't on sale, so this check also guards the
    // dereference below.
    if (!CanBePurchased(levelId)) throw std::logic_error("Level can't be purchased");
    co_return co_await BuyAtFair(*Find(levelId));
  }
};
REFLECT(FairRewardedLevelAcquirePolicyDef, library::RewardedLevelAcquirePolicyDef)

static library::RewardedLevelsController& Pictures() { return Get<library::RewardedLevelsController>(); }
static world::SlotsController& Slots() { return Get<world::SlotsController>(); }

float FairLikesDef::GetRate(int likeAmount) const {
  // Both ends of a tier belong to it, and the first that fits wins. An amount in a gap or beyond
  // the last tier throws.
  for (auto& tier : Cost)
    if (likeAmount >= tier.MinAmount && likeAmount <= tier.MaxAmount) return tier.Rate;
  throw std::out_of_range("Неверное количество лайков " + std::to_string(likeAmount));
}

const FairRouletteRewardDef& FairRouletteDef::GetDef(FairRouletteRewardType type) const {
  auto found = std::ranges::find(Rewards, type, &FairRouletteRewardDef::Type);
  // Throws for a missing type, so callers get a reference without having to check it. It points
  // into Rewards and lives as long as they do.
  if (found == Rewards.end()) throw std::out_of_range("The wheel of the fair has no reward " + EnumName(type));
  return *found;
}

// ---- the event ----

void FairEventDef::OnEventStarted(live_events::IEventData&) const {
  if (BonusLikesAmount > 0 && model::IsPasses(BonusLikesRestriction))
    Get<model::ResourcesController>().Add(ResourceType::Likes, BonusLikesAmount, ResourceChangedReason::FairStartBonus);
}

bool IsFairToCome() {
  // Asks for events of every type and compares the kind by name, so the text must stay the same as
  // the kind of the exhibition's def.
  auto runs = Get<live_events::EventsController>().GetEvents<live_events::IEventData>();
  return std::ranges::any_of(runs, [](auto& run) { return run->RecordDef->Kind() == "ExhibitionEventDef"; });
}
// An exhibition that has ended keeps its place at home until its looks have become likes.
bool FairEventDef::IsAtHome(const live_events::IEventData&) const { return !IsFairToCome(); }

// ---- likes ----

static int TakeLikes() {
  auto& likes = Get<model::ResourcesData>().Get(ResourceType::Likes);
  // The amount is read before it is set to 0, because the caller is handed what was taken.
  int left = likes.Amount;
  likes.SetAmount(0);
  return left;
}
// An exhibition leaves them to the market that follows it.
static bool AreLikesKept() { return IsFairToCome() || Get<FairController>().IsServing; }
LEFTOVER(.Kind = "Likes", .Event = "FairEventDef", .Take = TakeLikes, .IsKept = AreLikesKept)

// Nobody pays more for 95 than 100 cost, where a cheaper rate begins.
int FairController::GetLikeCost(int likeAmount) const {
  // The fraction is cut off, not rounded: 3 likes at a rate of 1.5 cost 4.
  auto cost = [this](int amount) { return static_cast<int>(def.Likes.GetRate(amount) * static_cast<float>(amount)); };
  int least = cost(likeAmount);
  auto& tiers = def.Likes.Cost;
  // Tries the first amount of each dearer step above. With 1 to 99 at 1 and 100 to 500 at .75, 95
  // likes would cost 95 but 100 cost 75, so 75 is asked. The last tier is left out, since one more
  // than its end has no rate and would throw. The tiers must follow each other without gaps for
  // the same reason.
  for (auto& tier : tiers)
    if (tier.MaxAmount >= likeAmount && tier.MaxAmount < tiers.back().MaxAmount)
      least = std::min(least, cost(tier.MaxAmount + 1));
  return least;
}

void FairController::PurchaseLikes(int likeAmount) {
  // Zero is refused as well as anything below it.
  if (likeAmount < 1) throw std::invalid_argument("Нельзя купить отрицательное количество лайков");
  int cost = GetLikeCost(likeAmount);
  // A cost of 0 leaves the gold alone, and the likes are still added.
  if (cost > 0)
    resources.Spend(ResourceType::Gold, cost, ResourceChangedReason::FairLikePurchased, std::to_string(likeAmount));
  resources.Add(ResourceType::Likes, likeAmount, ResourceChangedReason::FairLikePurchased);
  state.Save("FairLikesPurchased", true);
}

// ---- goods ----

std::vector<FairGood> FairController::GetGoods(FairCategory category) const {
  std::vector<FairGood> goods;
  auto addClothes = [&](const world::WardrobeDef& wardrobe) {
    for (auto& item : wardrobe.Items)
      if (auto* price = dynamic_cast<const WardrobeFairDef*>(item.Acquire.get()); price && price->Reward)
        goods.push_back({category, item.Content->FullName(), "Items/" + item.Content->FullName() + "Banner",
                         price->Cost, item.Content, price->Reward});
  };
  switch (category) {
    case FairCategory::Skins:
    case FairCategory::Minions:
      // Skins and minions share this branch: the comparison takes minion wardrobes for Minions and
      // the remaining ones for Skins.
      for (auto& wardrobe : Get<world::WardrobesDef>().Wardrobes)
        if ((wardrobe.Type == world::WardrobeType::Minion) == (category == FairCategory::Minions)) addClothes(wardrobe);
      break;
    case FairCategory::SlotItems:
      for (auto& shelf : def.Slots.Categories)
        for (auto& [id, cost, restriction] : shelf.Items)
          if (auto* item = Slots().GetSlotItemDef(id); item && !item->Cost && model::IsPasses(restriction))
            goods.push_back({category, id, item->Icon, cost, nullptr, nullptr, shelf.Name});
      break;
    case FairCategory::Levels:
      for (auto& set : GetPictureSets()) std::ranges::copy(set.Pictures, std::back_inserter(goods));
  }
  return goods;
}

std::vector<FairPictureSet> FairController::GetPictureSets() const {
  std::vector<FairPictureSet> sets;
  for (auto& [id, restriction] : def.Levels.RewardedSets) {
    auto* set = Pictures().GetCategoryDef(id);
    // A set has to be listed in the def and also carry the market's own policy, or its pictures
    // would be offered here without being for sale in the library.
    if (!set || !dynamic_cast<FairRewardedLevelAcquirePolicyDef*>(set->AcquirePolicy.get())) continue;
    if (!model::IsPasses(restriction)) continue;
    FairPictureSet forSale{id, set->Name, set->Icon, {}};
    for (auto& level : Pictures().GetVisibleLevels(*set))
      forSale.Pictures.push_back({FairCategory::Levels, level.Id, level.GetPreview(), def.Levels.Cost});
    // A set with no visible pictures is dropped, so callers don't get empty sets.
    if (!forSale.Pictures.empty()) sets.push_back(std::move(forSale));
  }
  return sets;
}

std::optional<FairGood> FairController::FindGood(FairCategory category, std::string_view id) const {
  // The whole list is built for each search, and the result is a copy because the list ends with
  // this method. Goods that are not on sale now are not found.
  auto goods = GetGoods(category);
  auto found = std::ranges::find(goods, id, &FairGood::Id);
  return found == goods.end() ? std::nullopt : std::optional(*found);
}

bool FairController::IsPurchased(const FairGood& good) const {
  // Clothes know for themselves whether they are acquired, so they are asked before the category,
  // which then only tells pictures from slot items.
  if (good.Clothes) return good.Clothes->IsAcquired();
  return good.Category == FairCategory::Levels ? Pictures().IsAcquired(good.Id) : Slots().IsAcquired(good.Id);
}

bool FairController::CanBeInstalled(const FairGood& good) const {
  // There may be no slot for the item, and a locked one doesn't count either.
  auto* slot = Slots().GetSlotByItemId(good.Id);
  return slot && slot->IsUnlocked() && Slots().CanBeInstalled(good.Id);
}

void FairController::Purchase(const FairGood& good) {
  // Indexed by the number of the category, so the order must stay Skins, Levels, SlotItems,
  // Minions.
  constexpr ResourceChangedReason reasons[] = {
      ResourceChangedReason::FairSkinPurchased, ResourceChangedReason::FairLevelPurchased,
      ResourceChangedReason::FairSlotItemPurchased, ResourceChangedReason::FairMinionPurchased};
  auto reason = reasons[static_cast<int>(good.Category)];
  // Checked before spending, so nothing is paid for a thing already owned.
  if (IsPurchased(good)) throw std::logic_error("Предмет уже приобретен");
  resources.Spend(ResourceType::Likes, good.Cost, reason, good.Id);
  Give(good, reason);
  // Saved once the likes are spent and the good is given, so that the save holds both. Listeners
  // hear of it only afterwards.
  state.Save("FairPurchase", true);
  ProductPurchased(good);
}

void FairController::Give(const FairGood& good, ResourceChangedReason reason) {
  // Clothes come with a reward and go through it. Pictures and slot items have none and are told
  // apart by category.
  if (good.Reward) {
    Get<model::RewardsController>().Apply(*good.Reward, reason, good.Id);
  } else if (good.Category == FairCategory::Levels) {
    Pictures().AcquireLevel(good.Id);
    analytics::TrackReceive(good.Id, 1, reason);
  } else {
    Slots().AcquireItem(good.Id);
    // Goes straight into its slot when that is unlocked. Otherwise the player just owns it.
    if (CanBeInstalled(good)) Slots().IntallSlotItem(good.Id);
  }
}

// ---- what is new ----

static foundation::KeyValueStorage Seen() { return foundation::KeyValueStorage("fair"); }

bool FairController::IsNew(const FairGood& good) const {
  // The commas on both sides make whole ids match: 12 isn't found in ",112,7,", though it is part
  // of 112. An id must therefore hold no comma itself.
  auto ids = "," + Seen().GetString(EnumName(good.Category)).value_or("") + ",";
  return !IsPurchased(good) && ids.find("," + good.Id + ",") == std::string::npos;
}

void FairController::MarkAsSeen(FairCategory category) {
  std::string ids;
  // The list replaces the old one, so a good that leaves the market and is absent at the next
  // marking counts as new when it returns.
  for (auto& good : GetGoods(category)) ids += (ids.empty() ? "" : ",") + good.Id;
  Seen().SetString(EnumName(category), ids);
}

namespace {

void AddLikes() { Get<model::ResourcesController>().Add(ResourceType::Likes, 1000, ResourceChangedReason::None); }
CHEATS("Fair", {"Add 1000 likes", AddLikes})

}  // namespace
}  // namespace events
