#pragma once
#include "engine/render/renderer.h"
#include "engine/render/texture.h"

namespace engine {

// Triangles that others can read and share; front faces run clockwise. Call Changed after a change.
struct Mesh : Geometry {
  std::string Name;
  engine::Bounds Bounds() const;
  void Changed() { ++version; }
  std::uint32_t Version() const { return version; }

private:
  std::uint32_t version = 1;
};

struct MeshRenderer : Renderer {
  std::shared_ptr<engine::Mesh> Mesh;
  // One for each part of the mesh; a part without one is not drawn. When there are none, `Material` draws the first.
  std::vector<Asset<engine::Material>> Materials;

  void Refresh() override;
  void Build(Geometry& geometry) override;

protected:
  engine::Material* MaterialOf(int part) const override;

private:
  std::pair<const engine::Mesh*, std::uint32_t> built{nullptr, 0};
};

// A sprite in the world: 100 of its units are one of the world.
struct SpriteRenderer : Renderer {
  Asset<engine::Sprite> Sprite;
  engine::Color Color;
  Vec2 Size;  // in world units; 0: as the sprite says

  void Refresh() override;
  void Build(Geometry& geometry) override;

private:
  std::pair<const engine::Sprite*, Vec2> built;
};

}  // namespace engine
