#include "engine/assets/template.h"
#include "engine/space/world_picture.h"
#include "engine/ui/graphic.h"

namespace engine {

// Shows the world in the RawImage beside it, as large as the screen. With a template, that room is there as long as
// this view; without one, it is whatever stands in the world.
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
  void OnDestroy() override {
    if (room) room->Destroy();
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

  Task<> Open() {
    auto view = co_await Load<Template>(RoomTemplate);
    if (view) room = &Instantiate(*view->Root, nullptr, {.Position = WorldPlace});
  }
};
REFLECT(RoomView, Component, RoomTemplate)

}  // namespace engine
