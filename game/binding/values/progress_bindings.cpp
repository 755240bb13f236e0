/*
 * Turns a number from the model into a share of its range and shows that share as a fill, colour,
 * size, place, rotation or count of children, or as sounds and haptic ticks. Bind finds the value
 * and its optional limits, OnChange normalizes, and ApplyNewValue of the concrete binding does the
 * rest. The tweened ones go through TweenProgressBinding, which asks them for three things: the
 * target for a share, what is shown now, and how to show a value. The tick bindings remember how
 * far they have come and when they last ticked.
 */
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/motion/tween.h"
#include "engine/scene/callbacks.h"
#include "engine/ui/graphic.h"
#include "game/binding/values/progress_binding.h"
#include "game/foundation/random_utils.h"
#include "game/foundation/ranges.h"
#include "game/ui/sound/sound_manager.h"

namespace binding {

REFLECT(BaseProgressBinding, Binding, MinValue, MaxValue, MinPath, MaxPath)

void BaseProgressBinding::Bind() {
  // The getters bear a property that is not there: a missing value counts as 0, and a missing
  // limit gives way to MinValue or MaxValue.
  Follow(value = FindProperty(Path));
  if (!MinPath.empty()) Follow(least = FindProperty(MinPath));
  if (!MaxPath.empty()) Follow(most = FindProperty(MaxPath));
}

void BaseProgressBinding::Unbind() {
  Binding::Unbind();
  value = least = most = nullptr;
}

// All three are read afresh, so a change of a limit moves the share, too: 15 between 10 and 30 is
// .25, and between 10 and 20 it is .5.
void BaseProgressBinding::OnChange() { ApplyNewValue(FloatRange{GetMinValue(), GetMaxValue()}.Normalize(GetValue())); }

namespace {

void SetSizeDelta(Node& node, Vec2 size) {
  // Read, changed and written back as a whole, so that the other anchor settings stay as they are.
  Anchors anchors = node.RectAnchors();
  anchors.Size = size;
  node.SetRectAnchors(anchors);
}

void SetAnchoredPosition(Node& node, Vec2 position) {
  Anchors anchors = node.RectAnchors();
  anchors.Position = position;
  node.SetRectAnchors(anchors);
}

}  // namespace

// ---- at once ----

struct FillAmountProgressBinding : BaseProgressBinding {
  void ApplyNewValue(float value) override { Own<Image>().Amount = value; }
};
REFLECT(FillAmountProgressBinding, BaseProgressBinding)

struct ColorProgressBinding : BaseProgressBinding {
  Color MinColor, MaxColor;
  void ApplyNewValue(float value) override { Own<Graphic>().Color = Lerp(MinColor, MaxColor, value); }
};
REFLECT(ColorProgressBinding, BaseProgressBinding, MinColor, MaxColor)

struct RotationProgressBinding : BaseProgressBinding {
  float MinRotation = 0, MaxRotation = 0;  // in degrees
  void ApplyNewValue(float value) override {
    Object().SetLocalRotation(Quat::Euler({0, 0, Lerp(MinRotation, MaxRotation, value)}));
  }
};
REFLECT(RotationProgressBinding, BaseProgressBinding, MinRotation, MaxRotation)

struct RectProgressBinding : BaseProgressBinding {
  Vec2 MinSize, MaxSize;
  bool HideWhenMinSize = false;
  bool DependsOnParent = false;  // MaxSize is the parent's
  bool IsDisabled = false;
  void SetIsDisabled(bool disabled) {
    IsDisabled = disabled;
    // Values that came while disabled were dropped; this catches up with the present one.
    if (!disabled) OnChange();
  }
  void ApplyNewValue(float value) override {
    if (IsDisabled) return;
    // Read anew with each value and written over MaxSize. A parent that changes its size is
    // noticed only when the next value comes.
    if (DependsOnParent && Object().Parent()) MaxSize = Object().Parent()->Size();
    SetSizeDelta(Object(), Lerp(MinSize, MaxSize, value));
    // This is the binding's own object, so it can come back only if new values reach it while it
    // is inactive.
    if (HideWhenMinSize) Object().SetActive(value > 0);
  }
};
REFLECT(RectProgressBinding, BaseProgressBinding, MinSize, MaxSize, HideWhenMinSize, DependsOnParent, IsDisabled,
        SetIsDisabled)

// So many of its children are there.
struct ChildrenActiveProgressBinding : BaseProgressBinding {
  void ApplyNewValue(float value) override {
    constexpr float Rounding = .001f;  // 3 of 7 are three
    int count = Object().ChildCount();
    // Rounded down, so a child appears only when its whole share is reached: .5 of 7 children is
    // 3.5, which shows 3. The small addition saves a product such as 2.9999998, meant as 3, from
    // becoming 2.
    auto shown = static_cast<int>(std::floor(static_cast<float>(count) * value + Rounding));
    for (int i = 0; i < count; ++i) Object().Child(i)->SetActive(i < shown);
  }
};
REFLECT(ChildrenActiveProgressBinding, BaseProgressBinding)

// ---- within some time: the first value is there at once, and one that comes while hidden waits to be seen ----

template <class V>
struct TweenProgressBinding : BaseProgressBinding {
  float Duration = .1f, Delay = 0;

  void OnEnable() override {
    // Takes up a value that came while the object was inactive, or one whose tween had not reached
    // its end.
    if (pending) Start();
  }
  void OnDisable() override { tween.Kill(); }

protected:
  Ease ease = Ease::Linear;
  virtual V Target(float value) const = 0;
  virtual V Shown() const = 0;
  virtual void Show(V value) = 0;

  void ApplyNewValue(float value) override {
    V target = Target(value);
    // Shown even while inactive, and never put into pending, so enabling the object doesn't
    // animate it.
    if (!std::exchange(isInited, true)) return Show(target);
    // Overwrites a target not yet reached: if .3 and then .8 come while hidden, only .8 is
    // animated to.
    pending = target;
    if (IsActive()) Start();
  }

private:
  void Start() {
    tween.Kill();
    // Start and steps go through Shown and Show, so a movement cut short goes on from what is on
    // the screen, not from the last target.
    tween = Tween::Change(
                *this, *pending, Duration, [](auto& self) { return self.Shown(); },
                [](auto& self, V value) { self.Show(value); })
                .After(Delay)
                .With(ease)
                .OnEnd([this] { pending.reset(); });
  }
  // The target still to be reached; empty when there is nothing to catch up with.
  std::optional<V> pending;
  Tween tween;
  bool isInited = false;
};

struct TweenColorProgressBinding : TweenProgressBinding<Color> {
  Color MinColor, MaxColor;
  TweenColorProgressBinding() {
    // These members belong to the base, so their other defaults, 1 instead of .1 and 0, have to be
    // set in a constructor.
    Duration = Delay = 1;
    ease = Ease::Default;
  }

protected:
  Color Target(float value) const override { return Lerp(MinColor, MaxColor, value); }
  Color Shown() const override { return Own<Graphic>().Color; }
  void Show(Color color) override { Own<Graphic>().Color = color; }
};
// The template in between has no REFLECT of its own, so BaseProgressBinding is named as the base
// and Duration and Delay are listed by each class that offers them.
REFLECT(TweenColorProgressBinding, BaseProgressBinding, MinColor, MaxColor, Duration, Delay)

struct TweenFillAmountProgressBinding : TweenProgressBinding<float> {
protected:
  float Target(float value) const override { return value; }
  float Shown() const override { return Own<Image>().Amount; }
  void Show(float amount) override { Own<Image>().Amount = amount; }
};
REFLECT(TweenFillAmountProgressBinding, BaseProgressBinding, Duration)

struct TweenCustomFillAmountProgressBinding : TweenFillAmountProgressBinding {
  float MinFill = 0, MaxFill = 0;

protected:
  float Target(float value) const override { return Lerp(MinFill, MaxFill, value); }
};
// The base lists Duration but not Delay, so Delay is added here.
REFLECT(TweenCustomFillAmountProgressBinding, TweenFillAmountProgressBinding, MinFill, MaxFill, Delay)

struct TweenPositionProgressBinding : TweenProgressBinding<Vec2> {
  Vec2 MinPosition, MaxPosition;

protected:
  Vec2 Target(float value) const override { return Lerp(MinPosition, MaxPosition, value); }
  Vec2 Shown() const override { return Object().RectAnchors().Position; }
  void Show(Vec2 position) override { SetAnchoredPosition(Object(), position); }
};
REFLECT(TweenPositionProgressBinding, BaseProgressBinding, MinPosition, MaxPosition, Duration, Delay)

// Keeps its place in its parent, whatever size that has: the corners go from one anchor to another.
struct TweenAnchorsProgressBinding : TweenProgressBinding<float> {
  // Anchors.Min travels from MinFrom to MinTo, and Anchors.Max from MaxFrom to MaxTo.
  Vec2 MinFrom, MinTo, MaxFrom, MaxTo;

protected:
  float Target(float value) const override { return value; }
  float Shown() const override { return share; }
  void Show(float value) override {
    // Remembered because one share drives both corners and can't be read back from them, for
    // example when From and To are equal.
    share = value;
    Anchors anchors = Object().RectAnchors();
    anchors.Min = Lerp(MinFrom, MinTo, value);
    anchors.Max = Lerp(MaxFrom, MaxTo, value);
    Object().SetRectAnchors(anchors);
  }

private:
  float share = 0;
};
REFLECT(TweenAnchorsProgressBinding, BaseProgressBinding, MinFrom, MinTo, MaxFrom, MaxTo, Duration)

struct TweenRectProgressBinding : TweenProgressBinding<Vec2> {
  Vec2 MinSize, MaxSize;
  Callbacks SizeChanged;

protected:
  Vec2 Target(float value) const override { return Lerp(MinSize, MaxSize, value); }
  Vec2 Shown() const override { return Object().RectAnchors().Size; }
  void Show(Vec2 size) override {
    SetSizeDelta(Object(), size);
    // Called after the size is set, for the first immediate value and for each step of a tween, so
    // what hangs on it may run very often.
    SizeChanged();
  }
};
REFLECT(TweenRectProgressBinding, BaseProgressBinding, MinSize, MaxSize, Duration, Delay, SizeChanged)

struct TweenRotationProgressBinding : TweenProgressBinding<float> {
  float MinRotation = 0, MaxRotation = 0;

protected:
  float Target(float value) const override { return Lerp(MinRotation, MaxRotation, value); }
  float Shown() const override { return rotation; }
  void Show(float degrees) override { Object().SetLocalRotation(Quat::Euler({0, 0, rotation = degrees})); }

private:
  float rotation = 0;  // read back from the object, it would lose full turns
};
REFLECT(TweenRotationProgressBinding, BaseProgressBinding, MinRotation, MaxRotation, Duration)

// ---- ticks, for what is heard and felt while a bar fills ----

struct TickProgressBinding : BaseProgressBinding {
  float SoundStep = .05f;  // of the whole
  float Period = .05f;     // least seconds in between

  void OnEnable() override {
    // Lets a bar that is shown again tick from its beginning. With the usual Period a last time of
    // -1 holds nothing back, as -1 + .05 is still below zero.
    lastPassedStep = 0;
    lastSoundTime = -1;
  }

protected:
  virtual void Tick() = 0;
  void ApplyNewValue(float value) override {
    // Both must hold: a full step since the last mark and enough time since the last tick. A value
    // refused for its time leaves the mark alone, so the next change can still tick.
    if (value < lastPassedStep + SoundStep || Time::Now() < lastSoundTime + Period) return;
    Tick();
    // The mark is set to a whole step, not to the value: .12 with steps of .05 sets it to .1, and
    // the next tick is due at .15. A leap over several steps ticks once. A step of 0 must not be
    // divided by; then only Period limits the ticks.
    if (SoundStep > 0) lastPassedStep = SoundStep * std::floor(value / SoundStep);
    lastSoundTime = Time::Now();
  }

private:
  float lastPassedStep = 0;
  double lastSoundTime = -1;
};
REFLECT(TickProgressBinding, BaseProgressBinding, SoundStep, Period)

struct RandomSoundProgressBinding : TickProgressBinding {
  std::vector<Asset<Sound>> Clips;
  ui::SoundChannelType Channel = ui::SoundChannelType::UI;

protected:
  void Tick() override {
    // No clip to choose means no sound.
    if (auto* clip = GetRandom(Clips)) ui::SoundManager::PlayEffect(*clip, Channel);
  }
};
REFLECT(RandomSoundProgressBinding, TickProgressBinding, Clips, Channel)

struct HapticFeedbackProgressBinding : TickProgressBinding {
  HapticStrength FeedbackType = HapticStrength::Light;

protected:
  void Tick() override { Device::Haptic(FeedbackType); }
};
REFLECT_ENUM(HapticStrength, Light, Medium, Heavy)
REFLECT(HapticFeedbackProgressBinding, TickProgressBinding, FeedbackType)

// ---- felt at a moment ----

struct HapticFeedbackOnEnable : Component {
  HapticStrength FeedbackType = HapticStrength::Light;
  void OnEnable() override { Device::Haptic(FeedbackType); }
};
REFLECT(HapticFeedbackOnEnable, Component, FeedbackType)

// Clips call it.
struct HapticFeedbackOnAnimation : Component {
  // Listed in REFLECT to be found by name; the strength comes with each call, not from a field.
  void DoHapticFeedback(HapticStrength strength) { Device::Haptic(strength); }
};
REFLECT(HapticFeedbackOnAnimation, Component, DoHapticFeedback)

}  // namespace binding
