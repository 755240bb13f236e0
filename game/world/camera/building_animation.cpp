/*
 * Replaces the materials of a thing by those of an effect for a while and then puts the old ones
 * back. Initialize remembers what each renderer had, SetFrame feeds the progress to the new
 * materials, and Restore undoes the exchange. FloodWithPaint and RunLightOver do this for a whole
 * tree of nodes through Change, whose destructor restores it even when the task ends early.
 */
#include "game/world/camera/building_animation.h"

#include "engine/core/text.h"
#include "engine/core/time.h"
#include "engine/space/world_picture.h"

namespace world {

REFLECT(MeshShaderBuildingAnimation, Component, Amplitude)

void MeshShaderBuildingAnimation::Initialize(std::shared_ptr<const Shader> shader, std::shared_ptr<Texture> animTexture,
                                             float amplitude, const std::string& materialIgnorePattern) {
  // A second call would remember the effect's materials as the originals.
  if (!originals.empty()) return;
  // Divided by the scale, so an amplitude of 1 gives 100 at scale 1 and 50 at scale 2.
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
      // Empty slots and materials whose name contains the pattern, in whatever case, stay as they
      // are.
      if (!material || (!ignored.empty() && ToLower(material->Name).find(ignored) != std::string::npos)) return;
      auto effect = effectMaterials.emplace_back(std::make_shared<Material>(shader));
      static const int MainTexture = NameId("_MainTex");
      if (auto* texture = material->values.FindTexture(MainTexture)) effect->Set("_MainTex", *texture);
      effect->Set("_AnimTex", animTexture);
      // Heights in the mesh's own space, taken per renderer, so each part runs from its own bottom
      // to its own top.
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
  // The list is emptied first, so the component can be initialized again. Renderers that have gone
  // meanwhile are skipped.
  for (auto& [renderer, material, materials] : std::exchange(originals, {}))
    if (renderer) {
      renderer->Material = material;
      renderer->Materials = materials;
    }
  effectMaterials.clear();
  Object().SetLayer(layer, false);
}

void MeshShaderBuildingAnimation::Destroy() {
  Restore();
  DestroyNow();
}

namespace {

// All parts of a thing, drawn by another shader for a while. What changes it already ends.
struct Change {
  std::vector<Ref<MeshShaderBuildingAnimation>> all;
  std::vector<Bounds> boxes;

  Change(Node& thing, std::string_view shader) {
    thing.EachBelow([&, shader = Shader::Find(shader)](Node& part) {
      auto renderers = part.GetAll<MeshRenderer>();
      if (renderers.empty()) return;
      for (auto* renderer : renderers)
        if (auto box = renderer->WorldBounds(); !box.IsEmpty()) boxes.push_back(box);
      // Has to come before Initialize, which would otherwise remember the materials of the other
      // effect as the originals.
      for (auto* other : part.GetAll<MeshShaderBuildingAnimation>()) other->Restore();
      all.emplace_back(part.Add<MeshShaderBuildingAnimation>())->Initialize(shader, nullptr, 0, "");
    });
  }
  // A copy would end the same effects a second time.
  Change(const Change&) = delete;
  ~Change() {
    for (auto& one : all)
      if (one) one->Destroy();
  }
  Task<> Play(float seconds) {
    // The frame starts at 0 and stays below 1, and a duration of 0 plays nothing.
    for (float time = 0; time < seconds; time += Time::Delta()) {
      for (auto& one : all)
        if (one) one->SetFrame(time / seconds);
      co_await NextFrame();
    }
  }
};

}  // namespace

Task<> FloodWithPaint(Node& thing, Vec3 from, float seconds) {
  Change flood(thing, "RoomFlood");
  float reach = 0;
  // Distance to the centre plus half the diagonal reaches beyond the furthest corner: 3 away with
  // a size of (2, 2, 1) gives 4.5.
  for (auto& box : flood.boxes) reach = std::max(reach, Distance(from, box.Center()) + Length(box.Size()) / 2);
  Globals::Set("_Touched", Vec4{from.x, from.y, from.z, reach + .2f});
  co_await flood.Play(seconds);
}

Task<> RunLightOver(Node& thing, Color light, float seconds) {
  Change change(thing, "RoomChosen");
  auto whole = Bounds::Nothing();
  // The light needs one range of heights for all parts, so their boxes are joined.
  for (auto& box : change.boxes) whole.Add(box);
  Globals::Set("_Chosen", Vec4{whole.min.y, whole.max.y});
  Globals::Set("_ChosenColor", light);
  co_await change.Play(seconds);
}

}  // namespace world
