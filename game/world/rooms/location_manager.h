#pragma once
#include "engine/async/task.h"
#include "engine/scene/node.h"
#include "game/foundation/stackable_bool.h"

namespace world {

// Puts the room of a place into the world and takes it out again. There is at most one.
class LocationManager {
public:
  engine::Event<> LocationLoaded, LocationUnloaded;

  engine::Task<> Load(std::string path);
  void Unload();
  engine::Node* Location() const { return location.Get(); }
  const std::string& LocationPath() const { return path; }  // empty: none is there

  engine::Task<> ShowViewingLocation();  // that of LocationsController, if it isn't there already

private:
  foundation::StackableBool isLoading;
  engine::Ref<engine::Node> location;
  std::string path;

public:
  engine::Scope scope;
};

// On a view that shows the world: from then on the room is there, and follows the player.
struct WorldView : engine::Component {
  void OnStart() override;
};

engine::Vec3 OnScreen(engine::Vec3 world);  // where a point of the room is seen, on the plane of the interface

}  // namespace world
