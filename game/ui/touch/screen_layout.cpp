#include "game/ui/touch/screen_layout.h"

#include "engine/async/waits.h"
#include "engine/core/format.h"
#include "engine/core/random.h"
#include "engine/render/camera.h"
#include "engine/scene/scene.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "game/binding/lists/recycable.h"

// What fits views to the screen, and to the room that they have.
namespace ui {

// Keeps objects that fill the screen clear of notches and round corners.
struct SafeAreaFitter : Component {
  std::vector<Ref<Node>> targetTransforms;
  bool ignoreVerticalOffsets = false;
  float offsetFactor = 1;  // 0: none of the way, 1: all of it

  void OnEnable() override { UpdateLayout(fitted = Screen::SafeArea()); }
  void OnLateUpdate() override {  // a phone that is turned round has its notch on the other side
    if (Rect safe = Screen::SafeArea(); std::exchange(fitted, safe) != safe) UpdateLayout(safe);
  }

private:
  Rect fitted;
  void UpdateLayout(const Rect& safe) {
    Console::Log(Format("[SafeAreaFitter] safeArea={0} {1} {2} {3}", safe.x, safe.y, safe.width, safe.height));
    Vec2 screen(static_cast<float>(Screen::Size().x), static_cast<float>(Screen::Size().y));
    Vec2 from = Vec2(safe.x, safe.y) / screen * offsetFactor;
    Vec2 to = Vec2(1, 1) - (Vec2(1, 1) - Vec2(safe.x + safe.width, safe.y + safe.height) / screen) * offsetFactor;
    if (ignoreVerticalOffsets) {
      from.y = 0;
      to.y = 1;
    }
    for (auto& target : targetTransforms) {
      if (!target) continue;
      Anchors anchors = target->RectAnchors();
      anchors.Min = from;
      anchors.Max = to;
      target->SetRectAnchors(anchors);
    }
  }
};
REFLECT(SafeAreaFitter, Component, targetTransforms, ignoreVerticalOffsets, offsetFactor)

// Shows one object where there is more room than a size, and another one where there is less.
struct RectTrasformSizeSwitcher : Component {
  RecycableListAxis Axis = RecycableListAxis::Horizontal;
  float TargetSize = 0;
  bool Invert = false;
  Ref<Node> TrueSceneObject, FalseSceneObject;

  void OnEnable() override { isDirty = true; }
  void OnRectChanged() override { isDirty = true; }
  void OnLateUpdate() override {
    if (!std::exchange(isDirty, false)) return;
    bool active = (TargetSize < Object().Size()[static_cast<int>(Axis)]) != Invert;
    if (TrueSceneObject) TrueSceneObject->SetActive(active);
    if (FalseSceneObject) FalseSceneObject->SetActive(!active);
  }

private:
  bool isDirty = true;
};
REFLECT(RectTrasformSizeSwitcher, Component, Axis, TargetSize, Invert, TrueSceneObject, FalseSceneObject)

// Draws its object smaller where the parent is narrower than what stands in it needs. It fills the parent. Or, with
// Tall: where it is itself taller than that; with Beside: where less than that is left at its sides.
struct ShrinkToFit : Component {
  float Needs = 0, Tall = 0, Beside = 0;
  std::vector<Ref<Node>> Rows;  // side by side, beyond that

  void OnEnable() override { fitted = {}; }
  void OnLateUpdate() override {
    Vec2 room = Object().Parent()->Size();
    if (Tall > 0 || Beside > 0) {
      Vec2 size = Object().Size();
      float scale = Tall > 0 ? Tall / std::max(1.f, size.y) : (room.x - 2 * Beside) / std::max(1.f, size.x);
      scale = std::min(1.f, scale);
      return Object().SetLocalScale({scale, scale, 1});
    }
    float needs = Needs;
    for (auto& row : Rows)
      if (row) needs += PreferredSize(*row, 0);
    if (std::exchange(fitted, {room, needs}) == std::pair(room, needs) || needs <= 0) return;
    float scale = std::min(1.f, room.x / needs);
    Anchors anchors = Object().RectAnchors();
    anchors.Min = anchors.Max = {.5f, .5f};
    anchors.Position = {};
    anchors.Size = room / scale;
    Object().SetRectAnchors(anchors);
    Object().SetLocalScale({scale, scale, 1});
  }

private:
  std::pair<Vec2, float> fitted;
};
REFLECT(ShrinkToFit, Component, Needs, Tall, Beside, Rows)

// On a row or a column: what stands in it moves closer together where its spacing leaves too little room. Where even
// Least leaves too little, all of it is drawn smaller.
struct CloserToFit : Component {
  float Least = 0;  // as much as sticks out between two

  void OnUpdate() override {
    auto& line = *Get<LineLayout>();
    if (!usual) usual = line.Spacing;
    int along = line.Axis();
    line.Spacing = 0;
    float things = line.Preferred(along);
    line.Spacing = 1;
    float gaps = line.Preferred(along) - things;
    float room = Object().Size()[along];
    line.Spacing = gaps > 0 ? std::clamp((room - things) / gaps, std::min(Least, *usual), *usual) : *usual;
    float scale = std::min(1.f, room / std::max(1.f, things + gaps * line.Spacing));
    Object().SetLocalScale({scale, scale, 1});
  }

private:
  std::optional<float> usual;
};
REFLECT(CloserToFit, Component, Least)

struct DisablePlaceholderOnFocus : Component {
  void OnWake() override {
    auto* field = Get<InputField>();
    if (!field) return;
    auto show = [field](bool isShown) {
      if (field->Placeholder) field->Placeholder->SetEnabled(isShown);
    };
    field->Selected.Always([show] { show(false); });
    field->Deselected.Always([show] { show(true); });
  }
};
REFLECT(DisablePlaceholderOnFocus, Component)

// ---- in the world ----

// Hangs a view before the camera with that tag, as large as all that it sees, in units of the interface.
struct InstallCamera : Component {
  std::string CameraTag;
  void OnWake() override {
    Node* eye = Scene::FindByTag(CameraTag);
    auto* camera = eye ? eye->Get<Camera>() : nullptr;
    if (!camera) return;
    constexpr float ScreenHeight = 1080;
    float away = camera->Near + (camera->Far - camera->Near) * .01f;
    float half = camera->Orthographic ? camera->Size : away * std::tan(camera->FieldOfView / 2 * ToRadians);
    Vec2 pixels(static_cast<float>(camera->PixelSize().x), static_cast<float>(camera->PixelSize().y));
    Node& view = Object();
    view.SetParent(eye, Placement::KeepLocal);
    view.SetRectAnchors({.Size = {ScreenHeight * pixels.x / pixels.y, ScreenHeight}});
    view.SetLocalPosition({0, 0, away});
    view.SetLocalRotation({});
    view.SetLocalScale(Vec3(1, 1, 1) * (2 * half / ScreenHeight));
  }
};
REFLECT(InstallCamera, Component, CameraTag)

struct Billboard : Component {
  Vec3 Rotation;
  void OnLateUpdate() override { Object().SetRotation(Quat::Euler(Rotation)); }
};
REFLECT(Billboard, Component, Rotation)

REFLECT(ScaledCameraBillboard, Component, distanceRange, scaleRange, targetTransform)

void ScaledCameraBillboard::OnUpdate() {
  if (!targetTransform) return;
  Vec3 way = targetTransform->Position() - Object().Position();
  float scale = scaleRange.Lerp(distanceRange.Normalize(Length(way)));
  Object().SetLocalScale({scale, scale, scale});
  Object().SetRotation(Quat::LookAt(way));
}

// Keeps its size in the world, whatever it is put into.
struct ScaleSetter : Component {
  void OnStart() override {
    Vec3 above = Object().Parent()->WorldScale();
    auto inverse = [](float scale) { return scale != 0 ? 1 / scale : 1; };
    Object().SetLocalScale({inverse(above.x), inverse(above.y), inverse(above.z)});
  }
};
REFLECT(ScaleSetter, Component)

struct RandomPositionOnEnable : Component {
  Vec3 Min, Max;
  void OnEnable() override {
    Object().SetLocalPosition({Random::Range(Min.x, Max.x), Random::Range(Min.y, Max.y), Random::Range(Min.z, Max.z)});
  }
};
REFLECT(RandomPositionOnEnable, Component, Min, Max)

// ---- rows that scroll ----

Vec2 ForceUpdateContentLayout(const ScrollView& scrollRect) {
  if (!scrollRect.Content) return {};
  LayoutNow(*scrollRect.Content);
  return scrollRect.Content->Size();
}

Task<> WaitUntilContentReady(Ref<ScrollView> scrollRect) {
  for (Vec2 before{-1, -1}; scrollRect && scrollRect->Content && !(before == scrollRect->Content->Size());) {
    before = scrollRect->Content->Size();
    co_await EndOfFrame();
  }
}

void ScrollTo(ScrollView& scrollRect, Vec2 itemPosition, float elementWidth) {
  if (!scrollRect.Content) return;
  constexpr float ScreenWidth = 1920, Duration = .5f;
  Node& content = *scrollRect.Content;
  Vec3 at = content.LocalPosition();
  Console::Log(Format("targetItemPosition: [ {0} ], contentPosition: [ {1} ], targetPosition: [ {2} ]", itemPosition.x,
                      at.x, -itemPosition.x));
  scrollRect.Stop();
  auto* row = content.Get<RowLayout>();
  float width = content.RectAnchors().Size.x, ends = ((row ? row->Spacing : 0) * 2 + elementWidth) * 3;
  if (width > ScreenWidth && std::abs(itemPosition.x) < std::abs(width / 2 - ends))
    Tween::Move(content, {-itemPosition.x, at.y, at.z}, Duration);
}

}  // namespace ui
