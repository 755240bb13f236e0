#include "game/world/camera/building_animation.h"

#include "engine/core/text.h"
#include "engine/core/time.h"
#include "engine/space/world_picture.h"

namespace world {

REFLECT(MeshShaderBuildingAnimation, Component, Amplitude)

void MeshShaderBuildingAnimation::Initialize(std::shared_ptr<const Shader> shader, std::shared_ptr<Texture> animTexture,
                                             float amplitude, const std::string& materialIgnorePattern) {
  if (!originals.empty()) return;
  Amplitude = amplitude * 100 / Object().WorldScale().x;
  std::string ignored = ToLower(materialIgnorePattern);
  for (auto* renderer : Object().GetAll<MeshRenderer>()) {
    if (!renderer->Mesh) {
      Console::Warning(Object().Path() + " has a renderer without a mesh");
      continue;
    }
    originals.push_back({renderer, renderer->Material, renderer->Materials});
    auto box = renderer->Mesh->Bounds();
    auto replace = [&](Asset<Material>& material) {
      if (!material || (!ignored.empty() && ToLower(material->Name).find(ignored) != std::string::npos)) return;
      auto effect = effectMaterials.emplace_back(std::make_shared<Material>(shader));
      static const int MainTexture = NameId("_MainTex");
      if (auto* texture = material->values.FindTexture(MainTexture)) effect->Set("_MainTex", *texture);
      effect->Set("_AnimTex", animTexture);
      effect->Set("_MinHeight", box.min.y);
      effect->Set("_MaxHeight", box.max.y);
      material = effect;
    };
    replace(renderer->Material);
    for (auto& material : renderer->Materials) replace(material);
  }
  layer = Object().Layer();
  Object().SetLayer(PeopleLayer, false);
  SetFrame(0);
}

void MeshShaderBuildingAnimation::SetFrame(float frame) {
  for (auto& material : effectMaterials) {
    material->Set("_Frame", frame);
    material->Set("_Amplitude", Amplitude);
  }
}

void MeshShaderBuildingAnimation::Restore() {
  if (originals.empty()) return;
  for (auto& [renderer, material, materials] : std::exchange(originals, {}))
    if (renderer) renderer->Material = material, renderer->Materials = materials;
  effectMaterials.clear();
  Object().SetLayer(layer, false);
}

void MeshShaderBuildingAnimation::Destroy() {
  Restore();
  DestroyNow();
}

Task<> FloodWithPaint(Node& thing, Vec3 from, float seconds) {
  struct Flood {
    std::vector<Ref<MeshShaderBuildingAnimation>> all;
    ~Flood() {
      for (auto& one : all)
        if (one) one->Destroy();
    }
  } flood;
  float reach = 0;
  auto shader = Shader::Find("RoomFlood");
  thing.EachBelow([&](Node& part) {
    auto renderers = part.GetAll<MeshRenderer>();
    if (renderers.empty()) return;
    for (auto* renderer : renderers)
      if (auto box = renderer->WorldBounds(); !box.IsEmpty())
        reach = std::max(reach, Distance(from, box.Center()) + Length(box.Size()) / 2);
    auto* animation = flood.all.emplace_back(part.Add<MeshShaderBuildingAnimation>()).Get();
    animation->Initialize(shader, nullptr, 0, "");
  });
  Globals::Set("_Touched", Vec4{from.x, from.y, from.z, reach + .2f});
  for (float time = 0; time < seconds; time += Time::Delta()) {
    for (auto& one : flood.all)
      if (one) one->SetFrame(time / seconds);
    co_await NextFrame();
  }
}

}  // namespace world
