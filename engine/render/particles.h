#pragma once
#include <span>

#include "engine/core/curve.h"
#include "engine/render/renderer.h"
#include "engine/render/texture.h"

namespace engine {

struct Particle {
  bool Alive = false;
  Vec3 Position, Velocity;  // in the world
  float Remaining = 0, Lifetime = 0;
  float Size = 0, Angle = 0, Turning = 0;
  engine::Color Color;
};

struct ParticleBurst {
  float Time = 0;
  int Count = 10;
};

struct FromTo {
  float From = 1, To = 1;
};

// Small things that fly off an object. They live in the world: it may move on without them. Sizes and speeds grow with
// the object's scale.
struct Particles : Renderer {
  enum ShapeKind { Point, Circle, Box };

  ShapeKind Shape = Point;
  Vec3 ShapeSize{1, 1, 0};  // of a circle x is the radius
  std::vector<ParticleBurst> Bursts;
  float Rate = 0;  // a second
  int Most = 100;
  float Duration = 1;  // of the emission
  bool Loop = false;
  FromTo Lifetime, Speed, Size{.2f, .2f}, Angle{0, 0}, Turning{0, 0};
  float Direction = 90, Spread = 360;  // in degrees from the right; circles with a full spread send them outwards
  Vec3 Gravity;
  engine::Color StartColor;
  Curve SizeOverLife;      // no keys: constant
  Gradient ColorOverLife;  // no keys: constant
  Asset<engine::Sprite> Sprite;
  bool PlayOnEnable = true, DestroyWhenDone = false;

  // With those of all objects below.
  void Play();
  void Stop(bool clear = false);  // what flies goes on unless it is cleared
  void SetEmission(bool on) { emits = on; }
  void Emit(int count);
  int BurstCount() const { return Bursts.empty() ? 0 : Bursts[0].Count; }
  void SetBurstCount(int count);  // of the first burst, which there must be
  bool IsPlaying() const;         // something flies or will

  // All slots, to read and steer what lives. A particle keeps its slot.
  std::span<Particle> Live() { return particles; }

  void OnEnable() override;
  void Build(Geometry& geometry) override;

  // The phase of the frame in which they are born, fly and die.
  static void StepAll();

private:
  void Start();
  void Step(float seconds);
  std::vector<Particle> particles;
  float time = 0, owed = 0;
  double since = 0;  // it plays
  int living = 0, free = 0;
  bool playing = false, emits = true;
};

// A ribbon behind a moving object.
struct Trail : Renderer {
  float Time = .5f, Width = .2f;  // what is older is gone
  engine::Color StartColor, EndColor{1, 1, 1, 0};
  Asset<engine::Sprite> Sprite;  // from left to right, as seen from the object

  void Clear() { points.clear(); }
  void OnEnable() override { Clear(); }
  void Refresh() override;
  void Build(Geometry& geometry) override;

private:
  struct Bend {
    Vec3 at;
    double time;
  };
  std::vector<Bend> points;  // the newest last
};

}  // namespace engine
