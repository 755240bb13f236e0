#pragma once
#include "game/analytics/offers.h"
#include "game/live_events/event_def.h"
#include "game/model/economy/purchases.h"
#include "game/ui/windows/blocking_windows.h"
#include "game/ui/windows/give_window.h"

// Packs of what an event counts: labels, trunks, crates, tickets. They are bought for money or gold, again and again,
// as long as the run that sells them lasts. The window's view is a UI/Families/Columns with a UI/Common/Deal for each:
//
//   ui::Make<PacksWindow>("UI/Cabinet/Packs", run, def.Offers)->SetActive(true);
//
// An offer beside the event is two lines and a record with a "Window" and its "Offers":
//
//   struct TicketOfferData : PacksOfferData { using PacksOfferData::PacksOfferData; };
//   struct TicketOfferDef : PacksOfferDef<TicketOfferData> {};
namespace meta {

struct PackDef {
  std::string ProductId;    // in the store, or
  int Gold = 0;             // a price here
  model::Rewards Rewards;   // … and what one gets for it
  int Discount = 0;         // in percent, as the price tells
  std::string Banner;       // what it looks like
  std::string Description;  // the key of a text
};

// What a Deal shows.
struct Pack : Context {
  const PackDef Def;
  const std::string Icon = Def.Banner, Text;
  Collection<ui::Given> Rewards;
  std::string Price, OldPrice;
  int Gold;
  Property<bool> IsOpen{true}, IsDone;
  std::function<void()> Bought;  // a tap on its price

  explicit Pack(const PackDef& def);
  void Buy() { Bought(); }
};

// Pays, and tells how it went. `read`: once the player has seen that it is his.
Task<bool> BuyPack(std::shared_ptr<Pack> pack, std::function<void()> read = {});

// A run that knows how often its packs were looked at, for reports.
struct ISellsPacks {
  virtual ~ISellsPacks() = default;
  virtual Property<int>& PackOpenings() = 0;
};

struct PacksOfferData : live_events::IEventData, live_events::IHasNumOpenings, ISellsPacks {
  Property<int> PopupCounter;
  using IEventData::IEventData;
  int NumOpenings() const override { return PopupCounter; }
  Property<int>& PackOpenings() override { return PopupCounter; }
};

struct PacksWindow : ui::Window {
  Collection<Pack> Deals;
  std::shared_ptr<Property<std::int64_t>> EndTime;

  PacksWindow(std::string view, std::shared_ptr<live_events::IEventData> run, const std::vector<PackDef>& packs);

protected:
  virtual void OnBought(const Pack& pack) {}  // the player has seen that it is his, and this window has gone
  void Dispose() override;

private:
  static Task<> Buy(std::shared_ptr<PacksWindow> window, std::shared_ptr<Pack> pack);
  std::shared_ptr<live_events::IEventData> run;
  analytics::OfferViewResult result;
  Subscription ended;
};

template <std::derived_from<PacksOfferData> Data>
struct PacksOfferDef : live_events::EventKind<Data> {
  std::string Window;  // the view
  std::vector<PackDef> Offers;

  virtual std::shared_ptr<PacksWindow> MakeWindow(const std::shared_ptr<Data>& offer) const {
    return ui::Make<PacksWindow>(Window, offer, Offers);
  }
  void Open(const std::shared_ptr<live_events::IEventData>& offer) const override {
    if (!Get<model::InAppsController>().IsReady()) return ui::Make<ui::NoInternetWindow>("SIW")->ForceActivation();
    MakeWindow(std::static_pointer_cast<Data>(offer))->SetActive(true);
  }
  Task<bool> TryCompleteEvent(std::shared_ptr<live_events::IEventData>) const override { co_return false; }
};

}  // namespace meta
