#include "game/world/heroes/sight.h"

#include "engine/render/renderer.h"
#include "engine/scene/scene.h"
#include "engine/space/camera_rig.h"
#include "engine/walking/agent.h"
#include "engine/walking/walk_mesh.h"
#include "game/ui/elements/hud.h"

namespace world {
namespace {

// People, in metres.
constexpr float Tall = 1.6f, SmallTall = .8f;
constexpr float Half = .3f;       // of somebody's breadth, before furniture
constexpr float Shoulders = .2f;  // the same before buttons, as a share of his height
constexpr float Seat = .25f;      // whoever is higher sits
constexpr float Sofa = .5f;       // who sits no further behind another one sits beside him

// How near is too near, in metres.
constexpr float Apart = .65f;        // on the floor, between two people
constexpr float ApartInSight = .8f;  // across the picture, so that one doesn't hide the other
constexpr float BesideAThing = .9f;  // the same, for who stands before what is about to be chosen
constexpr float Front = -1.55f;      // nearer to the player people only pass by, or sit
// So far to a side the picture reaches, for each metre from the eye, less half a person.
constexpr float ViewAside = .37f;

// What is a piece of furniture, and no part of the room: it isn't wider, doesn't begin higher or further behind.
constexpr float Widest = 3, Highest = .5f, Furthest = 2;
constexpr float HidesAbove = .9f, HidesSmallAbove = .4f;  // higher things hide whoever is behind them

// How much is missed. From 1 on players miss it, and people go elsewhere.
constexpr float InEachOther = 20;
constexpr float BehindAPerson = 4, BehindASmallOne = 1, BeforeTheThing = 3;  // for each metre of the picture
constexpr float BesideTheView = 5, InFront = 4;                              // for each metre
constexpr float BehindFurniture = 4;                                         // when all of him is
constexpr std::array BehindButton{.3f, .9f, 1.8f, 3.f, 4.f};                 // from the feet up to the face

// What a way costs beside it, for each metre: in scenes people stand where they were sent; at home they have time.
constexpr float WayInScenes = 1, WayAtHome = .25f;
constexpr float GoodEnough = .5f;  // nobody looks for a better place further away

constexpr float SamePlace = 20;  // whoever is further from the middle of a place is in another one

}  // namespace

Sight::Sight(const Node& place) : place(place) {
  if (auto* whole = place.GetBelow<VirtualCamera>(true)) {
    // Players move the camera of a place itself, and not what holds it.
    camera = whole->Object().Parent() == &place ? &whole->Object() : whole->Object().Parent();
    Eye = place.ToLocal(camera->Position());
  }
  HasFloor = Walking::Nearest(place.Position(), 20).has_value();
  if (HasFloor) FindFurniture();
}

void Sight::FindFurniture() {
  for (auto& thing : place.Children()) {
    Bounds box = Bounds::Nothing();
    thing->EachBelow([&](Node& node) {
      if (auto* solid = node.Get<Renderer>()) box.Add(solid->WorldBounds());
    });
    if (box.IsEmpty()) continue;
    box.min = place.ToLocal(box.min);
    box.max = place.ToLocal(box.max);
    bool isPartOfTheRoom = box.max.x - box.min.x > Widest || box.min.y > Highest || box.min.z > Furthest;
    if (!isPartOfTheRoom) furniture.push_back(box);
  }
}

// ---- what is hidden ----

Vec2 Sight::Seen(Vec3 at) const {
  float far = -Eye.z / (at.z - Eye.z);
  return {(at.x - Eye.x) * far, Eye.y + (at.y - Eye.y) * far};
}

Rect Sight::OnPlane(Rect part) const {
  auto* view = camera ? camera->GetBelow<VirtualCamera>(true) : nullptr;
  if (!view) return {};
  Int2 screen = Screen::Size();
  float up = std::tan(view->Angle() / 2 * ToRadians),
        aside = up * static_cast<float>(screen.x) / static_cast<float>(screen.y);
  auto project = [&](Vec2 at) {
    Vec3 way = place.DirectionToLocal(camera->DirectionToWorld({(at.x * 2 - 1) * aside, (at.y * 2 - 1) * up, 1}));
    Vec3 hit = Eye + way * (-Eye.z / way.z);
    return Vec2{hit.x, hit.y};
  };
  Vec2 low = project(part.Min()), high = project(part.Max());
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

float Sight::Crowding(const Person& who, const Person& other) const {
  Vec3 at = who.At, there = other.At;
  bool sitTogether = std::min(at.y, there.y) > Seat && std::abs(at.z - there.z) < Sofa;
  if (sitTogether) return 0;
  float hidden = std::max(0.f, ApartInSight - std::abs(Seen(at).x - Seen(there).x));
  bool isFrontSmall = at.z < there.z ? who.IsSmall : other.IsSmall;
  bool isIn = Distance({at.x, 0, at.z}, {there.x, 0, there.z}) < Apart;
  return (isIn ? InEachOther : 0) + hidden * (isFrontSmall ? BehindASmallOne : BehindAPerson);
}

float Sight::Covering(const Bounds& thing, const Person& who) const {
  if (who.At.z < thing.max.z) return 0;
  float left = Seen(thing.min).x, right = Seen({thing.max.x, 0, thing.min.z}).x, x = Seen(who.At).x;
  float hidden = std::clamp(std::min(right, x + Half) - std::max(left, x - Half), 0.f, 2 * Half) / (2 * Half);
  float above = thing.max.y - (who.IsSmall ? HidesSmallAbove : HidesAbove) - who.At.y / 2;
  return BehindFurniture * hidden * std::clamp(above * 2, 0.f, 1.f);
}

// From the feet up, of which little is missed, to the face.
float Sight::BehindButtons(const Person& who) const {
  float tall = who.IsSmall ? SmallTall : Tall, half = tall * Shoulders, hidden = 0;
  for (std::size_t part = 0; part < BehindButton.size(); ++part)
    for (float side : {-1.f, 0.f, 1.f}) {
      float up = tall * (static_cast<float>(part) + .5f) / BehindButton.size();
      Vec2 seen = Seen(who.At + Vec3{side * half, up, 0});
      if (std::ranges::any_of(Buttons, [&](auto& button) { return button.Contains(seen); }))
        hidden += BehindButton[part] / 3;
    }
  return hidden;
}

float Sight::Hidden(const Person& who) const {
  float hidden = BehindButtons(who);
  for (auto& other : Others) hidden += Crowding(who, other);
  float x = Seen(who.At).x;
  if (Thing && who.At.z < Thing->z && !who.IsSmall)
    hidden += BeforeTheThing * std::max(0.f, BesideAThing - std::abs(x - Seen(*Thing).x));
  hidden += BesideTheView * std::max(0.f, std::abs(x) + Eye.z * ViewAside);
  if (who.At.y < Seat) hidden += InFront * std::max(0.f, Front - who.At.z);
  for (auto& thing : furniture) hidden += Covering(thing, who);
  return hidden;
}

// ---- where there is room ----

bool Sight::CanStand(Vec3 at) const {
  if (!HasFloor) return true;
  Vec3 there = place.ToWorld(at);
  if (!Walking::Nearest(there, .1f)) return false;
  if (!From) return true;
  if (Walking::IsShutIn(there)) return false;
  if (Walking::IsShutIn(place.ToWorld(*From))) return true;  // he is lifted out
  auto way = Walking::Way(place.ToWorld(*From), there);
  return !way.empty() && Distance(way.back(), there) < .2f;
}

Vec3 Sight::Free(const Person& who) const {
  struct Choice {
    float cost;
    Vec3 at;
  };
  float steps = From ? WayAtHome : WayInScenes;
  auto choose = [&](std::span<const float> asides, std::span<const float> aheads) {
    std::vector<Choice> choices;
    for (float x : asides)
      for (float z : aheads) {
        Vec3 at{who.At.x + x, 0, who.At.z + z};
        choices.push_back({steps * (std::abs(x) + std::abs(z)) + Hidden({at, who.IsSmall}), at});
      }
    std::ranges::stable_sort(choices, {}, &Choice::cost);
    auto found = std::ranges::find_if(choices, [&](auto& choice) { return CanStand(choice.at); });
    if (found != choices.end()) return *found;
    return From ? Choice{0, who.At} : choices.front();
  };
  constexpr std::array Asides{0.f, .4f, -.4f, .8f, -.8f, 1.2f, -1.2f, 1.6f, -1.6f};
  constexpr std::array Aheads{0.f, -.4f, .4f, -.8f, .8f, -1.3f, -1.9f, -2.3f};
  constexpr std::array Far{-6.f, -5.4f, -4.8f, -4.2f, -3.6f, -3.f, -2.4f, -1.8f, -1.2f, -.6f, 0.f,
                           .6f,  1.2f,  1.8f,  2.4f,  3.f,   3.6f, 4.2f,  4.8f,  5.4f,  6.f};
  auto best = choose(Asides, Aheads);
  if (!From || best.cost < GoodEnough) return best.at;
  auto further = choose(Far, Far);
  return further.cost < best.cost ? further.at : best.at;
}

// ---- at home ----

namespace {

// The room, as somebody finds it who stays or looks for a place to stay.
struct Home {
  Node& place;
  Sight sight;
  bool isSmall;
};

bool IsSmall(const Agent& one) { return one.Radius < .25f || one.Object().WorldScale().y < .8f; }

std::optional<Home> Look(const Node& who, bool now = false) {
  auto* self = who.Get<Agent>();
  for (auto* floor : Scene::All<WalkMesh>()) {
    auto& place = floor->Object();
    if (!self || floor->IsPart() || Walking::IsBeingBuilt() || Distance(place.Position(), who.Position()) > SamePlace)
      continue;
    Home home{place, Sight(place), IsSmall(*self)};
    for (auto* other : Scene::All<Agent>()) {
      bool isHere = Distance(place.Position(), other->Object().Position()) < SamePlace;
      if (other == self || !isHere || (now && other->HasPath())) continue;
      if (other->Object().IsBelow(place)) continue;  // passers-by are part of the place
      Vec3 there = other->HasPath() ? other->Destination() : other->Object().Position();
      home.sight.Others.push_back({place.ToLocal(there), IsSmall(*other)});
    }
    for (auto& part : ui::CoversRoom::Places()) home.sight.Buttons.push_back(home.sight.OnPlane(part));
    home.sight.From = place.ToLocal(who.Position());
    return home;
  }
  return std::nullopt;
}

}  // namespace

float HiddenNow(const Node& who) {
  auto home = Look(who, true);
  return home ? home->sight.Hidden({home->place.ToLocal(who.Position()), home->isSmall}) : 0;
}

float HiddenAt(const Node& who, Vec3 at) {
  auto home = Look(who);
  return home ? home->sight.Hidden({home->place.ToLocal(at), home->isSmall}) : 0;
}

Vec3 PlaceInSight(const Node& who, Vec3 near) {
  auto home = Look(who);
  return home ? home->place.ToWorld(home->sight.Free({home->place.ToLocal(near), home->isSmall})) : near;
}

}  // namespace world
