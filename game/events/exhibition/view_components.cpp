/*
 * Holds the small components and bindings that the exhibition's views are put together from. Some
 * of them fit a node to the screen or to another node, and the others turn a value of the model
 * into a movement, a call or a picture. They don't call one another: each is reflected and works
 * from its own fields. Those that animate keep their tweens, so that a new change can stop the
 * last one.
 */
#include "engine/core/format.h"
#include "engine/render/camera.h"
#include "engine/render/particles.h"
#include "engine/scene/callbacks.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "game/binding/values/boolean_binding.h"
#include "game/binding/values/latest_load.h"
#include "game/foundation/container.h"
#include "game/painting/sprite_asset_provider.h"
#include "game/ui/motion/tween_target.h"
#include "game/ui/tween_nodes/animated_icon_effect.h"

// Small parts that the exhibition's views are made of.
namespace events {
namespace {

// "+38", over whatever the looks have come to.
struct GeneratedScoreIconEffect : ui::AnimatedIconEffect {
  std::string deltaFieldName;  // of the message
  Ref<Text> deltaText;
  Task<> Configure(ui::TweenArgs arg) override {
    // The plus is put on whatever the field holds, so the field is meant for a gain.
    ui::Need(deltaText).Value = "+" + arg.GetString(deltaFieldName);
    co_return;
  }
};
REFLECT(GeneratedScoreIconEffect, ui::AnimatedIconEffect, deltaFieldName, deltaText)

// A length of time that a clip moves.
struct ExhibitionTimerAnimationHelper : Component {
  std::string format = "hh':'mm':'ss";
  int seconds = 10;
  Ref<Text> text;
  void OnUpdate() override {
    // The text is written anew on every update, because a clip changes the field directly and
    // nothing tells of it.
    if (text) text->Value = FormatDuration(seconds, format);
  }
};
REFLECT(ExhibitionTimerAnimationHelper, Component, format, seconds, text)

// Particles over the whole width of something.
struct ExhibitionBoostParticleSizeUpdater : Component {
  Ref<Node> parent;
  Ref<Particles> ps;
  void OnEnable() override {
    // Runs on enabling and not afterwards, so a parent that changes its width later is followed
    // only when this is enabled again.
    if (!parent || !ps) return;
    ps->ShapeSize.x = parent->Size().x;
    Vec3 place = Object().LocalPosition();
    // Only x is replaced. The center is in the parent's own coordinates, so it fits a node that
    // lies directly below that parent.
    place.x = parent->LocalRect().Center().x;
    Object().SetLocalPosition(place);
  }
};
REFLECT(ExhibitionBoostParticleSizeUpdater, Component, parent, ps)

// ---- by the size of the screen ----

struct GridSettings {
  // The size at which these settings apply in full. Between the two resolutions the values are
  // blended, and beyond them they stay at the nearer end.
  Int2 Resolution;  // on such a screen
  Vec2 Size, Spacing;
};
REFLECT(GridSettings, void, Resolution, Size, Spacing)

struct GridScreenScaler : Component {
  Ref<GridLayout> Grid;
  GridSettings MinSettings, MaxSettings;
  float WidthHeightFactor = .5f;  // 0: only the width counts, 1: only the height

  void OnUpdate() override {
    // The exchange stores the new size and gives back the old one, so the layout is touched only
    // when the size has changed.
    if (std::exchange(screenSize, Screen::Size()) != Screen::Size()) Fit();
  }

private:
  float WeightOf(Int2 size) const {
    // Mixes the two sides into one number: 1000x500 weighs 1000 at factor 0, 500 at factor 1 and
    // 750 at .5.
    return std::lerp(static_cast<float>(size.x), static_cast<float>(size.y), Clamp01(WidthHeightFactor));
  }
  void Fit() {
    if (!Grid) return;
    float least = WeightOf(MinSettings.Resolution), most = WeightOf(MaxSettings.Resolution);
    // Equal weights would divide by zero, so they take MinSettings. Otherwise, with weights of
    // 1000 and 2000, a screen of 1500 gives .5 and one of 3000 is held at 1.
    float part = least == most ? 0 : Clamp01((WeightOf(screenSize) - least) / (most - least));
    Grid->CellSize = Lerp(MinSettings.Size, MaxSettings.Size, part);
    Grid->Spacing = Lerp(MinSettings.Spacing, MaxSettings.Spacing, part);
  }
  Int2 screenSize;
};
REFLECT(GridScreenScaler, Component, Grid, MinSettings, MaxSettings, WidthHeightFactor)

struct TransformSettings {
  Int2 Resolution;  // on a screen of such a shape
  float Scale = 1;
};
REFLECT(TransformSettings, void, Resolution, Scale)

struct TransformScreenScaler : Component {
  Ref<Node> Target;
  TransformSettings MinSettings, MaxSettings;

  void OnUpdate() override {
    if (std::exchange(screenSize, Screen::Size()) != Screen::Size()) Fit();
  }

private:
  // Width over height, so 1000x500 and 2000x1000 are the same shape. A height of 0 counts as 1 to
  // keep the division defined.
  static float ShapeOf(Int2 size) { return static_cast<float>(size.x) / static_cast<float>(std::max(size.y, 1)); }
  void Fit() {
    float least = ShapeOf(MinSettings.Resolution), most = ShapeOf(MaxSettings.Resolution);
    // With shapes 1 and 2 at scales 1 and 1.5, a screen of 1500x1000 has shape 1.5, so part is .5
    // and the scale 1.25.
    float part = least == most ? 0 : Clamp01((ShapeOf(screenSize) - least) / (most - least));
    float scale = std::lerp(MinSettings.Scale, MaxSettings.Scale, part);
    if (Target) Target->SetLocalScale({scale, scale, scale});
  }
  Int2 screenSize;
};
REFLECT(TransformScreenScaler, Component, Target, MinSettings, MaxSettings)

// ---- bindings ----

// What a flag says when the view is shown, and not when it changes.
struct EventOnEnableBinding : binding::Binding {
  Callbacks TrueEvent, FalseEvent;
  void OnEnable() override {
    // Comes first, since it is through Bind that the flag is found. Without a flag neither event
    // is called.
    TryUpdateBinding();
    if (flag) (*flag ? TrueEvent : FalseEvent)();
  }

protected:
  // The property is only held and not listened to, which is why later changes call nothing.
  void Bind() override { flag = FindProperty<bool>(Path); }
  void Unbind() override { flag = nullptr; }

private:
  std::shared_ptr<Property<bool>> flag;
};
REFLECT(EventOnEnableBinding, binding::Binding, TrueEvent, FalseEvent)

// Grows out of what has opened it, and shrinks back into it.
struct ExhibitionAdBonusTweenVisibilityBinding : binding::BooleanBinding {
  Ref<CanvasGroup> container;
  std::string hiddenPositionTargetId;  // a tween target
  float hiddenPositionFactor = .7f;    // how far it goes towards that
  float hiddenScale = 0, shownScale = 1, duration = .25f;

protected:
  void ApplyNewValue(bool isVisible) override {
    // The first value is applied in no time, so a view that opens with the panel hidden doesn't
    // show it shrinking. Later ones take the full duration.
    float seconds = std::exchange(isInited, true) ? duration : 0;
    auto& panel = ui::Need(container);
    auto& node = panel.Object();
    // Stopped before the node is made active, so that an earlier hiding can't go on pulling at a
    // panel that is shown again.
    for (auto* tween : {&fading, &moving, &growing}) tween->Kill();
    node.SetActive(true);
    Vec3 home = node.Parent()->Position();
    auto* target = ui::TweenTarget::Get(hiddenPositionTargetId);
    // From a home at x 0 towards a target at x 100, the factor .7 gives 70. Without a target the
    // panel stays at home and only fades and scales.
    Vec3 away = target ? Lerp(home, target->Position(), Clamp01(hiddenPositionFactor)) : home;
    fading = Tween::Alpha(panel, isVisible, seconds);
    moving = Tween::MoveInWorld(node, isVisible ? home : away, seconds).With(Ease::OutBack);
    growing = Tween::Scale(node, isVisible ? shownScale : hiddenScale, seconds);
    if (isVisible) return;
    // With no time to pass the node is switched off at once. Otherwise it has to stay active until
    // the fade is over, or the shrinking wouldn't be seen.
    if (seconds == 0) node.SetActive(false);
    else fading.OnEnd([node = Ref<Node>(node)] { node->SetActive(false); });
  }

private:
  bool isInited = false;
  Tween fading, moving, growing;
};
REFLECT(ExhibitionAdBonusTweenVisibilityBinding, binding::BooleanBinding, container, hiddenPositionTargetId,
        hiddenPositionFactor, hiddenScale, shownScale, duration)

// Loads a picture by a name of the model, for a part of the view that shows it in its own way.
struct SpriteBundleEventBinding : binding::ValueBinding<std::string> {
  std::string Format = "{0}";
  bool DontUseOverride = false;
  ValueCallbacks OnValueChanged;

protected:
  void OnChange() override {
    auto name = Value() && !Value()->empty() ? engine::Format(Format, *Value()) : "";
    // The same name again neither loads nor calls OnValueChanged a second time.
    if (name == assetName) return;
    assetName = name;
    // Stopped before the check for an empty name, so a picture still on its way can't arrive after
    // the name is gone. An empty name calls nothing, so listeners keep what they had.
    load.Stop();
    if (name.empty()) return;
    auto& sprites = Container::Get<painting::SpriteAssetProvider>();
    load.Start(DontUseOverride ? sprites.GetSpriteNoOverride(name) : sprites.GetSprite(name), [this](auto sprite) {
      if (sprite) OnValueChanged(sprite);
      else Console::Error("There's no bundle for asset " + assetName);
    });
  }
  void Unbind() override {
    ValueBinding::Unbind();
    load.Stop();
    // Forgotten, so that the same name is loaded again after the next binding.
    assetName.clear();
  }

private:
  std::string assetName;
  binding::LatestLoad<Sprite> load;
};
REFLECT(SpriteBundleEventBinding, binding::Binding, Format, DontUseOverride, OnValueChanged)

// A picture that fades in, whichever it is next.
struct ChestPictureView : Component {
  float duration = 1;
  void SetTexture(Asset<Sprite> picture) {
    auto& image = *Get<Image>();
    // An earlier fade would go on changing the alpha that is set to 0 below.
    appearing.Kill();
    image.Sprite = std::move(picture);
    image.Color.a = 0;
    appearing = Tween::Alpha(image, 1, duration);
  }

private:
  Tween appearing;
};
REFLECT(ChestPictureView, Component, duration, SetTexture)

}  // namespace
}  // namespace events
