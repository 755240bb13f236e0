#pragma once
#include "game/model/products.h"
#include "game/shop/windows/purchase_windows.h"

namespace shop {

// A small shop for one currency: at first the best of it, then all.
struct ShopWindow : ui::Window {
  static constexpr int All = std::numeric_limits<int>::max();

  Collection<PackItem> Packs, MiniPacks, AdTicketPacks, LastPacks;
  Property<bool> IsExpanded;
  VariableContext<model::ResourceData> Gold, Energy;

  explicit ShopWindow(std::string view);
  void OnForwardButtonClick();

protected:
  void RecreateAllItems();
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
  bool hadSuccessfulPurchase = false, hadFailedPurchase = false;
  std::vector<std::string> purchasedProducts;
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
  Task<> WatchAd();
};

// The gold shop, unless it is open already or the store can't be reached.
void OfferGold(const std::string& location);

}  // namespace shop
