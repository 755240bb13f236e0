/*
 * Turns the first outline of a mesh into a row of soft spots. Contour stores each point with the
 * way walked so far, so GetPoint can find a place by distance. PerimeterShadow takes the outline
 * from ContourCalculator when it starts or Generate is called, and puts copies of its template
 * below Parent.
 */
#include "game/painting/perimeter_shadow.h"

#include "engine/ui/graphic.h"
#include "game/painting/contour_calculator.h"

namespace painting {

Contour::Contour(const std::vector<Vec2>& outline) {
  float distance = 0;
  for (std::size_t i = 0; i <= outline.size(); ++i) {
    Vec2 at = outline.at(i % outline.size());
    if (i) distance += Distance(points.back().Position, at);
    points.push_back({at, distance});
  }
}

Vec2 Contour::GetPoint(float t) const {
  float way = Clamp01(t) * Perimeter();
  // Finds the first point at or beyond the way. The one before it lies strictly nearer, so
  // InverseLerp never divides by zero, even when points coincide.
  auto next = std::ranges::lower_bound(points, way, {}, &ControlPoint::Distance);
  if (next == points.begin()) return next->Position;
  auto& from = next[-1];
  return Lerp(from.Position, next->Position, InverseLerp(from.Distance, next->Distance, way));
}

// Lays soft spots along the outline of a mesh, in its colour, one beside the other.
struct PerimeterShadow : Component {
  Ref<MeshRenderer> MeshFilter;
  Ref<Graphic> ShadowTemplate;  // is copied
  Ref<Node> Parent;
  float Radius = 1;  // in the space of the mesh

  void OnStart() override { Generate(); }
  void Generate() {
    auto* mesh = MeshFilter ? MeshFilter->Mesh.get() : nullptr;
    auto outlines = mesh ? ContourCalculator::CalculateContours(*mesh) : std::vector<std::vector<Vec2>>();
    if (outlines.empty() || !ShadowTemplate || !Parent || Radius <= 0) return;
    Contour outline(outlines[0]);
    auto packed = mesh->vertices[0].color;
    auto part = [&](int shift) { return static_cast<float>(packed >> shift & 255) / 255.f; };
    Parent->SetLocalScale(MeshFilter->Object().LocalScale());
    // A spot is 2 * Radius wide: a perimeter of 4 with a Radius of .3 gives 6.67, so 7 spots. The
    // last stays short of t = 1, which would be the first place again.
    int count = std::max(1, ToInt(Round(outline.Perimeter() / (2 * Radius))));
    for (int i = 0; i < count; ++i) {
      auto& spot = Instantiate(*ShadowTemplate, Parent.Get());
      spot.Object().SetActive(true);
      spot.Object().SetLocalPosition(outline.GetPoint(static_cast<float>(i) / static_cast<float>(count)));
      spot.Color = Color(part(0), part(8), part(16), spot.Color.a);
    }
  }
};
REFLECT(PerimeterShadow, Component, MeshFilter, ShadowTemplate, Parent, Radius, Generate)

}  // namespace painting
