#pragma once
#include "engine/async/task.h"
#include "game/binding/property.h"

// A pack of pictures as players meet it: on the shelf, above its pictures, in offers. Its view is UI/Common/PackCard.
//
//   auto card = std::make_shared<PackCard>("Items/PackWetShoes", "pack.WetShoes.name", 4);
//   card->Sell("pack_wet_shoes");                       else it has no price
//   card->OnOpen = [] { ShowPack("WetShoes"); };
namespace library {

struct PackCard : Context {
  std::string Picture, Name;  // the cover; the key of a text, or words
  Property<std::string> Count, Price, OldPrice;
  Property<std::int64_t> EndTime;  // of its price, if it has an end
  int Gold = 0, Cents = 0;         // packs cost money
  Property<bool> IsOwned, IsNew, IsForSale;
  std::function<void()> OnOpen, OnBought;
  std::function<void()> OnBuy;  // before the store is asked there is something to choose

  PackCard(std::string picture, std::string name, int count);
  // Without the product that it usually is, this one is no cheaper. One that the store doesn't know has no button.
  void Sell(std::string productId, const std::string& usualProductId = {});
  void Open();
  void Buy();

private:
  Task<> Purchase();
  std::string productId;
};

}  // namespace library
