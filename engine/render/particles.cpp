/*
 * Moves particles and trails through the world and turns them into quads and ribbons. StepAll runs
 * Step for active emitters: what lives flies first, then Emit fills dead slots with what bursts
 * and rate bring, and a rebuild is asked for, in which Build makes the picture. Slots keep their
 * place in the vector, with `living` as the count of those in use. Trails need no step: Refresh
 * notes where the object is, and Build cuts the ribbon by age.
 */
#include "engine/render/particles.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/motion/motion.h"
#include "engine/scene/scene.h"

namespace engine {

REFLECT(ParticleBurst, void, Time, Count)
REFLECT(FromTo, void, From, To)
REFLECT_ENUM(Particles::ShapeKind, Point, Circle, Box)
REFLECT(Particles, Renderer, Shape, ShapeSize, Bursts, Rate, Most, Duration, Loop, Lifetime, Speed, Size, Angle,
        Turning, Direction, Spread, Gravity, StartColor, SizeOverLife, ColorOverLife, Sprite, PlayOnEnable,
        DestroyWhenDone, Play)
REFLECT(Trail, Renderer, Time, Width, StartColor, EndColor, Sprite, Clear)

namespace {
float Any(FromTo range) { return Random::Range(range.From, range.To); }
}  // namespace

void Particles::OnEnable() {
  inWorld = true;
  if (PlayOnEnable) Start();
}

void Particles::Start() {
  time = owed = 0;
  since = engine::Time::Real();
  playing = true;
}

void Particles::Play() {
  for (auto* particles : Object().AllBelow<Particles>()) particles->Start();
}

void Particles::Stop(bool clear) {
  for (auto* each : Object().AllBelow<Particles>(true)) {
    each->playing = false;
    if (!clear) continue;
    each->particles.clear();
    each->living = 0;
    // Step asks for no rebuild once nothing lives, so the picture has to be emptied here.
    each->Rebuild();
  }
}

void Particles::SetBurstCount(int count) {
  if (Bursts.empty()) throw std::logic_error(Object().Path() + " has no burst");
  Bursts[0].Count = count;
}

bool Particles::IsPlaying() const { return playing || living > 0; }

void Particles::Emit(int count) {
  particles.resize(std::max(Most, 0));
  const Matrix& place = Object().World();
  float scale = std::abs(Object().WorldScale().x);
  for (; count > 0 && living < Most; --count) {
    while (particles[free % Most].Alive) ++free;
    // With fewer living than Most a dead slot exists, so the search ends; it goes on from the last
    // slot given out.
    Particle& made = particles[free++ % Most];
    Vec3 from;
    float angle = (Direction + Random::Range(-.5f, .5f) * Spread) * ToRadians;
    Vec3 away{std::cos(angle), std::sin(angle)};
    if (Shape == Circle) {
      Vec2 at = Random::InCircle();
      from = at * ShapeSize.x;
      if (Spread >= 360 && Length(at) > 0) away = Normalized(at);
    } else if (Shape == Box) {
      from = ShapeSize * Vec3{Random::Range(-.5f, .5f), Random::Range(-.5f, .5f), Random::Range(-.5f, .5f)};
    }
    made.Alive = true;
    made.Position = place.Point(from);
    made.Velocity = Object().DirectionToWorld(away) * (Any(Speed) * scale);
    // Kept above 0, since Build divides by it.
    made.Remaining = made.Lifetime = std::max(Any(Lifetime), .001f);
    made.Size = Any(Size) * scale;
    made.Angle = Any(Angle);
    made.Turning = Any(Turning);
    made.Color = StartColor;
    ++living;
  }
}

void Particles::Step(float seconds) {
  bool flew = living > 0;
  if (flew) {
    Vec3 pull = Gravity * std::abs(Object().WorldScale().x);
    // This comes before new ones are born, so that those stay at their start until the next step.
    for (auto& particle : particles) {
      if (!particle.Alive) continue;
      particle.Remaining -= seconds;
      if (particle.Remaining <= 0) {
        particle.Alive = false;
        --living;
        continue;
      }
      particle.Velocity += pull * seconds;
      particle.Position += particle.Velocity * seconds;
      particle.Angle += particle.Turning * seconds;
    }
  }
  if (playing) {
    float before = time, length = std::max(Duration, .001f);
    time += seconds;
    // Bursts of the time from `before` on; the first step takes those at 0.
    auto burst = [&](float from, float to) {
      for (auto& burst : Bursts)
        if (emits && burst.Time >= from && burst.Time < to) Emit(burst.Count);
    };
    float end = std::min(time, length);
    burst(before, std::max(end, before + 1e-6f));
    if (emits) {
      // At a Rate of 10, a step of .25 brings 2.5: 2 fly, .5 stays owed, and the next such step
      // lets out 3.
      owed += Rate * (end - before);
      int whole = static_cast<int>(owed);
      owed -= static_cast<float>(whole);
      Emit(whole);
    }
    if (time >= length) {
      if (Loop && Motion::Rests(since)) {
        // Held at its end, a resting loop has `end - before` at 0, so Rate brings nothing more
        // while `playing` stays true.
        time = length;
      } else if (Loop) {
        // With a length of 1, a step of .1 from .95 reaches 1.05 and wraps to .05; bursts from 0
        // up to there are due as well.
        time = std::fmod(time, length);
        burst(0, time);
      } else {
        playing = false;
      }
    }
  }
  // `flew` covers the step in which the last one dies, which has to vanish from the picture.
  if (flew || living) Rebuild();
  if (DestroyWhenDone && time > 0 && std::ranges::none_of(Object().AllBelow<Particles>(), &Particles::IsPlaying))
    Object().Destroy();
}

void Particles::StepAll() {
  // Steps may destroy objects, so the list holds references that are checked again before use.
  std::vector<Ref<Particles>> all;
  for (auto* particles : Scene::All<Particles>())
    if (particles->IsActive()) all.emplace_back(particles);
  for (auto& particles : all)
    if (particles) particles->Step(engine::Time::Delta());
}

void Particles::Build(Geometry& geometry) {
  Vec2 uvFrom, uvTo{1, 1}, shape{1, 1};
  if (Sprite) {
    geometry.texture = Sprite->Texture;
    uvFrom = Sprite->UvFrom();
    uvTo = Sprite->UvTo();
    Vec2 size = Sprite->Size();
    // The longer side becomes 1: a sprite of 64 by 32 gives 1 by .5, so a particle's Size is the
    // length of its longer side.
    shape = size / std::max({size.x, size.y, .001f});
  }
  for (auto& particle : particles) {
    if (!particle.Alive) continue;
    // Triangles count vertices in 16 bits, up to 65535; a quad adds 4.
    if (geometry.vertices.size() > 65'000) break;
    float age = 1 - particle.Remaining / particle.Lifetime;
    float size = particle.Size * (SizeOverLife.keys.empty() ? 1 : SizeOverLife.At(age));
    engine::Color color = particle.Color;
    if (!ColorOverLife.colors.empty() || !ColorOverLife.alphas.empty()) color = color * ColorOverLife.At(age);
    float angle = particle.Angle * ToRadians;
    // `up` is `right` turned by 90 degrees, so it must be taken before the sprite's shape scales
    // either.
    Vec2 right = Vec2{std::cos(angle), std::sin(angle)} * (size / 2), up{-right.y, right.x};
    right *= shape.x;
    up *= shape.y;
    std::size_t first = geometry.vertices.size();
    // This brings the triangles, uv and colour; the corners follow in the same order, from the
    // lower left clockwise.
    geometry.AddQuad({}, {}, uvFrom, uvTo, PackColor(color));
    Vec2 corners[] = {-right - up, up - right, right + up, right - up};
    for (int i = 0; i < 4; ++i) geometry.vertices[first + i].position = particle.Position + Vec3(corners[i]);
  }
}

// ---- trails ----

void Trail::Refresh() {
  inWorld = true;
  double now = engine::Time::Now();
  Vec3 at = Object().Position();
  bool moved = points.empty() || !(points.back().at == at);
  // A second refresh at the same time moves the newest point, so no two points share a time.
  if (moved && !points.empty() && points.back().time == now) points.back().at = at;
  else if (moved) points.push_back({at, now});
  else points.back().time = now;
  if (points.size() > 1) Rebuild();
  // The last one that is too old marks where the ribbon is cut.
  while (points.size() > 1 && points[1].time < now - Time) points.erase(points.begin());
}

void Trail::Build(Geometry& geometry) {
  if (points.size() < 2) return;
  Vec2 uvFrom, uvTo{1, 1};
  if (Sprite) {
    geometry.texture = Sprite->Texture;
    uvFrom = Sprite->UvFrom();
    uvTo = Sprite->UvTo();
  }
  double now = engine::Time::Now();
  float half = Width / 2 * std::abs(Object().WorldScale().x), length = std::max(Time, .001f);
  for (std::size_t i = points.size(); i-- > 0 && geometry.vertices.size() < 65'000;) {
    Vec3 at = points[i].at;
    float age = static_cast<float>(now - points[i].time) / length;
    if (age > 1 && i + 1 < points.size()) {
      float next = static_cast<float>(now - points[i + 1].time) / length;
      // With ages of 1.2 and .8 the cut at 1 lies halfway between both points.
      at = Lerp(points[i + 1].at, at, InverseLerp(next, age, 1));
      age = 1;
    }
    Vec3 before = points[i > 0 ? i - 1 : 0].at, after = points[std::min(i + 1, points.size() - 1)].at;
    Vec2 along = Normalized(Vec2(after - before)), side = Vec2{-along.y, along.x} * half;
    auto color = PackColor(Lerp(StartColor, EndColor, age));
    float u = Lerp(uvFrom.x, uvTo.x, age);
    // From the second pair on, two triangles join it to the pair before: with `first` at 2 they
    // are 0, 1, 3 and 3, 2, 0.
    auto first = static_cast<std::uint16_t>(geometry.vertices.size());
    geometry.vertices.push_back({at - Vec3(side), {u, uvFrom.y}, color, {}});
    geometry.vertices.push_back({at + Vec3(side), {u, uvTo.y}, color, {}});
    if (first > 0)
      for (int corner : {-2, -1, 1, 1, 0, -2}) geometry.triangles.push_back(static_cast<std::uint16_t>(first + corner));
  }
}

}  // namespace engine
