/*
 * Changes a single thing of an object, such as its place, size, colour, text or clip, mostly over
 * time. Where one tween is enough, a node derives from PropertyTweenNode and gives just that
 * tween, and the base awaits it. The others write Play themselves, because they combine several
 * tweens, write text frame by frame or switch something at once. Objects that were there at the
 * start can be destroyed during a wait, so references are asked again before they are used after
 * it.
 */
#include "engine/async/waits.h"
#include "engine/core/convert.h"
#include "engine/core/format.h"
#include "engine/motion/animator.h"
#include "engine/ui/controls.h"
#include "engine/ui/text.h"
#include "game/ui/motion/type_writer.h"
#include "game/ui/sound/sound_manager.h"
#include "game/ui/tween_nodes/tween_node.h"

// Nodes that change one thing of one object.
namespace ui {
namespace {

// Most of them are one tween, and last as long.
struct PropertyTweenNode : TweenNode {
  float Duration = 0;
  // Final: derived nodes decide what moves, not how long the run waits. arg lives in this frame
  // until the tween is over.
  Task<> Play(TweenArgs arg) final { co_await Begin(arg); }

protected:
  // Starts the change and returns the tween that the run waits for. Other things may be set or
  // started in here as well, but they aren't waited for.
  virtual Tween Begin(const TweenArgs& arg) = 0;
};
REFLECT(PropertyTweenNode, TweenNode, Duration)

// ---- places ----

struct AnchoredPositionTweenNode : PropertyTweenNode {
  Ref<Node> Transform;
  Vec3 Position;
  Ease Easing{};
  Tween Begin(const TweenArgs&) override {
    return Tween::MoveAnchored(Need(Transform), Position, Duration).With(Easing);
  }
};
REFLECT(AnchoredPositionTweenNode, PropertyTweenNode, Transform, Position, Easing)

struct PositionTweenNode : PropertyTweenNode {
  Ref<Node> Transform;
  Vec3 Position;
  Tween Begin(const TweenArgs&) override { return Tween::Move(Need(Transform), Position, Duration); }
};
REFLECT(PositionTweenNode, PropertyTweenNode, Transform, Position)

// Moves to where the point is now.
struct MoveToPointTweenNode : PropertyTweenNode {
  Ref<Node> Transform, TargetPoint;
  Tween Begin(const TweenArgs&) override {
    // The place of the point is read once, so the object doesn't follow if the point moves on.
    return Tween::MoveInWorld(Need(Transform), Need(TargetPoint).Position(), Duration).With(Ease::InOutQuad);
  }
};
REFLECT(MoveToPointTweenNode, PropertyTweenNode, Transform, TargetPoint)

// Moves to a place that a number of the message says: the third of a row.
struct IndexPositionTweenNode : PropertyTweenNode {
  Ref<Node> Transform;
  std::string FieldName;
  Vec3 Multiplier, Offset;
  Tween Begin(const TweenArgs& arg) override {
    // With a Multiplier of 100 and an Offset of 50 along x, the number 2 leads to 250.
    return Tween::Move(Need(Transform), Multiplier * arg.GetFloat(FieldName) + Offset, Duration);
  }
};
REFLECT(IndexPositionTweenNode, PropertyTweenNode, Transform, FieldName, Multiplier, Offset)

void PutOn(Node& node, const Node& place) {
  // The scale is taken as the local one, but place and turn as in the world, so under parents of
  // different scale the two won't look equally large.
  node.SetLocalScale(place.LocalScale());
  node.SetPosition(place.Position());
  node.SetRotation(place.Rotation());
}

// From one place to another, which may move meanwhile, and takes on its size and turn.
struct MoveTweenNode : TweenNode {
  TransformRef SourcePoint, DestinationPoint;
  Ref<Node> AnimatableObject;
  float Duration = 0;

  Task<> Play(TweenArgs) override {
    Node& node = Need(AnimatableObject);
    Ref<Node> from = SourcePoint.Value(), to = DestinationPoint.Value();
    PutOn(node, Need(from));
    // Just a check, made before the tweens below use the destination; its result isn't needed.
    Need(to);
    // The start stays fixed while the end is read anew at every step: from 0 to a point at 100,
    // half the way is 50, and if the point has moved to 200 by three quarters, it is 150. If the
    // destination goes, the object stays where it is.
    auto follow = [&node, start = node.Position(), to](float part) {
      if (to) node.SetPosition(Lerp(start, to->Position(), part));
    };
    Tween::Value(node, 0.f, 1.f, Duration, follow).With(Ease::InOutCubic);
    // Size and turn aim at what the destination has now; unlike the place, they don't follow it.
    Tween::Scale(node, to->LocalScale(), Duration);
    Tween::Turn(node, to->Rotation(), Duration);
    // The three tweens run side by side and take equally long, so one wait covers them.
    co_await Delay(Duration);
  }
};
REFLECT(MoveTweenNode, TweenNode, SourcePoint, DestinationPoint, AnimatableObject, Duration)

struct SetOrientationTweenNode : TweenNode {
  Ref<Node> Target;
  TransformRef Orientation;
  Task<> Play(TweenArgs) override {
    // No tween: the object is there at once.
    PutOn(Need(Target), Need<Node>(Orientation.Value()));
    co_return;
  }
};
REFLECT(SetOrientationTweenNode, TweenNode, Target, Orientation)

struct ScrollTweenNode : PropertyTweenNode {
  Ref<ScrollView> ScrollRect;
  Vec2 To;
  engine::Ease Ease = engine::Ease::Linear;
  Tween Begin(const TweenArgs&) override { return Tween::Scroll(Need(ScrollRect), To, Duration).With(Ease); }
};
REFLECT(ScrollTweenNode, PropertyTweenNode, ScrollRect, To, Ease)

// ---- sizes ----

struct ScaleTweenNode : PropertyTweenNode {
  Ref<Node> Transform;
  float EndValue = 0;
  Ease Easing{};
  Tween Begin(const TweenArgs&) override { return Tween::Scale(Need(Transform), EndValue, Duration).With(Easing); }
};
REFLECT(ScaleTweenNode, PropertyTweenNode, Transform, EndValue, Easing)

struct RectSizeTweenNode : PropertyTweenNode {
  Ref<Node> Transform;
  Vec2 Value;
  Ease Easing{};
  Tween Begin(const TweenArgs&) override { return Tween::Size(Need(Transform), Value, Duration).With(Easing); }
};
REFLECT(RectSizeTweenNode, PropertyTweenNode, Transform, Value, Easing)

struct BounceTweenNode : TweenNode {
  Ref<Node> Icon;
  float Scale = 1.1f, UpScaleDuration = .2f, DownScaleDuration = .1f;
  Ease UpScaleEasing{}, DownScaleEasing{};
  Task<> Play(TweenArgs) override {
    co_await Tween::Scale(Need(Icon), Scale, UpScaleDuration).With(UpScaleEasing);
    // Begins when the first tween is over, so both take .3 s by default. The way back leads to 1
    // and not to the scale the icon had.
    if (Icon) co_await Tween::Scale(*Icon, 1, DownScaleDuration).With(DownScaleEasing);
  }
};
REFLECT(BounceTweenNode, TweenNode, Icon, Scale, UpScaleDuration, DownScaleDuration, UpScaleEasing, DownScaleEasing)

// Gives way on its way back.
struct BounceOverlapTweenNode : TweenNode {
  Ref<Node> Icon;
  float Scale = 1.1f, DownScaleOverlap = .8f, UpScaleDuration = .2f, DownScaleDuration = .1f;
  Ease UpScaleEasing{};
  Task<> Play(TweenArgs) override {
    co_await Tween::Scale(Need(Icon), Scale, UpScaleDuration).With(UpScaleEasing);
    // Two halves of DownScaleDuration: by default from 1.1 down to .8 in .05 s and up to 1 in
    // another .05 s. The icon is asked before each of them.
    for (float to : {DownScaleOverlap, 1.f})
      if (Icon) co_await Tween::Scale(*Icon, to, DownScaleDuration / 2);
  }
};
REFLECT(BounceOverlapTweenNode, TweenNode, Icon, Scale, DownScaleOverlap, UpScaleDuration, DownScaleDuration,
        UpScaleEasing)

// An image swells, shines, gives way and springs back.
struct SqueezeTweenNode : TweenNode {
  float Delay = 0, Duration = 1;
  Ref<Node> Target;
  Task<> Play(TweenArgs) override {
    co_await engine::Delay(Delay);
    // Looked up after the delay, so a target that appears or changes during it is taken as it is
    // then.
    Node& target = Need(Target);
    Image& shine = Shine(target, Need<Image>(target.Get<Image>()));
    // Runs beside the sequence below and isn't awaited; both add up to one Duration. With a
    // Duration of 1 the light comes between .4 and .5 s, stays until .8 and is gone at 1, when its
    // object is destroyed.
    Sequence(shine)
        .Wait(.4f * Duration)
        .Append(Tween::Alpha(shine, 1, .1f * Duration))
        .Wait(.3f * Duration)
        .Append(Tween::Alpha(shine, 0, .2f * Duration))
        .OnEnd([&shine] { shine.Object().Destroy(); });
    // With a Duration of 1 the image has grown at .3 s, is at its smallest from .5 to .8, just
    // while the light is full, and is back at its size at 1.
    co_await Sequence(target)
        .Append(Tween::Scale(target, 1.1f, .3f * Duration))
        .Wait(.1f * Duration)
        .Append(Tween::Scale(target, .9f, .1f * Duration))
        .Wait(.3f * Duration)
        .Append(Tween::Scale(target, 1, .2f * Duration));
  }

private:
  // The same image once more, as light.
  static Image& Shine(Node& target, const Image& image) {
    // A child of the target, so it takes part in the swelling and shrinking without tweens of its
    // own.
    Node& node = target.AddChild("Highlight");
    // Anchored to all sides with no size of its own, it covers the target exactly.
    node.SetRectAnchors({.Min = {0, 0}, .Max = {1, 1}, .Size = {0, 0}});
    Image& shine = *node.Add<Image>();
    shine.Sprite = image.Sprite;
    shine.KeepAspect = image.KeepAspect;
    shine.Sliced = image.Sliced;
    shine.Additive = true;
    // It lies over the target and would otherwise catch the touches meant for it.
    shine.TakesTouches = false;
    // Its alpha of 0 keeps it unseen until the fade begins. As the colour is added to what lies
    // below, dark values are enough for a soft light.
    shine.Color = {.3f, .28f, .22f, 0};
    return shine;
  }
};
REFLECT(SqueezeTweenNode, TweenNode, Delay, Duration, Target)

struct ProgressBarTweenNode : PropertyTweenNode {
  std::string NewValueField, MaxValueField;  // of the message; without the second one: a part of 1
  std::string OldValueField;                 // where it begins; none: where it is
  Ref<Node> Foreground;
  Vec2 MinSize, MaxSize;
  bool DependsOnParent = false;  // full, it is as large as its parent
  Ref<Text> Value;               // may be missing
  std::string ValueFormat;

  Tween Begin(const TweenArgs& arg) override {
    float value = arg.GetFloat(NewValueField), most = MaxValueField.empty() ? 1 : arg.GetFloat(MaxValueField);
    // The text shows the new value at once, while the bar is still on its way.
    if (Value) Value->Value = Format(ValueFormat, value, most);
    Node& bar = Need(Foreground);
    // Read on every run, as the parent may have changed its size; a MaxSize that was set is
    // replaced.
    if (DependsOnParent) MaxSize = Need<Node>(bar.Parent()).Size();
    if (!OldValueField.empty()) {
      float old = arg.GetFloat(OldValueField);
      // Only the size is replaced and the other anchors stay. The bar jumps back to the old value
      // first, so that the tween below shows the whole change.
      auto anchors = bar.RectAnchors();
      anchors.Size = SizeFor(old, most);
      bar.SetRectAnchors(anchors);
      if (auto* group = bar.Get<CanvasGroup>(); group && old == 0) {  // there was none
        // A bar that begins at nothing fades in while it grows; both take Duration, so waiting for
        // the growth is enough.
        group->Alpha = 0;
        Tween::Alpha(*group, 1, Duration);
      }
    }
    return Tween::Size(bar, SizeFor(value, most), Duration);
  }

private:
  // From a width of 10 to one of 210, a value of 25 out of 100 gives 60. More than the maximum
  // stays at full size, and a maximum of 0 gives MinSize and no division by zero.
  Vec2 SizeFor(float value, float most) const { return Lerp(MinSize, MaxSize, most > 0 ? Clamp01(value / most) : 0); }
};
REFLECT(ProgressBarTweenNode, PropertyTweenNode, NewValueField, MaxValueField, OldValueField, Foreground, MinSize,
        MaxSize, DependsOnParent, Value, ValueFormat)

// ---- colours ----

struct ColorTweenNode : PropertyTweenNode {
  Ref<engine::Graphic> Graphic;
  Color EndColor;
  Tween Begin(const TweenArgs&) override { return Tween::Color(Need(Graphic), EndColor, Duration); }
};
REFLECT(ColorTweenNode, PropertyTweenNode, Graphic, EndColor)

struct ShadowColorTweenNode : PropertyTweenNode {
  Ref<engine::Shadow> Shadow;
  Color EndColor;
  Tween Begin(const TweenArgs&) override {
    // The colour is reached through a pointer to the member. The type is written with engine::,
    // because the field Shadow hides its name in here.
    return Tween::Field(Need(Shadow), &engine::Shadow::Color, EndColor, Duration);
  }
};
REFLECT(ShadowColorTweenNode, PropertyTweenNode, Shadow, EndColor)

struct FadeTweenNode : PropertyTweenNode {
  Ref<engine::Graphic> Graphic;
  float EndValue = 0;
  Ease FadeEasing{};
  Tween Begin(const TweenArgs&) override { return Tween::Alpha(Need(Graphic), EndValue, Duration).With(FadeEasing); }
};
REFLECT(FadeTweenNode, PropertyTweenNode, Graphic, EndValue, FadeEasing)

struct CanvasGroupAlphaTweenNode : PropertyTweenNode {
  Ref<engine::CanvasGroup> CanvasGroup;
  float EndValue = 0;
  Tween Begin(const TweenArgs&) override { return Tween::Alpha(Need(CanvasGroup), EndValue, Duration); }
};
REFLECT(CanvasGroupAlphaTweenNode, PropertyTweenNode, CanvasGroup, EndValue)

// ---- texts ----

Text& TextOf(TransformRef& place) { return Need<Text>(Need<Node>(place.Value()).Get<Text>()); }

// Counts on from the number that stands there.
struct ChangeNumberOnValueTweenNode : TweenNode {
  TransformRef Transform;
  IntRef DeltaValue;
  float Duration = 0;
  Task<> Play(TweenArgs arg) override {
    Text& text = TextOf(Transform);
    // A text without a number counts as 0. The change is added to what is shown: "40" and a
    // DeltaValue of 5 count from 40 to 45.
    int start = NumberIn(text.Value).value_or(0);
    co_await TweenUtils::TweenText(text, start, start + DeltaValue.GetValue(arg), Duration);
  }
};
REFLECT(ChangeNumberOnValueTweenNode, TweenNode, Transform, DeltaValue, Duration)

struct ChangeNumberToValueTweenNode : TweenNode {
  TransformRef Transform;
  IntRef StartValue, EndValue;  // it starts there when the text is no number
  float Duration = 0;
  std::string Format = "{0}";
  bool LocalizeFormat = false;
  Task<> Play(TweenArgs arg) override {
    Text& text = TextOf(Transform);
    // Stays an optional, so that a shown 0 is a start like any other and StartValue is asked just
    // when there is no number.
    auto start = NumberIn(text.Value);
    co_await TweenUtils::TweenText(text, start ? *start : StartValue.GetValue(arg), EndValue.GetValue(arg), Duration,
                                   Format, LocalizeFormat);
  }
};
REFLECT(ChangeNumberToValueTweenNode, TweenNode, Transform, StartValue, EndValue, Duration, Format, LocalizeFormat)

struct SetTextTweenNode : TweenNode {
  float delay = 0;
  std::vector<std::string> fields;
  std::string format;
  Ref<Text> text;
  Task<> Play(TweenArgs arg) override {
    if (delay > 0) co_await Delay(delay);
    // A deque, because it doesn't move its elements when it grows at the end; in a vector the
    // views taken below would dangle.
    std::deque<std::string> texts;  // what the values point to
    std::vector<FormatArgument> values;
    for (auto& field : fields) {
      // The type of the field decides how it is passed on: numbers stay numbers, so that the
      // format can treat them as such, and the rest becomes text.
      auto kind = arg.GetField(field).type->kind;
      if (kind == ValueType::Int || kind == ValueType::Long) values.emplace_back(std::int64_t{arg.GetInt(field)});
      else if (kind == ValueType::Float) values.emplace_back(arg.GetFloat(field));
      else values.emplace_back(std::string_view(texts.emplace_back(arg.GetString(field))));
    }
    // The text is looked up after the delay, and the format is filled while the strings in texts
    // are still alive.
    Need(text).Value = FormatAll(format, values);
  }
};
REFLECT(SetTextTweenNode, TweenNode, delay, fields, format, text)

struct TypeWriterTweenNode : TweenNode {
  std::string FieldName;
  Ref<engine::Text> Text;
  int CharactersPerFrame = 2;
  SoundManager::Clip TypeSound;
  int TypeSoundInterval = 10;  // in frames
  SoundChannelType TypeSoundChannel = SoundChannelType::UI;

  Task<> Play(TweenArgs arg) override {
    std::string all = arg.GetString(FieldName);
    Need(Text);
    int frame = 0;
    // Shows 1, 3, 5 letters and so on at two per frame; ten letters take five frames, and the
    // whole text follows after the loop. The lower limit of 1 keeps a setting of 0 from looping
    // forever.
    for (std::size_t shown = 1; Text && !IsAll(all, shown); shown += std::max(1, CharactersPerFrame)) {
      Text->Value = FirstLetters(all, shown);
      // Frames 0, 10, 20 are heard at an interval of 10. They are counted just when there is a
      // sound, and an interval of 0 counts as 1, since a remainder by 0 isn't defined.
      if (TypeSound && frame++ % std::max(1, TypeSoundInterval) == 0)
        SoundManager::PlayEffect(TypeSound, TypeSoundChannel);
      co_await NextFrame();
    }
    // Outside the loop, so that an empty text, or one of a single letter, is written, too.
    if (Text) Text->Value = all;
  }
};
REFLECT(TypeWriterTweenNode, TweenNode, FieldName, Text, CharactersPerFrame, TypeSound, TypeSoundInterval,
        TypeSoundChannel)

// ---- on and off ----

struct ActivateTweenNode : TweenNode {
  Ref<Node> Target;
  bool SetActive = false;
  Task<> Play(TweenArgs) override {
    Need(Target).SetActive(SetActive);
    co_return;
  }
};
REFLECT(ActivateTweenNode, TweenNode, Target, SetActive)

struct EnableTweenNode : TweenNode {
  Ref<engine::Component> Component;
  bool Enable = true;
  Task<> Play(TweenArgs) override {
    Need(Component).SetEnabled(Enable);
    co_return;
  }
};
REFLECT(EnableTweenNode, TweenNode, Component, Enable)

// ---- clips and animators ----

struct AnimationTweenNode : TweenNode {
  Ref<ClipPlayer> Animation;
  std::string ClipName;
  bool DontWaitForAnimationEnd = false, ResetBeforePlay = false;
  Task<> Play(TweenArgs) override {
    auto& player = Need(Animation);
    auto* clip = player.Find(ClipName);
    // A missing clip is logged and the run ends normally, so the nodes after it still get their
    // turn.
    if (!clip) co_return Console::Error(player.Object().Path() + " has no clip " + ClipName);
    // Has to come before Play: a clip that was left halfway or at another speed begins at its
    // start and at normal speed.
    if (ResetBeforePlay) {
      player.Stop(ClipName);
      clip->NormalizedTime = 0;
      clip->Speed = 1;
    }
    // The clip starts in either case; the setting decides just whether the run lasts until its
    // end.
    auto end = player.Play(ClipName);
    if (!DontWaitForAnimationEnd) co_await end;
  }
};
REFLECT(AnimationTweenNode, TweenNode, Animation, ClipName, DontWaitForAnimationEnd, ResetBeforePlay)

struct AnimationFixedDurationTweenNode : TweenNode {
  Ref<ClipPlayer> Animation;
  std::string ClipName;
  float Duration = 0;
  Task<> Play(TweenArgs) override {
    Need(Animation).Play(ClipName);
    // Counts the time and not the clip: one of 2 s with a Duration of .5 is stopped after half a
    // second, and a shorter one makes the run wait on.
    co_await Delay(Duration);
    if (Animation) Animation->Stop();
  }
};
REFLECT(AnimationFixedDurationTweenNode, TweenNode, Animation, ClipName, Duration)

struct AnimatorTweenNode : TweenNode {
  Ref<Animator> _animator;
  Ref<Node> _animationBody;
  std::string _animationName;
  Task<> Play(TweenArgs) override {
    // The body is switched on before the animator is told to play, so it is there from the first
    // frame. Nothing in here switches it off again.
    Need(_animationBody).SetActive(true);
    Need(_animator).Play(_animationName);
    co_return;
  }
};
REFLECT(AnimatorTweenNode, TweenNode, _animator, _animationBody, _animationName)

struct AnimatorBoolTweenNode : TweenNode {
  Ref<engine::Animator> Animator;
  std::string Parameter;
  bool Value = false;
  Task<> Play(TweenArgs) override {
    // Ends at once, without waiting for what the animator does with the new value.
    Need(Animator).Set(Parameter, Value);
    co_return;
  }
};
REFLECT(AnimatorBoolTweenNode, TweenNode, Animator, Parameter, Value)

}  // namespace
}  // namespace ui
