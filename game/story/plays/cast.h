#pragma once
#include <map>
#include <optional>

#include "engine/scene/node.h"
#include "game/story/plays/mistakes.h"
#include "game/story/plays/play.h"
#include "game/world/heroes/sight.h"

namespace story {

// The people of a play, and where they are at the moment: on the floor, where they hide neither each other nor what is
// going to be chosen. Without a room nothing is checked, and everybody is near.
struct Cast {
  const Play& play;
  Node* room;
  Mistakes& mistakes;
  std::map<std::string, Vec3> where{};          // each person
  std::map<std::string, std::string> places{};  // and what the place is called

  Cast(const Play& play, Node* room, Mistakes& mistakes);

  static constexpr Vec3 Away{0, -99, 0};                           // can be heard, not seen
  static bool IsThere(Vec3 at) { return at.y > -9 && at.z < 50; }  // others are only heard, or far out
  static bool IsPet(const std::string& who);
  static bool IsSmall(const std::string& who) { return who == "Wanda" || IsPet(who); }

  Node* FindPlace(const std::string& what) const;
  Vec3 PlaceOf(const std::string& what);
  Vec3 Beside(const std::string& who, const std::string& what);      // where there is room for him
  std::string SeatOf(const std::string& what, bool lies) const;      // the first free one there
  Vec3 Eye() const { return sight ? sight->Eye : Vec3{0, 2, -10}; }  // of the audience
  bool CanStand(const std::string& who) const;                       // where he is
  float WayLength(Vec3 from, Vec3 to) const;

  enum class Doing { Nothing, Telling, Something };
  float Facing(const std::string& who, Doing doing) const;

private:
  std::optional<world::Sight> sight;
  bool HasFloor() const { return sight && sight->HasFloor; }
  Vec3 Free(const std::string& who, Vec3 at);
};

}  // namespace story
