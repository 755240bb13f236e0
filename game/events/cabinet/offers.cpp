/*
 * Offers the cabinet event's tickets in a pack window, an overlay over the wardrobe and elements
 * of the shop. FindCabinet() gives each of them the current run, and without one nothing is shown.
 * The shop defs decide whether an element appears and with which template, and the store elements
 * fill it with packs or found things. The ticket counters share TicketPurse, which follows the
 * count in CuriosityData and turns a click into the offer window.
 */
#include "game/events/cabinet/cabinet.h"
#include "game/events/over_wardrobe.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/economy/cooldowns.h"
#include "game/model/show_window.h"
#include "game/rewards/confirmations.h"
#include "game/shop/store_window.h"

// The Professor has found tickets in his other coat. Who spends some in the wardrobe sees there how many he has.
namespace events {
namespace {

struct CuriosityOfferWindow : meta::PacksWindow {
  const std::shared_ptr<CuriosityEventData> Run;
  const bool IsFromHome;
  // The counter goes up before the base class gets it, so a window counts as soon as it is made.
  // With 2 so far, this one is built with 3.
  explicit CuriosityOfferWindow(const std::shared_ptr<CuriosityEventData>& run, bool isFromHome = false)
      : PacksWindow("UI/CuriosityOfferWindow/CuriosityOfferWindow", run, run->Def().Offers, ++run->OfferPopupCounter),
        Run(run),
        IsFromHome(isFromHome) {}

protected:
  void OnBought(const meta::Pack&) override {
    // Only the window from the home action leads on to the cabinet. Another run may be current by
    // the time the purchase ends, and then the old cabinet must stay shut.
    if (IsFromHome && Run == FindCabinet()) Run->Def().Open(Run);
  }
};
REFLECT(CuriosityOfferWindow, meta::PacksWindow)

struct ShowCuriosityOfferWindowActionDef : model::ShowWindowActionDef {
  std::string CuriosityWindowCooldown;
  std::string GetDescription() const override { return "Показать окно CuriosityOfferWindow"; }
  std::shared_ptr<ui::Window> MakeWindow() const override {
    auto run = FindCabinet();
    bool isWanted = run && run->IsStarted && run->IsAnythingLeft() && Get<CuriosityData>().IsTutorialCompleted &&
                    Get<model::InAppsController>().IsReady();
    auto& cooldowns = Get<model::CooldownsController>();
    if (!isWanted || !cooldowns.IsUnlocked(CuriosityWindowCooldown)) return nullptr;
    // Used up only after all checks have passed, so a refusal leaves the cooldown for the next
    // attempt.
    cooldowns.UseCooldown(CuriosityWindowCooldown);
    return ui::Make<CuriosityOfferWindow>(run, true);
  }
};
REFLECT(ShowCuriosityOfferWindowActionDef, model::ActionDef, CuriosityWindowCooldown)

// ---- over the wardrobe ----

struct CuriosityTicketsOverlay : Context, TicketPurse {};
REFLECT(CuriosityTicketsOverlay, Context, Tickets, OnTicketsClick)

struct CuriosityTicketsResolver : OverWardrobe {
  CuriosityTicketsResolver() : OverWardrobe("CuriosityTicketsOverlay") {}
  std::shared_ptr<Context> MakeModel() const override {
    auto run = FindCabinet();
    return run && run->IsStarted ? std::make_shared<CuriosityTicketsOverlay>() : nullptr;
  }
};
SERVICE(CuriosityTicketsResolver)
AT(Init, After("MainScreen"), "CuriosityTickets",
   [] { Get<ui::WindowManager>().AddResolver(Get<CuriosityTicketsResolver>()); })

// ---- in the shop ----

struct CuriosityFairStoreElementDef : shop::StoreElementDef {
  shop::StoreElements GetElements() const override {
    auto run = FindCabinet();
    if (!run || !run->IsStarted) return {};
    auto elements = StoreElementDef::GetElements();
    // The base class must return at least one element, as the first is taken by index.
    elements[0].ElementTemplate = GetWindowTemplate(run->RecordDef->Id);
    return elements;
  }
};
REFLECT(CuriosityFairStoreElementDef, shop::StoreElementDef)
struct CuriosityTicketsStoreElementDef : CuriosityFairStoreElementDef {
  shop::StoreElements GetElements() const override {
    auto run = FindCabinet();
    return run && run->IsAnythingLeft() ? CuriosityFairStoreElementDef::GetElements() : shop::StoreElements();
  }
};
REFLECT(CuriosityTicketsStoreElementDef, shop::StoreElementDef)
struct DailyTicketStoreElementDef : CuriosityTicketsStoreElementDef {};
REFLECT(DailyTicketStoreElementDef, shop::StoreElementDef)

struct CuriosityStoreElement : shop::GlobalStorePageElement {
  // Taken once, when the element is made; a run that begins later is not picked up. Derived
  // constructors may use it, as it is set before their bodies run.
  const std::shared_ptr<CuriosityEventData> Event = FindCabinet();
  using GlobalStorePageElement::GlobalStorePageElement;
};

struct CuriosityTicketsStoreElement : CuriosityStoreElement {
  Collection<meta::Pack> Deals;
  explicit CuriosityTicketsStoreElement(const shop::StoreElementData& data) : CuriosityStoreElement(data) {
    meta::AddPacks(Deals, Event->Def().Offers, [this](auto pack) { Detach(ToEnd(Buy(std::move(pack)))); });
  }

private:
  // The pack is passed by value so that the coroutine owns it across the wait and can still read
  // the product id afterwards.
  Task<> Buy(std::shared_ptr<meta::Pack> pack) { OnIapPurchase(co_await meta::BuyPack(pack), pack->Def.ProductId); }
};
REFLECT(CuriosityTicketsStoreElement, shop::GlobalStorePageElement, Event, Deals)
STORE_ELEMENT(CuriosityTicketsStoreElement)

// What lies in the open drawers. They open at the cabinet only, where the player sees it.
struct CuriosityEventStoreElement : CuriosityStoreElement, TicketPurse {
  Collection<Curiosity> Things;
  VariableContext<CuriosityDrawer> Next;  // that opens; none: all are open
  Property<bool> HasNews;                 // it is due
  using CuriosityStoreElement::CuriosityStoreElement;
  void UpdateElement() override {
    HasNews = Event->HasNews();
    int open = Event->GetNumOpenedSectors();
    // The number of open drawers is also the zero-based index of the next one: with 3 of 5 open it
    // is drawer 3, with 5 of 5 there is none.
    Next = open < Event->Def().NumSectors ? std::make_shared<CuriosityDrawer>(Event, open) : nullptr;
    if (Next) Next->IsShut = true;
    // Cleared first, since a second update would otherwise list everything twice. Each thing keeps
    // its index in Rewards: with 0 and 2 presented, the second entry still carries 2.
    Things.Clear();
    for (int i = 0; i < std::ssize(Event->Def().Rewards); ++i)
      if (Event->IsRewardPresented(i)) Things.Add(std::make_shared<Curiosity>(Event, i));
  }
  void OpenCabinet() { Event->Def().Open(Event); }
};
REFLECT(CuriosityEventStoreElement, shop::GlobalStorePageElement, Event, Tickets, OnTicketsClick, Things, Next, HasNews,
        OpenCabinet)
STORE_ELEMENT(CuriosityEventStoreElement)

}  // namespace

TicketPurse::TicketPurse() {
  auto& tickets = Get<CuriosityData>().Tickets;
  Tickets = tickets;
  changed = tickets.OnChange.Subscribe([this, &tickets] { Tickets = tickets; });
}
void TicketPurse::OnTicketsClick() {
  if (!model::ReachStore()) return;
  auto run = FindCabinet();
  if (!run) return;
  if (run->IsAnythingLeft()) ui::Make<CuriosityOfferWindow>(run)->SetActive(true);
  else ui::Make<rewards::NothingNewWindow>()->SetActive(true);
}

}  // namespace events
