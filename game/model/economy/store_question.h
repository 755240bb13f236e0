#pragma once
#include "game/model/economy/in_app_service.h"

namespace model {

// What a product brings, a line each.
std::string WhatIsSold(const std::string& sku);

// The question of the simulated store: what it is, what it costs, and whether to buy it.
Task<bool> AskInStoreWindow(ProductMetadata product);

}  // namespace model
