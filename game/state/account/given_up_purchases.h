#pragma once
#include "game/model/economy/purchases.h"

namespace state {

// What was paid for a progress that the player has given up for another one. It is his there, too: each purchase once,
// as the other one's history knows its transaction from then on.
struct GivenUpPurchases {
  std::vector<model::PurchaseInfo> Purchases;  // still to be given

  void Add(const std::vector<model::PurchaseInfo>& history);
  void Give();
};

}  // namespace state
