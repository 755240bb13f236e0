#pragma once
#include "engine/scene/component.h"

namespace engine {

// The light of an hour, on the root of a room, which is neither turned nor scaled. Shadows are reckoned by a worker:
// call Refresh when things have come, gone or moved.
struct RoomLight : Component {
  Vec3 From{-.55f, .95f, -.8f};  // where the sun is
  Color Sun{1, .92f, .8f}, Sky{.53f, .55f, .64f}, Ground{.61f, .54f, .55f};
  float Power = 1, Lamps = 1;   // of the sun and of all lamps
  Vec3 Size{4.3f, 3.9f, 2.3f};  // right wall, ceiling, back wall
  Vec3 Middle{0, 1.74f, 0};     // of what can have shadows,
  float Reach = 5.2f;           // and how far it goes
  // The pool of sun that falls into the room: middle and half its size in metres as seen from the sun, and how much of
  // the sun comes beside it.
  Vec2 PoolAt, PoolSize{1, 1};
  float Beside = 1;

  void OnStart() override { Refresh(); }
  void Refresh();

private:
  Task<> DrawShadows();
  void SetLamps();
  Running drawing;
};

// The soft dark patch on the floor below a thing.
struct Shade : Component {
  Vec2 Size;
  float Strength = .5f;
};

// A light in a thing. The first three of a room shine.
struct RoomLamp : Component {
  Vec3 Position;
  engine::Color Color{1, .62f, .3f};
  float Power = 1;
};

}  // namespace engine
