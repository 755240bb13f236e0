/*
 * Keeps the scene's cameras set up, checking them on each update so that cameras added later are
 * caught too.
 */
#include "engine/render/camera.h"
#include "engine/scene/scene.h"
#include "engine/space/collider.h"
#include "game/foundation/container.h"
#include "game/world/rooms/location_manager.h"

// The place that the player sees, without anything else.
struct HousePage : Component {
  void OnUpdate() override {
    for (auto* camera : Scene::All<Camera>()) {
      if (camera->Orthographic && !camera->Target) camera->Clear = Camera::DepthOnly;
      // The Picker also serves as a mark: a camera that has one was set up before.
      if (camera->Orthographic || camera->Object().Get<Picker>()) continue;
      camera->Depth = -10;
      camera->Object().Add<Picker>();
    }
  }
};
REFLECT(HousePage, Component)
