/*
 * Loads the one HUD when it is first asked for, switches its object off while anybody holds it
 * hidden, and measures what covers rooms on the screen.
 */
#include "game/ui/elements/hud.h"

#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "engine/scene/scene.h"
#include "game/platform/asset_service.h"
#include "game/ui/windows/history_window_manager.h"

namespace ui {

REFLECT(HUD, Component, Flights)
REFLECT(FreeArea, Component)
REFLECT(CoversRoom, Component)

HUD& HUD::Instance() {
  static Ref<HUD> instance;
  if (!instance) instance = platform::AssetService::GetAssetInstanceSync("Settings/HUD").Get<HUD>();
  return *instance;
}

Node& HUD::GetFlights() { return *Instance().Flights; }

void HUD::OnWake() {
  isHidden.OnChange().Always([this](bool hidden) { Object().SetActive(!hidden); });
}

const std::vector<Rect>& CoversRoom::Places() {
  static std::vector<Rect> places;
  auto* windows = Container::Find<HistoryWindowManager>();
  auto* interface = Camera::Main();
  // Without a camera, or under an open window, the last measured places are returned, which is an
  // empty list if none were measured yet.
  if (!interface || (windows && windows->GetCurrentWindow())) return places;
  places.clear();
  for (auto* one : Scene::All<CoversRoom>())
    for (auto* part : one->Object().AllBelow<Renderer>()) {
      if (!part->Object().HasRect()) continue;
      auto corners = part->Object().WorldCorners();
      // Two opposite corners give the rectangle: low (0.1, 0.2) and high (0.4, 0.6) become x 0.1,
      // y 0.2, width 0.3, height 0.4.
      Vec3 low = interface->WorldToViewport(corners[0]), high = interface->WorldToViewport(corners[2]);
      places.push_back({low.x, low.y, high.x - low.x, high.y - low.y});
    }
  return places;
}

}  // namespace ui
