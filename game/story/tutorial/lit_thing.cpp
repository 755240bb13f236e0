/*
 * Lifts one thing of the room above the tutorial's dark by drawing its part of the room's picture
 * once more on top. LiftThing finds the thing and makes the view, Show sets up three extra
 * cameras, and Follow keeps these, the image and its place in step with the room on each late
 * update. Two cameras give the depth of the thing and of the rest of the room, the third the
 * interface over it; the material gets all three to tell what is seen. The view ends with the
 * lesson's state.
 */
#include "engine/render/player.h"
#include "engine/scene/scene.h"
#include "engine/space/world_picture.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "game/foundation/container.h"
#include "game/platform/asset_service.h"
#include "game/story/tutorial/lesson_word.h"
#include "game/story/tutorial/targets.h"
#include "game/ui/elements/highlighter.h"
#include "game/world/rooms/location_manager.h"

namespace story {

// Shows one thing of the room above the dark, as far as it is seen there: cameras beside those of the room and of the
// interface tell where that is, and the room's picture how it looks.
struct LitThing : Component, CameraPainter {
  void Show(Node& which) {
    thing = which;
    canvas = which.Add<CanvasOrder>();
    canvas->OwnOrder = true;
    Get<Canvas>()->Order = ui::OrderAboveDark();
    // As children of the cameras they copy, these move along with them, and Follow finds the one
    // to copy as the parent.
    auto beside = [](Camera& eye) {
      auto* camera = eye.Object().AddChild("LitThing").Add<Camera>();
      camera->Depth = -1;  // before the window is drawn
      return camera;
    };
    auto& room = *WorldPicture::Find().Get<Camera>();
    own = beside(room);
    // The thing's order is raised to Apart while these two prepare their lists, so one camera gets
    // the thing and the other what lies below that order.
    own->FromOrder = Apart;
    others = beside(room);
    others->BelowOrder = Apart;
    own->Painter = others->Painter = this;
    interface = beside(*Camera::Main());
    interface->Background = {0, 0, 0, 0};
    // Starts just above the canvas that shows the room, or the room itself would count as
    // something that hides the thing.
    if (auto* view = Scene::First<world::WorldView>())
      interface->FromOrder = view->Object().GetAbove<Canvas>()->Order + 1;
    interface->BelowOrder = Get<Canvas>()->Order - 1;
    // At once, so that textures and place are there before the first late update.
    Follow();
  }
  void OnLateUpdate() override { Follow(); }
  void Paint(Camera& camera) override {
    if (!canvas) return;
    canvas->Order = Apart;  // only here: in another order all of the room would be drawn anew
    auto& list = camera.Prepare(camera.Target.get());
    canvas->Order = 0;
    // A list that isn't stale has been drawn already, and the target still holds it.
    if (Player::IsStale(list)) Player::Play(list);
  }
  // The order sits on the thing and the cameras under other cameras, so none of them would go with
  // this view. Each may have gone before it.
  void OnDestroy() override {
    if (canvas) canvas->DestroyNow();
    for (auto& camera : {own, others, interface})
      if (camera) camera->Object().Destroy();
  }

private:
  static constexpr int Apart = 1;
  Ref<Node> thing;
  Ref<CanvasOrder> canvas;
  Ref<Camera> own, others, interface;

  // On the screen, from 0 to 1.
  Rect Place() const {
    Bounds seen = Bounds::Nothing();
    for (auto* part : thing->AllBelow<Renderer>()) {
      auto [low, high] = part->WorldBounds();
      // Bounds turned inside out are empty and have no corners to count.
      if (low.x > high.x) continue;
      // All eight corners, because seen in perspective any of them may be the outermost.
      for (float x : {low.x, high.x})
        for (float y : {low.y, high.y})
          for (float z : {low.z, high.z}) seen.Add(own->WorldToViewport({x, y, z}));
    }
    // A thing that reaches from -.2 to .3 across gets the place from 0 to .3; one wholly outside
    // shrinks to no width.
    Vec2 from{Clamp01(seen.min.x), Clamp01(seen.min.y)}, to{Clamp01(seen.max.x), Clamp01(seen.max.y)};
    return {from.x, from.y, to.x - from.x, to.y - from.y};
  }

  void Follow() {
    auto& image = *Get<RawImage>();
    // The room's camera takes `own` with it when it is destroyed.
    image.SetEnabled(thing && own);
    if (!image.IsEnabled()) return;  // the room has gone
    for (auto& camera : {own, others, interface}) {
      // Copied anew each time, since zoom and shape of the parent may change while the thing is
      // lit.
      auto& eye = *camera->Object().Parent()->Get<Camera>();
      camera->Orthographic = eye.Orthographic;
      camera->Size = eye.Size;
      camera->FieldOfView = eye.FieldOfView;
      camera->Near = eye.Near;
      camera->Far = eye.Far;
      camera->Aspect = eye.Aspect;
    }
    // A new screen size needs new targets, and the material must then be given these instead of
    // the old ones.
    if (!own->Target || own->Target->Size() != Screen::Size()) {
      for (auto& camera : {own, others, interface}) camera->Target = RenderTexture::WithDepth(Screen::Size());
      image.Material = std::make_shared<Material>("UI/LitThing");
      image.Material->Set("_Thing", own->Target->Depth());
      image.Material->Set("_Others", others->Target->Depth());
      image.Material->Set("_Interface", std::shared_ptr<Texture>(interface->Target));
    }
    Rect place = Place();
    // The cameras draw a little more than is shown: a place from .4 with width .2 is drawn from
    // .39 with width .22.
    constexpr float Edge = .01f;
    for (auto& camera : {own, others, interface})
      camera->Part = {place.x - Edge, place.y - Edge, place.width + 2 * Edge, place.height + 2 * Edge};
    Object().SetRectAnchors({.Min = place.Min(), .Max = place.Max(), .Size = {}});
    // Place on the screen and part of the picture are the same, so the copy lies exactly over the
    // original.
    image.Part = place;
    image.Texture = WorldPicture::Find().Image();
    image.Color.a = foundation::Get<ui::HighlighterFadeScreen>().Darkness();
  }
};
REFLECT(LitThing, Component)

Subscription LiftThing(const std::string& name) {
  Node* thing = Targets(name).FindThing();
  // Nothing found isn't an error: the empty subscription leaves the state running with nothing
  // lit.
  if (!thing) return {};
  auto* interface = foundation::Get<ui::HighlighterFadeScreen>().Object().Parent();  // a lesson may end before the dark
  Ref view = platform::AssetService::GetAssetInstanceSync("UI/TutorialHighlighter/LitThing", interface);
  view->Get<LitThing>()->Show(*thing);
  return Afterwards([view] {
    // The view may have gone with its parent before the state ends.
    if (view) view->Destroy();
  });
}

}  // namespace story
