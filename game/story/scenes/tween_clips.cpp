#include "engine/core/curve.h"
#include "engine/ui/graphic.h"
#include "game/platform/asset_service.h"
#include "game/story/scenes/clips.h"
#include "game/ui/motion/tween_target.h"
#include "game/ui/windows/window_manager.h"

// What moves, grows and fades while a clip lasts. Nothing of it is kept, and things stay where its last frame left
// them.
namespace story {

// Moves what the track is bound to between two tween targets, and follows them if they move.
struct MoveTransformBehaviour : TimelineClip {
  std::string FromId, ToId;
  engine::Curve Curve = Parse<engine::Curve>("Linear"), OffsetCurve;
  Vec3 Offset;

  void OnFrame(const ClipFrame& frame) override {
    Node *from = ui::TweenTarget::Get(FromId), *to = ui::TweenTarget::Get(ToId);
    if (!Bound() || !from || !to) return;
    float t = Duration > 0 ? frame.Time / Duration : 1;
    Bound()->SetPosition(LerpUnclamped(from->Position(), to->Position(), Curve.At(t)));
    Bound()->SetLocalPosition(Bound()->LocalPosition() + Offset * OffsetCurve.At(t));
  }
};
REFLECT(MoveTransformBehaviour, TimelineClip, FromId, ToId, Curve, OffsetCurve, Offset)

struct ScaleTransformBehaviour : TimelineClip {
  Vec3 From{1, 1, 1}, To{1, 1, 1};
  engine::Curve Curve = Parse<engine::Curve>("Linear");

  void OnFrame(const ClipFrame& frame) override {
    if (Bound()) Bound()->SetLocalScale(Lerp(From, To, Curve.At(Duration > 0 ? frame.Time / Duration : 1)));
  }
};
REFLECT(ScaleTransformBehaviour, TimelineClip, From, To, Curve)

struct FadeCanvasGroupBehaviour : TimelineClip {
  void OnFrame(const ClipFrame& frame) override {
    if (auto* group = Bound() ? Bound()->Get<CanvasGroup>() : nullptr) group->Alpha = frame.Weight;
  }
};
REFLECT(FadeCanvasGroupBehaviour, TimelineClip)

struct FadeGraphicBehaviour : TimelineClip {
  void OnFrame(const ClipFrame& frame) override {
    if (auto* graphic = Bound() ? Bound()->Get<Graphic>() : nullptr) graphic->Color.a = frame.Weight;
  }
};
REFLECT(FadeGraphicBehaviour, TimelineClip)

// Lays a view over the scene, as clear as the clip's weight.
struct ShowScreenBehaviour : TimelineClip {
  std::string Template;

  void OnPlay() override {
    auto* windows = Find<ui::WindowManager>();
    if (!screen && windows) screen = platform::AssetService::GetAssetInstanceSync(Template, &windows->Parent());
  }
  void OnFrame(const ClipFrame& frame) override {
    if (auto* group = screen ? screen->Get<CanvasGroup>() : nullptr) group->Alpha = frame.Weight;
  }
  void OnPause(PauseReason) override {
    if (auto old = std::exchange(screen, nullptr)) old->DestroyNow();
  }

private:
  Ref<Node> screen;
};
REFLECT(ShowScreenBehaviour, TimelineClip, Template)

}  // namespace story
