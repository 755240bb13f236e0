#pragma once
#include "engine/scene/component.h"

namespace engine {

// Walks on the floor of the place that it stands in, round what is there and past others. Where there is no room beside
// them it soon walks through: they may stand there for as long as nobody touches the screen.
struct Agent : Component {
  enum Avoidance { NoAvoidance, AvoidOthers };

  float Speed = 1.5f, TurnSpeed = 540;  // metres, and degrees, in a second
  float StoppingDistance = .04f;
  float Radius = .3f;  // others keep out of it
  bool IsStopped = false;
  bool TurnsObject = true;
  Avoidance Avoids = AvoidOthers;

  // The way is found inside the call. Somebody who stands there is not pushed aside: one stops beside him. False when
  // there is no floor.
  bool SetDestination(Vec3 to);
  Vec3 Destination() const { return destination; }
  void ResetPath() { corners.resize(isCrossing ? 1 : 0); }  // who is over a gap gets to its end first
  bool HasPath() const { return !corners.empty(); }
  const std::vector<Vec3>& Corners() const { return corners; }  // those that still lie ahead
  float RemainingDistance() const;                              // 0 without a path

  Vec3 FreePlace(Vec3 near) const;  // beside whoever stands or will stand there
  void Warp(Vec3 to);               // to the floor that is nearest
  bool IsOnMesh() const;
  bool IsCrossingGap() const { return isCrossing; }  // at half his speed
  bool IsMoving() const { return isMoving; }
  bool GivesWay() const;

  void OnUpdate() override;
  void OnDisable() override {
    if (isCrossing) Warp(corners.front());
    ResetPath();
    isMoving = false;
  }

private:
  std::vector<Vec3> corners;
  Vec3 destination, velocity;
  bool isMoving = false, isCrossing = false;  // the latter to the first corner
  std::uint32_t floor = 0;                    // the version that it knows
  float least = 0;                            // of the way that was left
  double progress = 0, through = 0;           // when that was; until when it walks through others
  double looked = 0;                          // when it last looked for its way
  void Watch(float left);
  void FindWay();
  Agent* InTheWay(Vec3 from, const std::vector<Vec3>& way) const;
  std::vector<Vec3> WayPast(Vec3 from, int people) const;
  float Nearing(const Agent& other, Vec3 way, float room, Vec3 velocity, float seconds) const;
  Vec3 StepAside(Vec3 ahead, float left) const;
  bool Turn(Vec3 ahead);
  void Cross();
};

// About y, in degrees.
float YawOf(const Node& node);
float YawTo(Vec3 direction);

}  // namespace engine
