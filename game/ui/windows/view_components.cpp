#include "engine/device/input.h"
#include "engine/render/camera.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/scene.h"
#include "engine/space/collider.h"
#include "engine/ui/canvas.h"
#include "game/binding/binding.h"
#include "game/foundation/random_utils.h"

// Small things that views put on their objects.
namespace ui {

// Shows a mesh as large as it fits into a rectangle.
struct MeshBinding : ValueBinding<std::shared_ptr<Mesh>> {
  Ref<Node> Bounds;

protected:
  void OnChange() override {
    if (!Value() || !*Value() || !Bounds) return;
    Own<MeshRenderer>().Mesh = *Value();
    if (auto* collider = Get<MeshCollider>()) collider->Mesh = *Value();
    Vec2 room = Bounds->Size();
    Vec3 size = (*Value())->Bounds().Size();
    if (size.x <= 0 || size.y <= 0) return;
    float scale = std::min(room.x / size.x, room.y / size.y);
    Object().SetLocalScale({scale, scale, scale});
  }
};
REFLECT(MeshBinding, Binding, Bounds)

// Somewhere in one of the areas, which are its siblings. Larger ones get it more often.
struct RandomInAreasPositionOnEnable : Component {
  std::vector<Ref<Node>> areas;
  void OnEnable() override {
    auto* area =
        GetWeightedRandom(areas, [this](int i) { return areas[i] ? areas[i]->Size().x * areas[i]->Size().y : 0; });
    if (!area) throw std::runtime_error("All weights are zero");
    Rect of = (*area)->LocalRect();
    Vec2 at = (*area)->LocalPosition();
    Object().SetLocalPosition(at + Vec2{Random::Range(of.x, of.x + of.width), Random::Range(of.y, of.y + of.height)});
  }
};
REFLECT(RandomInAreasPositionOnEnable, Component, areas)

// Where the finger is.
struct SetToMousePosition : Component {
  Ref<engine::Canvas> Canvas;

protected:
  void MoveTo(Vec2 screen) {
    Node* camera = Scene::FindByTag("MainCamera");
    Vec3 world;
    if (Canvas && camera && camera->Get<Camera>()->PointOn(Canvas->Object(), screen, world))
      Object().SetPosition(world);
  }
};
struct SetToMousePositionOnEnable : SetToMousePosition {
  void OnEnable() override { MoveTo(Input::MousePosition()); }
};
struct SetToMousePositionOnUpdate : SetToMousePosition {
  void OnUpdate() override {
    if (!Input::Touches().empty()) MoveTo(Input::Touches()[0].Position);
  }
};
REFLECT(SetToMousePosition, Component, Canvas)
REFLECT(SetToMousePositionOnEnable, SetToMousePosition)
REFLECT(SetToMousePositionOnUpdate, SetToMousePosition)

// Leaves out parts of a view that it uses.
struct DisableElementInChildrenByName : Component {
  std::vector<std::string> elementNames;
  void OnStart() override {
    for (auto& name : elementNames) {
      Node* found = nullptr;
      Object().EachBelow([&](Node& node) { found = !found && node.Name == name ? &node : found; });
      if (found) found->SetActive(false);
    }
  }
};
REFLECT(DisableElementInChildrenByName, Component, elementNames)

}  // namespace ui
