#include "engine/assets/template.h"
#include "engine/render/camera.h"
#include "engine/ui/graphic.h"

namespace engine {

// Shows a room in the RawImage beside it, as the room's own camera sees it. While nothing moves there, its picture is
// not drawn anew. For views that fill the screen.
struct RoomView : Component {
  std::string RoomTemplate;

  void OnWake() override { Get<RawImage>()->SetEnabled(false); }
  void OnStart() override { Run(Show()); }
  void OnRectChanged() override { Fit(); }
  void OnDestroy() override {
    if (room) room->Destroy();
  }

private:
  static constexpr float Away = 500;  // where no camera of the interface looks
  static constexpr int Fine = 2;      // pixels of the picture in one of the screen, for smooth edges
  Ref<Node> room;
  Ref<Camera> camera;

  Task<> Show() {
    auto view = co_await Load<Template>(RoomTemplate);
    if (!view) co_return;
    room = &Instantiate(*view->Root, nullptr, {.Position = Vec3{0, 0, Away}});
    auto cameras = room->AllBelow<Camera>();
    if (cameras.empty()) throw std::runtime_error(RoomTemplate + " has no camera");
    camera = cameras.front();
    Fit();
    Get<RawImage>()->SetEnabled(true);
  }
  void Fit() {
    if (!camera) return;
    Int2 screen = Screen::Size();
    camera->Target = std::make_shared<RenderTexture>(Int2{screen.x * Fine, screen.y * Fine});
    Get<RawImage>()->Texture = camera->Target;
  }
};
REFLECT(RoomView, Component, RoomTemplate)

}  // namespace engine
