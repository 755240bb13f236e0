#pragma once
#include "engine/scene/component.h"

namespace story {

struct PathPoint {
  engine::Vec3 Position;
  engine::Quat Rotation;  // along the way that begins here
  float Distance = 0, NormalizedDistance = 0;
};

// A way from corner to corner.
class Path {
public:
  struct SampleResult {
    PathPoint Prev, Next;
    float Pregress = 0;  // between the two
  };
  std::vector<PathPoint> Points;  // at least two
  float Length = 0;

  Path() : Path(std::vector<engine::Vec3>{{}}) {}
  explicit Path(std::vector<engine::Vec3> positions);
  SampleResult Sample(float part) const;
  // Who goes there turns into the next direction within the last metres before a corner.
  void Sample(float part, engine::Vec3& position, engine::Quat& rotation, float rotationDistance = .5f) const;
};

// A way through a room that its author has marked: whoever is sent to it in a scene goes by all of its points.
struct NavigationPath : engine::Component {
  std::vector<engine::Ref<engine::Node>> Points;
  bool UseLastPointAsDirection = true;
  bool DontUseNavMesh = false;  // straight from point to point

  const Path& GetPath();  // as it was when somebody first asked
  float GetLength() { return GetPath().Length; }
  void Sample(float part, engine::Vec3& position, engine::Quat& rotation, float rotationDistance = .5f) {
    GetPath().Sample(part, position, rotation, rotationDistance);
  }
  engine::Vec3 GetPoint(float part);

private:
  std::optional<Path> path;
};

}  // namespace story
