#include "game/painting/contour_calculator.h"

#include <numeric>

namespace painting {
namespace {

using Edge = ContourCalculator::Edge;

// `spot` answers the same number for vertices that lie at the same place; there are `spots` of them.
template <class Spot>
std::vector<std::vector<Edge>> FindLoops(std::span<const Edge> edges, int spots, const Spot& spot) {
  // Edges by the place where they begin, as lists that need no memory of their own.
  std::vector<int> first(spots, -1), next(edges.size(), -1);
  std::vector<char> paired(edges.size(), false);

  // An edge and the nearest one before it that runs the other way cancel out.
  for (int i = static_cast<int>(edges.size()); i-- > 0;) {
    int* opposite = nullptr;
    for (int* other = &first[spot(edges[i].v2)]; *other >= 0; other = &next[*other])
      if (spot(edges[*other].v2) == spot(edges[i].v1)) opposite = other;
    if (opposite) {
      paired[i] = paired[*opposite] = true;
      *opposite = next[*opposite];
    } else {
      next[i] = std::exchange(first[spot(edges[i].v1)], i);
    }
  }

  std::vector<std::vector<Edge>> loops;
  for (std::size_t i = 0; i < edges.size(); ++i) {
    if (paired[i]) continue;
    auto& loop = loops.emplace_back();
    for (int at = static_cast<int>(i); at >= 0; at = first[spot(edges[at].v2)]) {
      first[spot(edges[at].v1)] = next[at];  // it is the first of those that are left there
      paired[at] = true;
      loop.push_back(edges[at]);
    }
  }
  return loops;
}

void AddEdges(const Mesh& mesh, int offset, std::vector<Edge>& edges) {
  auto& corners = mesh.triangles;
  for (std::size_t i = 0; i + 2 < corners.size(); i += 3)
    for (int side = 0; side < 3; ++side)
      edges.push_back({corners[i + side] + offset, corners[i + (side + 1) % 3] + offset});
}

// For each point the number of its place, which those closer than `distance` share.
std::vector<int> FindSpots(const std::vector<Vec2>& points, float distance) {
  std::vector<int> order(points.size()), spots(points.size());
  std::iota(order.begin(), order.end(), 0);
  std::ranges::sort(order, {}, [&](int i) { return points[i].x; });
  for (std::size_t i = 0; i < order.size(); ++i) {
    spots[order[i]] = order[i];
    for (std::size_t j = i; j-- > 0 && points[order[i]].x - points[order[j]].x < distance;)
      if (Distance(points[order[i]], points[order[j]]) < distance) {
        spots[order[i]] = spots[order[j]];
        break;
      }
  }
  return spots;
}

std::vector<std::vector<Vec2>> Starts(const std::vector<std::vector<Edge>>& loops, const auto& position) {
  std::vector<std::vector<Vec2>> contours;
  for (auto& loop : loops) {
    auto& contour = contours.emplace_back();
    for (auto& edge : loop) contour.push_back(position(edge.v1));
  }
  return contours;
}

}  // namespace

std::vector<std::vector<Edge>> ContourCalculator::CalculateContourEdges(const Mesh& mesh) {
  std::vector<Edge> edges;
  edges.reserve(mesh.triangles.size());
  AddEdges(mesh, 0, edges);
  return FindLoops(edges, static_cast<int>(mesh.vertices.size()), [](int vertex) { return vertex; });
}

std::vector<std::vector<Vec2>> ContourCalculator::CalculateContours(const Mesh& mesh) {
  return Starts(CalculateContourEdges(mesh), [&](int vertex) { return mesh.vertices[vertex].position; });
}

std::vector<std::vector<Vec2>> RawContourCalculator::CalculateContours(std::span<const Placed> meshes) {
  std::vector<Edge> edges;
  std::vector<Vec2> points;
  for (auto& [mesh, offset] : meshes) {
    AddEdges(*mesh, static_cast<int>(points.size()), edges);
    for (auto& vertex : mesh->vertices) points.push_back(vertex.position + offset);
  }
  auto spots = FindSpots(points, DistanceEpsilon);
  auto loops = FindLoops(edges, static_cast<int>(points.size()), [&](int vertex) { return spots[vertex]; });
  return Starts(loops, [&](int vertex) { return points[vertex]; });
}

}  // namespace painting
