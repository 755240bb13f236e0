#pragma once
#include "engine/assets/template.h"
#include "engine/async/task.h"
#include "engine/motion/animator.h"
#include "engine/render/shader.h"
#include "engine/walking/agent.h"
#include "game/foundation/container.h"
#include "game/ui/motion/emoji_store.h"
#include "game/world/heroes/hero_animator.h"
#include "game/world/heroes/heroes_data.h"
#include "game/world/heroes/speaker.h"

namespace world {

using ui::HeroGender;

// On the root of everybody who lives in the rooms. The others stand beside it.
struct HeroView : engine::Component {
  std::string name;  // its key
  engine::Color Color;
  HeroGender Gender = HeroGender::Male;
  HeroType Type = HeroType::Painter;
  engine::Ref<engine::Animator> Animator;
  engine::Ref<world::HeroAnimator> HeroAnimator;
  engine::Ref<world::Speaker> Speaker;
  engine::Ref<engine::Agent> Agent;
  engine::Ref<engine::Node> InteractingItem;  // what in the room keeps it busy

  void OnWake() override;

  std::string GetName() const;
  void SetName(const std::string& name) { overridenName = name; }
  void SetAi(bool isEnabled);
  // Measured where its parent is. On the floor, or at the edge that is nearest.
  void SetOrientation(engine::Vec3 position, engine::Vec3 eulerAngles);
  void Rest();  // the player comes, and finds him at rest where he is seen, for a moment
  engine::Task<> SetSkin(std::string skinId);
  bool HasMateriaApplier() const;
  void SetMaterial(const engine::Asset<engine::Material>& material);

private:
  std::string overridenName;
  engine::Task<> StandOnFloor();
};

// Of several skins that are asked for while one loads, the last is put on.
struct HeroSkinApplier : engine::Component {
  void Apply(const engine::Asset<engine::Template>& skin);
  engine::Task<> Apply(std::string skinKey);

private:
  std::string wanted;
};

// A silhouette: everything in one material.
struct HeroMaterialApplier : engine::Component {
  void Apply(const engine::Asset<engine::Material>& material);
};

}  // namespace world
