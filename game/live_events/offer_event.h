#pragma once
#include "game/live_events/sales.h"
#include "game/model/rewards.h"
#include "game/ui/motion/steps.h"
#include "game/ui/windows/give_window.h"

// One product for a while, at a better price. Who buys it ends it.
namespace live_events {

struct OfferEventData : SalesData {
  using SalesData::SalesData;
  const struct OfferEventDef& Def() const;
  virtual void Arrange(model::Rewards& rewards) const {}  // as its window shows them
  // Messages that its view answers once it is bought, before the cards come.
  virtual std::vector<ui::Step> Celebrate(const model::Rewards& rewards) const { return {}; }
};

struct OfferEventDef : EventKind<OfferEventData> {
  std::string ProductId;
  int PopupPeriod = 0;
  std::string Window;  // the view
  int Discount = 0;    // in percent, as the window shows it

  // For kinds that know them from elsewhere.
  virtual std::string GetProductId() const { return ProductId; }
  virtual std::string GetWindow() const { return Window; }
  virtual int GetDiscount() const { return Discount; }
  virtual std::shared_ptr<ui::Window> MakeWindow(const std::shared_ptr<OfferEventData>& offer) const;
  Task<bool> TryCompleteEvent(std::shared_ptr<IEventData> eventData) const override;
  bool IsWorthwhile(const IEventData* run) const override;
  void Open(const std::shared_ptr<IEventData>& eventData) const override;
  std::vector<std::string> GetRequiredResources(const EventRecordDef& record) const override;
};

// What is in an offer, and what it costs: for its window, and its card in the shop.
struct OfferContents {
  Collection<ui::Given> Rewards, MinorRewards, BoosterRewards;
  Property<int> GoldReward, EnergyReward, MainReward, Discount;
  Property<std::string> Cost, OriginalCost;

  explicit OfferContents(std::shared_ptr<OfferEventData> offer);

protected:
  std::shared_ptr<OfferEventData> evData;
};

struct OfferEventWindow : SalesWindow, OfferContents {
  Property<bool> IsPurchased;
  explicit OfferEventWindow(const std::shared_ptr<OfferEventData>& offer);
  void OnPurchaseButtonClick() { Detach(ToEnd(Purchase())); }
  void OnCloseButtonClick() { Destroy(); }

protected:
  bool isShownOnCards = true;  // what is in it, once it is bought
  std::function<void()> goOn;  // then, to where it is

private:
  Task<> Purchase();
  Task<> Celebrate();
};

}  // namespace live_events
