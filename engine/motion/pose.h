#pragma once
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/path.h"
#include "engine/scene/node.h"

namespace engine {

struct Clip;

namespace detail {

// A number of an object that content names and clips drive: Position.x, Rotation (about z), Scale, Scale.y, Size.x,
// Active, or a listed field of a component: CanvasGroup.Alpha, Image.Color.a. Position is that of its rectangle if it
// has one.
class Number {
public:
  Number(Node& node, std::string_view name);  // throws when there is none
  Number(Component& component, std::string_view field);

  bool IsAlive() const { return node || component; }
  float Get() const;
  void Set(float value) const;
  // From one value to another; angles go the shorter way.
  float Way(float from, float to) const;
  // The three angles of an object are kept together: read back from its rotation, they could be others.
  void ShareAngles(const Number& other);

private:
  enum What { Field, Position, Rotation, Scale, Size, Active };
  What what = Field;
  int axis = -1;  // -1: all
  Ref<Node> node;
  Ref<Component> component;
  Member member{};
  std::shared_ptr<Vec3> angles;
};

// Mixes the clips that drive one object. What they no longer drive keeps its value; while one fades, the value goes on
// from the one before, or from what it was before any clip drove it.
class Pose {
public:
  using Tracks = std::vector<int>;  // places of its numbers; -1 for what was not found

  Tracks Bind(Node& root, const Clip& clip);  // faults of content are logged once
  bool IsAlive(const Tracks& tracks) const;
  // Lower layers first.
  void Add(const Clip& clip, const Tracks& tracks, float time, float weight = 1, int layer = 0);
  void Apply();
  void Release();  // the next clip starts from the values of then
  void Restore();  // what is still driven goes back to what it was before

private:
  struct Driven {
    Number number;
    std::string name;  // path and field
    float below = 0, mean = 0, weight = 0, rest = 0;
    int layer = 0;
    bool driven = false, touched = false;
    float Mixed() const;
  };
  std::deque<Driven> numbers;  // hooks may bind more while they are written
};

}  // namespace detail

}  // namespace engine
