#include "game/ui/hud.h"

#include "engine/assets/asset.h"
#include "engine/assets/template.h"

namespace ui {

REFLECT(HUD, Component, Flights)

HUD& HUD::Instance() {
  static Ref<HUD> instance;
  if (!instance) instance = Instantiate(*LoadNow<Template>("Settings/HUD")->Root).Get<HUD>();
  return *instance;
}

}  // namespace ui
