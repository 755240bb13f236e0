#pragma once
#include "engine/async/task.h"
#include "engine/scene/component.h"

namespace engine {

struct Mesh;

// Where one can walk in a place: its floor, less all that stands there and half the breadth of a person. On the place's
// root; what people wear and carry stands elsewhere in the scene.
struct WalkMesh : Component {
  Vec3 From{-4.3f, 0, -2.3f}, To{4.3f, 2, 2.3f};  // what of the place is open to people
  float Radius = .3f;                             // of a person

  WalkMesh();
  ~WalkMesh() override;
  void OnStart() override { Refresh(); }
  void Refresh();  // things have come, gone or moved: a worker looks anew, and the old floor holds until it is done
  void RefreshNow();
  bool IsPart() const;  // of a place with a floor of its own, as a pavement is: nobody gets from one to the other
  std::shared_ptr<Mesh> Floor() const;  // as triangles, for whoever wants to see it

  struct Ground;  // as it was found

private:
  friend struct Walking;
  std::shared_ptr<Ground> ground;
  Running looking;
  Task<> Look();
  std::function<std::shared_ptr<Ground>()> Survey() const;
};

// Leads over a gap in the floor, as a plank does: from here to `To`, and back. Below the place.
struct Crossing : Component {
  Vec3 To{0, 0, 1};
};

// Asks all places that are in the scene. Points are in the world.
struct Walking {
  struct Edge {
    Vec3 Point;
    float Distance;
  };
  static bool IsBeingBuilt();      // a place has come, and its floor will
  static std::uint32_t Version();  // grows whenever one has changed
  static std::optional<Vec3> Nearest(Vec3 to, float within = 1e4f);
  static bool IsShutIn(Vec3 at);  // nobody gets from there to most of the place
  static std::optional<Edge> ClosestEdge(Vec3 to, float within = 1e4f);
  // The corners of the shortest way, without its start; the last one is as near as one can get. Empty when there is no
  // floor.
  static std::vector<Vec3> Way(Vec3 from, Vec3 to);
  static bool IsGap(Vec3 from, Vec3 to);  // two corners of a way, with nothing but a crossing between them
  static Vec3 Slide(Vec3 from, Vec3 to);  // as far as the floor goes
};

}  // namespace engine
