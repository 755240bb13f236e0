#pragma once
#include "game/analytics/offers.h"
#include "game/live_events/event_def.h"
#include "game/ui/windows/window.h"

// What all windows of offers have in common, whatever they sell. See them at work in game/offers.
namespace live_events {

// A run that sells something, and knows how often the player has looked at it.
struct SalesData : IEventData, IHasNumOpenings {
  Property<int> PopupCounter;
  using IEventData::IEventData;
  int NumOpenings() const override { return PopupCounter; }
};

// Closes when the time of its run is over, but not while the player is at the store, and reports what came of it:
//
//   if (Tell(co_await rewards::BuyProduct(productId, type), productId)) Destroy();
struct SalesWindow : ui::Window {
  const std::shared_ptr<Property<std::int64_t>> EndTime;  // the run's own

  SalesWindow(std::string view, const std::shared_ptr<SalesData>& offer);
  // For runs that count in another way. Never opened: nothing is reported.
  SalesWindow(std::string view, std::shared_ptr<IEventData> run, int openings, std::string offerId = {});

protected:
  bool IsRunning() const;
  bool Tell(bool isBought, const std::string& productId);  // answers the first
  void OnActiveChanged(bool isActive) override;
  void Dispose() override;

private:
  const std::shared_ptr<IEventData> run;
  const int openings;
  const std::string offerId;
  analytics::OfferViewResult result;
  Subscription ended;
  bool isOver = false;
};

}  // namespace live_events
