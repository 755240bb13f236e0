/*
 * Shows the ticket packs in a window of their own, and offers that window as an action. The action
 * waits until the window is destroyed, which a successful purchase and the close button both do,
 * and completes either way.
 */
#include "game/foundation/container.h"
#include "game/model/actions.h"
#include "game/rewards/confirmations.h"
#include "game/shop/windows/resource_shops.h"

// Tickets for whoever has just watched an ad and has none.
namespace shop {

struct AdTicketOfferWindow : ui::Window {
  Collection<PackItem> Offers;

  AdTicketOfferWindow() : Window("UI/AdTicketOffer2024Window/OfferWindow") {
    for (auto& pack : Get<model::ShopDef>().AdTicketPacks) {
      auto item = MakePack(pack, "UI/ShopWindow/Items/AdTicketPackItem");
      // The id is copied into the handler, as the loop's pack is out of scope by the time of a
      // tap.
      item->Click = [this, id = pack.ProductId] { Detach(ToEnd(Purchase(id))); };
      Offers.Add(item);
    }
  }
  void OnCloseButtonClick() { Destroy(); }

private:
  Task<> Purchase(std::string productId) {
    // After a purchase that fails the window stays, so the player can try again.
    if (co_await rewards::BuyProduct(productId, rewards::PurchaseWindowType::Resource)) Destroy();
  }
};
REFLECT(AdTicketOfferWindow, ui::Window, Offers, OnCloseButtonClick)

struct ShowAdTicketsOfferActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показать окно оффера для ад тикетов"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto window = ui::Make<AdTicketOfferWindow>();
    window->SetActive(true);
    co_await window->WhenDestroyed();
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowAdTicketsOfferActionDef, model::ActionDef)

}  // namespace shop
