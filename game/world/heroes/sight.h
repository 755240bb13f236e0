#pragma once
#include <optional>

#include "engine/scene/node.h"

namespace world {

// At home, where points are in the world. How much is missing of somebody where he stays, and of those whom he hides?
// 0: nothing; from 1 on players miss it. Who only passes by doesn't count.
float HiddenNow(const engine::Node& who);
// The same if he stayed somewhere else, once all others have arrived.
float HiddenAt(const engine::Node& who, engine::Vec3 at);
engine::Vec3 PlaceInSight(const engine::Node& who, engine::Vec3 near);  // the best one to stand

// What the player sees of a place while all of it is in the picture: neither buttons nor furniture nor neighbours shall
// hide anybody. Whoever chooses where people stay asks it, at home and in scenes. Points are those of the place.
class Sight {
public:
  struct Person {
    engine::Vec3 At;
    bool IsSmall = false;
  };
  std::vector<Person> Others;
  std::vector<engine::Rect> Buttons;  // on the plane where z is 0
  std::optional<engine::Vec3> Thing;  // that is about to be chosen
  std::optional<engine::Vec3> From;   // where he walks from: he doesn't get everywhere

  engine::Vec3 Eye{0, 2, -10};
  bool HasFloor = false;

  explicit Sight(const engine::Node& place);
  float Hidden(const Person& who) const;
  engine::Vec3 Free(const Person& who) const;  // on the floor, as near as possible to where he would like to be
  engine::Rect OnPlane(engine::Rect ofViewport) const;

private:
  const engine::Node& place;
  const engine::Node* camera = nullptr;
  std::vector<engine::Bounds> furniture;

  void FindFurniture();
  engine::Vec2 Seen(engine::Vec3 at) const;
  float Crowding(const Person& who, const Person& other) const;
  float Covering(const engine::Bounds& thing, const Person& who) const;
  float BehindButtons(const Person& who) const;
  bool CanStand(engine::Vec3 at) const;
};

}  // namespace world
