#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "engine/render/mesh_renderer.h"
#include "engine/ui/pointers.h"

// What can be found in the world by its shape: below a finger, near a point.
namespace engine {

struct Collider : Component {
  engine::Bounds Bounds() const;   // in the world
  Vec3 Closest(Vec3 world) const;  // its point that is nearest to another: that one itself where it lies inside

  // In its own space, but as large as in the world: `scale` says how much that is.
  virtual engine::Bounds Box(Vec3 scale) const = 0;
  virtual Vec3 ClosestTo(Vec3 point, Vec3 scale) const = 0;
  virtual std::optional<float> Meet(const Ray& ray, Vec3 scale, Vec2& uv) const = 0;  // how far along the ray
};

struct BoxCollider : Collider {
  Vec3 Center, Size{1, 1, 1};
  engine::Bounds Box(Vec3 scale) const override;
  Vec3 ClosestTo(Vec3 point, Vec3 scale) const override { return Box(scale).Closest(point); }
  std::optional<float> Meet(const Ray& ray, Vec3 scale, Vec2& uv) const override;
};

// Flat, or a body that is found by its surface.
struct MeshCollider : Collider {
  std::shared_ptr<engine::Mesh> Mesh;  // none: that of the renderer beside it
  void OnWake() override;
  engine::Bounds Box(Vec3 scale) const override;
  Vec3 ClosestTo(Vec3 point, Vec3 scale) const override;
  std::optional<float> Meet(const Ray& ray, Vec3 scale, Vec2& uv) const override;

private:
  mutable std::pair<const engine::Mesh*, std::uint32_t> measured;
  mutable engine::Bounds box;
};

Vec3 ClosestPoint(const Mesh& mesh, Vec3 to, Vec3 scale = {1, 1, 1});

struct RayHit {
  Collider* Of;
  float Distance;
  Vec3 Point;
  Vec2 Uv;  // where its mesh has them
};

struct Space {
  static std::optional<RayHit> Cast(const Ray& ray, int layers = -1);
  static std::vector<RayHit> CastAll(const Ray& ray, int layers = -1);                // the nearest first
  static std::vector<Collider*> Overlap(Vec3 center, float radius, int layers = -1);  // in order of their enabling
};

// Lets colliders take the touches of the camera that it stands beside.
struct Picker : Component, HitSource {
  int Layers = -1;
  Ref<Node> Ignores;  // touches go through what is below it
  void CollectHits(Camera& camera, Vec2 screen, std::vector<Hit>& hits) override;
};

}  // namespace engine
