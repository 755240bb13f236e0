/*
 * Gathers what came of an offer's window into one flat event and sends it, with the offer's own
 * extra values passed along beside it.
 */
#include "game/analytics/offers.h"

namespace analytics {

REFLECT_ENUM(OfferViewResultType, None, Successful, Failed)

struct OfferViewEvent {
  std::string OfferId;
  int PopupCounter = 0;
  OfferViewResultType Result{};
  std::string ProductId;
  int ChoicePicturePullSize = 0;
  std::vector<std::string> SelectedLevels;
  std::string open_type = "null";  // what few offers tell; the names are the receiver's
  int open_counter_auto = 0, open_counter_manual = 0;
  std::string Source = "null";
};
REFLECT(OfferViewEvent, void, OfferId, PopupCounter, Result, ProductId, ChoicePicturePullSize, SelectedLevels,
        open_type, open_counter_auto, open_counter_manual, Source)

void SendOfferView(const std::string& offerId, int popupCounter, const OfferViewResult& result,
                   int choicePicturePullSize, const std::vector<std::string>& selectedLevels, const EventParams& more) {
  // Filled by position: these six values go to the first six fields in their order, so a new field
  // belongs after SelectedLevels. The last four keep their defaults.
  Send(OfferViewEvent{offerId, popupCounter, result.Type, result.ProductId, choicePicturePullSize, selectedLevels},
       {.More = more});
}

}  // namespace analytics
