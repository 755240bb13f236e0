#include "game/world/slots/creeping_paint.h"

#include "engine/core/time.h"
#include "engine/space/room_light.h"
#include "game/foundation/service.h"
#include "game/model/sections.h"
#include "game/world/slots/slots_controller.h"
#include "game/world/slots/slots_view_controller.h"

namespace world {

REFLECT(CreepingPaintData, void, FirstDays)
SAVED_SECTION(CreepingPaintData, "CreepingPaint")
SERVICE(CreepingPaint)

CreepingPaint::CreepingPaint(CreepingPaintData& data, SlotsController& slots, SlotsViewController& views,
                             TimeProvider& time, ApplicationEventProvider& application)
    : data(data),
      views(views),
      time(time),
      installed(slots.SlotInstalled.Subscribe([this] { Update(); })),
      ticks(application.ApplicationTick.Subscribe([this] {
        if (day != Today()) Update();
      })) {}

int CreepingPaint::Today() const { return static_cast<int>(Time::ToLocal(time.GetUtcTime()) / (24 * 60 * 60)); }

void CreepingPaint::Update() {
  constexpr float FirstNight = 1.7f, EachNight = .2f;  // metres
  day = Today();
  for (auto* view : views.GetSlotViews()) {
    auto& slot = view->Slot();
    int nights = 0;
    if (!slot.ItemId.Value().empty()) {
      auto* first = data.FirstDays.Find(slot.Id);
      if (!first || *first > day) data.FirstDays[slot.Id] = day;  // the clock may have been ahead
      else nights = day - *first;
    }
    for (auto* source : view->Object().AllBelow<PaintSource>(true))
      if (!source->AtOnce) source->Reach = nights > 0 ? FirstNight + EachNight * static_cast<float>(nights - 1) : 0;
  }
  PaintSource::Spread();
}

}  // namespace world
