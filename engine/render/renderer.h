#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/scene/component.h"

namespace engine {

struct Material;
struct Texture;

struct Vertex {
  Vec3 position;  // in the renderer's own space
  Vec2 uv;
  std::uint32_t color = 0xFFFFFFFF;  // red in the lowest byte
  Vec3 normal;                       // for interface graphics and pictures a free vector, whatever its shader reads
};

struct Geometry {
  std::vector<Vertex> vertices;
  std::vector<std::uint16_t> triangles;
  void Clear() { vertices.clear(), triangles.clear(); }
};

// Whatever can be seen. Its triangles stay on the graphics card until they change; what moves or changes colour only
// writes a few numbers. Neighbours with the same shader are drawn together.
struct Renderer : Component {
  int Order = 0;  // among those of the same canvas

  // Once a frame while it may be seen: compares its fields with what it drew last and says what is stale.
  virtual void Refresh() {}
  // Makes its triangles anew. Called after Rebuild, before drawing.
  virtual void Build(Geometry& geometry) {}
  void Rebuild() { rebuild = true; }

  // Values for this renderer alone, over those of its material; see the shaders for names. They can be read back.
  void Set(std::string_view name, float value) { Set(name, Vec4{value}); }
  void Set(std::string_view name, Color value) { Set(name, Vec4{value.r, value.g, value.b, value.a}); }
  void Set(std::string_view name, Vec4 value);
  Vec4 Value(std::string_view name) const;

  bool IsVisible() const;  // some camera drew it in the last frame
  Bounds WorldBounds() const;

protected:
  bool rebuild = true;
};

}  // namespace engine
