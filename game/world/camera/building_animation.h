#pragma once
#include "engine/render/mesh_renderer.h"

namespace world {

// How a thing looks while it is built: its materials are others meanwhile, whose _Frame goes from 0 to 1.
struct IShaderBuildingAnimation {
  virtual ~IShaderBuildingAnimation() = default;
  virtual void Initialize(std::shared_ptr<const Shader> shader, std::shared_ptr<Texture> animTexture, float amplitude,
                          const std::string& materialIgnorePattern) = 0;
  virtual void SetFrame(float frame) = 0;
  virtual void Destroy() = 0;
};

// Beside each renderer of the thing. Until it is destroyed the object is on the layer of what moves, so that the room
// around it stays a picture.
struct MeshShaderBuildingAnimation : Component, IShaderBuildingAnimation {
  float Amplitude = .00129f;

  void Initialize(std::shared_ptr<const Shader> shader, std::shared_ptr<Texture> animTexture, float amplitude,
                  const std::string& materialIgnorePattern) override;
  void SetFrame(float frame) override;
  void Restore();
  void Destroy() override;
  void OnDisable() override { Restore(); }

private:
  struct Changed {
    Ref<MeshRenderer> renderer;
    Asset<Material> material;
    std::vector<Asset<Material>> materials;
  };
  std::vector<Changed> originals;
  std::vector<std::shared_ptr<Material>> effectMaterials;
  int layer = 0;
};

// Paint that floods a thing from the touched point, within the time that it takes.
Task<> FloodWithPaint(Node& thing, Vec3 from, float seconds = .9f);
// A light that runs over it, from below to its top.
Task<> RunLightOver(Node& thing, Color light, float seconds);

}  // namespace world
