#include "game/live_events/sales.h"

#include "game/live_events/events_controller.h"
#include "game/model/economy/purchases.h"

namespace live_events {

REFLECT(SalesData, IEventData, PopupCounter)
REFLECT(SalesWindow, ui::Window, EndTime)

static int CountOpening(SalesData& offer) { return offer.PopupCounter += 1; }

SalesWindow::SalesWindow(std::string view, const std::shared_ptr<SalesData>& offer)
    : SalesWindow(std::move(view), offer, CountOpening(*offer)) {}
SalesWindow::SalesWindow(std::string view, std::shared_ptr<IEventData> from, int openings, std::string offerId)
    : Window(std::move(view)),
      EndTime(from, &from->EndTime),
      run(std::move(from)),
      openings(openings),
      offerId(offerId.empty() ? run->RecordDef->Id : std::move(offerId)) {
  ended = Get<EventsController>().Tree().EventFinished.Subscribe([this](const auto& event, bool isCompleted) {
    if (event != run || isCompleted) return;
    isOver = true;
    if (IsActive() && !Get<model::InAppsController>().IsProcessing) Destroy();
  });
}
// It was covered when its offer ended. Whoever was paying then is thanked first.
void SalesWindow::OnActiveChanged(bool isActive) {
  bool isPaying =
      Get<model::InAppsController>().IsProcessing || result.Type == analytics::OfferViewResultType::Successful;
  if (isActive && isOver && !isPaying) Destroy();
}

bool SalesWindow::IsRunning() const { return Get<EventsController>().IsRunning(*run); }

bool SalesWindow::Tell(bool isBought, const std::string& productId) {
  result = analytics::OfferViewResult::Of(isBought, productId);
  isOver = isOver && !isBought;              // it goes by itself when the player has seen what is his
  if (!isBought && !IsRunning()) Destroy();  // its time has run out meanwhile
  return isBought;
}

void SalesWindow::Dispose() {
  if (openings > 0) analytics::SendOfferView(offerId, openings, result);
}

}  // namespace live_events
