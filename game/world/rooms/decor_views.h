#pragma once
#include "engine/async/task.h"
#include "engine/scene/node.h"
#include "game/world/rooms/decors.h"

namespace world {

// The decor of the room that is seen.
class DecorViewController {
public:
  DecorViewController(DecorsDef& def, DecorsData& data) : def(def), data(data) {}
  engine::Task<> Activate(engine::Node& room, std::string locationId);
  void Deactivate();
  void SetDecorVisible(const std::string& id, bool isVisible);  // for a while: the player's data stay as they are

private:
  engine::Task<> CreateDecor(DecorData decor);
  void RemoveDecor(const std::string& id);
  DecorsDef& def;
  DecorsData& data;
  engine::Ref<engine::Node> root;
  std::string location;
  std::map<std::string, engine::Ref<engine::Node>> instantiatedDecors;
  engine::Subscription inserted, removed;

public:
  engine::Scope scope;
};

}  // namespace world
