/*
 * Describes what is sold and finds it by the game's id or by a store's name. Names are looked up
 * for the platform that GetPlatform answers, so a product without names there can't be found by
 * GetProductBySku. The reflected definitions are read from the sections InApps and Shop.
 */
#include "game/model/economy/products.h"

#include "game/model/section_files.h"
#include "game/model/sections.h"
#include "game/state/definitions/definitions.h"

namespace model {

REFLECT_ENUM(Platform, Ios, Android, Amazon)
REFLECT_ENUM(ProductType, Consumable, NonConsumable, Subscription)
REFLECT_ENUM(PackSticker, BestPrice, MostPopular)
REFLECT(ProductDef, void, Id, Type, Rewards, Sku, Duration, Cost)
REFLECT(InAppsDef, void, TrackRevenue, InAppPurchaseEventToken, Products)
REFLECT(GoldPackDef, void, Id, Name, Banner, ProductId, Priority, IsMini, Sticker, Discount)
REFLECT(AdTicketPackDef, void, Id, Cost, Name, Banner, ProductId)
REFLECT(GenericPackDef, void, Id, Name, Banner, Rewards, Cost)
REFLECT(EnergyPackDef, GenericPackDef, Description, Priority, IsMini)
REFLECT(ShopDef, void, GoldPacks, EnergyPacks, BombPacks, AdTicketPacks, LastPacks)
SECTION(InAppsDef, "InApps")
SECTION_FILES(.Section = "InApps", .Folder = "inappdefs")
SECTION(ShopDef, "Shop")
CHECK_IDS("ProductId", "InApps", "Products")

Platform GetPlatform() { return Platform::Android; }

// A reference is returned, so the empty list has to be static to outlive the call.
const std::vector<std::string>& ProductDef::GetAllPlatformSku() const {
  static const std::vector<std::string> none;
  auto* names = Sku.Find(GetPlatform());
  return names ? *names : none;
}
std::string ProductDef::GetDefaultPlatformSku() const {
  auto& names = GetAllPlatformSku();
  return names.empty() ? "" : names[0];
}

// The pointer leads into Products and holds only until that list changes; look it up again after a
// wait.
const ProductDef* InAppsDef::GetProductById(std::string_view id) const {
  auto found = std::ranges::find(Products, id, &ProductDef::Id);
  return found == Products.end() ? nullptr : &*found;
}
// Matches any of a product's names on this platform, not just the usual one; the first product in
// the list wins.
const ProductDef* InAppsDef::GetProductBySku(std::string_view sku) const {
  auto found = std::ranges::find_if(Products, [&](auto& product) {
    auto& names = product.GetAllPlatformSku();
    return std::ranges::find(names, sku) != names.end();
  });
  return found == Products.end() ? nullptr : &*found;
}

}  // namespace model
