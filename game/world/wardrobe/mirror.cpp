#include "engine/render/camera.h"
#include "engine/render/mesh_renderer.h"

namespace world {

// Lies on a thing in a room: shows what a camera sees, as a mirror does. The thing belongs on the layer of people, or
// the room would never rest; the camera is off until then.
struct ApplyRenderTextureMaterialBehaviour : Component {
  Int2 Resolution{256, 512};
  int Depth = 16;
  bool DisableRendererOnCleanup = false;
  Ref<engine::Camera> Camera;

  void OnWake() override { originalMaterial = Get<MeshRenderer>()->Material; }
  void OnEnable() override { SetUp(); }
  void OnDisable() override { CleanUp(); }

private:
  Asset<Material> originalMaterial;

  void SetUp() {
    if (!Camera || !originalMaterial || Resolution.x <= 0 || Resolution.y <= 0) return;
    Camera->Target = std::make_shared<RenderTexture>(Resolution, Depth);
    Camera->SetEnabled(true);
    auto copy = std::make_shared<Material>(*originalMaterial);
    copy->Set("_MainTex", std::shared_ptr<Texture>(Camera->Target));
    auto& renderer = *Get<MeshRenderer>();
    renderer.Material = copy;
    renderer.SetEnabled(true);
  }
  void CleanUp() {
    if (auto* renderer = Get<MeshRenderer>()) {
      renderer->Material = originalMaterial;
      if (DisableRendererOnCleanup) renderer->SetEnabled(false);
    }
    if (!Camera) return;
    Camera->SetEnabled(false);  // without a target it would draw into the window
    Camera->Target = nullptr;
  }
};
REFLECT(ApplyRenderTextureMaterialBehaviour, Component, Resolution, Depth, DisableRendererOnCleanup, Camera)

}  // namespace world
