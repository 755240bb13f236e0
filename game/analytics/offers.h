#pragma once
#include "game/analytics/analytics.h"

namespace analytics {

enum class OfferViewResultType { None, Successful, Failed };

// What came of it that an offer's window was open.
struct OfferViewResult {
  OfferViewResultType Type{};
  std::string ProductId;
  static OfferViewResult Of(bool isBought, std::string productId) {
    return {isBought ? OfferViewResultType::Successful : OfferViewResultType::Failed, std::move(productId)};
  }
};

// Sent when the window has gone. Only offers of chosen pictures have a pool of them; `more` is what only
// this offer tells.
void SendOfferView(const std::string& offerId, int popupCounter, const OfferViewResult& result,
                   int choicePicturePullSize = -1, const std::vector<std::string>& selectedLevels = {},
                   const EventParams& more = {});

}  // namespace analytics
