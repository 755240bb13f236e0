#pragma once
#include "game/live_events/sales.h"
#include "game/model/economy/purchases.h"
#include "game/ui/windows/give_window.h"

// Packs of what an event counts: labels, trunks, crates, tickets. They are bought for money or gold, again and again,
// as long as the run that sells them lasts. The window's view is a UI/Families/Columns, the shop's a
// UI/Events/PacksCard:
//
//   ui::Make<PacksWindow>("UI/Cabinet/Packs", run, def.Offers)->SetActive(true);
//
// An offer beside the event is two lines and a record with a "Window" and its "Offers":
//
//   struct TicketOfferData : SalesData { using SalesData::SalesData; };
//   struct TicketOfferDef : PacksOfferDef<TicketOfferData> {};
namespace meta {

struct PackDef {
  std::string ProductId;    // in the store, or
  int Gold = 0;             // a price here
  model::Rewards Rewards;   // … and what one gets for it
  std::string Banner;       // what it looks like
  std::string Frame;        // around it: reward-epic. None: gold if it is cheaper than the others
  std::string Name;         // the key of a text, as
  std::string Description;  // … what is in it. None: its amount tells
};

// What a Deal shows.
struct Pack : Context {
  const PackDef Def;
  const std::string Id = Def.ProductId, Icon = Def.Banner, Name = Def.Name;
  std::string Text = Def.Description;  // or what an event makes of it
  std::string Frame = Def.Frame;
  Collection<ui::Given> Rewards;
  std::string Price, OldPrice;
  int Gold = Def.Gold;
  const int Discount;  // in percent, for each piece
  Property<bool> IsOpen{true}, IsDone;
  std::function<void()> Bought;  // a tap on its price

  Pack(const PackDef& def, double mostForOne);  // as others sell it
  void Buy() { Bought(); }
};

// What a window or a card of the shop sells: `buy` is a tap on the price.
void AddPacks(Collection<Pack>& deals, const std::vector<PackDef>& packs,
              std::function<void(std::shared_ptr<Pack>)> buy);

// Whether the player lacks anything in it.
bool IsWorthBuying(const PackDef& pack);

// Pays, and tells how it went. `read`: once the player has seen that it is his.
Task<bool> BuyPack(std::shared_ptr<Pack> pack, std::function<void()> read = {});

struct PacksWindow : live_events::SalesWindow {
  Collection<Pack> Deals;

  PacksWindow(std::string view, const std::shared_ptr<live_events::SalesData>& offer,
              const std::vector<PackDef>& packs);
  // Of a run that is no offer, and counts by itself how often its packs are looked at.
  PacksWindow(std::string view, const std::shared_ptr<live_events::IEventData>& run, const std::vector<PackDef>& packs,
              int openings);

protected:
  virtual void OnBought(const Pack& pack) {}  // the player has seen that it is his, and this window has gone

private:
  void Show(const std::vector<PackDef>& packs);
  Task<> Buy(std::shared_ptr<Pack> pack);
};

// An offer of packs, whatever its runs keep.
struct IPacksOffer {
  virtual ~IPacksOffer() = default;
  virtual bool Sells(std::string_view productId) const = 0;
};

template <std::derived_from<live_events::SalesData> Data>
struct PacksOfferDef : live_events::EventKind<Data>, IPacksOffer {
  std::string Window;  // the view
  std::vector<PackDef> Offers;

  virtual std::shared_ptr<PacksWindow> MakeWindow(const std::shared_ptr<Data>& offer) const {
    return ui::Make<PacksWindow>(Window, offer, Offers);
  }
  void Open(const std::shared_ptr<live_events::IEventData>& offer) const override {
    if (model::ReachStore()) MakeWindow(std::static_pointer_cast<Data>(offer))->SetActive(true);
  }
  bool Sells(std::string_view productId) const override {
    return std::ranges::count(Offers, productId, &PackDef::ProductId) > 0;
  }
  // Asked when something of it was bought for money. True: one may buy once.
  Task<bool> TryCompleteEvent(std::shared_ptr<live_events::IEventData>) const override { co_return false; }
  bool IsWorthwhile(const live_events::IEventData*) const override {
    return std::ranges::any_of(Offers, IsWorthBuying);
  }
};

}  // namespace meta
