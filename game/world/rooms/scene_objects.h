#pragma once
#include <map>

#include "engine/scene/component.h"

namespace world {

// Makes its object known by its name, wherever it stands.
struct SceneObject : engine::Component {
  void OnWake() override;
  void OnDestroy() override;
};

class SceneObjectsManager {
public:
  void Register(SceneObject& sceneObject);  // throws for a second one of a name
  void Unregister(SceneObject& sceneObject);
  SceneObject* Get(const std::string& id) const;

private:
  std::map<std::string, SceneObject*> sceneObjects;
};

}  // namespace world
