#pragma once
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/render/shader.h"
#include "engine/scene/component.h"

namespace engine {

class Texture;

struct Vertex {
  Vec3 position;  // in the renderer's own space
  Vec2 uv;
  std::uint32_t color = 0xFFFFFFFF;  // red in the lowest byte
  Vec3 normal;                       // for interface graphics and pictures a free vector, whatever its shader reads
};
std::uint32_t PackColor(Color color);

struct Geometry {
  std::vector<Vertex> vertices;
  std::vector<std::uint16_t> triangles;
  std::vector<int> parts;                    // where the triangles of the second, third … material begin
  std::shared_ptr<engine::Texture> texture;  // none is plain white
  void Clear() {
    vertices.clear();
    triangles.clear();
    parts.clear();
    texture = nullptr;
  }
  // Lower left and upper right corner.
  void AddQuad(Vec2 from, Vec2 to, Vec2 uvFrom, Vec2 uvTo, std::uint32_t color = 0xFFFFFFFF);
};

// Whatever can be seen. Its triangles stay on the graphics card until they change; what moves or changes colour only
// writes a few numbers. Neighbours with the same shader are drawn together.
//
// A new kind overrides two functions: Refresh compares what it shows with its fields and calls Rebuild or Tint, Build
// makes the triangles.
struct Renderer : Component {
  int Order = 0;                     // among those of the same canvas
  Asset<engine::Material> Material;  // none: that of plain interface graphics

  Renderer();
  ~Renderer() override;

  // Once a frame while it may be seen: compares its fields with what it drew last and says what is stale.
  virtual void Refresh() {}
  // Makes its triangles anew. Called after Rebuild, before drawing.
  virtual void Build(Geometry& geometry) {}
  void Rebuild() { rebuild = true; }

  // Values for this renderer alone, over those of its material; see the shaders for names. They can be read back.
  void Set(std::string_view name, float value) { Set(name, Vec4{value}); }
  void Set(std::string_view name, Color value) { Set(name, Vec4{value.r, value.g, value.b, value.a}); }
  void Set(std::string_view name, Vec4 value);
  void Set(std::string_view name, std::shared_ptr<engine::Texture> texture);  // "_MainTex" is that of its triangles
  Vec4 Value(std::string_view name) const;
  std::shared_ptr<engine::Texture> TextureValue(std::string_view name) const;  // null: none that was set

  bool IsVisible() const;  // some camera drew it in the last frame
  Bounds WorldBounds() const;

  struct Drawn;  // what lies on the graphics card

protected:
  bool rebuild = true;
  bool inWorld = false;  // its triangles are in world space already

  void Tint(Color color);  // of all its triangles, without making them anew; also the value "_Color"
  // Interface graphics are drawn in the order of the tree, below the other renderers of the same order.
  virtual bool InTreeOrder() const { return false; }
  virtual engine::Material* MaterialOf(int part) const;  // null: that part is not drawn

private:
  friend struct Drawing;
  std::unique_ptr<Drawn> drawn;
};

}  // namespace engine
