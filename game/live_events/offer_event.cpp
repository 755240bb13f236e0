/*
 * Sells one store product through a live event. RewardsOf gives the constructor of the window and
 * its celebration the same list, so that both agree on the order. The buy button runs Purchase,
 * which asks EventsController to complete the run, notes the result with Tell, and only then
 * celebrates, thanks and closes. BoughtOffers ends offers whose product was applied without the
 * player asking for it just now.
 */
#include "game/live_events/offer_event.h"

#include "engine/async/waits.h"
#include "engine/core/format.h"
#include "game/binding/lists/collection_binding.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/live_events/events_controller.h"
#include "game/model/economy/purchases.h"
#include "game/model/reward_kinds.h"
#include "game/model/show_window.h"
#include "game/rewards/confirmations.h"

namespace live_events {

REFLECT(OfferEventData, SalesData)
REFLECT(OfferEventDef, EventDef, ProductId, PopupPeriod, Window, Discount)
REFLECT(OfferEventWindow, SalesWindow, Rewards, MinorRewards, BoosterRewards, GoldReward, EnergyReward, MainReward,
        Discount, Cost, OriginalCost, IsPurchased, OnPurchaseButtonClick, OnCloseButtonClick)
SAVED_EVENTS(OfferEventData, "OfferEvents")

const OfferEventDef& OfferEventData::Def() const { return dynamic_cast<const OfferEventDef&>(*RecordDef->Event); }

Task<bool> OfferEventDef::TryCompleteEvent(std::shared_ptr<IEventData>) const {
  return Get<model::InAppsController>().Purchase(GetProductId());
}
bool OfferEventDef::IsWorthwhile(const IEventData*) const {
  return Get<model::InAppsController>().IsWorthBuying(GetProductId());
}
// Without the store no window is made, and no opening is counted either: SalesWindow raises
// PopupCounter as it is constructed.
void OfferEventDef::Open(const std::shared_ptr<IEventData>& eventData) const {
  if (model::ReachStore()) MakeWindow(std::static_pointer_cast<OfferEventData>(eventData))->SetActive(true);
}
std::shared_ptr<ui::Window> OfferEventDef::MakeWindow(const std::shared_ptr<OfferEventData>& offer) const {
  return ui::Make<OfferEventWindow>(offer);
}

std::vector<std::string> OfferEventDef::GetRequiredResources(const EventRecordDef& record) const {
  auto keys = EventDef::GetRequiredResources(record);
  keys.push_back(GetWindow());
  return keys;
}

// Works on a copy, so the product keeps its own list. Nulls go before Arrange is called, since
// those who take the list dereference each entry. An unknown product throws, so no window can be
// made for it.
static model::Rewards RewardsOf(const OfferEventData& offer) {
  auto id = offer.Def().GetProductId();
  auto* product = Get<model::InAppsController>().FindProductById(id);
  if (!product) throw std::out_of_range("There is no product " + id);
  auto rewards = product->Rewards;
  std::erase(rewards, nullptr);
  offer.Arrange(rewards);
  return rewards;
}

// Discount is read before offer is moved from, because members are initialized in the order of
// their declaration and evData is declared last.
OfferContents::OfferContents(std::shared_ptr<OfferEventData> offer)
    : Discount(offer->Def().GetDiscount()), evData(std::move(offer)) {
  // Zero means not set yet, so the first amount stays: of 30 and 40 gold the property shows 30,
  // not 70.
  auto setFirst = [](Property<int>& amount, const model::RewardDef& reward) {
    if (amount == 0) amount = reward.GetAmount();
  };
  for (auto& reward : RewardsOf(*evData)) {
    auto kind = TypeName(*reward);
    auto item = std::make_shared<ui::Given>(reward);
    // A slot item is left out of Rewards, yet it still lands in MinorRewards unless it has the
    // Main tag.
    if (kind != "SlotItemRewardDef") Rewards.Add(item);
    if (kind == "BoosterRewardDef") BoosterRewards.Add(item);
    if (kind == "OverEnergyRewardDef") setFirst(EnergyReward, *reward);
    if (auto* resource = dynamic_cast<model::ResourceRewardDef*>(reward.get());
        resource && resource->ResourceType == model::ResourceType::Gold)
      setFirst(GoldReward, *reward);
    if (HasTag(*reward, "Main")) setFirst(MainReward, *reward);
    else MinorRewards.Add(item);
  }

  // Without metadata both prices stay empty, and without a discount OriginalCost does.
  if (auto price = Get<model::InAppsController>().GetProductMetadata(evData->Def().GetProductId())) {
    Cost = price->Price;
    if (Discount > 0) OriginalCost = model::PriceBefore(*price, Discount);
  }
}

OfferEventWindow::OfferEventWindow(const std::shared_ptr<OfferEventData>& offer)
    : SalesWindow(offer->Def().GetWindow(), offer), OfferContents(offer) {}

Task<> OfferEventWindow::Purchase() {
  if (!IsRunning()) co_return Destroy();  // its time has run out meanwhile
  auto product = evData->Def().GetProductId();
  // The result is kept in SalesWindow before the celebration, so that the window isn't closed
  // under it when the run has ended. After a failure it stays open for another try, unless the
  // time is over.
  bool isBought = Tell(co_await Get<EventsController>().TryCompleteEvent(evData->RecordDef->Id), product);
  if (isBought) co_await Celebrate();
  using enum rewards::PurchaseWindowType;
  rewards::TellOfPurchase(isBought, isShownOnCards ? Resource : Default, goOn);
  if (isBought) Destroy();
}

Task<> OfferEventWindow::Celebrate() {
  IsPurchased = true;
  auto steps = evData->Celebrate(RewardsOf(*evData));
  steps.emplace(steps.begin(), []() -> Task<> { co_await DelayReal(.8); });  // the view answers that it is bought, too
  co_await ui::ShowInTurn(std::move(steps));
}

namespace {

// Nothing is offered to the player that he has bought elsewhere, or paid for in an earlier run.
class BoughtOffers {
public:
  BoughtOffers(model::GameRewardApplier& applier, model::InAppsController& inApps, EventsController& events,
               TimeScheduler& scheduler)
      : inApps(inApps),
        events(events),
        scheduler(scheduler),
        applied(applier.InAppProductApplied.Subscribe([this](bool isByUser) {
          // What the player buys now is left to whoever asked for it, such as Purchase.
          if (!isByUser) EndOffer();
          LookAgain();
        })) {}

private:
  // Soon, not at once: the offer that has sold it is completed first.
  void LookAgain() {
    constexpr auto Id = "BoughtOffers";
    // Purchases that follow while the task still waits share its one look.
    if (!scheduler.HasTask(Id)) scheduler.AddTask(Id, .5, [this] { events.UpdateExisting(); });
  }
  // The store tells of it only now.
  void EndOffer() {
    // With no last purchase nothing ends. The loop doesn't stop at a match: two running offers of
    // the same product both end.
    auto* product = inApps.FindLastPurchased();
    for (auto& offer : events.GetEvents<OfferEventData>())
      if (product && !offer->IsEnded && offer->Def().GetProductId() == product->Id)
        events.Tree().Complete(offer->RecordDef->Id);
  }
  model::InAppsController& inApps;
  EventsController& events;
  TimeScheduler& scheduler;
  // Declared last, so that the references its handler uses are bound before it can be called.
  Subscription applied;
};
// Nothing else here asks for this service, so Init creates it, to be listening before the Model
// step.
SERVICE(BoughtOffers)
AT(Init, Before("Model"), "BoughtOffers", [] { Get<BoughtOffers>(); })

}  // namespace

// Opens the first offer that has the tag.
struct ShowTaggedOfferWindowActionDef : model::ShowWindowActionDef {
  std::string Tag;

  std::string GetDescription() const override { return "Показать офферы OfferEventDef с тэгом " + Tag; }
  std::shared_ptr<ui::Window> MakeWindow() const override {
    auto offers = Get<EventsController>().GetEvents<OfferEventData>();
    auto offer = std::ranges::find_if(offers, [this](auto& offer) { return offer->RecordDef->HasTag(Tag); });
    // Null when the store isn't ready or no offer has the tag, and then no opening is counted.
    if (!Get<model::InAppsController>().IsReady() || offer == offers.end()) return nullptr;
    return (*offer)->Def().MakeWindow(*offer);
  }
};
REFLECT(ShowTaggedOfferWindowActionDef, model::ActionDef, Tag)

}  // namespace live_events
