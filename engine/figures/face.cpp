/*
 * Gives a face its mood, its gaze and its blinking. OnStart collects the shapes below the face
 * along with their meshes; from then on a shape is shown by giving it its mesh and hidden by
 * taking it away. In late updates the mood poses brows and lids, the neck turns part of the way to
 * its goal, and the eyes blink by the clock.
 */
#include "engine/assets/asset.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/figures/figure.h"
#include "engine/render/mesh_renderer.h"

namespace engine {
namespace {

struct Moods {
  std::vector<Mood> All;
};
REFLECT(Moods, void, All)

const Mood& MoodOf(const std::string& name) {
  static Asset<Moods> moods;
  // Static like the list, because Feel keeps the address of what is returned here.
  static const Mood calm;
  if (!moods) moods = LoadNow<Moods>("People/Moods");
  if (!moods) return calm;
  auto found = std::ranges::find_if(
      moods->All, [&](auto& mood) { return mood.Name == name || std::ranges::count(mood.Also, name); });
  if (found != moods->All.end()) return *found;
  Console::ErrorOnce("There is no mood " + name);
  return calm;
}

// Numbers that a mood leaves out count as 0.
float At(const std::vector<float>& all, std::size_t place) { return place < all.size() ? all[place] : 0; }

constexpr float Widest = 62, Highest = 25;  // how far a head turns
constexpr float BlinkSeconds = .15f;

}  // namespace

REFLECT(Mood, void, Name, Also, Index, Mouth, Says, Eyes, Sign, Brows, Lids, Look, Head)
REFLECT(Face, Component, Mood, Open, Neck, LooksAt)

std::vector<Face::Shape> Face::ShapesOf(const char* group) {
  std::vector<Shape> shapes;
  auto* node = Object().Find(group);
  for (auto& child : node ? node->Children() : std::span<const std::unique_ptr<Node>>())
    if (auto* body = child->Get<MeshRenderer>()) shapes.push_back({child->Name, body, body->Mesh});
  return shapes;
}

// The meshes have to be noted before the first Show, which sets those of hidden shapes to null.
void Face::OnStart() {
  mouths = ShapesOf("Mouth");
  eyes = ShapesOf("Eyes/Sight");
  signs = ShapesOf("Signs");
  sight = Object().Find("Eyes");
  lids = ShapesOf("Eyes");
  for (int right : {0, 1}) {
    brows[right] = Object().Find(right ? "BrowRight" : "BrowLeft");
    if (brows[right]) browAt[right] = brows[right]->LocalPosition();
  }
}

// Only what is shown has a mesh: objects that come and go would have the whole scene looked through.
void Face::Show(const std::vector<Shape>& shapes, const std::string& name) {
  for (auto& shape : shapes)
    if (shape.body) shape.body->Mesh = shape.name == name ? shape.mesh : nullptr;
}

void Face::Feel() {
  // The exchange notes the new mood while it compares. Without !mood, a first mood equal to shown
  // would never be looked up.
  if (std::exchange(shown, Mood) != Mood || !mood) {
    mood = &MoodOf(Mood);
    Show(eyes, mood->Eyes);
    Show(signs, mood->Sign);
    for (int right : {0, 1}) {
      // With four Brows the right one reads places 2 and 3; with two it shares 0 and 1 with the
      // left. Lids do the same with two numbers or one.
      auto number = [&](const std::vector<float>& all, std::size_t at, std::size_t each) {
        return At(all, right && all.size() > each ? at + each : at);
      };
      float up = number(mood->Brows, 0, 2), turn = number(mood->Brows, 1, 2), shut = number(mood->Lids, 0, 1);
      if (brows[right]) {
        brows[right]->SetLocalPosition(browAt[right] + Vec3{0, up, 0});
        brows[right]->SetLocalRotation(Quat::Euler({0, 0, right ? -turn : turn}));
      }
      if (right >= static_cast<int>(lids.size()) || !lids[right].body) continue;
      lids[right].body->Mesh = shut > 0 ? lids[right].mesh : nullptr;
      lids[right].body->Object().SetLocalScale({1, std::max(.01f, shut), 1});
    }
    if (sight) sight->SetLocalRotation(Quat::Euler({-At(mood->Look, 1), At(mood->Look, 0), 0}));
  }
  Show(mouths, Open > .5f ? mood->Says : mood->Mouth);
}

void Face::Gaze() {
  if (!Neck) return;
  Vec2 wish;
  if (LooksAt) {
    // Into the space of the neck's parent, since that is what the neck's local rotation is
    // relative to.
    Vec3 way = Neck->Parent()->DirectionToLocal(LooksAt->Position() - Object().Position());
    float yaw = std::atan2(way.x, way.z) * ToDegrees;
    // What is behind is out of sight.
    if (std::abs(yaw) < 120)
      wish = {std::clamp(yaw, -Widest, Widest),
              std::clamp(-std::atan2(way.y, Length(Vec2{way.x, way.z})) * ToDegrees, -Highest, Highest)};
  }
  Vec2 before = gaze, left = wish - gaze;
  // At 30 frames a second this goes .3 of the way that is left; the limit of 1 keeps a long frame
  // from overshooting.
  gaze += left * std::min(1.f, Time::Delta() * 9);
  if (Length(left) < .2f) gaze = wish;
  Vec3 turn{gaze.y + At(mood->Head, 0), gaze.x, At(mood->Head, 1)};
  if (gaze.x != before.x || gaze.y != before.y || Neck->LocalRotation() != Quat::Euler(turn))
    Neck->SetLocalRotation(Quat::Euler(turn));
}

void Face::Blink() {
  double now = Time::Now();
  if (!sight || now < blinks) return;
  auto since = static_cast<float>(now - blinks) / BlinkSeconds;
  bool isOver = since >= 1 || blinks == 0;
  if (isOver || (!isBlinking && Motion::Rests(0))) blinks = now + Random::Range(2.5f, 5.f);
  isBlinking = now >= blinks;
  // Halfway, after .075 seconds, the sine is 1 and the eyes are down to .08 of their height.
  sight->SetLocalScale({1, isBlinking ? 1 - .92f * std::sin(since * Pi) : 1, 1});
}

void Face::OnLateUpdate() {
  // Has to come first: Gaze reads the mood that is looked up here.
  Feel();
  Gaze();
  Blink();
}

}  // namespace engine
