#pragma once
#include "engine/render/mesh_renderer.h"

namespace painting {

// The outlines of a mesh: edges that belong to one triangle only, joined to loops. Each edge begins where the one
// before it ends.
struct ContourCalculator {
  struct Edge {
    int v1, v2;  // places in the mesh's list of vertices
  };
  static std::vector<std::vector<Edge>> CalculateContourEdges(const Mesh& mesh);
  static std::vector<std::vector<Vec2>> CalculateContours(const Mesh& mesh);
};

// The outlines of several meshes as one shape: borders between them vanish, also where their points are a hair apart.
struct RawContourCalculator {
  static constexpr float DistanceEpsilon = 1e-4f;
  struct Placed {
    const engine::Mesh* Mesh;
    Vec2 Offset;
  };
  static std::vector<std::vector<Vec2>> CalculateContours(std::span<const Placed> meshes);
};

}  // namespace painting
