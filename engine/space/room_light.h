#pragma once
#include "engine/scene/component.h"

namespace engine {

// The light at some time of the day.
struct RoomHour {
  std::string Name;
  Vec3 From{-.55f, .95f, -.8f};  // where the sun is
  Color Sun{1, .92f, .8f}, Sky{.53f, .55f, .64f}, Ground{.61f, .54f, .55f};
  Color Top{.49f, .79f, .93f}, Low{1, .95f, .84f};  // of the sky that one sees
  float Power = 1, Lamps = 1;                       // of the sun and of all lamps
  float Exposure = 1.12f, Outdoors = 1;             // how much light there is outside
  float Halo = 0;                                   // how round lamps shine in the air
  // The pool of sun that falls into the room: middle and half its size in metres as seen from the sun, how much of the
  // sun comes beside it, and how wide the bars of its window are.
  Vec2 PoolAt, PoolSize{1, 1};
  float Beside = 1, Bars = 0;
};

// The light in a room, on its root, which is neither turned nor scaled. Shadows are reckoned by a worker: call Refresh
// when things have come, gone or moved.
struct RoomLight : Component {
  std::vector<RoomHour> Hours;  // the first holds until another is set
  std::string Hour;
  Vec3 Size{4.3f, 3.9f, 2.3f};  // right wall, ceiling, back wall
  Vec2 Roof;                    // a slanting one: the height of its low walls, and how steep it is
  Vec3 Middle{0, 1.74f, 0};     // of what can have shadows,
  float Reach = 5.2f;           // and how far it goes

  void OnStart() override { Refresh(); }
  void Refresh();
  void SetHour(std::string name);
  const RoomHour& Now() const;
  // Colours all light. Eyes get used to the dark: the darker it is, the nearer it comes to so many times as much.
  void SetAmbientColor(Color color, float maxLightIntensity);
  void SetLamps(const RoomHour& now);

private:
  Task<> DrawShadows(RoomHour now);
  void SetOpenings();
  Running drawing;
  Color ambient = Color::White();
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
  void OnEnable() override { Switch(); }
  void OnDisable() override { Switch(); }

private:
  void Switch();
};

// More light through a window or a door. The first two of a room count.
struct RoomOpening : Component {
  Vec3 Position;
  Vec2 Size{1, 1};
  Vec3 To{0, -1, -1};   // where it falls
  Vec3 Light{1, 1, 1};  // may be brighter than white; as much as there is outside at that hour
  float Beam = 0;       // how much dust is in it
  bool IsRound = false, HasBars = false;
};

// Paint on a thing that creeps on to what is white around it.
struct PaintSource : Component {
  float Reach = 1.7f;
  bool AtOnce = false;  // on the very day, too: see world::CreepingPaint
  void OnEnable() override { Spread(); }
  void OnDisable() override { Spread(); }
  static void Spread();  // after changes
};

}  // namespace engine
