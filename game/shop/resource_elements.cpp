/*
 * Fills the shop's rows of packs. CreatePacks, shared by the gold and energy elements, takes the
 * packs whose ids the def lists, parts them into large and small, and gives each item its own
 * click and for-sale check. Gold and tickets are bought as products for money, energy through
 * ShopController for gold. UpdateElement then removes items that are no longer for sale.
 */
#include "game/foundation/list_utils.h"
#include "game/model/economy/purchases.h"
#include "game/play/shop_controller.h"
#include "game/rewards/confirmations.h"
#include "game/shop/store_window.h"
#include "game/state/game_state_controller.h"

// Gold and tickets for money, energy for gold: large packs in one row, small ones in another.
namespace shop {

struct BannerOverrideData {
  std::string ShopId, NewBanner;
};
REFLECT(BannerOverrideData, void, ShopId, NewBanner)

struct ResourcesStoreElementDef : StoreElementDef {
  std::string BigItemTemplate, MiniItemTemplate;
  std::vector<std::string> ShopIds;  // of the packs
  std::vector<BannerOverrideData> BannersOverride;

  StoreElements GetElements() const override {  // none once all of it is sold
    if (!IsPasses(Restriction)) return {};
    auto& packs = Get<model::ShopDef>().GoldPacks;
    // An id that isn't among the gold packs, such as a ticket's, counts as still on sale and keeps
    // the element. An empty ShopIds counts as sold out.
    bool isSoldOut = std::ranges::all_of(ShopIds, [&](auto& id) {
      auto pack = std::ranges::find(packs, id, &model::GoldPackDef::Id);
      return pack != packs.end() && !shop::IsForSale(*pack);
    });
    return isSoldOut ? StoreElements() : StoreElementDef::GetElements();
  }
  // The result refers either to the def or to usual, so it must not outlive them.
  const std::string& GetBannerPath(std::string_view shopId, const std::string& usual) const {
    auto found = std::ranges::find(BannersOverride, shopId, &BannerOverrideData::ShopId);
    return found == BannersOverride.end() ? usual : found->NewBanner;
  }
};
REFLECT(ResourcesStoreElementDef, StoreElementDef, BigItemTemplate, MiniItemTemplate, ShopIds, BannersOverride)

struct ResourcesStoreElement : GlobalStorePageElement {
  Collection<PackItem> Packs, MiniPacks;
  using GlobalStorePageElement::GlobalStorePageElement;
  bool IsOfUseAnywhere() const override { return true; }
  void UpdateElement() override {  // what brings nothing any more goes
    // Going backwards keeps the indexes of the items not yet visited right after a Remove.
    for (auto* row : {&Packs, &MiniPacks})
      for (int i = row->Count(); i-- > 0;)
        if (!(*row)[i]->IsForSale()) row->Remove(i);
  }

protected:
  template <class Pack, class OnClick>
  void CreatePacks(const std::vector<Pack>& packs, const StoreElementData& data, OnClick onClick) {
    auto& def = dynamic_cast<const ResourcesStoreElementDef&>(*data.Def);
    for (bool isMini : {false, true})
      for (auto* pack : ByPriority(packs, isMini)) {
        if (std::ranges::find(def.ShopIds, pack->Id) == def.ShopIds.end()) continue;
        auto item = MakePack(*pack, isMini ? def.MiniItemTemplate : def.BigItemTemplate);
        item->Banner = def.GetBannerPath(pack->Id, pack->Banner);
        // The click holds a copy of the pack, because packs can be a temporary list, as the one
        // from SoldForMoney is, and is gone long before a tap.
        item->Click = [onClick, pack = *pack] { onClick(pack); };
        item->IsForSale = [pack = *pack] { return shop::IsForSale(pack); };
        (isMini ? MiniPacks : Packs).Add(std::move(item));
      }
  }
};
REFLECT(ResourcesStoreElement, GlobalStorePageElement, Packs, MiniPacks)

static std::vector<model::GoldPackDef> SoldForMoney() {
  auto& def = Get<model::ShopDef>();
  auto packs = def.GoldPacks;
  // Tickets take the form of gold packs, so one call of CreatePacks handles both. Fields not named
  // here keep their defaults.
  for (auto& tickets : def.AdTicketPacks)
    packs.push_back({.Id = tickets.Id, .Name = tickets.Name, .Banner = tickets.Banner, .ProductId = tickets.ProductId});
  return packs;
}

struct GoldStoreElement : ResourcesStoreElement {
  explicit GoldStoreElement(const StoreElementData& data) : ResourcesStoreElement(data) {
    CreatePacks(SoldForMoney(), data,
                [this](const model::GoldPackDef& pack) { Detach(ToEnd(Purchase(pack.ProductId))); });
  }

private:
  // productId is taken by value, so the coroutine has its own copy through the wait.
  Task<> Purchase(std::string productId) {
    OnIapPurchase(co_await rewards::BuyProduct(productId, rewards::PurchaseWindowType::Resource), productId);
    // If the purchase used up a pack, it leaves its row now.
    UpdateElement();
  }
};
REFLECT(GoldStoreElement, ResourcesStoreElement)
STORE_ELEMENT(GoldStoreElement)

// The gold is not enough. The shop goes to where there is some.
struct GlobalStorePurchaseFailedWindow : ui::Window {
  GlobalStorePurchaseFailedWindow() : Window("UI/GlobalStoreWindow/PurchaseFailed") {}
};
REFLECT(GlobalStorePurchaseFailedWindow, ui::Window)

struct EnergyStoreElement : ResourcesStoreElement {
  explicit EnergyStoreElement(const StoreElementData& data) : ResourcesStoreElement(data) {
    CreatePacks(Get<model::ShopDef>().EnergyPacks, data, [this](const model::EnergyPackDef& pack) { Purchase(pack); });
  }

private:
  // The pointer is weak, so it doesn't keep the window alive, and energy can be bought again once
  // the window is gone.
  std::weak_ptr<ui::Window> thanks;
  void Purchase(const model::EnergyPackDef& pack) {
    if (!thanks.expired()) return;  // a second tap, before they were to be seen
    auto& shop = Get<play::ShopController>();
    if (!shop.CanPurchasePack(pack)) {
      // When ReachStore returns false, the tap ends without a window or a change of page.
      if (!model::ReachStore()) return;
      ui::Make<GlobalStorePurchaseFailedWindow>()->SetActive(true);
      if (Store) Store->GoToPage(GlobalStoreWindow::Gold);
      return;
    }
    shop.PurchasePack(pack);
    // The purchase is made and saved before the thanks appear, so it doesn't depend on what
    // happens to that window.
    Get<state::GameStateController>().Save("EnergyPurchased", true);
    auto window = rewards::CreatePurchaseSucceedWindow(rewards::PurchaseWindowType::Resource, pack.Rewards);
    window->SetActive(true);
    thanks = window;
  }
};
REFLECT(EnergyStoreElement, ResourcesStoreElement)
STORE_ELEMENT(EnergyStoreElement)

}  // namespace shop
