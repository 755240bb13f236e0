/*
 * Finds colliders by ray or by distance. Queries go through the active colliders on the wanted
 * layers, sort out by world bounds first and ask the shape itself only then. Shapes answer in
 * their object's space, moved and turned but already scaled, so lengths there equal lengths in the
 * world and need no conversion back. Picker hands the hits of a ray through the screen to the
 * touch system.
 */
#include "engine/space/collider.h"

#include "engine/render/camera.h"
#include "engine/scene/scene.h"

namespace engine {
namespace {

// How far along a ray a box begins: 0 when the ray starts inside.
std::optional<float> Enter(const Bounds& box, const Ray& ray) {
  // Each axis narrows the stretch of the ray that lies within the box. From z = -10 along +z, a
  // box from -1 to 1 leaves 9 to 11, so it begins at 9. Since `from` starts at 0, a box behind the
  // ray ends before it begins and is missed.
  float from = 0, to = std::numeric_limits<float>::max();
  auto clip = [&](float origin, float direction, float min, float max) {
    // Along this axis the ray never moves, so it is either between the two sides throughout or not
    // at all; dividing would give infinities or 0 / 0.
    if (direction == 0) return origin >= min && origin <= max;
    float a = (min - origin) / direction, b = (max - origin) / direction;
    from = std::max(from, std::min(a, b));
    to = std::min(to, std::max(a, b));
    return from <= to;
  };
  bool meets = clip(ray.origin.x, ray.direction.x, box.min.x, box.max.x) &&
               clip(ray.origin.y, ray.direction.y, box.min.y, box.max.y) &&
               clip(ray.origin.z, ray.direction.z, box.min.z, box.max.z);
  return meets ? std::optional(from) : std::nullopt;
}

Vec3 ClosestOnLine(Vec3 to, Vec3 a, Vec3 b) {
  Vec3 line = b - a;
  float length = Dot(line, line);
  // `length` is squared, which is just what the share along the line needs; a line without length
  // is its own start.
  return length > 0 ? a + line * Clamp01(Dot(to - a, line) / length) : a;
}

// Its three corners' shares of a point in the plane of a triangle; false when that is no plane.
bool Shares(Vec3 at, Vec3 a, Vec3 b, Vec3 c, Vec3& shares) {
  // The normal is left unscaled and its squared length divided out below. Whatever part of `at`
  // lies along the normal drops out of the products, so for a point off the plane these are the
  // shares of its foot on it.
  Vec3 normal = Cross(b - a, c - a);
  float area = Dot(normal, normal);
  if (area <= 0) return false;
  shares.x = Dot(Cross(c - b, at - b), normal) / area;
  shares.y = Dot(Cross(a - c, at - c), normal) / area;
  shares.z = 1 - shares.x - shares.y;
  return true;
}
bool Inside(Vec3 shares) { return shares.x >= 0 && shares.y >= 0 && shares.z >= 0; }

template <class Call>
void EachTriangle(const Mesh& mesh, const Call& call) {
  for (std::size_t i = 0; i + 2 < mesh.triangles.size(); i += 3)
    call(mesh.vertices[mesh.triangles[i]], mesh.vertices[mesh.triangles[i + 1]], mesh.vertices[mesh.triangles[i + 2]]);
}

Bounds Scaled(Bounds box, Vec3 scale) {
  // Adding the two corners of an empty box would make a real one of them.
  if (box.IsEmpty()) return box;
  // A negative scale swaps the corners, and adding both sorts them again.
  Bounds scaled = Bounds::Nothing();
  scaled.Add(box.min * scale);
  scaled.Add(box.max * scale);
  return scaled;
}

// The vector in an object's space, as long as in the world.
Vec3 Into(const Node& object, Vec3 world) { return object.DirectionToLocal(world - object.Position()); }

template <class Call>
void EachCollider(int layers, const Call& call) {
  // Bit n of `layers` stands for layer n, so -1 takes them all.
  for (auto* collider : Scene::All<Collider>())
    if (collider->IsActive() && layers >> collider->Object().Layer() & 1) call(*collider);
}

}  // namespace

REFLECT(Collider, Component)
REFLECT(BoxCollider, Collider, Center, Size)
REFLECT(MeshCollider, Collider)
REFLECT(Picker, Component, Layers)

Bounds Collider::Bounds() const {
  // The scale is already in the box; the matrix has 1, or it would count twice.
  return Box(Object().WorldScale()).Moved(Matrix::Place(Object().Position(), Object().Rotation(), {1, 1, 1}));
}

Vec3 Collider::Closest(Vec3 world) const {
  return Object().DirectionToWorld(ClosestTo(Into(Object(), world), Object().WorldScale())) + Object().Position();
}

Bounds BoxCollider::Box(Vec3 scale) const { return Scaled({Center - Size * .5f, Center + Size * .5f}, scale); }

std::optional<float> BoxCollider::Meet(const Ray& ray, Vec3 scale, Vec2&) const { return Enter(Box(scale), ray); }

void MeshCollider::OnWake() {
  // Taken once, on waking: a renderer that gets another mesh later is not followed.
  if (auto* renderer = Get<MeshRenderer>(); renderer && !Mesh) Mesh = renderer->Mesh;
}

Bounds MeshCollider::Box(Vec3 scale) const {
  if (!Mesh) return Bounds::Nothing();
  std::pair<const engine::Mesh*, std::uint32_t> now(Mesh.get(), Mesh->Version());
  // Measured again only when the mesh or its version is another than last time. The exchange notes
  // the new pair at once, so `box` has to be set in the same step.
  if (std::exchange(measured, now) != now) box = Mesh->Bounds();
  return Scaled(box, scale);
}

Vec3 MeshCollider::ClosestTo(Vec3 point, Vec3 scale) const {
  // So far away that no ordinary radius reaches it.
  return Mesh ? ClosestPoint(*Mesh, point, scale) : Vec3(1e30f, 1e30f, 1e30f);
}

std::optional<float> MeshCollider::Meet(const Ray& ray, Vec3 scale, Vec2& uv) const {
  std::optional<float> nearest;
  if (!Mesh) return nearest;
  EachTriangle(*Mesh, [&](const Vertex& first, const Vertex& second, const Vertex& third) {
    Vec3 a = first.position * scale, b = second.position * scale, c = third.position * scale, shares;
    Vec3 normal = Cross(b - a, c - a);
    float steepness = Dot(normal, ray.direction);
    // The ray runs along the plane, or the triangle has no area. The sign is not looked at, so
    // both sides are hit.
    if (steepness == 0) return;
    float distance = Dot(a - ray.origin, normal) / steepness;
    // Farther triangles are dropped before the dearer test of the shares; `uv` is written only for
    // a hit that is nearer than those before.
    if (distance < 0 || (nearest && *nearest <= distance)) return;
    if (!Shares(ray.At(distance), a, b, c, shares) || !Inside(shares)) return;
    nearest = distance;
    uv = first.uv * shares.x + second.uv * shares.y + third.uv * shares.z;
  });
  return nearest;
}

Vec3 ClosestPoint(const Mesh& mesh, Vec3 to, Vec3 scale) {
  Vec3 closest{1e30f, 1e30f, 1e30f};
  float least = std::numeric_limits<float>::max();
  auto take = [&](Vec3 point) {
    Vec3 way = point - to;
    if (float length = Dot(way, way); length < least) {
      least = length;
      closest = point;
    }
  };
  EachTriangle(mesh, [&](const Vertex& first, const Vertex& second, const Vertex& third) {
    Vec3 a = first.position * scale, b = second.position * scale, c = third.position * scale, shares;
    // When the foot of the point lies within the triangle, nothing on that triangle is nearer.
    // Otherwise the nearest point is on an edge, which also serves triangles that have shrunk to a
    // line.
    if (Shares(to, a, b, c, shares) && Inside(shares)) return take(a * shares.x + b * shares.y + c * shares.z);
    for (auto [from, until] : {std::pair(a, b), std::pair(b, c), std::pair(c, a)}) take(ClosestOnLine(to, from, until));
  });
  return closest;
}

std::vector<RayHit> Space::CastAll(const Ray& ray, int layers) {
  std::vector<RayHit> hits;
  EachCollider(layers, [&](Collider& collider) {
    auto& object = collider.Object();
    if (!Enter(collider.Bounds(), ray)) return;
    // Turned and moved but not scaled, so the distance that comes back also holds for the ray in
    // the world.
    Ray own{Into(object, ray.origin), object.DirectionToLocal(ray.direction)};
    Vec2 uv;
    auto distance = collider.Meet(own, object.WorldScale(), uv);
    if (!distance) return;
    // Kept sorted while filling; at equal distance the collider that was found earlier stays in
    // front.
    auto after = std::ranges::upper_bound(hits, *distance, {}, &RayHit::Distance);
    hits.insert(after, {&collider, *distance, ray.At(*distance), uv});
  });
  return hits;
}

std::optional<RayHit> Space::Cast(const Ray& ray, int layers) {
  auto hits = CastAll(ray, layers);
  return hits.empty() ? std::nullopt : std::optional(hits.front());
}

std::vector<Collider*> Space::Overlap(Vec3 center, float radius, int layers) {
  std::vector<Collider*> found;
  Vec3 reach{radius, radius, radius};
  Bounds around{center - reach, center + reach};
  EachCollider(layers, [&](Collider& collider) {
    // The bounds may overlap where the shape itself is too far away, so its closest point decides.
    if (collider.Bounds().Overlaps(around) && Distance(collider.Closest(center), center) <= radius)
      found.push_back(&collider);
  });
  return found;
}

void Picker::CollectHits(Camera& camera, Vec2 screen, std::vector<Hit>& hits) {
  // A camera is served only by the picker on its own node.
  if (!IsActive() || &camera.Object() != &Object()) return;
  for (auto& hit : Space::CastAll(camera.RayThrough(screen), Layers))
    if (!Ignores || !hit.Of->Object().IsBelow(*Ignores))
      hits.push_back({&hit.Of->Object(), &camera, hit.Point, hit.Uv});
}

}  // namespace engine
