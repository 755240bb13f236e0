#pragma once
#include "game/foundation/application_event_provider.h"
#include "game/foundation/container.h"
#include "game/foundation/time_provider.h"
#include "game/world/slots/slots.h"

namespace world {

// Something in a slot that brings a thing again and again, and is looked after while the player has it.
template <class Data>
class Harvest {
public:
  Harvest(Data& data, TimeProvider& time, ApplicationEventProvider& application)
      : data(data), time(time), application(application) {}
  virtual ~Harvest() = default;

  void Initialize() {
    if (!data.IsEnabled) ticks.End();
    else if (!ticks) ticks = application.ApplicationTick.Subscribe([this] { Tick(); });
  }
  void SetEnabled(bool isEnabled) {
    if (isEnabled == data.IsEnabled) return;
    data.IsEnabled = isEnabled;
    if (isEnabled) OnEnabled();
    Initialize();
  }
  virtual void Tick() = 0;

protected:
  virtual void OnEnabled() {}
  Data& data;
  TimeProvider& time;

private:
  ApplicationEventProvider& application;
  Subscription ticks;
};

// What an item has that brings it.
template <class Controller>
struct HarvestComponentDef : SlotItemComponentDef {
  void Add(SlotData&) const override { foundation::Get<Controller>().SetEnabled(true); }
  void Remove(SlotData&) const override { foundation::Get<Controller>().SetEnabled(false); }
};

}  // namespace world
