#pragma once
#include "engine/scene/node.h"

namespace world {

struct RandomHeroSkinVariant {
  std::string Skin;  // its key
  float Weight = 100;
};

// Dresses somebody of the crowd, by chance.
struct RandomHeroSkinApplier : engine::Component {
  std::vector<RandomHeroSkinVariant> Variants;
  void Apply();
};

// If there is one.
void ApplyRandomSkin(engine::Node& person);

}  // namespace world
