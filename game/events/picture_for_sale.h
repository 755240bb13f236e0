#pragma once
#include "game/live_events/event_def.h"
#include "game/model/levels.h"
#include "game/world/slots/preview_items.h"

namespace events {

// A picture that an event sells, large in its frame before it is paid. The view is made of UI/Events/PictureForSale.
struct PictureForSaleWindow : ui::Window {
  const std::string LevelId, Preview, Name, Cost;

  // It closes when the run is over.
  PictureForSaleWindow(std::shared_ptr<live_events::IEventData> run, const model::LevelDef& level, world::Price price);
  void OnPurchaseButtonClick() {
    if (paying.IsOver()) paying = ToEnd(Pay());
  }

protected:
  virtual void OnBought() {}  // this window has gone

private:
  Task<> Pay();
  const std::function<Task<bool>()> pay;
  Subscription ended;
  Task<> paying;
};

}  // namespace events
