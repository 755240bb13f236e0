/*
 * Turns the names a play uses into positions in the room's own coordinates, finds seats and free
 * standing room, and works out the length of a walk and the way somebody faces. The answers rest
 * on two maps, the position of each person and the name of his place, which change as the play is
 * read, so an answer holds only for that moment. Without a room there is neither sight nor floor,
 * and the checks that need them let everything pass.
 */
#include "game/story/plays/cast.h"

#include "engine/walking/walk_mesh.h"
#include "game/foundation/container.h"
#include "game/story/plays/places.h"
#include "game/world/minions/minions.h"

namespace story {

Cast::Cast(const Play& play, Node* room, Mistakes& mistakes) : play(play), room(room), mistakes(mistakes) {
  if (!room) return;
  sight.emplace(*room);
  // What is to be chosen may come late in a play, but people keep clear of it from the start, so
  // the lines are searched ahead. The last slot found counts.
  for (auto& text : play.Lines)
    if (Node* slot = text.starts_with("@ ") ? FindPlace(text.substr(2)) : nullptr)
      sight->Thing = room->ToLocal(slot->Position());
}

bool Cast::IsPet(const std::string& who) {
  auto* pets = Find<world::MinionsDef>();
  return pets && std::ranges::count(pets->Minions, who, &world::MinionDef::Id) > 0;
}

// ---- places ----

Node* Cast::FindPlace(const std::string& what) const { return room ? story::FindPlace(*room, what) : nullptr; }

Vec3 Cast::PlaceOf(const std::string& what) {
  // A person comes before a place of the same name, so one can go to somebody as well as to
  // something.
  if (auto person = where.find(what); person != where.end()) return person->second;
  Node* place = FindPlace(what);
  bool isFar = what.starts_with("Tram") && (!place || play.Location != "Stop");  // or seen through a window
  // A depth of 99 fails IsThere, so whoever is there is neither checked against the floor nor
  // avoided by others.
  if (!room || isFar) return {0, 0, 99};
  if (!place) {
    mistakes.Add("there is no place " + what + " in " + play.Location);
    return {};
  }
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
    // A seat is taken while anybody's entry in places names it. With Sofa/Seat1 taken, the next
    // one gets Sofa/Seat2 if the room has it, and Sofa itself when no seat is left.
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
  return !HasFloor() || !stands || Walking::Nearest(room->ToWorld(at), .3f);
}

float Cast::WayLength(Vec3 from, Vec3 to) const {
  float length = 0;
  if (HasFloor() && IsThere(from) && IsThere(to)) {
    Vec3 last = room->ToWorld(from);
    for (auto& corner : Walking::Way(last, room->ToWorld(to))) length += Distance(std::exchange(last, corner), corner);
  }
  // When no way is found the sum stays 0, and the straight line counts instead.
  return std::max(length, Distance(from, to));
}

// ---- what the audience sees ----

Vec3 Cast::Free(const std::string& who, Vec3 at) {
  if (!IsThere(at) || !sight) return at;
  sight->Others.clear();
  for (auto& [other, place] : where)
    if (other != who && IsThere(place)) sight->Others.push_back({place, IsSmall(other)});
  return sight->Free({at, IsSmall(who)});
}

// Nobody turns his back on a stage. Who does nothing in particular turns to the others, and so does who tells
// something.
float Cast::Facing(const std::string& who, Doing doing) const {
  constexpr float Side = 62, Aside = 26;
  Vec3 at = where.at(who);
  Node* place = doing != Doing::Telling && places.contains(who) ? FindPlace(places.at(who)) : nullptr;
  if (Node* spot = place ? FindBelow(*place, "Front") : nullptr) place = spot;
  if (place) {
    // 180 looks at the audience, and turned is how far the place looks away from that. A place at
    // 200 gives 20; one at 270 gives 90, more than Side, and is held at 118 or 242.
    float turned = std::remainder((room->Rotation().Inverse() * place->Rotation()).ToEuler().y - 180, 360.f);
    if (std::abs(turned) > Side) return at.x < 0 ? 180 - Side : 180 + Side;
    if (doing == Doing::Something) return 180 + turned;
  }
  float sum = 0, count = 0;
  for (auto& [other, there] : where)
    if (other != who && IsThere(there)) {
      sum += there.x;
      ++count;
    }
  // Each unit the others stand to one side turns him by 25 degrees, up to Aside. Others at .4 to
  // his right give 170, others at 2 give 154.
  return count > 0 ? 180 - std::clamp((sum / count - at.x) * 25, -Aside, Aside) : 180;
}

}  // namespace story
