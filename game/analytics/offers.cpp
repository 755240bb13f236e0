#include "game/analytics/offers.h"

#include "game/analytics/analytics.h"
#include "game/foundation/list_utils.h"

namespace analytics {

REFLECT_ENUM(OfferViewResultType, None, Successful, Failed)

void SendOfferView(const std::string& offerId, int popupCounter, const OfferViewResult& result,
                   int choicePicturePullSize, const std::vector<std::string>& selectedLevels) {
  AnalyticsController::SendEvent(
      "OfferView", {{"OfferId", offerId},
                    {"PopupCounter", std::to_string(popupCounter)},
                    {"Result", EnumName(result.Type)},
                    {"ProductId", result.ProductId},
                    {"ChoicePicturePullSize", std::to_string(choicePicturePullSize)},
                    {"SelectedLevels", selectedLevels.empty() ? "[]" : "[\"" + Join(selectedLevels, "\",\"") + "\"]"}});
}

}  // namespace analytics
