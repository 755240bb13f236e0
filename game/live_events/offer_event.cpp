#include "game/live_events/offer_event.h"

#include "engine/core/format.h"
#include "game/binding/lists/collection_binding.h"
#include "game/live_events/events_controller.h"
#include "game/model/economy/purchases.h"
#include "game/model/reward_kinds.h"
#include "game/model/show_window.h"
#include "game/rewards/confirmations.h"
#include "game/ui/windows/blocking_windows.h"

namespace live_events {

using analytics::OfferViewResult;

REFLECT(OfferEventData, IEventData, PopupCounter)
REFLECT(OfferEventDef, EventDef, ProductId, PopupPeriod, Window, Discount)
REFLECT(OfferEventWindow, ui::Window, Rewards, MinorRewards, BoosterRewards, GoldReward, EnergyReward, MainReward,
        Discount, Cost, OriginalCost, EndTime, OnPurchaseButtonClick, OnCloseButtonClick)
SAVED_EVENTS(OfferEventData, "OfferEvents", 2)

const OfferEventDef& OfferEventData::Def() const { return dynamic_cast<const OfferEventDef&>(*RecordDef->Event); }

Task<bool> OfferEventDef::TryCompleteEvent(std::shared_ptr<IEventData>) const {
  return Get<model::InAppsController>().Purchase(GetProductId());
}
void OfferEventDef::Open(const std::shared_ptr<IEventData>& eventData) const {
  if (!Get<model::InAppsController>().IsReady()) return ui::Make<ui::NoInternetWindow>("SIW")->ForceActivation();
  ui::Make<OfferEventWindow>(std::static_pointer_cast<OfferEventData>(eventData))->SetActive(true);
}

OfferContents::OfferContents(std::shared_ptr<OfferEventData> offer)
    : Discount(offer->Def().GetDiscount()), EndTime(offer, &offer->EndTime), evData(std::move(offer)) {
  auto id = evData->Def().GetProductId();
  auto& inApps = Get<model::InAppsController>();
  auto* product = inApps.FindProductById(id);
  if (!product) throw std::out_of_range("There is no product " + id);

  auto setFirst = [](Property<int>& amount, const model::RewardDef& reward) {
    if (amount == 0) amount = reward.GetAmount();
  };
  for (auto& reward : product->Rewards) {
    if (!reward) continue;
    auto kind = TypeName(*reward);
    auto item = std::make_shared<ui::Given>(reward);
    if (kind != "SlotItemRewardDef") Rewards.Add(item);
    if (kind == "BoosterRewardDef") BoosterRewards.Add(item);
    if (kind == "OverEnergyRewardDef") setFirst(EnergyReward, *reward);
    if (auto* resource = dynamic_cast<model::ResourceRewardDef*>(reward.get());
        resource && resource->ResourceType == model::ResourceType::Gold)
      setFirst(GoldReward, *reward);
    if (HasTag(*reward, "Main")) setFirst(MainReward, *reward);
    else MinorRewards.Add(item);
  }

  if (auto price = inApps.GetProductMetadata(id)) {
    Cost = price->Price;
    if (Discount > 0) OriginalCost = model::PriceBefore(*price, Discount);
  }
  evData->PopupCounter += 1;
}

OfferEventWindow::OfferEventWindow(const std::shared_ptr<OfferEventData>& offer)
    : Window(offer->Def().GetWindow()), OfferContents(offer) {}

Task<> OfferEventWindow::Purchase() {
  auto& events = Get<EventsController>();
  auto& id = evData->RecordDef->Id;
  if (!events.GetEvent(id)) co_return Destroy();  // its time has run out meanwhile
  bool isBought = co_await events.TryCompleteEvent(id);
  auto product = evData->Def().GetProductId();
  offerViewResult = isBought ? OfferViewResult::Successful(product) : OfferViewResult::Failed(product);
  using enum rewards::PurchaseWindowType;
  rewards::TellOfPurchase(isBought, product, isShownOnCards ? Resource : Default);
  if (isBought) Destroy();
}

void OfferEventWindow::Dispose() {
  analytics::SendOfferView(evData->RecordDef->Id, evData->PopupCounter, offerViewResult);
}

// Opens the first offer that has the tag.
struct ShowTaggedOfferWindowActionDef : model::ShowWindowActionDef {
  std::string Tag;

  std::string GetDescription() const override { return "Показать офферы OfferEventDef с тэгом " + Tag; }
  std::shared_ptr<ui::Window> MakeWindow() const override {
    auto offers = Get<EventsController>().GetEvents<OfferEventData>();
    auto offer = std::ranges::find_if(offers, [this](auto& offer) { return offer->RecordDef->HasTag(Tag); });
    if (!Get<model::InAppsController>().IsReady() || offer == offers.end()) return nullptr;
    return ui::Make<OfferEventWindow>(*offer);
  }
};
REFLECT(ShowTaggedOfferWindowActionDef, model::ActionDef, Tag)

}  // namespace live_events
