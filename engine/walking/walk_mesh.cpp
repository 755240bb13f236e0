/*
 * Finds the floor on which people can walk and answers questions about it. Survey gathers the
 * meshes and crossings of a place, BuildGround turns them into a Detour mesh with a single tile,
 * and Refresh does this on a worker while RefreshNow does it at once. Both then replace `ground`
 * and raise `version`, by which others notice that their ways are out of date. Walking puts its
 * questions to the active places in turn: a point is taken into the place, looked up there at
 * height 0 and taken back into the world.
 */
#include "engine/walking/walk_mesh.h"

#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourNavMeshQuery.h>
#include <recastnavigation/Recast.h>

#include "engine/async/worker.h"
#include "engine/scene/scene.h"
#include "engine/space/body.h"

namespace engine {
namespace {

// A radius of .3 makes 5 cells, a headroom of 1.6 makes 80 layers.
constexpr float Cell = .06f, Layer = .02f;  // how finely one looks
constexpr float Flat = .06f;                // rugs and mats are floor, too
constexpr float Headroom = 1.6f;

struct Thing {
  std::shared_ptr<Mesh> mesh;
  Matrix place;  // in the room
};

// Throws before `ground` is assigned in RefreshNow, so a failed step leaves the old floor and its
// version there.
void Must(bool done) {
  if (!done) throw std::runtime_error("no floor to walk on");
}

struct Surfaces {
  std::vector<Vec3> corners;
  std::vector<int> triangles;
  std::vector<unsigned char> kinds;  // only the floor is for walking, all else is in the way

  explicit Surfaces(const std::vector<Thing>& things) {
    for (auto& [mesh, place] : things) {
      // The indices of each mesh begin at 0, so they are shifted by the corners that are there
      // already.
      auto first = static_cast<int>(corners.size());
      for (auto& vertex : mesh->vertices) corners.push_back(place.Point(vertex.position));
      for (std::size_t i = 0; i + 2 < mesh->triangles.size(); i += 3) {
        bool isFloor = true;
        for (int k = 0; k < 3; ++k) {
          triangles.push_back(first + mesh->triangles[i + k]);
          // All three corners must lie within 6 centimetres of height 0. A table top, or a
          // triangle that leans up from the floor, is thus in the way.
          isFloor &= std::abs(corners[triangles.back()].y) < Flat;
        }
        kinds.push_back(isFloor ? RC_WALKABLE_AREA : RC_NULL_AREA);
      }
    }
  }
};

// The function is part of the type, so the pointer needs no deleter handed to it, and what Recast
// allocated is freed also when Must throws.
template <class T, void (*Free)(T*)>
struct Freed {
  void operator()(T* made) const { Free(made); }
};
template <class T, void (*Free)(T*)>
using Owned = std::unique_ptr<T, Freed<T, Free>>;

// The default filter lets through what has at least one flag set, so an area with the flags 0
// would never be found.
const dtQueryFilter Everywhere;
// One number for all places together; it says that some floor has changed, not which.
std::uint32_t version = 0;

}  // namespace

// `query` points to `mesh` beside it, so a Ground must stay where it was made. It is declared
// after the mesh and so goes first.
struct WalkMesh::Ground {
  Matrix toWorld, toPlace;
  Bounds room;
  dtNavMesh mesh;
  dtNavMeshQuery query;

  struct Spot {
    dtPolyRef area = 0;
    Vec3 point;
  };
  // Within the place.
  std::optional<Spot> Find(Vec3 to, float within) const {
    Spot spot;
    // A point outside is first brought to the edge of the room, and a reach of 1e4 shrinks to the
    // room's size; nothing is lost, as there is no floor beyond.
    Vec3 from = room.Closest(to), size = room.Size();  // it looks through every metre of its reach
    Vec3 reach{std::min(within, size.x), std::min(within, size.y), std::min(within, size.z)};
    query.findNearestPoly(&from.x, &reach.x, &Everywhere, &spot.area, &spot.point.x);
    spot.point.y = 0;
    // The search covers a box, whose corners are further off than `within`, and it began at the
    // clamped point. So the distance is measured again from the point that was asked for.
    if (!spot.area || Distance(spot.point, to) > within) return std::nullopt;
    return spot;
  }
};

WalkMesh::WalkMesh() = default;
WalkMesh::~WalkMesh() = default;

// Neither may be 0, or `Everywhere` would pass over the area. BuildGround leaves the flags at 0,
// and TellIslands gives each area one of these.
constexpr unsigned short Open = 1, ShutIn = 2;

// Nobody gets from one island to another: who stands on a small one is shut in.
static void TellIslands(dtNavMesh& mesh) {
  auto& tile = *std::as_const(mesh).getTile(0);
  // -1 is an area that no island has claimed yet. Areas are marked when they are put into `open`,
  // so each gets there once.
  std::vector<int> islands(tile.header->polyCount, -1);
  std::vector<float> sizes;
  auto corner = [&](const dtPoly& area, int i) {
    auto* at = &tile.verts[area.verts[i] * 3];
    return Vec2{at[0], at[2]};
  };
  for (int first = 0; first < std::ssize(islands); ++first) {
    if (islands[first] >= 0) continue;
    std::vector<int> open{first};
    islands[first] = static_cast<int>(sizes.size());
    sizes.push_back(0);
    while (!open.empty()) {
      auto& area = tile.polys[open.back()];
      open.pop_back();
      // A fan of triangles, each counted double: a square of one metre gives 2. That does for a
      // comparison. A crossing has two corners and adds nothing.
      for (int i = 2; i < area.vertCount; ++i)
        sizes.back() += std::abs(Cross(corner(area, i - 1) - corner(area, 0), corner(area, i) - corner(area, 0)));
      // Links lead over crossings as well, so two floors that are joined by a plank make one
      // island.
      for (auto link = area.firstLink; link != DT_NULL_LINK; link = tile.links[link].next) {
        auto beside = static_cast<int>(mesh.decodePolyIdPoly(tile.links[link].ref));
        if (islands[beside] >= 0) continue;
        islands[beside] = islands[first];
        open.push_back(beside);
      }
    }
  }
  auto largest = std::ranges::max_element(sizes) - sizes.begin();
  for (int area = 0; area < std::ssize(islands); ++area)
    mesh.setPolyFlags(mesh.getPolyRefBase(&tile) | area, islands[area] == largest ? Open : ShutIn);
}

// Where somebody of this radius can stand.
static Owned<rcPolyMesh, rcFreePolyMesh> FindAreas(const Surfaces& things, Vec3 from, Vec3 to, float radius) {
  rcContext context(false);
  int width = 0, depth = 0;
  // Only x and z count here; the heights are cut into layers of their own.
  rcCalcGridSize(&from.x, &to.x, Cell, &width, &depth);
  Owned<rcHeightfield, rcFreeHeightField> solid(rcAllocHeightfield());
  Owned<rcCompactHeightfield, rcFreeCompactHeightfield> open(rcAllocCompactHeightfield());
  Owned<rcContourSet, rcFreeContourSet> outlines(rcAllocContourSet());
  Owned<rcPolyMesh, rcFreePolyMesh> areas(rcAllocPolyMesh());
  // 3 layers and one more make 4, or 8 centimetres: the step between neighbouring cells that one
  // still walks over.
  int cornerCount = static_cast<int>(things.corners.size()), rug = static_cast<int>(Flat / Layer) + 1;
  Must(rcCreateHeightfield(&context, *solid, width, depth, &from.x, &to.x, Cell, Layer));
  // Takes the address of the first corner, so there must be one; BuildGround returns early when
  // there are no triangles.
  Must(rcRasterizeTriangles(&context, &things.corners[0].x, cornerCount, things.triangles.data(), things.kinds.data(),
                            static_cast<int>(things.kinds.size()), *solid, rug));
  int headroom = static_cast<int>(Headroom / Layer);
  // Takes away the floor that has less than the headroom above it, as under a table.
  rcFilterWalkableLowHeightSpans(&context, headroom, *solid);
  Must(rcBuildCompactHeightfield(&context, headroom, rug, *solid, *open));
  // The edge moves in by the radius, so from here on a person is a mere point. A passage narrower
  // than about twice the radius closes altogether.
  Must(rcErodeWalkableArea(&context, static_cast<int>(std::lround(radius / Cell)), *open));
  Must(rcBuildDistanceField(&context, *open));
  // Patches of fewer than 30 cells, about .11 square metres, are dropped; those under 60 are
  // joined to a neighbour where that is possible.
  Must(rcBuildRegions(&context, *open, 0, 30, 60));
  Must(rcBuildContours(&context, *open, 1.2f, 0, *outlines));
  Must(rcBuildPolyMesh(&context, *outlines, DT_VERTS_PER_POLYGON, *areas));
  return areas;
}

// `crossings`: both ends of each.
static std::shared_ptr<WalkMesh::Ground> BuildGround(const std::vector<Thing>& things,
                                                     const std::vector<Vec3>& crossings, Vec3 from, Vec3 to,
                                                     float radius) {
  Surfaces surfaces(things);
  if (surfaces.triangles.empty()) return nullptr;
  // The box begins 12 centimetres lower, so that the floor at height 0 lies well inside and not on
  // its boundary.
  from.y -= Flat * 2;
  auto areas = FindAreas(surfaces, from, to, radius);
  // Without any area there is no Ground at all, and the questions skip this place. TellIslands
  // relies on there being at least one.
  if (!areas->npolys) return nullptr;
  auto gaps = crossings.size() / 2;
  std::vector<float> reach(gaps, radius * 2);  // they may lie on the edge, where nobody can stand
  std::vector<unsigned char> bothWays(gaps, DT_OFFMESH_CON_BIDIR), kinds(gaps);
  std::vector<unsigned short> flags(gaps);

  // This only borrows: the vectors above and `areas` must live until dtCreateNavMeshData has
  // copied them.
  dtNavMeshCreateParams p{};
  p.verts = areas->verts;
  p.vertCount = areas->nverts;
  p.polys = areas->polys;
  p.polyAreas = areas->areas;
  p.polyFlags = areas->flags;
  p.polyCount = areas->npolys;
  p.nvp = areas->nvp;
  p.walkableHeight = Headroom;
  p.walkableRadius = radius;
  p.walkableClimb = Flat;
  p.cs = Cell;
  p.ch = Layer;
  rcVcopy(p.bmin, areas->bmin);
  rcVcopy(p.bmax, areas->bmax);
  // Read as plain floats, so a Vec3 must stay x, y and z with nothing between or after them.
  p.offMeshConVerts = reinterpret_cast<const float*>(crossings.data());
  p.offMeshConRad = reach.data();
  p.offMeshConDir = bothWays.data();
  p.offMeshConAreas = kinds.data();
  p.offMeshConFlags = flags.data();
  p.offMeshConCount = static_cast<int>(gaps);
  unsigned char* data = nullptr;
  int size = 0;
  Must(dtCreateNavMeshData(&p, &data, &size));
  auto ground = std::make_shared<WalkMesh::Ground>();
  ground->room = {from, to};
  // With DT_TILE_FREE_DATA the mesh takes over `data` and frees it in the end.
  Must(dtStatusSucceed(ground->mesh.init(data, size, DT_TILE_FREE_DATA)));
  Must(dtStatusSucceed(ground->query.init(&ground->mesh, 512)));
  // Needs the links between the areas, which are there only after `init`.
  TellIslands(ground->mesh);
  return ground;
}

std::function<std::shared_ptr<WalkMesh::Ground>()> WalkMesh::Survey() const {
  // A place may be turned and moved, but its floor is level, and a metre is a metre.
  Matrix toWorld = Matrix::Place(Object().Position(), Object().Rotation(), {1, 1, 1}), toPlace = toWorld.Inverse();
  // Sharing the meshes keeps them alive for the worker, even if their bodies are destroyed in the
  // meantime.
  std::vector<Thing> things;
  for (auto* body : Object().AllBelow<Body>())
    if (body->Mesh) things.push_back({body->Mesh, toPlace * body->Object().World()});
  // Two points for each crossing, its own place and then `To`; BuildGround counts on these pairs.
  // Both are put at the height of the floor.
  std::vector<Vec3> crossings;
  for (auto* crossing : Object().AllBelow<Crossing>())
    for (Vec3 end : {Vec3(), crossing->To}) {
      end = toPlace.Point(crossing->Object().ToWorld(end));
      crossings.emplace_back(end.x, 0, end.z);
    }
  // Everything is copied and `this` is not used, so the function may run while the component
  // changes or goes. The place is kept as it stood now: once it is moved, its floor is wrong until
  // the next Refresh.
  return [=, things = std::move(things), from = From, to = To, radius = Radius] {
    auto found = BuildGround(things, crossings, from, to, radius);
    if (found) {
      found->toWorld = toWorld;
      found->toPlace = toPlace;
    }
    return found;
  };
}

void WalkMesh::RefreshNow() {
  // Otherwise an earlier search could end later and put its older floor in place of this one.
  looking.Stop();
  ground = Survey()();
  ++version;
}

void WalkMesh::Refresh() {
  looking.Stop();  // what it finds is out of date
  looking = Run(Look());
}

Task<> WalkMesh::Look() {
  ground = co_await OnWorker(Survey());
  // Raised only after the new floor is in place, so whoever sees the new number also finds the new
  // floor.
  ++version;
}

// Asks from the parent upwards, so that it doesn't find itself.
bool WalkMesh::IsPart() const { return Object().Parent() && Object().Parent()->GetAbove<WalkMesh>(); }

std::shared_ptr<Mesh> WalkMesh::Floor() const {
  auto floor = std::make_shared<Mesh>();
  // A new dtNavMesh has no tiles, so without a ground the result is a mesh with nothing in it.
  const dtNavMesh empty, &mesh = ground ? ground->mesh : empty;
  for (int i = 0; i < mesh.getMaxTiles(); ++i) {
    auto* tile = mesh.getTile(i);
    for (int p = 0; tile->header && p < tile->header->polyCount; ++p) {
      auto& area = tile->polys[p];
      auto first = static_cast<std::uint16_t>(floor->vertices.size());
      for (std::uint16_t corner = 0; corner < area.vertCount; ++corner) {
        auto* at = &tile->verts[area.verts[corner] * 3];
        floor->vertices.push_back({.position = {at[0], 0, at[2]}, .normal = {0, 1, 0}});
        // From the third corner on, each closes a triangle with the first and the one before: four
        // corners give 0 1 2 and 0 2 3. The two ends of a crossing give none.
        if (corner >= 2)
          for (int next : {0, corner - 1, +corner})
            floor->triangles.push_back(static_cast<std::uint16_t>(first + next));
      }
    }
  }
  return floor;
}

REFLECT(WalkMesh, Component, From, To, Radius)
REFLECT(Crossing, Component, To)

// ---- questions ----

namespace {

template <class Call>
void EachGround(const Call& call) {
  // Also passes on places that have no ground yet, so each caller must test for it; IsBeingBuilt
  // looks for just these.
  for (auto* mesh : Scene::All<WalkMesh>())
    if (mesh->IsActive()) call(*mesh);
}

}  // namespace

bool Walking::IsBeingBuilt() {
  bool isIt = false;
  // A place that is only being refreshed doesn't count, as its old floor still holds, nor does one
  // whose search is over and found nothing.
  EachGround([&](WalkMesh& mesh) { isIt |= !mesh.ground && !mesh.looking.IsOver(); });
  return isIt;
}

std::uint32_t Walking::Version() { return version; }

std::optional<Vec3> Walking::Nearest(Vec3 to, float within) {
  std::optional<Vec3> nearest;
  EachGround([&](WalkMesh& mesh) {
    if (!mesh.ground) return;
    // `toWorld` doesn't scale, so `within` means the same in the place as in the world.
    auto spot = mesh.ground->Find(mesh.ground->toPlace.Point(to), within);
    Vec3 point = spot ? mesh.ground->toWorld.Point(spot->point) : Vec3();
    if (spot && (!nearest || Distance(point, to) < Distance(*nearest, to))) nearest = point;
  });
  return nearest;
}

bool Walking::IsShutIn(Vec3 at) {
  bool isIt = false;
  EachGround([&](WalkMesh& mesh) {
    auto spot = mesh.ground ? mesh.ground->Find(mesh.ground->toPlace.Point(at), .3f) : std::nullopt;
    unsigned short flags = 0;
    if (spot) mesh.ground->mesh.getPolyFlags(spot->area, &flags);
    // Off the floor by more than .3 metres there is no spot, and the answer is false, not true.
    isIt |= spot && (flags == ShutIn || mesh.IsPart());
  });
  return isIt;
}

std::optional<Walking::Edge> Walking::ClosestEdge(Vec3 to, float within) {
  std::optional<Edge> closest;
  EachGround([&](WalkMesh& mesh) {
    if (!mesh.ground) return;
    auto& ground = *mesh.ground;
    auto spot = ground.Find(ground.toPlace.Point(to), within);
    if (!spot) return;
    Edge edge{};
    Vec3 point, normal;
    // The distance is that from the spot on the floor, not from `to`, and the search ends at 100
    // metres.
    ground.query.findDistanceToWall(spot->area, &spot->point.x, 100, &Everywhere, &edge.Distance, &point.x, &normal.x);
    point.y = 0;
    edge.Point = ground.toWorld.Point(point);
    if (!closest || Distance(edge.Point, to) < Distance(closest->Point, to)) closest = edge;
  });
  return closest;
}

std::vector<Vec3> Walking::Way(Vec3 from, Vec3 to) {
  std::vector<Vec3> way;
  float least = std::numeric_limits<float>::max();
  EachGround([&](WalkMesh& mesh) {
    if (!mesh.ground) return;
    auto& ground = *mesh.ground;
    auto start = ground.Find(ground.toPlace.Point(from), 1e4f), end = ground.Find(ground.toPlace.Point(to), 1e4f);
    // Only the place whose floor is nearest to the start is used, and the end is sought on that
    // floor too. A way thus never leads from one place into another.
    if (!start || !end || Distance(ground.toWorld.Point(start->point), from) >= least) return;
    least = Distance(ground.toWorld.Point(start->point), from);
    // Longer ways are cut off at these sizes. Agent::FindWay asks again as he walks, so the rest
    // follows.
    std::array<dtPolyRef, 128> areas{};
    std::array<Vec3, 64> corners;
    int count = 0, bends = 0;
    ground.query.findPath(start->area, end->area, &start->point.x, &end->point.x, &Everywhere, areas.data(), &count,
                          static_cast<int>(areas.size()));
    if (!count) return;
    // Where nothing leads there, one goes as near as one can.
    if (Vec3 wish = end->point; areas[count - 1] != end->area)
      ground.query.closestPointOnPoly(areas[count - 1], &wish.x, &end->point.x, nullptr);
    ground.query.findStraightPath(&start->point.x, &end->point.x, areas.data(), count, &corners[0].x, nullptr, nullptr,
                                  &bends, static_cast<int>(corners.size()));
    way.clear();
    // The first corner is the start itself, which the caller doesn't want.
    for (int i = 1; i < bends; ++i) {
      corners[i].y = 0;
      way.push_back(ground.toWorld.Point(corners[i]));
    }
    // Start and end are the same point; an empty way would mean that there is no floor.
    if (way.empty()) way.push_back(ground.toWorld.Point(start->point));
  });
  return way;
}

bool Walking::IsGap(Vec3 from, Vec3 to) {
  bool isIt = false;
  EachGround([&](WalkMesh& mesh) {
    if (!mesh.ground) return;
    auto& tile = *std::as_const(mesh.ground->mesh).getTile(0);
    Vec3 start = mesh.ground->toPlace.Point(from), end = mesh.ground->toPlace.Point(to);
    for (int i = 0; i < tile.header->offMeshConCount; ++i) {
      // Detour moves the ends of a crossing onto the floor when it links them. So they are read
      // from its polygon, where they agree with the corners of a way, and not from the Crossing.
      auto isAt = [&, &gap = tile.polys[tile.offMeshCons[i].poly]](int side, Vec3 point) {
        auto* at = &tile.verts[gap.verts[side] * 3];
        return Distance({at[0], 0, at[2]}, point) < .1f;
      };
      // Either end may be the start, since crossings are made for both directions.
      isIt |= (isAt(0, start) && isAt(1, end)) || (isAt(1, start) && isAt(0, end));
    }
  });
  return isIt;
}

Vec3 Walking::Slide(Vec3 from, Vec3 to) {
  std::optional<Vec3> reached;
  EachGround([&](WalkMesh& mesh) {
    // The first place with floor within half a metre of `from` decides, and the others are not
    // asked.
    if (!mesh.ground || reached) return;
    auto& ground = *mesh.ground;
    auto start = ground.Find(ground.toPlace.Point(from), .5f);
    if (!start) return;
    Vec3 end = ground.toPlace.Point(to), stop;
    std::array<dtPolyRef, 16> passed{};
    int count = 0;
    // Goes along the edge where the floor ends, and doesn't use crossings: those are left to
    // Agent::Cross.
    ground.query.moveAlongSurface(start->area, &start->point.x, &end.x, &Everywhere, &stop.x, passed.data(), &count,
                                  static_cast<int>(passed.size()));
    stop.y = 0;
    reached = ground.toWorld.Point(stop);
  });
  // Without a floor near `from` nothing holds the step back.
  return reached.value_or(to);
}

}  // namespace engine
