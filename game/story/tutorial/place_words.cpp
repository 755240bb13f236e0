#include "engine/scene/scene.h"
#include "game/foundation/container.h"
#include "game/story/tutorial/lesson_word.h"
#include "game/world/camera/location_camera.h"
#include "game/world/rooms/locations.h"

// Words about the places of the house.
namespace story {
namespace {

// One that has opened and of which the player hasn't been told; empty when there is none.
const LessonWord opened("opened place >Place", [](LessonCall call) {
  auto opened = Get<world::LocationsController>().GetNewUnexploredLocations();
  call.Set(0, opened.empty() ? "" : opened.front()->Id);
});

// A point in the place that is seen, in metres, and from 0 to 1 how near.
const LessonWord camera("camera X Y ? Zoom", [](LessonCall call) {
  auto* camera = Scene::First<world::LocationCamera>();
  if (!camera) return;
  Vec3 at = camera->Object().Parent()->ToWorld({call.Get<float>(0), call.Get<float>(1), 0});
  camera->SetWorldPosition(at, call.Get<float>(2));
});

}  // namespace
}  // namespace story
