#include "engine/space/world_picture.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "game/foundation/container.h"
#include "game/platform/asset_service.h"
#include "game/story/tutorial/lesson_word.h"
#include "game/story/tutorial/targets.h"
#include "game/ui/elements/highlighter.h"

namespace story {

// Shows one thing of the room above the dark, where it stands: alone, through the eyes of the room's camera.
struct LitThing : Component {
  void Show(Node& thing) {
    canvas = thing.Add<CanvasOrder>();
    canvas->OwnOrder = true;
    canvas->Order = Get<Canvas>()->Order = ui::OrderAboveDark();
    camera = WorldPicture::Find().Object().AddChild("LitThing").Add<Camera>();
    camera->FromOrder = canvas->Order;
    camera->Background = {0, 0, 0, 0};
    Follow();
  }
  void OnLateUpdate() override { Follow(); }
  void OnDestroy() override {
    if (canvas) canvas->DestroyNow();
    if (camera) camera->Object().Destroy();
  }

private:
  Ref<CanvasOrder> canvas;
  Ref<Camera> camera;

  void Follow() {
    if (!camera) return;  // the room has gone
    auto& eye = *WorldPicture::Find().Get<Camera>();
    camera->Orthographic = eye.Orthographic;
    camera->Size = eye.Size;
    camera->FieldOfView = eye.FieldOfView;
    camera->Near = eye.Near;
    camera->Far = eye.Far;
    camera->Aspect = eye.Aspect;
    auto& image = *Get<RawImage>();
    image.Color.a = foundation::Get<ui::HighlighterFadeScreen>().Darkness();
    if (!camera->Target || camera->Target->Size() != Screen::Size())
      image.Texture = camera->Target = std::make_shared<RenderTexture>(Screen::Size());
  }
};
REFLECT(LitThing, Component)

Subscription LiftThing(const std::string& name) {
  Node* thing = Targets(name).FindThing();
  if (!thing) return {};
  auto* interface = foundation::Get<ui::HighlighterFadeScreen>().Object().Parent();  // a lesson may end before the dark
  Ref view = platform::AssetService::GetAssetInstanceSync("UI/TutorialHighlighter/LitThing", interface);
  view->Get<LitThing>()->Show(*thing);
  return Afterwards([view] {
    if (view) view->Destroy();
  });
}

}  // namespace story
