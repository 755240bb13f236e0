#pragma once
#include "engine/render/mesh_renderer.h"

namespace painting {

// A closed outline: the last point joins the first.
struct Contour {
  std::vector<Vec2> Points;
  Rect Bounds;
  float Area;  // positive when the points run counter-clockwise

  explicit Contour(std::vector<Vec2> points);
};

// A region of the plane: what lies within an odd number of its contours. By custom the outer one comes first and runs
// clockwise, holes run the other way.
struct Polygon {
  std::vector<Contour> Contours;
  Rect Bounds;

  explicit Polygon(std::vector<Contour> contours);
  float Area() const;
  bool IsContains(Vec2 point) const;
};

struct PolygonUtils {
  static Polygon CreatePolygonByMesh(const Mesh& mesh);
  // Its vertices are the points of the contours in their order, so that the outlines of the mesh are these contours.
  // Throws when contours cross each other.
  static std::shared_ptr<Mesh> CreateMeshByPolygon(const Polygon& polygon, Color color, std::string name);
};

struct NormalGenerator {
  // For each point the vector that leads away from the outline: moved by w times its vector, every edge moves by w, to
  // the left of the direction in which the contour runs.
  static std::vector<std::vector<Vec2>> GenerateNormals(const std::vector<std::vector<Vec2>>& contours);
  // For each vertex; zero inside.
  static void GenerateNormals(Mesh& mesh);
};

}  // namespace painting
