#include "game/ui/elements/hud.h"

#include "game/platform/asset_service.h"

namespace ui {

REFLECT(HUD, Component, Flights)
REFLECT(FreeArea, Component)

HUD& HUD::Instance() {
  static Ref<HUD> instance;
  if (!instance) instance = platform::AssetService::GetAssetInstanceSync("Settings/HUD").Get<HUD>();
  return *instance;
}

Node& HUD::GetFlights() { return *Instance().Flights; }

void HUD::OnWake() {
  isHidden.OnChange().Always([this](bool hidden) { Object().SetActive(!hidden); });
}

}  // namespace ui
