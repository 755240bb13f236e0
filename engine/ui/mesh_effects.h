#pragma once
#include "engine/core/curve.h"
#include "engine/ui/graphic.h"

// Effects that bend and colour what the graphic beside them draws: headings in an arc, sunsets in letters, frames of
// another breadth.
namespace engine {

// An effect whose fields are a struct of their own: its graphic is made anew whenever one of them changes.
template <class Fields>
struct EffectOf : MeshEffect, Fields {
  bool HasChanged() override { return !(std::exchange(seen, *this) == *this); }

private:
  Fields seen;
};

struct GradientFields {
  enum Way { Vertical = 0, Horizontal = 1 };
  Way GradientType = Vertical;
  float Offset = 0;
  Gradient gradient;
  Color Tint{1, 1, 1, 1};  // of vertical ones
  bool operator==(const GradientFields&) const = default;
};
struct GradientEffect : EffectOf<GradientFields> {
  void SetGradient(Gradient value) { gradient = std::move(value); }
  void SetTint(Color value) { Tint = value; }
  void Change(Geometry& geometry) override;
  bool MixesColors() const override { return true; }
};

}  // namespace engine
