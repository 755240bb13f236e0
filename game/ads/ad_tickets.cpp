#include "game/ads/ad_tickets.h"

#include "game/foundation/service.h"
#include "game/model/actions.h"
#include "game/model/purchases.h"
#include "game/model/sections.h"
#include "game/ui/windows/window.h"

namespace ads {

REFLECT(AdTicketsDef, void, IsAdTicketsEnabled, Restrictions)
SECTION(AdTicketsDef, "AdTickets", 76)
SERVICE(AdTicketsController)

namespace {

struct HasAdTicketsRestriction : model::RestrictionDef {
  bool IsPasses() const override {
    return Get<model::ResourcesController>().HasEnough(model::ResourceType::AdTicket, 1);
  }
};
REFLECT(HasAdTicketsRestriction, model::RestrictionDef)

struct IsAdTicketsEnabledRestriction : model::RestrictionDef {
  bool IsPasses() const override { return Get<AdTicketsController>().IsAdTicketsAvailable(); }
};
REFLECT(IsAdTicketsEnabledRestriction, model::RestrictionDef)

struct AdTicketOfferItem : Context {
  std::string ProductId, Banner, Cost;
  int Amount = 0;
  std::function<void()> Click;
  void OnClick() { Click(); }
};
REFLECT(AdTicketOfferItem, Context, Banner, Amount, Cost, OnClick)

struct AdTicketOfferWindow : ui::Window {
  Collection<AdTicketOfferItem> Offers;

  AdTicketOfferWindow() : Window("UI/AdTicketOffer2024Window/OfferWindow") {
    auto& inApps = Get<model::InAppsController>();
    for (auto& pack : Get<model::ShopDef>().AdTicketPacks) {
      auto* product = inApps.FindProductById(pack.ProductId);
      if (!product || product->Rewards.empty() || !product->Rewards[0]) continue;
      auto item = std::make_shared<AdTicketOfferItem>();
      item->ProductId = pack.ProductId;
      item->Amount = product->Rewards[0]->GetAmount();
      item->Banner = "UI/AdTicketOffer2024Window/Banners/Step" + std::to_string(std::min(Offers.Count() + 1, 3));
      if (auto price = inApps.GetProductMetadata(pack.ProductId)) item->Cost = price->Price;
      item->Click = [this, id = pack.ProductId] { Detach(Purchase(id)); };
      Offers.Add(item);
    }
  }
  void OnCloseButtonClick() { Destroy(); }

private:
  Task<> Purchase(std::string productId) {
    if (co_await Get<model::InAppsController>().Purchase(productId)) Destroy();
  }
};
REFLECT(AdTicketOfferWindow, ui::Window, Offers, OnCloseButtonClick)

struct ShowAdTicketsOfferActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показать окно оффера для ад тикетов"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    co_await ShowAdTicketOffer();
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowAdTicketsOfferActionDef, model::ActionDef)

}  // namespace

Task<> ShowAdTicketOffer() {
  auto window = ui::Make<AdTicketOfferWindow>();
  window->SetActive(true);
  co_await window->WhenDestroyed();
}

}  // namespace ads
