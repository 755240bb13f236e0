#pragma once
#include "engine/core/ordered_map.h"
#include "game/foundation/application_event_provider.h"
#include "game/foundation/time_provider.h"

namespace world {

class SlotsController;
class SlotsViewController;

struct CreepingPaintData {
  engine::OrderedMap<std::string, int> FirstDays;  // of slots: when something first stood there
};

// What was bought is the only colour of its day. Overnight its paint creeps on to the white around it, and a little
// further each night.
class CreepingPaint {
public:
  CreepingPaint(CreepingPaintData& data, SlotsController& slots, SlotsViewController& views, TimeProvider& time,
                ApplicationEventProvider& application);
  void Update();

private:
  CreepingPaintData& data;
  SlotsViewController& views;
  TimeProvider& time;
  int day = 0;
  engine::Subscription installed, ticks;
  int Today() const;
};

}  // namespace world
