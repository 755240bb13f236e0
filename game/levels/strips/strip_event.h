#pragma once
#include "game/live_events/sales.h"

// Sells a strip for some days. Whoever has bought it finds his pages here until the last one is open.
namespace levels {

struct LevelStripEventData : live_events::SalesData {
  using SalesData::SalesData;
};

struct LevelStripEventDef : live_events::EventKind<LevelStripEventData> {
  std::string ProductId, LevelStripId;
  std::string Window;  // the view that sells it
  void Open(const std::shared_ptr<live_events::IEventData>& data) const override;
};

// A page that isn't open yet was tapped: where it can be opened, or that it is too early.
void OpenLockedDay(const std::string& stripId, int dayIdx);

}  // namespace levels
