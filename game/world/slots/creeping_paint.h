#pragma once
#include "engine/core/ordered_map.h"
#include "engine/space/room_light.h"
#include "game/foundation/application_event_provider.h"
#include "game/foundation/time_provider.h"

namespace world {

class SlotsController;
class SlotsViewController;

struct CreepingPaintData {
  // Of slots: when something first stood there, and when the player last saw its paint creep.
  engine::OrderedMap<std::string, int> FirstDays, SeenDays;
};

// What was bought is the only colour of its day. Overnight its paint creeps on to the white around it, and a little
// further each night. The player sees the last night's piece of its way when he first comes to a room on a day.
class CreepingPaint {
public:
  CreepingPaint(CreepingPaintData& data, SlotsController& slots, SlotsViewController& views, TimeProvider& time,
                ApplicationEventProvider& application);
  void Update();

private:
  struct Way {
    std::string Slot;
    engine::Ref<engine::PaintSource> Source;
    float From, To;  // how far it reached yesterday and reaches today
  };
  CreepingPaintData& data;
  SlotsViewController& views;
  TimeProvider& time;
  int day = 0;
  float flowing = 0;  // seconds, since the player is in the room
  std::vector<Way> ways;
  engine::Subscription installed, ticks;
  int Today() const;
  bool IsComing(const Way& way) const;
  void Show();
  void Flow();
};

}  // namespace world
