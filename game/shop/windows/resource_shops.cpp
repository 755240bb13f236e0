/*
 * Answers requests for a currency with the right window, and fills the small shops for gold and
 * energy. Open, stored in play::shopOpener, sorts requests by resource; gold goes on to OfferGold,
 * and GlobalStoreController decides between the large store and a small shop. A small shop builds
 * its rows in RecreateAllItems, which clears them and calls CreatePacks of the concrete shop with
 * limits taken from IsExpanded. The items get their Click handlers there. Gold is bought in a
 * coroutine and the visit is reported on Dispose, while energy is bought and saved within the tap.
 */
#include "game/shop/windows/resource_shops.h"

#include "game/ads/ads_controller.h"
#include "game/analytics/analytics.h"
#include "game/analytics/resources.h"
#include "game/foundation/list_utils.h"
#include "game/model/economy/purchases.h"
#include "game/model/economy/subscription.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/play/shop_controller.h"
#include "game/rewards/confirmations.h"
#include "game/shop/daily_gifts.h"
#include "game/shop/store_window.h"
#include "game/state/game_state_controller.h"
#include "game/ui/windows/give_window.h"
#include "game/ui/windows/history_window_manager.h"
#include "game/world/camera/world_camera.h"

namespace shop {

using model::ResourceType;

REFLECT_ENUM(BankOpenResult, None, PaymentSuccessful, PaymentFailed)
REFLECT(BankOpenEvent, void, Result, Location, PurchasedProducts, Duration, StartPage, StartProductId)
struct HiddenShopScreenOpenEvent {};
REFLECT(HiddenShopScreenOpenEvent, void)

REFLECT(SimpleBonusItem, Context, Icon, Value)
REFLECT(PackItem, Context, Name, Banner, Description, Cost, Amount, Bonuses, IsMostPopular, HasBestPrice, IsAvailable,
        OnClick)

REFLECT(ShopWindow, ui::Window, Packs, MiniPacks, AdTicketPacks, LastPacks, IsExpanded, Gold, Energy)
REFLECT(GoldShopWindow, ShopWindow)
REFLECT(EnergyShopWindow, ShopWindow)

namespace {

constexpr auto EnergyPlacement = "EnergyStore";

// Without metadata the price is an empty string, so a pack can still be built before the store has
// told its prices.
std::string PriceOf(const std::string& productId) {
  auto product = Get<model::InAppsController>().GetProductMetadata(productId);
  return product ? product->Price : "";
}

template <class Pack>
std::shared_ptr<PackItem> MakeProduct(const Pack& pack, const std::string& view) {
  auto item = std::make_shared<PackItem>(view);
  item->Name = pack.Name;
  item->Banner = pack.Banner;
  item->Cost = PriceOf(pack.ProductId);
  if (auto* product = Get<model::InAppsController>().FindProductById(pack.ProductId))
    for (auto& reward : product->Rewards) {
      if (!reward) continue;
      // Amount doubles as the mark that the main reward was found. Rewards of 500, 3 and 2 give an
      // Amount of 500 and two bonuses, "3" and "2", unless a Description replaces the number. A
      // leading reward of 0 leaves the mark unset, and the next one becomes the main one.
      if (!item->Amount) {  // the pack is named by it; all others come on top
        item->Amount = reward->GetAmount();
        continue;
      }
      auto bonus = std::make_shared<SimpleBonusItem>();
      bonus->Icon = model::GetIcon(*reward);
      bonus->Value = reward->Description.empty() ? std::to_string(reward->GetAmount()) : reward->Description;
      item->Bonuses.Add(bonus);
    }
  return item;
}

// Furniture is tried and pictures are opened from home. A picture, a scene and a dressing room have the stage for
// themselves.
bool IsStageFree() { return !Get<play::LobbyController>().IsInGame() && !Get<world::WorldCamera>().IsLocked(); }

// The large shop, where it is on. It scrolls to the place if it is open already. Where nothing can be tried it has but
// what the player has come for.
void OpenStore(const std::string& location, const std::string& place) {
  auto current = Get<ui::HistoryWindowManager>().GetCurrentWindow();
  // Looked for before ReachStore, so that a store already open just scrolls.
  if (auto* store = dynamic_cast<GlobalStoreWindow*>(current.get())) return store->GoToPage(place);
  if (!model::ReachStore()) return;
  std::vector<std::string> pages;
  // The page is what stands before the first slash: "A/b" gives "A". Without a slash find returns
  // npos, and substr keeps the whole place. On a free stage the list stays empty.
  if (!IsStageFree()) pages = {"Offers", place.substr(0, place.find('/')), "Resources"};
  ui::Make<GlobalStoreWindow>(location, place, std::move(pages))->SetActive(true);
}

// Why he is in the shop, who only wanted to paint.
struct NoEnergyWindow : ui::Window {
  NoEnergyWindow() : Window("UI/GlobalStoreWindow/NoEnergy") {}
};
REFLECT(NoEnergyWindow, ui::Window)

void Open(ResourceType wanted, const std::string& location) {
  if (wanted == ResourceType::Gold) return OfferGold(location);
  if (wanted == ResourceType::Star) {  // only pictures bring them
    ui::Window::Open("StarInfoWindow");
    return;
  }
  if (wanted == ResourceType::Paint) {  // only an event does
    ui::Window::Open("BoscaPaintInfoWindow");
    return;
  }
  // Energy is all that gets past this line. Any other type throws before a window is touched.
  if (wanted != ResourceType::Energy) throw std::out_of_range("No shop sells " + EnumName(wanted));
  auto current = Get<ui::HistoryWindowManager>().GetCurrentWindow();
  if (dynamic_cast<EnergyShopWindow*>(current.get())) return;
  if (!Get<GlobalStoreController>().IsActive()) return ui::Make<EnergyShopWindow>()->SetActive(true);
  // A player sent here from StartGameWindow also gets NoEnergyWindow, but just on the way to the
  // large store.
  bool isSent = location == "StartGameWindow";  // the small shop says by itself why
  // OpenStore asks this again, but it returns nothing. Without the check here, NoEnergyWindow
  // could open with no store beneath it.
  if (isSent && !model::ReachStore()) return;
  OpenStore("EnergyShopWindow", IsEnergyFree() ? GlobalStoreController::DailyPage : GlobalStoreWindow::Energy);
  if (isSent) ui::Make<NoEnergyWindow>()->SetActive(true);
}
// A namespace has no place for a bare assignment, so it is the initializer of a constant that
// nobody reads. It runs with the other static initializers.
[[maybe_unused]] const auto opens = play::shopOpener = Open;

}  // namespace

std::shared_ptr<PackItem> MakePack(const model::GoldPackDef& pack, const std::string& view) {
  auto item = MakeProduct(pack, view);
  // Sticker holds one value, so a pack is marked as the most popular or as the best price, not
  // both.
  item->IsMostPopular = pack.Sticker == model::PackSticker::MostPopular;
  item->HasBestPrice = pack.Sticker == model::PackSticker::BestPrice;
  return item;
}
std::shared_ptr<PackItem> MakePack(const model::AdTicketPackDef& pack, const std::string& view) {
  return MakeProduct(pack, view);
}
// The cost comes from the definition and not from the store, so it is formatted here. The first
// reward alone gives the Amount, and a pack without rewards shows 0.
std::shared_ptr<PackItem> MakePack(const model::EnergyPackDef& pack, const std::string& view) {
  auto item = std::make_shared<PackItem>(view);
  item->Name = pack.Name;
  item->Banner = pack.Banner;
  item->Description = pack.Description;
  item->Cost = Format("{0:N0}", pack.Cost);
  if (!pack.Rewards.empty()) item->Amount = pack.Rewards[0]->GetAmount();
  return item;
}

// ByPriority asks this for gold packs and leaves out those that fail, so they take no place under
// a row's limit.
bool IsForSale(const model::GoldPackDef& pack) { return Get<model::InAppsController>().IsWorthBuying(pack.ProductId); }

void OfferGold(const std::string& location) {
  if (Get<GlobalStoreController>().IsActive()) return OpenStore("GoldShopWindow", GlobalStoreWindow::Gold);
  if (!model::ReachStore()) return;
  auto current = Get<ui::HistoryWindowManager>().GetCurrentWindow();
  // If the gold shop is the current window it stays as it is, and its visit is reported with the
  // location it was first opened from.
  if (!dynamic_cast<GoldShopWindow*>(current.get())) ui::Make<GoldShopWindow>(location)->SetActive(true);
}

// ---- what both have ----

ShopWindow::ShopWindow(std::string view) : Window(std::move(view)) {
  auto& resources = Get<model::ResourcesData>();
  Gold = resources.Gold.Value();
  Energy = resources.Energy.Value();
}

void ShopWindow::RecreateAllItems() {
  // CreatePacks appends and compares Count with its limits, so rows that weren't cleared would
  // show old items and leave no room for new ones.
  for (auto* row : {&Packs, &MiniPacks, &AdTicketPacks, &LastPacks}) row->Clear();
  if (IsExpanded) return CreatePacks(All, Get<ads::AdTicketsController>().IsAdTicketsAvailable() ? All : 0, All, All);
  // The short form: two places in Packs, three in MiniPacks, no tickets and no last packs. A
  // subscription item takes one of the two places, as it is added before the packs are counted.
  CreatePacks(2, 0, 3, 0);
  auto forward = std::make_shared<PackItem>("UI/ShopWindow/Items/ForwardButtonItem");
  forward->Click = [this] { OnForwardButtonClick(); };
  // Added after CreatePacks, so it stands last and isn't counted among the three.
  MiniPacks.Add(forward);
}

// Adds nothing if there is no subscription product or the player has it already. Call it before
// filling Packs, for its item counts towards maxPacks.
void ShopWindow::AddSubscription(const char* source) {
  auto* subscription = model::FindSubscription();
  if (!subscription || subscription->HasSubscription()) return;
  auto item = std::make_shared<PackItem>("UI/ShopWindow/Items/SubscriptionPackItem");
  item->Click = [subscription, source] { subscription->ShowSubscriptionWindow(source); };
  Packs.Add(item);
}

void ShopWindow::OnForwardButtonClick() {
  // Set first, because RecreateAllItems reads it to choose the limits.
  IsExpanded = true;
  RecreateAllItems();
  analytics::Send(HiddenShopScreenOpenEvent());
}

// ---- gold ----

GoldShopWindow::GoldShopWindow(std::string location)
    : ShopWindow("UI/ShopWindow/GoldShopWindow"),
      location(std::move(location)),
      openTime(Get<TimeProvider>().GetUtcTime()) {
  // The handler uses this window, so the subscription is kept in a member and ends with it.
  purchased = Get<model::InAppsController>().ProductPurchased.Subscribe(
      [this](const model::ProductDef& product) { purchasedProducts.push_back(product.Id); });
}

void GoldShopWindow::CreatePacks(int maxPacks, int maxAdTicketPacks, int maxMiniPacks, int maxLastPacks) {
  auto& def = Get<model::ShopDef>();
  auto add = [this](Collection<PackItem>& row, const std::shared_ptr<PackItem>& item, const std::string& productId) {
    // The id is captured by value, since the tap comes long after this call has returned.
    item->Click = [this, productId] { Detach(ToEnd(Purchase(productId))); };
    row.Add(item);
  };
  auto addGold = [&](Collection<PackItem>& row, const model::GoldPackDef& pack, const char* view) {
    add(row, MakePack(pack, view), pack.ProductId);
  };
  AddSubscription("SubscriptionWindowStore");
  for (auto* pack : ByPriority(def.GoldPacks, false))
    if (Packs.Count() < maxPacks) addGold(Packs, *pack, "UI/ShopWindow/Items/GoldPackItem");
  for (auto& pack : def.AdTicketPacks)
    if (AdTicketPacks.Count() < maxAdTicketPacks)
      add(AdTicketPacks, MakePack(pack, "UI/ShopWindow/Items/AdTicketPackItem"), pack.ProductId);
  for (auto* pack : ByPriority(def.GoldPacks, true))
    if (MiniPacks.Count() < maxMiniPacks) addGold(MiniPacks, *pack, "UI/ShopWindow/Items/GoldMiniPackItem");
  // maxLastPacks is a mere switch: above 0 all last packs are shown. They have their own row if
  // tickets may be shown, else they follow at the end of Packs, whatever maxPacks says.
  if (maxLastPacks > 0)
    for (auto& pack : def.LastPacks)
      addGold(maxAdTicketPacks > 0 ? LastPacks : Packs, pack, "UI/ShopWindow/Items/GoldPackItem");
}

Task<> GoldShopWindow::Purchase(std::string productId) {
  // With |= a failure is remembered for the whole visit; a later success doesn't erase it.
  hadFailedPurchase |= !co_await rewards::BuyProduct(std::move(productId), rewards::PurchaseWindowType::Default);
}

void GoldShopWindow::Dispose() {
  // Success outranks failure: one failed purchase and one that went through are reported as
  // PaymentSuccessful, with the ids joined by commas. StartPage and StartProductId are left empty
  // here.
  analytics::Send(BankOpenEvent{.Result = !purchasedProducts.empty() ? BankOpenResult::PaymentSuccessful
                                          : hadFailedPurchase        ? BankOpenResult::PaymentFailed
                                                                     : BankOpenResult::None,
                                .Location = location,
                                .PurchasedProducts = Join(purchasedProducts, ","),
                                .Duration = static_cast<int>(Get<TimeProvider>().GetUtcTime() - openTime)});
}

// ---- energy ----

void EnergyShopWindow::OnActivated() {
  // This shop has no short form. The flag must be set before the base builds the rows, else they
  // would be limited and end with the forward button.
  IsExpanded = true;
  ShopWindow::OnActivated();
}

void EnergyShopWindow::CreatePacks(int maxPacks, int, int maxMiniPacks, int) {
  if (Get<model::InAppsController>().IsReady()) AddSubscription("SubscriptionWindowEnergyStore");
  auto& ads = Get<ads::AdsController>();
  // A ticket goes before an ad: if one is taken, the ad's availability isn't even asked.
  if (bool isTicket = ads.TakesTicket(EnergyPlacement); isTicket || ads.IsAdAvailable(EnergyPlacement)) {
    bool isLarge = model::HasSubscription();  // it stands where the subscription would
    auto item = std::make_shared<PackItem>(isLarge ? "UI/ShopWindow/Items/EnergyAdPackItem"
                                                   : "UI/ShopWindow/Items/EnergyAdMiniPackItem");
    item->Name = isTicket ? "ui.common.useticket" : isLarge ? "ui.common.free" : "ui.common.watchad";
    item->Banner = isTicket ? "Icons/adticket" : isLarge ? "Icons/energy" : "Icons/play";
    item->Amount = Get<ads::AdsDef>().GetAmount(EnergyPlacement);
    item->Click = [this] { Detach(ToEnd(WatchAd())); };
    (isLarge ? Packs : MiniPacks).Add(item);
    ads.UpdatePlacementShowInfo(EnergyPlacement);
  }
  auto& def = Get<model::ShopDef>();
  auto add = [this](Collection<PackItem>& row, const model::EnergyPackDef& pack, const char* view) {
    auto item = MakePack(pack, view);
    // The pack is copied into the handler, which therefore doesn't depend on the definitions
    // staying in place.
    item->Click = [this, pack] { Purchase(pack); };
    row.Add(item);
  };
  // The ad item may stand in MiniPacks already and must not use up the limit. With one there and a
  // limit of 3, three packs still fit, four items in all.
  int others = MiniPacks.Count();
  for (auto* pack : ByPriority(def.EnergyPacks, false))
    if (Packs.Count() < maxPacks) add(Packs, *pack, "UI/ShopWindow/Items/EnergyPackItem");
  for (auto* pack : ByPriority(def.EnergyPacks, true))
    if (MiniPacks.Count() - others < maxMiniPacks) add(MiniPacks, *pack, "UI/ShopWindow/Items/EnergyMiniPackItem");
}

void EnergyShopWindow::Purchase(const model::EnergyPackDef& pack) {
  // The weak pointer is expired before the first purchase and again once the window of thanks is
  // freed. In between, taps buy nothing.
  if (!thanks.expired()) return;  // a second tap, before they were to be seen
  auto& shop = Get<play::ShopController>();
  // A pack that can't be bought leads to the gold shop, with this shop as the location.
  if (!shop.CanPurchasePack(pack)) return OfferGold("EnergyShopWindow");
  shop.PurchasePack(pack);
  Get<state::GameStateController>().Save("EnergyPurchased", true);
  auto window = ui::Make<rewards::PurchaseSucceedWindow>();
  window->SetActive(true);
  thanks = window;
}

Task<> EnergyShopWindow::WatchAd() {
  auto& ads = Get<ads::AdsController>();
  auto view = co_await ads.UsePlacement(EnergyPlacement, model::ResourceChangedReason::GetEnergyByAdTicket);
  // An ad that wasn't viewed to the end changes nothing: the rows stay and no reward is shown.
  if (view.Status != ads::AdStatus::Viewed) co_return;
  // Built anew because the use of a ticket or an ad can change what the placement offers next.
  RecreateAllItems();
  ads.ShowAdTicketOfferWindow();
  ui::Make<ui::GiveWindow>("UI/AdWatchedWindow/AdWatchedWindow", view.Rewards)->SetActive(true);
}

}  // namespace shop
