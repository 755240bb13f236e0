#include "game/story/plays/cast.h"

#include "engine/render/renderer.h"
#include "engine/space/camera_rig.h"
#include "engine/walking/walk_mesh.h"
#include "game/story/plays/places.h"

namespace story {

Cast::Cast(const Play& play, Node* room, Mistakes& mistakes) : play(play), room(room), mistakes(mistakes) {
  if (!room) return;
  if (auto* camera = room->GetBelow<VirtualCamera>(true)) eye = room->ToLocal(camera->Object().Position());
  hasFloor = Walking::Nearest(room->Position(), 20).has_value();
  if (hasFloor) FindFurniture();
  for (auto& text : play.Lines)
    if (Node* slot = text.starts_with("@ ") ? FindPlace(text.substr(2)) : nullptr)
      chosen = room->ToLocal(slot->Position());
}

bool Cast::IsPet(const std::string& who) { return who == "Tuesday" || who == "Gustav" || who == "Express"; }

void Cast::FindFurniture() {
  for (auto& thing : room->Children()) {
    Bounds box = Bounds::Nothing();
    thing->EachBelow([&](Node& node) {
      if (auto* solid = node.Get<Renderer>()) box.Add(solid->WorldBounds());
    });
    if (box.IsEmpty()) continue;
    box.min = room->ToLocal(box.min), box.max = room->ToLocal(box.max);
    bool isPartOfTheRoom = box.max.x - box.min.x > 3 || box.min.y > .5f || box.min.z > 2;
    if (!isPartOfTheRoom) furniture.push_back(box);
  }
}

// ---- places ----

Node* Cast::FindPlace(const std::string& what) const { return room ? story::FindPlace(*room, what) : nullptr; }

Vec3 Cast::PlaceOf(const std::string& what) {
  if (auto person = where.find(what); person != where.end()) return person->second;
  Node* place = FindPlace(what);
  bool isFar = what.starts_with("Tram") && (!place || play.Location != "Stop");  // or seen through a window
  if (!room || isFar) return {0, 0, 99};
  if (!place) return mistakes.Add("there is no place " + what + " in " + play.Location), Vec3{};
  Node* front = FindBelow(*place, "Front");
  return room->ToLocal((front ? front : place)->Position());
}

// A part of a thing, and what isn't on the floor, is one exact spot.
Vec3 Cast::Beside(const std::string& who, const std::string& what) {
  Vec3 at = PlaceOf(what);
  bool isSpot = what.find('/') != what.npos || (at.y > .1f && !where.contains(what));
  return isSpot ? at : Free(who, {at.x, 0, at.z});
}

std::string Cast::SeatOf(const std::string& what, bool lies) const {
  if (what.starts_with("Tram") || what.find('/') != what.npos) return what;
  std::vector<const char*> seats{"Seat1", "Seat2", "Seat3", "Seat4", "Seat", "Bed"};
  if (lies) seats = {"Bed", "Seat2", "Seat1", "Seat3", "Seat"};
  for (auto* seat : seats) {
    auto name = what + "/" + seat;
    if (std::ranges::none_of(places, [&](auto& p) { return p.second == name; }) && (!room || FindPlace(name)))
      return name;
  }
  return what;
}

bool Cast::CanStand(const std::string& who) const {
  Vec3 at = where.at(who);
  auto place = places.find(who);
  bool isSpot = place != places.end() && place->second.find('/') != std::string::npos;
  bool stands = IsThere(at) && at.y < .1f && !isSpot;
  return !hasFloor || !stands || Walking::Nearest(room->ToWorld(at), .3f);
}

float Cast::WayLength(Vec3 from, Vec3 to) const {
  float length = 0;
  if (hasFloor && IsThere(from) && IsThere(to)) {
    Vec3 last = room->ToWorld(from);
    for (auto& corner : Walking::Way(last, room->ToWorld(to))) length += Distance(std::exchange(last, corner), corner);
  }
  return std::max(length, Distance(from, to));
}

// ---- what the audience sees ----

// How much one is in the way of the other.
float Cast::Crowding(Vec3 at, bool isSmall, Vec3 other, bool isOtherSmall) const {
  constexpr float Body = .65f, Sight = .8f;
  float hidden = std::max(0.f, Sight - std::abs(Across(at) - Across(other)));
  bool isBehindSmall = at.z < other.z ? isSmall : isOtherSmall;
  return (Distance({at.x, 0, at.z}, {other.x, 0, other.z}) < Body ? 20 : 0) + hidden * (isBehindSmall ? 1 : 4);
}

float Cast::Covering(const Bounds& thing, Vec3 at, bool isSmall) const {
  if (at.z < thing.max.z) return 0;
  constexpr float Half = .3f;
  float left = Across({thing.min.x, 0, thing.min.z}), right = Across({thing.max.x, 0, thing.min.z}), x = Across(at);
  float hidden = std::clamp(std::min(right, x + Half) - std::max(left, x - Half), 0.f, 2 * Half) / (2 * Half);
  return 4 * hidden * std::clamp((thing.max.y - (isSmall ? .4f : .9f)) * 2, 0.f, 1.f);
}

bool Cast::IsFloor(Vec3 at) const { return !hasFloor || Walking::Nearest(room->ToWorld(at), .1f); }

// As near as possible, where one stands on the floor and hides nobody.
Vec3 Cast::Free(const std::string& who, Vec3 at) const {
  if (!IsThere(at)) return at;
  Vec3 best = at;
  float least = 1e9f;
  for (float x : {0.f, .4f, -.4f, .8f, -.8f, 1.2f, -1.2f, 1.6f, -1.6f})
    for (float z : {0.f, -.4f, .4f, -.8f, .8f, -1.3f, -1.9f, -2.3f}) {
      Vec3 there = at + Vec3{x, 0, z};
      float cost = std::abs(x) + std::abs(z) + (IsFloor(there) ? 0 : 100);
      for (auto& [other, place] : where)
        if (other != who && IsThere(place)) cost += Crowding(there, IsSmall(who), place, IsSmall(other));
      if (chosen && there.z < chosen->z && !IsSmall(who))
        cost += 3 * std::max(0.f, .9f - std::abs(Across(there) - Across(*chosen)));
      constexpr float HalfOfTheView = .37f;  // at one metre, less half a person
      cost += 5 * std::max(0.f, std::abs(Across(there)) + eye.z * HalfOfTheView);
      for (auto& thing : furniture) cost += Covering(thing, there, IsSmall(who));
      if (cost < least) least = cost, best = there;
    }
  return best;
}

// On a stage nobody turns his back. Who does nothing in particular turns to the others, and so does who tells
// something.
float Cast::Facing(const std::string& who, Doing doing) const {
  constexpr float Side = 62, Aside = 26;
  Vec3 at = where.at(who);
  Node* place = doing != Doing::Telling && places.contains(who) ? FindPlace(places.at(who)) : nullptr;
  if (Node* spot = place ? FindBelow(*place, "Front") : nullptr) place = spot;
  if (place) {
    float turned = std::remainder((room->Rotation().Inverse() * place->Rotation()).ToEuler().y - 180, 360.f);
    if (std::abs(turned) > Side) return at.x < 0 ? 180 - Side : 180 + Side;
    if (doing == Doing::Something) return 180 + turned;
  }
  float sum = 0, count = 0;
  for (auto& [other, there] : where)
    if (other != who && IsThere(there)) sum += there.x, ++count;
  return count > 0 ? 180 - std::clamp((sum / count - at.x) * 25, -Aside, Aside) : 180;
}

}  // namespace story
