#pragma once
#include "game/binding/lists/collection_binding.h"
#include "game/model/economy/products.h"
#include "game/model/economy/resources.h"
#include "game/ui/windows/window.h"

namespace shop {

enum class BankOpenResult { None, PaymentSuccessful, PaymentFailed };
// A visit to a shop, reported when it closes.
struct BankOpenEvent {
  BankOpenResult Result{};
  std::string Location, PurchasedProducts;
  int Duration = 0;
  std::string StartPage, StartProductId;
};

// What a pack brings on top.
struct SimpleBonusItem : Context {
  std::string Icon, Value;
};

// One thing to buy. Its view is named by who makes it.
struct PackItem : Context, IPageContext {
  std::string Name, Banner, Description, Cost;
  int Amount = 0;
  Collection<SimpleBonusItem> Bonuses;
  bool IsMostPopular = false, HasBestPrice = false;
  Property<bool> IsAvailable{true};  // an ad may be gone by the time it is tapped
  std::function<void()> Click;
  std::function<bool()> IsForSale = [] { return true; };  // asked again while the shop is open

  using IPageContext::IPageContext;
  void OnClick() {
    if (Click) Click();
  }
};

// Packs as they are shown. Prices are the store's own.
std::shared_ptr<PackItem> MakePack(const model::GoldPackDef& pack, const std::string& view);
std::shared_ptr<PackItem> MakePack(const model::AdTicketPackDef& pack, const std::string& view);
std::shared_ptr<PackItem> MakePack(const model::EnergyPackDef& pack, const std::string& view);

bool IsForSale(const model::GoldPackDef& pack);  // what is sold once isn't sold again
inline bool IsForSale(const model::EnergyPackDef&) { return true; }

// The most important ones first; among equals the order of the definitions.
template <class Pack>
std::vector<const Pack*> ByPriority(const std::vector<Pack>& packs, bool isMini) {
  std::vector<const Pack*> sorted;
  for (auto& pack : packs)
    if (pack.IsMini == isMini && IsForSale(pack)) sorted.push_back(&pack);
  std::ranges::stable_sort(sorted, std::greater(), &Pack::Priority);
  return sorted;
}

// A small shop for one currency: at first the best of it, then all.
struct ShopWindow : ui::Window {
  static constexpr int All = std::numeric_limits<int>::max();

  Collection<PackItem> Packs, MiniPacks, AdTicketPacks, LastPacks;
  Property<bool> IsExpanded;
  VariableContext<model::ResourceData> Gold, Energy;

  explicit ShopWindow(std::string view);
  void OnForwardButtonClick();

protected:
  void OnActivated() override { RecreateAllItems(); }  // also after the subscription was looked at
  void RecreateAllItems();
  void AddSubscription(const char* source);  // for those who have none
  virtual void CreatePacks(int maxPacks, int maxAdTicketPacks, int maxMiniPacks, int maxLastPacks) = 0;
};

// Gold and tickets, for money.
struct GoldShopWindow : ShopWindow {
  explicit GoldShopWindow(std::string location = {});

protected:
  void CreatePacks(int maxPacks, int maxAdTicketPacks, int maxMiniPacks, int maxLastPacks) override;
  void Dispose() override;

private:
  Task<> Purchase(std::string productId);
  std::string location;
  bool hadFailedPurchase = false;
  std::vector<std::string> purchasedProducts;  // also by windows over it
  Subscription purchased;
  std::int64_t openTime;
};

// Energy for gold, or for an ad.
struct EnergyShopWindow : ShopWindow {
  EnergyShopWindow() : ShopWindow("UI/ShopWindow/EnergyShopWindow") {}

protected:
  void CreatePacks(int maxPacks, int maxAdTicketPacks, int maxMiniPacks, int maxLastPacks) override;
  void OnActivated() override;

private:
  void Purchase(const model::EnergyPackDef& pack);
  std::weak_ptr<ui::Window> thanks;
  Task<> WatchAd();
};

// The shop that sells gold, unless it is open already or the store can't be reached.
void OfferGold(const std::string& location);

}  // namespace shop
