#pragma once
#include <functional>
#include <string>
#include <vector>

// What hangs at the corner of each price in money for a while, as a receipt while receipts are worth something: its
// view, or "" when it isn't the time.
//
//   static const auto& mark = shop::priceMarks.emplace_back([] { return IsOn() ? "UI/Tea/Mark" : ""; });
namespace shop {

inline std::vector<std::function<std::string()>> priceMarks;

}  // namespace shop
