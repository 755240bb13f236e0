#include "engine/walking/agent.h"

#include "engine/core/time.h"
#include "engine/scene/scene.h"
#include "engine/walking/walk_mesh.h"

namespace engine {
namespace {

constexpr float Near = .08f;  // where one may look at the next corner

Vec3 Level(Vec3 way) { return {way.x, 0, way.z}; }

template <class Call>
void EachOther(const Agent& self, const Call& call) {
  for (auto* other : Scene::All<Agent>())
    if (other != &self && other->GivesWay())
      call(*other, Level(other->Object().Position() - self.Object().Position()), self.Radius + other->Radius);
}

}  // namespace

REFLECT_ENUM(Agent::Avoidance, NoAvoidance, AvoidOthers)
REFLECT(Agent, Component, Speed, TurnSpeed, StoppingDistance, Radius, IsStopped, TurnsObject, Avoids)

float YawTo(Vec3 direction) { return std::atan2(direction.x, direction.z) * ToDegrees; }
float YawOf(const Node& node) { return YawTo(node.DirectionToWorld({0, 0, 1})); }

bool Agent::GivesWay() const { return Avoids == AvoidOthers && Time::Now() >= through; }

void Agent::Watch(float left) {
  constexpr double Patience = 3, Through = 1;
  double now = Time::Now();
  if (left < least - .01f) {
    least = left;
    progress = now;
  }
  if (now - progress < Patience) return;
  through = now + Through;
  least = std::numeric_limits<float>::max();
}

bool Agent::SetDestination(Vec3 to) {
  Vec3 free = Avoids == NoAvoidance ? to : FreePlace(to);
  if (!HasPath() || Distance(free, destination) > .5f) least = std::numeric_limits<float>::max();
  destination = free;
  corners = Walking::Way(Object().Position(), destination);
  return HasPath();
}

Vec3 Agent::FreePlace(Vec3 near) const {
  auto isFree = [&](Vec3 place) {
    bool free = true;
    EachOther(*this, [&](Agent& other, Vec3, float room) {
      Vec3 goal = other.HasPath() ? other.Destination() : other.Object().Position();
      free &= Length(Level(goal - place)) >= room;
    });
    return free;
  };
  auto floor = Walking::Nearest(near);
  if (!floor || isFree(*floor)) return near;
  for (float away : {2.2f, 3.2f, 4.4f})
    for (int i = 0; i < 12; ++i) {
      float turn = static_cast<float>(i) * Pi / 6;
      auto place = Walking::Nearest(*floor + Vec3{std::sin(turn), 0, std::cos(turn)} * (Radius * away), Radius);
      if (place && isFree(*place) && !Walking::IsShutIn(*place)) return *place;
    }
  return near;
}

float Agent::RemainingDistance() const {
  float sum = 0;
  Vec3 at = Object().Position();
  for (Vec3 corner : corners) sum += Length(Level(corner - std::exchange(at, corner)));
  return sum;
}

void Agent::Warp(Vec3 to) {
  ResetPath();
  Object().SetPosition(Walking::Nearest(to).value_or(to));
}

bool Agent::IsOnMesh() const { return Walking::Nearest(Object().Position(), .15f).has_value(); }

// To the side that is nearer to being free.
Vec3 Agent::StepAside(Vec3 ahead) const {
  Vec3 aside;
  if (!GivesWay()) return aside;
  EachOther(*this, [&](Agent& other, Vec3 way, float room) {
    float far = Length(way), reach = room * 2.8f;
    if (far >= reach || far < 1e-3f || Dot(way, ahead) <= 0) return;
    Vec3 right{ahead.z, 0, -ahead.x};
    float side = Dot(way, right) > 0 ? -1.f : 1.f;
    aside += right * (side * 2.2f * (reach - far) / reach);
    if (far < room) aside = aside - way * ((room - far) / room / far);
  });
  return aside;
}

// False while he still looks elsewhere.
bool Agent::Turn(Vec3 ahead) {
  if (!TurnsObject) return true;
  float yaw = YawOf(Object()), left = std::remainder(YawTo(ahead) - yaw, 360.f);
  float step = std::clamp(left, -TurnSpeed * Time::Delta(), TurnSpeed * Time::Delta());
  if (step != 0) Object().SetRotation(Quat::Euler({0, yaw + step, 0}));
  return std::abs(left - step) < 70;
}

void Agent::OnUpdate() {
  isMoving = false;
  if (std::exchange(floor, Walking::Version()) != Walking::Version()) {  // something may stand in the way, or here
    if (HasPath()) SetDestination(Destination());
    else if (!IsOnMesh()) Warp(FreePlace(Object().Position()));
  }
  if (IsStopped || corners.empty()) return;
  Vec3 at = Object().Position();
  while (corners.size() > 1 && Length(Level(corners.front() - at)) < Near) corners.erase(corners.begin());
  float left = RemainingDistance();
  if (left <= StoppingDistance) return ResetPath();
  Watch(left);

  Vec3 way = Level(corners.front() - at), ahead = Normalized(way), aside = StepAside(ahead);
  bool gives = Length(aside) > 0;
  if (gives) ahead = Normalized(ahead + aside);
  isMoving = true;
  if (!Turn(ahead)) return;
  float step = Speed * Time::Delta();
  Vec3 next = Walking::Slide(at, at + ahead * (gives ? step : std::min(step, Length(way))));
  Object().SetPosition(next);
  if (gives) corners = Walking::Way(next, destination);
}

}  // namespace engine
