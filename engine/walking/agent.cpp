/*
 * Leads an agent along its list of corners, one step a frame, and keeps it out of others.
 * SetDestination picks the goal and FindWay the corners; OnUpdate drops those that are reached and
 * takes its step through StepAside, Turn and Walking::Slide. Over a gap Cross alone moves him
 * until its end is reached. Others are avoided in the goal by FreePlace, in the way by WayPast and
 * in the step by StepAside. These see others through EachOther, and Watch ends a vain wait by
 * making GivesWay false for a while.
 */
#include "engine/walking/agent.h"

#include "engine/core/time.h"
#include "engine/scene/scene.h"
#include "engine/walking/walk_mesh.h"

namespace engine {
namespace {

constexpr float Near = .08f;    // where one may look at the next corner
constexpr float Elbow = 1.25f;  // of the room that two people take: so much they leave each other when they stay
constexpr double Patience = .6, Through = 1;  // seconds: to get further, and to walk through whoever is in the way
constexpr double LooksAgain = .25;            // for a better way, while others are near

Vec3 Level(Vec3 way) { return {way.x, 0, way.z}; }

// Each corner is swapped into `from` once its part is measured: from (0, 0, 0) by (3, 0, 0) to (3,
// 0, 4) makes 3 + 4 = 7.
float LengthOf(Vec3 from, const std::vector<Vec3>& way) {
  float sum = 0;
  for (Vec3 corner : way) sum += Length(Level(corner - std::exchange(from, corner)));
  return sum;
}

template <class Call>
void EachOther(const Agent& self, const Call& call) {
  // Whoever walks through others is not seen by them either, so two who block each other are both
  // free once one has lost patience.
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
  double now = Time::Now();
  // Less than a centimetre gained is no progress, so shuffling on the spot doesn't renew his
  // patience.
  if (left < least - .01f) {
    least = left;
    progress = now;
  }
  if (now - progress < Patience) return;
  through = now + Through;
  // The next call then counts as progress and starts the clock again; otherwise `through` would
  // move on with every frame.
  least = std::numeric_limits<float>::max();
}

bool Agent::SetDestination(Vec3 to) {
  Vec3 free = Avoids == NoAvoidance ? to : FreePlace(to);
  // Compared before `destination` is overwritten. The way to a new goal may be longer than
  // `least`, which would look like standing still; a goal that shifts by half a metre or less
  // keeps the count.
  if (!HasPath() || Distance(free, destination) > .5f) least = std::numeric_limits<float>::max();
  destination = free;
  FindWay();
  return HasPath();
}

// The first one who stays where this way leads.
Agent* Agent::InTheWay(Vec3 from, const std::vector<Vec3>& way) const {
  if (!GivesWay()) return nullptr;
  for (Vec3 to : way) {
    Vec3 part = Level(to - from);
    float length = Length(part), nearest = std::numeric_limits<float>::max();
    Agent* first = nullptr;
    EachOther(*this, [&](Agent& other, Vec3, float room) {
      Vec3 there = Level(other.Object().Position() - from);
      float along = length > 0 ? Dot(there, part) / length : 0;
      if (other.HasPath() || along <= 0 || along >= std::min(nearest, length)) return;
      // With a room of .6 the limit is .45. For somebody only .3 away it is .24, so a way that
      // leads off by more than about 53 degrees is free.
      float least = std::min(room * .75f, Length(there) * .8f);  // who is too near already may leave
      if (Length(there - part * (along / length)) >= least) return;
      nearest = along;
      first = &other;
    });
    if (first) return first;
    from = to;
  }
  return nullptr;
}

// Past whoever stays there, if there is room on one side of him. So many people are passed.
std::vector<Vec3> Agent::WayPast(Vec3 from, int people) const {
  // Each call goes round one person and leaves the rest to the next, with one fewer to pass. If
  // neither side will do, the plain way is returned, blocked as it is, and StepAside and Watch
  // must cope.
  auto way = Walking::Way(from, destination);
  auto* other = people > 0 ? InTheWay(from, way) : nullptr;
  if (!other) return way;
  Vec3 there = other->Object().Position(), ahead = Normalized(Level(there - from));
  float least = std::numeric_limits<float>::max();
  for (float side : {-1.f, 1.f}) {
    Vec3 aside = Vec3{ahead.z, 0, -ahead.x} * (side * (Radius + other->Radius) * 1.1f);
    auto beside = Walking::Nearest(there + aside, .1f);
    if (!beside) continue;
    auto first = Walking::Way(from, *beside);
    // Way also answers with the nearest point it can reach, so its end must be compared with the
    // place that was wanted.
    if (first.empty() || Distance(first.back(), *beside) > .1f || InTheWay(from, first)) continue;
    auto rest = WayPast(*beside, people - 1);
    if (rest.empty() || InTheWay(*beside, rest)) continue;
    first.insert(first.end(), rest.begin(), rest.end());
    float length = LengthOf(from, first);
    if (length >= least) continue;
    least = length;
    way = std::move(first);
  }
  return way;
}

void Agent::FindWay() {
  // The end of the gap must stay the first corner, as Cross walks to it. The straight line after
  // it only keeps the goal until Cross calls this again.
  if (isCrossing) corners = {corners.front(), destination};  // from there he looks
  else corners = WayPast(Object().Position(), 3);
  looked = Time::Now();
}

Vec3 Agent::FreePlace(Vec3 near) const {
  auto isFree = [&](Vec3 place) {
    bool free = true;
    EachOther(*this, [&](Agent& other, Vec3, float room) {
      // For walkers their goal counts, so two who are sent to one spot don't meet there.
      Vec3 goal = other.HasPath() ? other.Destination() : other.Object().Position();
      free &= Length(Level(goal - place)) >= room * Elbow;
    });
    return free;
  };
  auto floor = Walking::Nearest(near);
  if (!floor || isFree(*floor)) return near;
  // For a radius of .3 the rings lie at .78, 1.02 and 1.32 metres. The first just clears the .75
  // that two such people need (.6 * 1.25).
  for (float away : {2.6f, 3.4f, 4.4f})
    for (int i = 0; i < 12; ++i) {
      float turn = static_cast<float>(i) * Pi / 6;
      auto place = Walking::Nearest(*floor + Vec3{std::sin(turn), 0, std::cos(turn)} * (Radius * away), Radius);
      if (place && isFree(*place) && !Walking::IsShutIn(*place)) return *place;
    }
  return near;
}

float Agent::RemainingDistance() const { return LengthOf(Object().Position(), corners); }

void Agent::Warp(Vec3 to) {
  // Must come before ResetPath, which keeps the first corner of whoever is crossing.
  isCrossing = false;
  ResetPath();
  Object().SetPosition(Walking::Nearest(to).value_or(to));
}

bool Agent::IsOnMesh() const { return Walking::Nearest(Object().Position(), .15f).has_value(); }

// How soon he would walk into the other one with this velocity: 0 not within that time, 1 at once, more if he already
// does.
float Agent::Nearing(const Agent& other, Vec3 way, float room, Vec3 velocity, float seconds) const {
  Vec3 nearing = velocity - (other.isMoving ? other.velocity : Vec3());
  float far = Length(way), speed = Length(nearing), along = Dot(way, nearing);
  if (far < room) return std::max(0.f, 2 * Dot(way, velocity) / std::max(far, .01f) / Speed);  // who is behind lets go
  // Also catches a speed of 0, by which the next lines divide.
  if (along <= 0) return 0;
  float least = std::sqrt(std::max(0.f, far * far - along * along / speed / speed));
  if (least >= room) return 0;
  // The way to the closest point, less half the chord through the circle of `room`. Somebody who
  // stands 2 metres straight ahead, at 1.5 metres a second and a room of .54: (2 - .54) / 1.5 =
  // .97 seconds, which gives 1 - .97 / 1.2 = .19.
  float soon = (along / speed - std::sqrt(room * room - least * least)) / speed;
  return std::max(0.f, 1 - soon / seconds);
}

// Ahead, or as much to a side as leads past others. Nothing where it is better to wait.
Vec3 Agent::StepAside(Vec3 ahead, float left) const {
  constexpr std::array Turns{0.f, 20.f, -20.f, 40.f, -40.f, 65.f, -65.f, 90.f, -90.f};
  constexpr float Foresight = 1.2f, WaitingCosts = 1.5f, HesitatingCosts = .4f, NearingCosts = 2;
  if (!GivesWay()) return ahead;
  // Who stands beyond the goal doesn't count: with .6 metres left at a speed of 1.5 he looks .4
  // seconds ahead.
  float seconds = std::min(Foresight, left / Speed);
  auto nearing = [&](Vec3 way) {
    float most = 0;
    EachOther(*this, [&](Agent& other, Vec3 there, float room) {
      most = std::max(most, Nearing(other, there, room * .9f, way * Speed, seconds));
    });
    return most * NearingCosts;
  };
  Vec3 best, at = Object().Position(), looks = Object().DirectionToWorld({0, 0, 1});
  float least = WaitingCosts + nearing({});
  for (float turn : Turns) {
    // Straight on is left exactly as it came, since OnUpdate compares it with `straight`.
    Vec3 way = turn == 0 ? ahead : Quat::Euler({0, turn, 0}) * ahead;
    float cost = std::abs(turn) / 90 + HesitatingCosts * (1 - Dot(way, looks)) + nearing(way);
    if (cost >= least || (turn != 0 && !Walking::Nearest(at + way * .15f, .03f))) continue;
    least = cost;
    best = way;
  }
  return best;
}

// False while he still looks elsewhere.
bool Agent::Turn(Vec3 ahead) {
  if (!TurnsObject) return true;
  // The remainder takes the shorter way round: from 170 to -170 degrees it is 20, not -340.
  float yaw = YawOf(Object()), left = std::remainder(YawTo(ahead) - yaw, 360.f);
  float step = std::clamp(left, -TurnSpeed * Time::Delta(), TurnSpeed * Time::Delta());
  if (step != 0) Object().SetRotation(Quat::Euler({0, yaw + step, 0}));
  return std::abs(left - step) < 70;
}

// Whoever comes towards him can't step aside either.
void Agent::Cross() {
  Vec3 at = Object().Position(), way = Level(corners.front() - at);
  float step = Speed / 2 * Time::Delta();
  isMoving = true;
  if (!Turn(way)) return;
  velocity = Normalized(way) * (Speed / 2);
  // Slide would stop at the edge of the floor, so the position is set directly, and the last step
  // ends right on the corner.
  Object().SetPosition(at + (Length(way) > step ? velocity * Time::Delta() : way));
  if (Length(way) > step) return;
  isCrossing = false;
  corners.erase(corners.begin());
  if (HasPath()) FindWay();
}

void Agent::OnUpdate() {
  isMoving = false;
  // Comes before the test of IsStopped, so nobody is left standing over a gap.
  if (isCrossing) return Cross();
  if (std::exchange(floor, Walking::Version()) != Walking::Version()) {  // something may stand in the way, or here
    if (HasPath()) SetDestination(Destination());
    else if (!IsOnMesh()) Warp(FreePlace(Object().Position()));
  }
  if (IsStopped || corners.empty()) return;
  Vec3 at = Object().Position();
  while (corners.size() > 1 && Length(Level(corners.front() - at)) < Near) corners.erase(corners.begin());
  // Corners are dropped within .08 metres and IsGap allows .1, so he still counts as being at the
  // near end when its corner is gone.
  isCrossing = Walking::IsGap(at, corners.front());
  if (isCrossing) return Cross();
  float left = RemainingDistance();
  if (left <= StoppingDistance) return ResetPath();
  Watch(left);

  Vec3 way = Level(corners.front() - at), straight = Normalized(way), ahead = StepAside(straight, left);
  velocity = {};
  isMoving = Length(ahead) > 0;
  if (isMoving && Turn(ahead)) {
    float step = Speed * Time::Delta();
    // Only straight on can he overshoot the corner; a step aside keeps its full length.
    Vec3 next = Walking::Slide(at, at + ahead * (ahead == straight ? std::min(step, Length(way)) : step));
    // Taken from what Slide allowed, not from what was wished, since others reckon with it in
    // Nearing.
    if (Time::Delta() > 0) velocity = Level(next - at) / Time::Delta();
    Object().SetPosition(next);
  }
  if (Time::Now() >= looked + LooksAgain) FindWay();
}

}  // namespace engine
