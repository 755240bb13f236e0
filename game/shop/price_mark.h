#pragma once
#include <functional>
#include <string>

#include "game/foundation/lineup.h"

// What hangs at the corner of each price in money for a while, as a receipt while receipts are worth something: its
// view, or "" when it isn't the time. The first one has the corner.
//
//   static const bool mark = shop::priceMarks.Add("Tea", [] { return IsOn() ? "UI/Tea/Mark" : ""; });
namespace shop {

inline foundation::Lineup<std::function<std::string()>> priceMarks;

}  // namespace shop
