#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "engine/render/mesh_renderer.h"

namespace engine {

class SolidBuilder;

// A shape that bodies are made of, as text: <Box At="0,.16,0" Size="2.4,.34,1" Round=".12" Color="#F5A83C"/>. Boxes,
// rods and turned things stand on their place. The kinds are in solids.cpp.
struct Solid {
  Vec3 At, Rotation;
  std::vector<engine::Color> Color;  // several: one after the other as it repeats; none: that of the group
  std::optional<float> Gloss, Glow;  // 0 to 1
  bool Mirror = false;               // there again on the other side of x 0
  int Repeat = 1;                    // so often, each a step on and turned further
  Vec3 Step, Turn;
  float Vary = 0;  // how much their heights differ

  virtual ~Solid() = default;
  virtual void Build(SolidBuilder& builder) const = 0;
};
using SolidList = std::vector<std::shared_ptr<Solid>>;

// All in one mesh. The alpha of its colours is gloss up to 127, and above that the light that it gives itself.
std::shared_ptr<Mesh> BuildSolids(const SolidList& solids);

}  // namespace engine
