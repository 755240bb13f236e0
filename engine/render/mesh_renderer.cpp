/*
 * Gives renderers the triangles of meshes and sprites: Refresh compares what is to be shown with
 * what was built last and asks for a rebuild when they differ, and Build fills the geometry.
 */
#include "engine/render/mesh_renderer.h"

#include "engine/render/shader.h"

namespace engine {

REFLECT(Renderer, Component, Order, Material)
REFLECT(MeshRenderer, Renderer, Materials)
REFLECT(SpriteRenderer, Renderer, Sprite, Color, Size)

engine::Bounds Mesh::Bounds() const {
  auto bounds = engine::Bounds::Nothing();
  for (auto& vertex : vertices) bounds.Add(vertex.position);
  return bounds;
}

void MeshRenderer::Refresh() {
  // A mesh changed in place keeps its address, so its version counts too.
  std::pair<const engine::Mesh*, std::uint32_t> now{Mesh.get(), Mesh ? Mesh->Version() : 0};
  if (std::exchange(built, now) != now) Rebuild();
}

void MeshRenderer::Build(Geometry& geometry) {
  if (Mesh) geometry = *Mesh;
}

engine::Material* MeshRenderer::MaterialOf(int part) const {
  if (Materials.empty() && part == 0) return Renderer::MaterialOf(0);
  return part < static_cast<int>(Materials.size()) ? Materials[part].Get() : nullptr;
}

void SpriteRenderer::Refresh() {
  Tint(Color);
  std::pair<const engine::Sprite*, Vec2> now{Sprite.Get(), Size};
  if (std::exchange(built, now) != now) Rebuild();
}

void SpriteRenderer::Build(Geometry& geometry) {
  if (!Sprite) return;
  // A sprite of 200 by 100 with its pivot at .5, .5 spans 2 by 1, from -1, -.5 to 1, .5.
  Vec2 size = Size == Vec2() ? Sprite->Size() / 100 : Size, from = -(size * Sprite->Pivot);
  geometry.texture = Sprite->Texture;
  geometry.AddQuad(from, from + size, Sprite->UvFrom(), Sprite->UvTo());
}

}  // namespace engine
