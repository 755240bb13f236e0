#include "engine/device/input.h"
#include "engine/motion/tween.h"
#include "engine/render/camera.h"
#include "engine/render/mesh_renderer.h"
#include "engine/space/collider.h"
#include "engine/ui/canvas.h"
#include "game/binding/binding.h"
#include "game/foundation/random_utils.h"
#include "game/ui/motion/material_color.h"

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

// A mesh whose corners the view itself tells.
struct MeshSerializer : Component {
  std::vector<Vec3> vertices, normals;
  std::vector<Vec2> uv;
  std::vector<Color> colors;  // the last one goes on
  std::vector<int> triangles;

  void OnWake() override {
    auto mesh = std::make_shared<Mesh>();
    for (std::size_t i = 0; i < vertices.size(); ++i)
      mesh->vertices.push_back(
          {.position = vertices[i],
           .uv = i < uv.size() ? uv[i] : Vec2(),
           .color = colors.empty() ? 0xFFFFFFFF : PackColor(colors[std::min(i, colors.size() - 1)]),
           .normal = i < normals.size() ? normals[i] : Vec3()});
    for (int corner : triangles) {
      if (corner < 0 || corner >= std::ssize(vertices))
        throw std::runtime_error("There is no corner " + std::to_string(corner));
      mesh->triangles.push_back(static_cast<std::uint16_t>(corner));
    }
    Get<MeshRenderer>()->Mesh = mesh;
    if (auto* collider = Get<MeshCollider>()) collider->Mesh = mesh;
  }
};
REFLECT(MeshSerializer, Component, vertices, normals, uv, colors, triangles)

// Leads a point to the corner of a mesh that is nearest to something.
struct TestClosest : Component {
  Ref<Node> m_target, m_point;
  Ref<MeshRenderer> m_collider;
  float m_distance = 0;  // is read

  void OnUpdate() override {
    if (!m_target || !m_point || !m_collider || !m_collider->Mesh) return;
    auto to = m_target->Position();
    auto away = [&](const Vertex& vertex) { return Distance(m_collider->Object().ToWorld(vertex.position), to); };
    auto& corners = m_collider->Mesh->vertices;
    auto nearest = std::ranges::min_element(corners, {}, away);
    if (nearest == corners.end()) return;
    m_point->SetPosition(m_collider->Object().ToWorld(nearest->position));
    m_distance = away(*nearest);
  }
};
REFLECT(TestClosest, Component, m_target, m_point, m_collider, m_distance)

// ---- paint and colours that a material shows: values of the renderer beside them, for views that call them ----

struct StrokePaintEffect : Component {
  Vec2 Center{.5f, .5f};  // where the paint comes from, in the texture's coordinates
  float Duration = .5f;
  void SetProgress(float progress) {
    tween.Kill();
    Get<Renderer>()->Set("_Progress", progress);
  }
  void TweenProgress(float progress) {
    auto& renderer = *Get<Renderer>();
    renderer.Set("_CenterUv", Vec4{Center.x, Center.y});
    tween.Kill();
    tween = Tween::Set(renderer, "_Progress", progress, Duration);
  }

private:
  Tween tween;
};
REFLECT(StrokePaintEffect, Component, Center, Duration, SetProgress, TweenProgress)

struct TweenColorEffect : Component {
  float Duration = .5f;
  void SetColor(Color color) {
    tween.Kill();
    Get<Renderer>()->Set("_Color", color);
  }
  void TweenColor(Color color) {
    tween.Kill();
    tween = TweenMaterialColor(*Get<Renderer>(), color, Duration);
  }

private:
  Tween tween;
};
REFLECT(TweenColorEffect, Component, Duration, SetColor, TweenColor)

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
  Ref<engine::Canvas> Canvas;  // none: the one above it

protected:
  void MoveTo(Vec2 screen) {
    if (!Canvas) Canvas = Object().GetAbove<engine::Canvas>();
    auto* camera = Camera::Main();
    Vec3 world;
    if (Canvas && camera && camera->PointOn(Canvas->Object(), screen, world)) Object().SetPosition(world);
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
