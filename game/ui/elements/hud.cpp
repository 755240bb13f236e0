#include "game/ui/elements/hud.h"

#include "game/platform/asset_service.h"

namespace ui {

REFLECT(HUD, Component, Flights)

Node& HUD::GetFlights() {
  static Ref<HUD> instance;
  if (!instance) instance = platform::AssetService::GetAssetInstanceSync("Settings/HUD").Get<HUD>();
  return *instance->Flights;
}

}  // namespace ui
