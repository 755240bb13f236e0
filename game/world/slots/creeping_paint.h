#pragma once
#include "engine/core/ordered_map.h"
#include "engine/space/room_light.h"
#include "game/foundation/application_event_provider.h"
#include "game/foundation/time_provider.h"

namespace world {

class SlotsController;
class SlotsViewController;

struct CreepingPaintData {
  engine::OrderedMap<std::string, int> FirstDays;  // of slots: when something first stood there
  int SeenDay = 0;                                 // on which the player last saw it creep
};

// What was bought is the only colour of its day. Overnight its paint creeps on to the white around it, and a little
// further each night. The player sees the last night's piece of its way when he first comes home on a day.
class CreepingPaint {
public:
  CreepingPaint(CreepingPaintData& data, SlotsController& slots, SlotsViewController& views, TimeProvider& time,
                ApplicationEventProvider& application);
  void Update();

private:
  struct Way {
    engine::Ref<engine::PaintSource> Source;
    float From, To;  // how far it reached yesterday and reaches today
  };
  CreepingPaintData& data;
  SlotsViewController& views;
  TimeProvider& time;
  int day = 0;
  float flowing = 0;  // seconds, since the player is at home
  std::vector<Way> ways;
  engine::Subscription installed, ticks;
  int Today() const;
  void Show();
  void Flow();
};

}  // namespace world
