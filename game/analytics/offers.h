#pragma once
#include "game/analytics/analytics.h"

namespace analytics {

enum class OfferViewResultType { None, Successful, Failed };

// What came of it that an offer's window was open.
struct OfferViewResult {
  OfferViewResultType Type{};
  std::string ProductId;
  static OfferViewResult Successful(std::string productId) { return {OfferViewResultType::Successful, productId}; }
  static OfferViewResult Failed(std::string productId) { return {OfferViewResultType::Failed, productId}; }
};

// Sent when the window has gone. Only offers of chosen pictures have a pool of them; `more` is what only
// this offer tells.
void SendOfferView(const std::string& offerId, int popupCounter, const OfferViewResult& result,
                   int choicePicturePullSize = -1, const std::vector<std::string>& selectedLevels = {},
                   const EventParams& more = {});

}  // namespace analytics
