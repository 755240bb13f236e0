#include "game/world/heroes/hero_view.h"

#include "engine/figures/figure.h"
#include "engine/render/mesh_renderer.h"
#include "engine/walking/walk_mesh.h"
#include "game/model/variables.h"
#include "game/platform/localization.h"
#include "game/world/heroes/behaviour/interactions.h"
#include "game/world/heroes/hero_skins.h"
#include "game/world/heroes/nav_mesh_utils.h"
#include "game/world/heroes/sight.h"

namespace world {

REFLECT_ENUM(HeroGender, Male, Female)
REFLECT(HeroView, Component, name, Color, Gender, Type)
REFLECT(HeroSkinApplier, Component)
REFLECT(HeroMaterialApplier, Component)

void HeroView::OnWake() {
  Animator = Get<engine::Animator>();
  HeroAnimator = Get<world::HeroAnimator>();
  Speaker = Get<world::Speaker>();
  Agent = Get<engine::Agent>();
}

std::string HeroView::GetName() const { return overridenName.empty() ? platform::Localize(name) : overridenName; }

void HeroView::SetAi(bool isEnabled) {
  auto* behaviour = Get<HeroAgent>();
  if (behaviour && !isEnabled) behaviour->SetEnabled(false);  // it may still need the other
  if (Agent) Agent->SetEnabled(isEnabled);
  if (behaviour && isEnabled) behaviour->SetEnabled(true);
  if (isEnabled && HeroAnimator) HeroAnimator->SetMode(HeroAnimatorMode::StateMachine);
}

void HeroView::SetOrientation(Vec3 position, Vec3 eulerAngles) {
  Object().SetLocalPosition(position);
  Object().SetLocalRotation(Quat::Euler(eulerAngles));
  if (Agent) Detach(StandOnFloor());
}

Task<> HeroView::StandOnFloor() {
  bool isNew = Distance(Object().Position(), Object().Parent()->Position()) > 100;
  co_await NextFrame();  // a room that has just come begins to look for its floor then
  co_await Until([] { return !Walking::IsBeingBuilt(); });
  if (!Object().IsActive() || !Agent) co_return;
  auto& volumes = Container::Get<HeroVolumeManager>();
  // Beside the volumes others pass by. A scene may have left him there, or behind the furniture.
  auto isBeside = [&](Vec3 at) { return Walking::IsShutIn(at) || (volumes.HasVolumes() && !volumes.GetVolume(at)); };
  bool isLost = isNew || isBeside(Object().Position());
  if (!isLost && Agent->IsOnMesh()) {  // somebody may have passed by when he left
    if (!Agent->HasPath()) Object().SetPosition(PlaceInSight(Object(), Object().Position()));
    co_return;
  }
  // Who has never been here is in the middle of something when the player comes, not at the edge.
  auto here = Object().Position();
  auto somewhere = isLost ? volumes.GetRandomPoint() : std::nullopt;
  for (int tries = 0; somewhere; ++tries) {
    somewhere = GetPointWithRadiusInBounds(*somewhere, .4f);  // not all of a volume is floor
    if (tries == 9 || !isBeside(*somewhere)) break;
    somewhere = volumes.GetRandomPoint();
  }
  auto edge = Walking::ClosestEdge(here);
  if (somewhere) {
    Agent->Warp(*somewhere);
    Object().SetPosition(PlaceInSight(Object(), *somewhere));
    Object().SetLocalRotation(Quat::Euler({0, 180, 0}));
  } else if (edge) Object().SetPosition(PlaceInSight(Object(), edge->Point));
  else Object().SetLocalPosition({0, 0, -4});
  Object().SetActive(false);  // its behaviour begins anew
  Object().SetActive(true);
}

Task<> HeroView::SetSkin(std::string skinId) {
  if (auto* applier = Get<HeroSkinApplier>()) co_await applier->Apply(FullSkinName(Type, skinId));
}

bool HeroView::HasMateriaApplier() const { return Get<HeroMaterialApplier>(); }
void HeroView::SetMaterial(const Asset<Material>& material) {
  if (auto* applier = Get<HeroMaterialApplier>()) applier->Apply(material);
}

void HeroSkinApplier::Apply(const Asset<Template>& skin) {
  if (auto* figure = Get<Figure>()) figure->Wear(skin);
}

Task<> HeroSkinApplier::Apply(std::string skinKey) {
  wanted = skinKey;
  auto skin = co_await Load<Template>(skinKey);
  if (!skin) Console::Warning("There is no skin " + skinKey);
  else if (wanted == skinKey) Apply(skin);
}

void HeroMaterialApplier::Apply(const Asset<Material>& material) {
  for (auto* renderer : Object().AllBelow<MeshRenderer>(true)) renderer->Material = material;
}

// Gives somebody the name that the player chose.
struct VariableHeroNameBinding : Component {
  std::string Variable;
  void OnWake() override {
    auto* variables = Container::Find<model::VariablesData>();
    if (!variables) return;  // a gallery shows him
    changed = variables->VariableChanged.Subscribe([this](const std::string& name) {
      if (name == Variable) Apply();
    });
    Apply();
  }

private:
  Subscription changed;
  void Apply() {
    auto value = Container::Get<model::VariablesData>().GetVariable(Variable);
    if (auto* hero = Get<HeroView>(); hero && value && !value->empty()) hero->SetName(*value);
  }
};
REFLECT(VariableHeroNameBinding, Component, Variable)

}  // namespace world
