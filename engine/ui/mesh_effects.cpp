#include "engine/ui/mesh_effects.h"

#include "engine/render/shader.h"

namespace engine {
namespace {

float& X(Vertex& vertex) { return vertex.position.x; }
float& Y(Vertex& vertex) { return vertex.position.y; }

// How far each vertex lies between the outermost ones, from 0 to 1. All that lie on one line are at its start.
template <class Call>
void EachPart(Geometry& geometry, float& (*axis)(Vertex&), Call call) {
  if (geometry.vertices.empty()) return;
  float least = axis(geometry.vertices[0]), most = least;
  for (auto& vertex : geometry.vertices) {
    least = std::min(least, axis(vertex));
    most = std::max(most, axis(vertex));
  }
  for (auto& vertex : geometry.vertices) call(vertex, most > least ? (axis(vertex) - least) / (most - least) : 0);
}

}  // namespace

// ---- colours ----

REFLECT_ENUM(GradientFields::Way, Vertical, Horizontal)
REFLECT(GradientEffect, MeshEffect, GradientType, Offset, gradient, Tint, SetGradient, SetTint)

void GradientEffect::Change(Geometry& geometry) {
  bool vertical = GradientType == Vertical;
  EachPart(geometry, vertical ? Y : X, [&](Vertex& vertex, float part) {
    Color color = gradient.At(part - Offset);
    vertex.color = PackColor(vertical ? color * Tint : color);
  });
}

struct TwoColors {
  Color Top{1, 1, 1, 1}, Bottom{1, 1, 1, 1}, Tint{1, 1, 1, 1};
  bool operator==(const TwoColors&) const = default;
};
struct SimpleGradientEffect : EffectOf<TwoColors> {
  bool MixesColors() const override { return true; }
  void Change(Geometry& geometry) override {
    EachPart(geometry, Y,
             [&](Vertex& vertex, float part) { vertex.color = PackColor(Lerp(Bottom, Top, part) * Tint); });
  }
};
REFLECT(SimpleGradientEffect, MeshEffect, Top, Bottom, Tint)

// A glow of copies, each larger and fainter than the one before.
struct Copies {
  int samplesCount = 1;
  Vec3 sampleScaling{1, 1, 1};
  float sampleAlpha = 1;
  bool operator==(const Copies&) const = default;
};
struct BlurEffect : EffectOf<Copies> {
  bool MixesColors() const override { return true; }
  void Change(Geometry& geometry) override {
    auto vertices = std::exchange(geometry.vertices, {});
    auto triangles = std::exchange(geometry.triangles, {});
    Vec3 scale{1, 1, 1};
    for (int i = 0; i < samplesCount && geometry.vertices.size() + vertices.size() <= 65'535; ++i) {
      auto first = geometry.vertices.size();
      for (auto vertex : vertices) {
        vertex.position = vertex.position * scale;
        auto alpha = static_cast<std::uint32_t>(static_cast<float>(vertex.color >> 24) * Clamp01(sampleAlpha));
        vertex.color = (vertex.color & 0xFFFFFF) | alpha << 24;
        geometry.vertices.push_back(vertex);
      }
      for (auto index : triangles) geometry.triangles.push_back(static_cast<std::uint16_t>(first + index));
      scale = scale * sampleScaling;
    }
  }
};
REFLECT(BlurEffect, MeshEffect, samplesCount, sampleScaling, sampleAlpha)

// ---- places ----

struct OffsetField {
  Vec3 offset;
  bool operator==(const OffsetField&) const = default;
};
struct ConstantOffsetEffect : EffectOf<OffsetField> {
  void Change(Geometry& geometry) override {
    for (auto& vertex : geometry.vertices) vertex.position += offset;
  }
};
REFLECT(ConstantOffsetEffect, MeshEffect, offset)

// Draws an image so that its sprite's pivot lies where its middle would: what turns, turns about it.
struct PivotOffsetEffect : MeshEffect {
  void Change(Geometry& geometry) override {
    auto* image = Get<Image>();
    if (!image || !image->Sprite) return;
    Vec2 offset = (Vec2{.5f, .5f} - image->Sprite->Pivot) * image->Sprite->Size();
    for (auto& vertex : geometry.vertices) vertex.position += Vec3{offset.x, offset.y, 0};
  }
};
REFLECT(PivotOffsetEffect, MeshEffect)

// Tiles that swing about their middles, each against its neighbours: leaves on a wall. In degrees.
struct Swing {
  float Angle = 0;
  bool operator==(const Swing&) const = default;
};
struct SwayEffect : EffectOf<Swing> {
  void Change(Geometry& geometry) override {
    constexpr std::size_t Corners = 6;
    for (std::size_t first = 0; first + Corners <= geometry.vertices.size(); first += Corners) {
      auto* corners = &geometry.vertices[first];
      Vec3 middle = (corners[0].position + corners[2].position) * .5f;
      float turn = Angle * Pi / 180 * (first / Corners % 2 ? -1.f : 1.f), sin = std::sin(turn), cos = std::cos(turn);
      for (std::size_t i = 0; i < Corners; ++i) {
        Vec3 from = corners[i].position - middle;
        corners[i].position = middle + Vec3{from.x * cos - from.y * sin, from.x * sin + from.y * cos, from.z};
      }
    }
  }
};
REFLECT(SwayEffect, MeshEffect, Angle)

// Letters that lean: the lowest point goes half of it to the left, the highest to the right.
struct Tilt {
  float TiltAmount = 0;
  bool operator==(const Tilt&) const = default;
};
struct TiltTextEffect : EffectOf<Tilt> {
  void Change(Geometry& geometry) override {
    EachPart(geometry, Y, [&](Vertex& vertex, float part) { vertex.position.x += (part - .5f) * TiltAmount; });
  }
};
REFLECT(TiltTextEffect, MeshEffect, TiltAmount)

// The curve reaches from the left edge of the rectangle to the right one, however wide that is.
struct TextCurve {
  Curve curveForText;
  float curveMultiplier = 1;
  bool operator==(const TextCurve&) const = default;

  float At(const Node& node, float x) const {
    Rect rect = node.LocalRect();
    float part = rect.width > 0 ? (x - rect.x) / rect.width : 0;
    return curveForText.At(part * curveForText.Length()) * curveMultiplier;
  }
};
struct CurvedTextEffect : EffectOf<TextCurve> {
  CurvedTextEffect() { curveForText = Curve::Linear(0, 10); }
  void Change(Geometry& geometry) override {
    for (auto& vertex : geometry.vertices) vertex.position.y += At(Object(), vertex.position.x);
  }
};
REFLECT(CurvedTextEffect, MeshEffect, curveForText, curveMultiplier)

struct ScaledTextEffect : EffectOf<TextCurve> {
  ScaledTextEffect() { curveForText.keys = {{0, 1}, {1, 0}}; }
  void Change(Geometry& geometry) override {
    for (auto& vertex : geometry.vertices) vertex.position.y *= At(Object(), vertex.position.x);
  }
};
REFLECT(ScaledTextEffect, MeshEffect, curveForText, curveMultiplier)

// ---- frames: the nine parts of an image with borders ----

struct Borders {
  float Top = 0, Bottom = 0, Left = 0, Right = 0;
  bool operator==(const Borders&) const = default;

  // An image without borders stays as it is.
  void Set(Geometry& geometry) const {
    auto& vertices = geometry.vertices;
    if (vertices.size() != 54 || geometry.triangles.size() != 54) return;
    Vec3 from = vertices[0].position, to = vertices[50].position;
    float x[] = {from.x, from.x + Left, to.x - Right, to.x}, y[] = {from.y, from.y + Bottom, to.y - Top, to.y};
    for (int i = 0; i < 54; ++i) {  // column by column from the lower left, two triangles each
      constexpr int Right[] = {0, 0, 1, 1, 1, 0}, Up[] = {0, 1, 1, 1, 0, 0};
      vertices[i].position.x = x[i / 18 + Right[i % 6]];
      vertices[i].position.y = y[i / 6 % 3 + Up[i % 6]];
    }
  }
};
struct CustomBorderEffect : EffectOf<Borders> {
  void Change(Geometry& geometry) override { Set(geometry); }
};
REFLECT(CustomBorderEffect, MeshEffect, Top, Bottom, Left, Right)

// Corners that keep their size.
struct Corners {
  float Raduis = 0;
  bool operator==(const Corners&) const = default;
};
struct RadiusEffect : EffectOf<Corners> {
  void Change(Geometry& geometry) override { Borders{Raduis, Raduis, Raduis, Raduis}.Set(geometry); }
};
REFLECT(RadiusEffect, MeshEffect, Raduis)

// A frame has an empty middle: all those pixels need not be drawn.
struct HollowEffect : MeshEffect {
  void Change(Geometry& geometry) override {
    constexpr int Middle = 4 * 6;
    if (geometry.triangles.size() == 54)
      geometry.triangles.erase(geometry.triangles.begin() + Middle, geometry.triangles.begin() + Middle + 6);
  }
};
REFLECT(HollowEffect, MeshEffect)

// ---- what follows the group above ----

struct SetShaderFloatOnCanvasChange : Component {
  std::string FieldName;
  void OnGroupChanged() override {
    if (auto* group = CanvasGroup::Above(Object())) Globals::Set(FieldName, group->Alpha);
  }
};
REFLECT(SetShaderFloatOnCanvasChange, Component, FieldName)

// Switches objects off while the group above, as all groups above that one leave it, is too faint.
struct TurnOffTargetsWhenCombinedAlphaLessThreshold : Component {
  std::vector<Ref<Node>> Targets;
  float Threshold = .5f;
  void OnGroupChanged() override {
    auto* group = CanvasGroup::Above(Object());
    for (auto& target : Targets)
      if (target) target->SetActive(!group || group->ShownAlpha() > Threshold);
  }
};
REFLECT(TurnOffTargetsWhenCombinedAlphaLessThreshold, Component, Targets, Threshold)
struct TurnOffWhenCombinedAlphaLessThreshold : TurnOffTargetsWhenCombinedAlphaLessThreshold {
  Ref<Node> Target;
  void OnWake() override { Targets = {Target}; }
};
REFLECT(TurnOffWhenCombinedAlphaLessThreshold, TurnOffTargetsWhenCombinedAlphaLessThreshold, Target)

// The same for the group's own alpha.
struct TurnOffWhenAlphaLessThreshold : Component {
  Ref<Node> Target;
  float Threshold = .5f;
  void OnGroupChanged() override {
    if (auto* group = CanvasGroup::Above(Object()); group && Target) Target->SetActive(group->Alpha > Threshold);
  }
};
REFLECT(TurnOffWhenAlphaLessThreshold, Component, Target, Threshold)

}  // namespace engine
