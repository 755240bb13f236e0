#include "engine/assets/template.h"
#include "engine/scene/scene.h"
#include "engine/space/room_light.h"
#include "engine/space/world_picture.h"
#include "engine/ui/graphic.h"

namespace engine {

// Shows the world in the RawImage beside it, as large as the screen. With a template, that room is there as long as
// this view can be seen; without one, it is whatever stands in the world.
struct RoomView : Component {
  std::string RoomTemplate;

  void OnWake() override {
    Get<RawImage>()->SetEnabled(false);
    Get<RawImage>()->TakesTouches = false;  // the room's things do
    if (!Get<RawImage>()->Material) Get<RawImage>()->Material = LoadNow<Material>("RoomImage");
  }
  void OnStart() override {
    if (!RoomTemplate.empty()) Run(Open());
  }
  void OnEnable() override { Show(true); }
  void OnDisable() override { Show(false); }
  void OnDestroy() override {
    if (room) room->DestroyNow();  // the next view may open the same one in this frame
  }
  void OnLateUpdate() override {
    auto& picture = WorldPicture::Find();
    auto* shown = Get<RawImage>();
    if (!shown->IsEnabled() || shown->IsVisible()) picture.Want();
    if (!picture.Image()) return;
    shown->Texture = picture.Image();
    shown->SetEnabled(true);
  }

private:
  Ref<Node> room;

  // There is one light at a time: that of the room that is looked at.
  void Show(bool shown) {
    if (!room || room->IsActive() == shown) return;
    room->SetActive(shown);
    for (auto* light : Scene::All<RoomLight>())
      if (light->IsActive() && (!shown || light->Object().IsBelow(*room))) light->Refresh();
  }

  Task<> Open() {
    auto view = co_await Load<Template>(RoomTemplate);
    if (view) room = &Instantiate(*view->Root, nullptr, {.Position = SecondPlace});
  }
};
REFLECT(RoomView, Component, RoomTemplate)

}  // namespace engine
