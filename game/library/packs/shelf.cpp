/*
 * Gathers packs from registered sources, tells which ones the player knows of, draws the one on
 * sale and tracks what is new. Initialize builds the list in memory, while the player's progress
 * is kept apart as ids and matched with that list when asked. Discovery feeds the sale, since only
 * known packs are drawn, and both mark packs as new. UpdateSale has to run before the sale is
 * read, because the getters don't look at the clock.
 */
#include "game/library/packs/shelf.h"

#include "engine/core/random.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/library/library_controller.h"
#include "game/live_events/events_controller.h"
#include "game/model/sections.h"
#include "game/platform/localization.h"

namespace library {

REFLECT_ENUM(PackSorting, Default, Acquired, Cheap, Expensive, New)
REFLECT(PinePacksDef, void, Restriction, StartPackAmount, SaleDuration, Reward)
SECTION(PinePacksDef, "PinePacks")
REFLECT(PinePacksData, void, IsUnlocked, DiscoveredPacks, SalePackId, SaleStartTime, NewLevels, NewPacks, SortingType)
SAVED_SECTION(PinePacksData, "PinePacks")
SERVICE(PinePacksController)
AT(Init, After("PineStory"), "PinePacks", [] { Get<PinePacksController>().Initialize(); })
// A pack costs less only while its offer runs: pages that show it come again.
AT(Init, After("PinePacks"), "PackOffers", [] {
  Get<live_events::EventsController>().Tree().EventFinished.Always([](const auto& event, bool isCompleted) {
    bool isOfPack = dynamic_cast<const IPackOffer*>(event->RecordDef->Event.get());
    if (isOfPack && !isCompleted) Get<PinePacksController>().Changed();
  });
})

static Lineup<PinePackPtrs (*)()>& Sources() {
  // Built on first use, since sources register while static objects of other files are still being
  // set up, in no fixed order.
  static Lineup<PinePackPtrs (*)()> sources;
  return sources;
}
bool detail::AddPacks(Place place, const char* name, PinePackPtrs (*make)()) {
  return Sources().Add(name, place, make);
}

static void AddOnce(std::vector<std::string>& ids, const std::string& id) {
  if (!std::ranges::count(ids, id)) ids.push_back(id);
}

// ---- a pack ----

int PinePack::CountAcquired() const {
  return static_cast<int>(std::ranges::count_if(Levels, [this](auto& level) { return IsAcquired(level.Id); }));
}
std::shared_ptr<live_events::IEventData> PinePack::GetOffer() const {
  for (auto event : Get<live_events::EventsController>().GetEvents())
    if (auto* offer = dynamic_cast<const IPackOffer*>(event->RecordDef->Event.get()); offer && offer->Has(Id))
      return event;
  return nullptr;
}
void PinePack::CompleteLevel(const std::string& levelId) {
  Get<PineStoryController>().LevelCompleting();
  SetCompleted(levelId);
}
model::Reward PinePack::GetReward() const { return Get<PinePacksDef>().Reward; }

// ---- all packs ----

void PinePacksController::Initialize() {
  // Sources are read in order, so of two packs with one id the first stays and the other is
  // reported. Packs without pictures are left out: 0 owned of 0 would count as fully acquired.
  packs.clear();
  for (auto& source : Sources().All())
    for (auto& pack : source())
      if (GetPack(pack->Id)) Console::Error("There are two packs with the id " + pack->Id);
      else if (!pack->Levels.empty()) packs.push_back(std::move(pack));
}

PinePackPtr PinePacksController::GetPack(std::string_view id) const {
  auto found = std::ranges::find(packs, id, [](auto& pack) -> std::string_view { return pack->Id; });
  return found == packs.end() ? nullptr : *found;
}

std::shared_ptr<PackCard> PinePacksController::MakeCard(const PinePack& pack) const {
  int all = static_cast<int>(pack.Levels.size()), owned = pack.CountAcquired();
  auto card = std::make_shared<PackCard>(pack.Cover, pack.Name, all);
  card->IsNew = IsPackNew(pack);
  card->IsOwned = owned == all;
  if (owned == all) return card;
  if (owned > 0) card->Count = std::to_string(owned) + "/" + std::to_string(all);
  // Compares objects, not ids: a pack held since before another Initialize may not match.
  bool isInSale = GetSalePack().get() == &pack;
  auto offer = pack.GetOffer();
  bool isBetterThere = offer && !dynamic_cast<const IPackOffer&>(*offer->RecordDef->Event).IsOnShelf();
  // The sale, or an offer at shelf price, gives the discounted product. An offer that is better
  // elsewhere leaves the regular one here, even during a sale, and the button leads to that offer.
  card->Sell(pack.GetProductId(!isBetterThere && (isInSale || offer)), pack.GetProductId(false));
  if (isInSale) card->EndTime = GetSaleEndTime();
  if (isBetterThere) {
    card->Price = platform::Localize("ui.common.get");
    card->OnBuy = [offer] { offer->RecordDef->Event->Open(offer); };
  }
  card->OnBought = [] { Get<live_events::EventsController>().UpdateExisting(); };  // nobody is offered what he has
  return card;
}

// ---- what players know of ----

bool PinePacksController::CanBeUnlocked() const {
  // Three ways in: unlocked before, restrictions passed with some pack there, or a picture already
  // owned, whatever the restrictions say.
  return data.IsUnlocked || (!packs.empty() && IsPasses(def.Restriction)) ||
         std::ranges::any_of(packs, [](auto& pack) { return pack->CountAcquired() > 0; });
}

// Also tidies the saved list: an owned pack is known by its pictures, so its id is dropped. The
// result follows the order of the shelf.
PinePackPtrs PinePacksController::GetDiscoveredPacks() {
  PinePackPtrs known;
  for (auto& pack : packs) {
    bool isOwned = pack->CountAcquired() > 0;
    if (isOwned) std::erase(data.DiscoveredPacks, pack->Id);
    if (isOwned || std::ranges::count(data.DiscoveredPacks, pack->Id)) known.push_back(pack);
  }
  return known;
}

bool PinePacksController::Discover(int count) {
  auto known = GetDiscoveredPacks();
  PinePackPtrs unknown;
  for (auto& pack : packs)
    if (IsPasses(pack->Restriction) && !std::ranges::count(known, pack)) unknown.push_back(pack);
  // Equal ratings keep the order of the shelf. Of ratings 1, 2, 0 and 3, a count of 3 takes 3, 2
  // and 1.
  std::ranges::stable_sort(unknown, std::greater(), [](auto& pack) { return pack->Rating; });
  unknown.resize(std::clamp<std::size_t>(count, 0, unknown.size()));
  for (auto& pack : unknown) {
    data.DiscoveredPacks.push_back(pack->Id);
    AddOnce(data.NewPacks, pack->Id);
  }
  return !unknown.empty();
}

void PinePacksController::UnlockFeature() {
  if (std::exchange(data.IsUnlocked, true)) return;
  // Owned packs count as known: with 3 to start and 1 owned, 2 are added. With more owned than
  // that, the difference must stop at 0, as Discover would turn a negative count into a huge size.
  Discover(std::max(def.StartPackAmount - static_cast<int>(GetDiscoveredPacks().size()), 0));
}

bool PinePacksController::UnlockNextPack() {
  bool isFound = Discover(1);
  // Otherwise a draw that found nothing would hold until its turn ends.
  if (isFound && data.SalePackId.empty()) data.SaleStartTime = 0;  // it can be the cheap one at once
  return isFound;
}

// ---- one is cheap ----

// Turns begin for everybody at the same time. One that begins late ends with the others.
void PinePacksController::UpdateSale() {
  auto now = time.GetUtcTime();
  if (!data.IsUnlocked || def.SaleDuration <= 0 || now < GetSaleEndTime()) return;
  // With turns of 86400 seconds and now at 200000, the start is 172800 and the end 259200. It is
  // set even when nothing is drawn, so the next draw waits for that end unless UnlockNextPack
  // resets it.
  data.SaleStartTime = now / def.SaleDuration * def.SaleDuration;
  data.SalePackId = DrawSalePack();
  if (!data.SalePackId.empty()) AddOnce(data.NewPacks, data.SalePackId);
}

std::string PinePacksController::DrawSalePack() {
  auto candidates = GetDiscoveredPacks();
  // Packs with an offer are sold on its terms already, so they don't take a turn.
  std::erase_if(candidates,
                [](auto& pack) { return pack->IsFullyAcquired() || !pack->CanBeDiscounted || pack->HasOffer(); });
  return candidates.empty() ? "" : candidates[Random::Range(0, static_cast<int>(candidates.size()))]->Id;
}

PinePackPtr PinePacksController::GetSalePack() const {
  // The id stays after the purchase, so that IsSalePackPurchased can tell a bought pack from none.
  auto pack = GetPack(data.SalePackId);
  return pack && !pack->IsFullyAcquired() ? pack : nullptr;
}

bool PinePacksController::IsSalePackPurchased() const {
  auto pack = GetPack(data.SalePackId);
  return pack && pack->IsFullyAcquired();
}

// ---- what is new ----

void PinePacksController::Acquired(const std::vector<model::LevelDef>& levels) {
  // Marked before Changed is raised, so that listeners find the pictures new.
  for (auto& level : levels) AddOnce(data.NewLevels, level.Id);
  Changed();
}

bool PinePacksController::IsPackNew(const PinePack& pack) const {
  return std::ranges::count(data.NewPacks, pack.Id) ||
         std::ranges::any_of(pack.Levels, [this](auto& level) { return IsLevelNew(level.Id); });
}

void PinePacksController::MarkPackAsSeen(const PinePack& pack) {
  std::erase(data.NewPacks, pack.Id);
  for (auto& level : pack.Levels) std::erase(data.NewLevels, level.Id);
}

// ---- as a reward ----

namespace {

struct UnlockPinePackRewardDef : model::RewardDef {
  std::string GetDefaultIconName() const override { return "level"; }
};
REFLECT(UnlockPinePackRewardDef, model::RewardDef)

struct UnlockPinePackRewardApplier : model::RewardApplier<UnlockPinePackRewardDef> {
  void Apply(const UnlockPinePackRewardDef&, model::ResourceChangedReason) override {
    // When no pack is left to uncover, the reward changes nothing.
    Get<PinePacksController>().UnlockNextPack();
  }
};
REWARD_APPLIER(UnlockPinePackRewardApplier)

}  // namespace
}  // namespace library
