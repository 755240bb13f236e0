/*
 * Makes the HUD from its template when none is there, and hands out its Flights node.
 */
#include "game/ui/hud.h"

#include "engine/assets/asset.h"
#include "engine/assets/template.h"

namespace ui {

REFLECT(HUD, Component, Flights)

Node& HUD::GetFlights() {
  static Ref<HUD> instance;
  if (!instance) instance = Instantiate(*LoadNow<Template>("Settings/HUD")->Root).Get<HUD>();
  return *instance->Flights;
}

}  // namespace ui
