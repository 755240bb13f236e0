#pragma once
#include "game/model/rewards.h"

// What can be bought.
namespace model {

enum class Platform { Ios, Android, Amazon };
Platform GetPlatform();  // whose store sells the products

enum class ProductType { Consumable, NonConsumable, Subscription };

struct ProductDef {
  std::string Id;
  ProductType Type{};  // what is not consumed is given once
  model::Rewards Rewards;
  OrderedMap<Platform, std::vector<std::string>> Sku;  // its names in the stores, the usual one first
  int Duration = 0;                                    // of a subscription's period, in seconds
  int Cost = 0;                                        // in cents, for sums of what was spent

  const std::vector<std::string>& GetAllPlatformSku() const;
  std::string GetDefaultPlatformSku() const;  // "" when it is not sold here
};

struct InAppsDef {
  bool TrackRevenue = false;
  std::string InAppPurchaseEventToken;
  std::vector<ProductDef> Products;

  const ProductDef* GetProductById(std::string_view id) const;
  const ProductDef* GetProductBySku(std::string_view sku) const;
};

enum class PackSticker { BestPrice, MostPopular };

// Sold for money, as the product that it names.
struct GoldPackDef {
  std::string Id, Name, Banner, ProductId;
  float Priority = 0;  // higher ones come first
  bool IsMini = false;
  std::optional<PackSticker> Sticker;
  int Discount = 0;
};
struct AdTicketPackDef {
  std::string Id;
  int Cost = 0;
  std::string Name, Banner, ProductId;
};

// Sold for gold.
struct GenericPackDef {
  std::string Id, Name, Banner;
  model::Rewards Rewards;
  int Cost = 0;
};
struct EnergyPackDef : GenericPackDef {
  std::string Description;
  float Priority = 0;
  bool IsMini = false;
};

struct ShopDef {
  std::vector<GoldPackDef> GoldPacks, LastPacks;
  std::vector<EnergyPackDef> EnergyPacks;
  std::vector<GenericPackDef> BombPacks;
  std::vector<AdTicketPackDef> AdTicketPacks;
};

}  // namespace model
