/*
 * Keeps a directory of scene objects by the name of their node: a SceneObject enters itself on
 * waking and is taken out when destroyed.
 */
#include "game/world/rooms/scene_objects.h"

#include "game/foundation/service.h"

namespace world {

SERVICE(SceneObjectsManager)
REFLECT(SceneObject, Component)

void SceneObject::OnWake() { Container::Get<SceneObjectsManager>().Register(*this); }
void SceneObject::OnDestroy() {
  // The manager may be gone before the object is.
  if (auto* manager = Container::Find<SceneObjectsManager>()) manager->Unregister(*this);
}

void SceneObjectsManager::Register(SceneObject& sceneObject) {
  auto& name = sceneObject.Object().Name;
  if (!sceneObjects.emplace(name, &sceneObject).second) throw std::logic_error("There are two scene objects " + name);
}
void SceneObjectsManager::Unregister(SceneObject& sceneObject) {
  // Goes by address, not by name: a second Door that was refused must not remove the first.
  std::erase_if(sceneObjects, [&](auto& known) { return known.second == &sceneObject; });
}
SceneObject* SceneObjectsManager::Get(const std::string& id) const {
  auto found = sceneObjects.find(id);
  return found == sceneObjects.end() ? nullptr : found->second;
}

}  // namespace world
