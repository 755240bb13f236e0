/*
 * Runs the jar event: coins fill it, a purchase empties it into the player's gold, and the event
 * ends. Coins are rewards whose applier finds the running jar and calls Add. The product brings a
 * TakeCashboxRewardDef, whose applier adds the gold and sets IsPaid; TryCompleteEvent reads that
 * flag so as not to charge again. A purchase can begin with the event or be reported by the store
 * on its own, and both ways pass through the same applier.
 */
#include "game/offers/jar/jar.h"

#include "engine/core/random.h"
#include "game/analytics/resources.h"
#include "game/live_events/events_controller.h"
#include "game/model/economy/purchases.h"
#include "game/model/economy/resources.h"
#include "game/offers/jar/windows.h"

namespace offers {

using live_events::EventDef, live_events::EventsController, live_events::IEventData;
using model::ResourceChangedReason;

REFLECT(CashboxEventData, IEventData, Amount, PreviousAmount)
SAVED_EVENTS(CashboxEventData, "CashboxEvents")
REFLECT(CashboxEventDef, EventDef, ProductId, MinAmount, MaxAmount, PictureRewards)

const CashboxEventDef& CashboxEventData::Def() const { return dynamic_cast<const CashboxEventDef&>(*RecordDef->Event); }
void CashboxEventData::Add(int delta) {
  // PreviousAmount stays as it was too, so it still tells of the last real coin.
  if (delta <= 0) return Console::Important("Nothing falls into the jar: " + std::to_string(delta));
  // Cut to the maximum as well, in case the jar holds more than its definition now allows. With a
  // maximum of 100, adding 60 to 60 leaves 60 here and 100 in Amount.
  PreviousAmount = std::min(Amount.Value(), Def().MaxAmount);
  Amount = std::min(Amount + delta, Def().MaxAmount);
}
bool CashboxEventData::CanBePurchased() const { return Amount >= Def().MinAmount; }
bool CashboxEventData::IsFull() const { return Amount >= Def().MaxAmount; }

std::shared_ptr<CashboxEventData> FindCashbox() {
  // Without an events controller there is simply no jar; callers have to expect null.
  auto* events = Find<EventsController>();
  return events ? events->GetEvent<CashboxEventData>() : nullptr;
}

Task<bool> CashboxEventDef::TryCompleteEvent(std::shared_ptr<IEventData> data) const {
  // A jar that is already paid for ends without going to the store.
  if (static_cast<CashboxEventData&>(*data).IsPaid) co_return true;
  co_return co_await Get<model::InAppsController>().Purchase(ProductId);
}

struct CashboxEventItem : live_events::EventItem {
  // Shares ownership of the whole jar but points at its Amount, so the item follows each change
  // and keeps the jar alive.
  std::shared_ptr<Property<int>> Amount;  // the jar's own
  int Capacity, FillThreshold;
  explicit CashboxEventItem(const std::shared_ptr<CashboxEventData>& jar)
      : EventItem(jar),
        Amount(jar, &jar->Amount),
        Capacity(jar->Def().MaxAmount),
        FillThreshold(jar->Def().MinAmount) {}
};
REFLECT(CashboxEventItem, Context, Id, EndTime, Amount, Capacity, FillThreshold, OnClick)

std::shared_ptr<Context> CashboxEventDef::CreateEventItem(const std::shared_ptr<IEventData>& data) const {
  if (data->RecordDef->Icon.empty()) return nullptr;
  return std::make_shared<CashboxEventItem>(std::static_pointer_cast<CashboxEventData>(data));
}
void CashboxEventDef::Open(const std::shared_ptr<IEventData>& data) const {
  if (model::ReachStore()) ui::Make<PiggyBankWindow>(std::static_pointer_cast<CashboxEventData>(data))->SetActive(true);
}
model::Rewards CashboxEventDef::GetPictureRewards(const IEventData& data, const model::LevelDef&, bool isNew) const {
  // Pictures done before drop nothing, nor does any picture once the jar is full.
  return isNew && !static_cast<const CashboxEventData&>(data).IsFull() ? PictureRewards : model::Rewards();
}

// ---- coins, and the way out ----

namespace {

struct CashboxRewardDef : model::RewardDef {
  std::string GetRewardType() const override { return "JarCoin"; }
  std::string GetDefaultIconName() const override { return "jarcoin"; }
  std::string ToString() const override {
    return "[Type=" + ShortName(typeid(*this)) + ", Amount=" + std::to_string(Amount) + "]";
  }
};
REFLECT(CashboxRewardDef, model::RewardDef)

struct RandomCashboxRewardDef : CashboxRewardDef {
  int Min = 0, Max = 0;
  // Range leaves out its upper end, so 1 is added: Min 1 and Max 3 can give 1, 2 or 3.
  void Randomize() override { Amount = Random::Range(Min, Max + 1); }
};
REFLECT(RandomCashboxRewardDef, model::RewardDef, Min, Max)

template <class Coin>
struct CoinApplier : model::RewardApplier<Coin> {
  void Apply(const Coin& reward, ResourceChangedReason) override {
    // A coin without a running jar is lost without complaint.
    if (auto jar = FindCashbox()) jar->Add(reward.Amount);
  }
};
REWARD_APPLIER(CoinApplier<CashboxRewardDef>)
REWARD_APPLIER(CoinApplier<RandomCashboxRewardDef>)

std::shared_ptr<CashboxEventData> FindJarForSale() {
  auto jar = FindCashbox();
  // A jar below MinAmount can't have been what was bought, so it isn't offered up for a payment.
  return jar && !jar->IsPaid && jar->CanBePurchased() ? jar : nullptr;
}

// The player has paid for a jar. When it has gone, he gets a full one: the next may stand there, hardly begun.
int GoldInJar() {
  // With limits of 50 and 100, a jar at 80 gives 80. One at 20 isn't for sale, so the payment must
  // be for an earlier jar and gives 100.
  if (auto jar = FindJarForSale()) return jar->Amount;
  auto record = Get<EventsController>().GetRecord("CashboxEvent");
  auto* def = record ? dynamic_cast<CashboxEventDef*>(record->Event.get()) : nullptr;
  // Without a definition the amount is unknown; throwing here stops the applier before it adds any
  // gold.
  if (!def) throw std::out_of_range("There is no jar called CashboxEvent");
  return def->MaxAmount;
}

struct TakeCashboxRewardDef : model::RewardDef {
  // Worked out anew at each call; the Amount from the content plays no part.
  int GetAmount() const override { return GoldInJar(); }
  std::string GetDefaultIconName() const override { return "gold"; }
};
REFLECT(TakeCashboxRewardDef, model::RewardDef)

struct TakeCashboxRewardApplier : model::RewardApplier<TakeCashboxRewardDef> {
  void Apply(const TakeCashboxRewardDef&, ResourceChangedReason reason) override {
    // This has to come before IsPaid is set: a paid jar is no longer for sale, and GoldInJar would
    // answer the maximum instead of what is in it.
    Get<model::ResourcesController>().Add(model::ResourceType::Gold, GoldInJar(), reason);
    auto jar = FindJarForSale();
    // The gold has been given by now; there is just no event left to end.
    if (!jar) return Console::Important("A jar was paid for that has gone");
    // Has to be set before TryCompleteEvent below, which would otherwise start another purchase.
    jar->IsPaid = true;
    // The store tells of it late, as after a kill: nobody else ends the event.
    if (!Get<model::InAppsController>().IsProcessing)
      Detach(Get<EventsController>().TryCompleteEvent(jar->RecordDef->Id));
  }
  std::optional<bool> IsNeeded(const TakeCashboxRewardDef&) override { return FindJarForSale() != nullptr; }
};
REWARD_APPLIER(TakeCashboxRewardApplier)

template <bool (CashboxEventData::*Is)() const>
struct CashboxRestriction : model::RestrictionDef {
  bool IsPasses() const override {
    auto jar = FindCashbox();
    // Without a running jar neither restriction passes.
    return jar && ((*jar).*Is)();
  }
};
// Filled means enough to be bought, from MinAmount on, not up to the brim.
struct IsCashboxFilledRestrictionDef : CashboxRestriction<&CashboxEventData::CanBePurchased> {};
struct IsCashboxFullRestrictionDef : CashboxRestriction<&CashboxEventData::IsFull> {};
REFLECT(IsCashboxFilledRestrictionDef, model::RestrictionDef)
REFLECT(IsCashboxFullRestrictionDef, model::RestrictionDef)

}  // namespace

// Random coins count too, as they derive from the plain one.
bool IsCashboxReward(const model::RewardDef& reward) { return dynamic_cast<const CashboxRewardDef*>(&reward); }

}  // namespace offers
