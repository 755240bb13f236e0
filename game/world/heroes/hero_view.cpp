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
  if (isEnabled && behaviour && behaviour->IsEnabled()) return;  // he may sit, and not walk before he gets up
  if (behaviour && !isEnabled) behaviour->SetEnabled(false);     // it may still need the other
  if (Agent) Agent->SetEnabled(isEnabled);
  if (behaviour && isEnabled) behaviour->SetEnabled(true);
  if (isEnabled && HeroAnimator) HeroAnimator->SetMode(HeroAnimatorMode::StateMachine);
}

void HeroView::SetOrientation(Vec3 position, Vec3 eulerAngles) {
  Object().SetLocalPosition(position);
  Object().SetLocalRotation(Quat::Euler(eulerAngles));
  if (Agent) Detach(StandOnFloor());
}

void HeroView::Rest() {
  auto* behaviour = Get<HeroAgent>();
  if (behaviour && Animator && Animator->Value("IsSitting") != 0) behaviour->Rest();
  else if (Agent) Detach(StandOnFloor());
}

Task<> HeroView::StandOnFloor() {
  bool isNew = Distance(Object().Position(), Object().Parent()->Position()) > 100;
  co_await NextFrame();  // a room that has just come begins to look for its floor then
  co_await Until([] { return !Walking::IsBeingBuilt(); });
  if (!Object().IsActive() || !Agent) co_return;
  if (auto* behaviour = Get<HeroAgent>()) behaviour->Rest();
  Object().SetActive(false);  // whatever he did ends
  auto& volumes = Container::Get<HeroVolumeManager>();
  // Beside the volumes others pass by. A scene may have left him there, or behind the furniture.
  auto isBeside = [&](Vec3 at) { return Walking::IsShutIn(at) || (volumes.HasVolumes() && !volumes.GetVolume(at)); };
  auto here = Object().Position();
  bool isLost = isNew || isBeside(here);
  // Who has never been here is in the middle of something when the player comes, not at the edge.
  auto place = isLost ? volumes.GetRandomPoint() : std::nullopt;
  for (int tries = 0; place; ++tries) {
    place = GetPointWithRadiusInBounds(*place, .4f);  // not all of a volume is floor
    if (tries == 9 || !isBeside(*place)) break;
    place = volumes.GetRandomPoint();
  }
  if (place) Object().SetLocalRotation(Quat::Euler({0, 180, 0}));
  else if (!isLost && Agent->IsOnMesh()) place = here;
  else if (auto edge = Walking::ClosestEdge(here)) place = edge->Point;
  if (place) {
    Agent->Warp(*place);
    Object().SetPosition(PlaceInSight(Object(), *place));
  } else Object().SetLocalPosition({0, 0, -4});
  Object().SetActive(true);  // his day begins anew
  co_await NextFrame();      // now all others have found their places, too
  if (HiddenNow(Object()) >= 1) Object().SetPosition(PlaceInSight(Object(), Object().Position()));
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
