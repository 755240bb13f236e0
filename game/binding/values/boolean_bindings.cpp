/*
 * Turns the yes or no of a BooleanBinding into something seen, heard or called: an object shown, a
 * colour, a place, an animator parameter, a callback or a sound. The base calls ApplyNewValue only
 * when its answer changes, so these methods pick the true or the false setting and write it
 * without comparing. The tweens and sounds keep a flag for the first answer, which they treat as
 * the starting state. REFLECT names the fields of each type and the base it takes others from.
 */
#include "engine/async/waits.h"
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "engine/scene/callbacks.h"
#include "engine/ui/controls.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"
#include "engine/ui/mesh_effects.h"
#include "game/binding/values/boolean_binding.h"
#include "game/foundation/random_utils.h"
#include "game/ui/sound/sound_manager.h"

// What a view does with a yes or a no.
namespace binding {
namespace {

template <class Change>
void ChangeRect(Node& node, Change change) {
  // A copy: nothing changes until the whole set is written back, and the parts that change leaves
  // alone keep their values.
  Anchors anchors = node.RectAnchors();
  change(anchors);
  node.SetRectAnchors(anchors);
}

}  // namespace

// ---- shown or not, on or off ----

struct BoolActiveBinding : BooleanBinding {
  void ApplyNewValue(bool value) override { Object().SetActive(value); }
};
REFLECT(BoolActiveBinding, BooleanBinding)

// How wide it wants to be in its row.
struct BoolPreferedWidthBinding : BooleanBinding {
  float TrueValue = 0, FalseValue = 0;
  // Only the width is written; the preferred height stays as it was.
  void ApplyNewValue(bool value) override { Own<LayoutElement>().Preferred.x = value ? TrueValue : FalseValue; }
};
REFLECT(BoolPreferedWidthBinding, BooleanBinding, TrueValue, FalseValue)

// Shows its object for three seconds.
struct BoolActiveBindingDelayed : BooleanBinding {
  float delay = 0;
  bool delayedEnable = true, delayedDisable = false;

  void ApplyNewValue(bool value) override {
    // Ends the wait of the former answer, or its timer would still show or hide the object after
    // the new one.
    switching.Stop();
    switching = Switch(value);  // goes on while the object is hidden
  }

private:
  Task<> switching;
  Task<> Switch(bool show) {
    // By default only showing waits and hiding is immediate. With a delay of 1, a true shows the
    // object after 1 second and hides it after 4.
    if (show ? delayedEnable : delayedDisable) co_await Delay(delay);
    Object().SetActive(show);
    if (!show) co_return;
    // Hides it even if the answer is still true. It comes back only after the answer has been
    // false and turns true again.
    co_await Delay(3);
    Object().SetActive(false);
  }
};
REFLECT(BoolActiveBindingDelayed, BooleanBinding, delay, delayedEnable, delayedDisable)

struct BoolActiveBindingMultiple : BooleanBinding {
  std::vector<Ref<Node>> SceneObjects;
  void ApplyNewValue(bool value) override {
    for (auto& object : SceneObjects)
      if (object) object->SetActive(value);
  }
};
REFLECT(BoolActiveBindingMultiple, BooleanBinding, SceneObjects)

struct BoolEnableBinding : BooleanBinding {
  // The type is qualified because the field has the same name.
  Ref<engine::Component> Component;
  void ApplyNewValue(bool value) override {
    if (Component) Component->SetEnabled(value);
  }
};
REFLECT(BoolEnableBinding, BooleanBinding, Component)

struct BoolEnableManyBinding : BooleanBinding {
  std::vector<Ref<Component>> Components;
  void ApplyNewValue(bool value) override {
    // Entries that are empty or whose component is gone are skipped, and the rest still switch.
    for (auto& component : Components)
      if (component) component->SetEnabled(value);
  }
};
REFLECT(BoolEnableManyBinding, BooleanBinding, Components)

struct InteractableBinding : BooleanBinding {
  void ApplyNewValue(bool value) override { Own<Button>().Interactable = value; }
};
REFLECT(InteractableBinding, BooleanBinding)

// ---- one look or another ----

struct BoolColorBinding : BooleanBinding {
  bool IsTrueColorOnly = false;
  Color TrueColor, FalseColor;
  void ApplyNewValue(bool value) override {
    // With IsTrueColorOnly a false writes nothing, so a TrueColor set earlier stays and FalseColor
    // is unused.
    if (value || !IsTrueColorOnly) Target() = value ? TrueColor : FalseColor;
  }

protected:
  // Where the colour goes. Derived types override only this and keep the choice above, so it must
  // return a reference to the component's own field, not to a copy.
  virtual Color& Target() const { return Own<Graphic>().Color; }
};
REFLECT(BoolColorBinding, BooleanBinding, IsTrueColorOnly, TrueColor, FalseColor)
struct BoolShadowColorBinding : BoolColorBinding {
  Color& Target() const override { return Own<Shadow>().Color; }
};
REFLECT(BoolShadowColorBinding, BoolColorBinding)
struct BoolGradientColorBinding : BoolColorBinding {  // of a gradient from white on
  Color& Target() const override { return Own<GradientEffect>().Tint; }
};
REFLECT(BoolGradientColorBinding, BoolColorBinding)

struct BoolGradientColorBindingNew : BooleanBinding {
  Gradient TrueColor, FalseColor;
  void ApplyNewValue(bool value) override { Own<GradientEffect>().SetGradient(value ? TrueColor : FalseColor); }
};
REFLECT(BoolGradientColorBindingNew, BooleanBinding, TrueColor, FalseColor)

struct BoolImageBinding : BooleanBinding {
  Asset<Sprite> TrueSprite, FalseSprite;
  bool NativeSize = false;
  void ApplyNewValue(bool value) override {
    auto& image = Own<Image>();
    image.Sprite = value ? TrueSprite : FalseSprite;
    // Comes after the new sprite is in place, so that the size fits that one and not the former.
    if (NativeSize) image.SetNativeSize();
  }
};
REFLECT(BoolImageBinding, BooleanBinding, TrueSprite, FalseSprite, NativeSize)

struct BoolMaterialRecursiveBinding : BooleanBinding {
  Asset<Material> TrueMaterial, FalseMaterial;
  void ApplyNewValue(bool value) override {
    // Looks the graphics up at each change. One added later keeps its own material until the
    // answer changes again.
    for (auto* graphic : Object().AllBelow<Graphic>(true)) graphic->Material = value ? TrueMaterial : FalseMaterial;
  }
};
REFLECT(BoolMaterialRecursiveBinding, BooleanBinding, TrueMaterial, FalseMaterial)

// ---- one place or size or another ----

struct BoolAlignmentBinding : BooleanBinding {
  Ref<engine::LayoutGroup> LayoutGroup;
  Align TrueAlignment = Align::TopLeft, FalseAlignment = Align::TopLeft;
  void ApplyNewValue(bool value) override {
    // A missing group is an error here, while the bindings above that hold references pass over
    // empty ones.
    if (!LayoutGroup) throw std::runtime_error("It has no LayoutGroup");
    LayoutGroup->ChildAlign = value ? TrueAlignment : FalseAlignment;
  }
};
REFLECT(BoolAlignmentBinding, BooleanBinding, LayoutGroup, TrueAlignment, FalseAlignment)

struct BoolAnchoredPositionBinding : BooleanBinding {
  Vec2 TruePosition, FalsePosition;
  void ApplyNewValue(bool value) override {
    // Goes through ChangeRect so that size, pivot and the other anchors survive.
    ChangeRect(Object(), [&](Anchors& anchors) { anchors.Position = value ? TruePosition : FalsePosition; });
  }
};
REFLECT(BoolAnchoredPositionBinding, BooleanBinding, TruePosition, FalsePosition)

struct BoolSizeDeltaBinding : BooleanBinding {
  Vec2 TrueSize, FalseSize;
  void ApplyNewValue(bool value) override {
    ChangeRect(Object(), [&](Anchors& anchors) { anchors.Size = value ? TrueSize : FalseSize; });
  }
};
REFLECT(BoolSizeDeltaBinding, BooleanBinding, TrueSize, FalseSize)

struct BoolTransformPivotBinding : BooleanBinding {
  Vec2 TruePivot, FalsePivot;
  void ApplyNewValue(bool value) override {
    ChangeRect(Object(), [&](Anchors& anchors) { anchors.Pivot = value ? TruePivot : FalsePivot; });
  }
};
REFLECT(BoolTransformPivotBinding, BooleanBinding, TruePivot, FalsePivot)

// It stays where it is on the screen.
struct BoolParentBinding : BooleanBinding {
  Ref<Node> TrueParent, FalseParent;
  void ApplyNewValue(bool value) override {
    // Without a parent for this answer the object stays under the one it has.
    if (auto& parent = value ? TrueParent : FalseParent) Object().SetParent(&*parent);
  }
};
REFLECT(BoolParentBinding, BooleanBinding, TrueParent, FalseParent)

struct BoolScaleBinding : BooleanBinding {
  Vec3 TrueScale, FalseScale;
  void ApplyNewValue(bool value) override { Object().SetLocalScale(value ? TrueScale : FalseScale); }
};
REFLECT(BoolScaleBinding, BooleanBinding, TrueScale, FalseScale)

// The first size is there at once.
struct BoolTweenScaleBinding : BooleanBinding {
  Vec3 TrueSize, FalseSize;
  float Duration = 0;
  void ApplyNewValue(bool value) override {
    // Two tweens on one scale would both write it, so the former ends first. The new one is handed
    // only its target.
    tween.Kill();
    // exchange returns the old flag: false the first time, which gives a duration of 0, and true
    // from then on, which gives Duration. Nothing sets the flag back, so a new Bind doesn't make
    // the next change immediate.
    tween = Tween::Scale(Object(), value ? TrueSize : FalseSize, std::exchange(inited, true) ? Duration : 0);
  }

private:
  Tween tween;
  bool inited = false;
};
REFLECT(BoolTweenScaleBinding, BooleanBinding, TrueSize, FalseSize, Duration)

struct BoolTweenSizeBinding : BooleanBinding {
  Vec2 TrueSize, FalseSize;
  float Duration = 0;
  void ApplyNewValue(bool value) override {
    tween.Kill();
    // Works on the preferred size of the layout element, not on the rectangle itself. The first
    // answer takes no time here either.
    tween = Tween::Field(Own<LayoutElement>(), &LayoutElement::Preferred, value ? TrueSize : FalseSize,
                         std::exchange(inited, true) ? Duration : 0);
  }

private:
  Tween tween;
  bool inited = false;
};
REFLECT(BoolTweenSizeBinding, BooleanBinding, TrueSize, FalseSize, Duration)

// ---- parameters of an animator ----

struct BoolAnimatorBinding : BooleanBinding {
  std::string Parameter;
  bool RestoreOnEnable = false;
  void ApplyNewValue(bool value) override { Own<Animator>().Set(Parameter, value); }
  // Sends the last answer again although it hasn't changed, which OnChange would not do. Before
  // the first answer there is nothing to send.
  void OnEnable() override {
    if (auto value = GetCurrentValue(); value && RestoreOnEnable) ApplyNewValue(*value);
  }
};
REFLECT(BoolAnimatorBinding, BooleanBinding, Parameter, RestoreOnEnable)

struct BoolFloatAnimatorBinding : BooleanBinding {
  std::string Parameter;
  float TrueValue = 0, FalseValue = 0;
  void ApplyNewValue(bool value) override { Own<Animator>().Set(Parameter, value ? TrueValue : FalseValue); }
};
REFLECT(BoolFloatAnimatorBinding, BooleanBinding, Parameter, TrueValue, FalseValue)

struct BoolTriggerAnimatorBinding : BooleanBinding {
  std::string Parameter;
  void ApplyNewValue(bool value) override {
    // A false sends nothing, so the trigger fires on a first answer of true and then each time
    // that the answer turns from false to true.
    if (value) Own<Animator>().SetTrigger(Parameter);
  }
};
REFLECT(BoolTriggerAnimatorBinding, BooleanBinding, Parameter)

// ---- one value or another, for methods that the view names ----

template <class T>
struct BoolValueEventBinding : BooleanBinding {
  ValueCallbacks Event;
  // The braces give plain types a value too: a float that the view doesn't set is 0.
  T TrueValue{}, FalseValue{};
  void ApplyNewValue(bool value) override { Event(value ? TrueValue : FalseValue); }
};
// These give the template plain names for REFLECT. They are registered with BooleanBinding as
// their base, so each has to list the template's fields itself.
struct BoolColorEventBinding : BoolValueEventBinding<Color> {};
struct BoolFloatEventBinding : BoolValueEventBinding<float> {};
struct BoolGradientEventBinding : BoolValueEventBinding<Gradient> {};
struct BoolStringEventBinding : BoolValueEventBinding<std::string> {};
REFLECT(BoolColorEventBinding, BooleanBinding, Event, TrueValue, FalseValue)
REFLECT(BoolFloatEventBinding, BooleanBinding, Event, TrueValue, FalseValue)
REFLECT(BoolGradientEventBinding, BooleanBinding, Event, TrueValue, FalseValue)
REFLECT(BoolStringEventBinding, BooleanBinding, Event, TrueValue, FalseValue)

// ---- sounds: none for the first value, which only shows how things are ----

struct BoolSoundBinding : BooleanBinding {
  Asset<Sound> TrueClip, FalseClip;
  ui::SoundChannelType Channel = ui::SoundChannelType::UI;
  void ApplyNewValue(bool value) override {
    // The first answer only sets the flag. If it is true, nothing is heard, and the change to
    // false then plays FalseClip.
    if (std::exchange(isInited, true)) ui::SoundManager::PlayEffect(value ? TrueClip : FalseClip, Channel);
  }

private:
  bool isInited = false;
};
REFLECT(BoolSoundBinding, BooleanBinding, TrueClip, FalseClip, Channel)

struct BoolRandomSoundBinding : BooleanBinding {
  std::vector<Asset<Sound>> TrueClips, FalseClips;
  ui::SoundChannelType Channel = ui::SoundChannelType::UI;
  void ApplyNewValue(bool value) override {
    // Returns before a clip is picked, but the flag is set from here on.
    if (!std::exchange(isInited, true)) return;
    // When there is no clip to pick, the change stays silent.
    if (auto* clip = GetRandom(value ? TrueClips : FalseClips)) ui::SoundManager::PlayEffect(*clip, Channel);
  }

private:
  bool isInited = false;
};
REFLECT(BoolRandomSoundBinding, BooleanBinding, TrueClips, FalseClips, Channel)

struct BoolRandomSoundClickBinding : BoolRandomSoundBinding {
  bool ExecuteOnValueChange = false;
  void ApplyNewValue(bool value) override {
    // Without ExecuteOnValueChange a change of the answer does nothing here, not even to the
    // base's flag.
    if (ExecuteOnValueChange) BoolRandomSoundBinding::ApplyNewValue(value);
  }
  void OnPointerClick(PointerEvent&) override {
    // Names the base's method on purpose: the override above would drop the call when
    // ExecuteOnValueChange is off. A click before the first answer is ignored.
    if (auto value = GetCurrentValue()) BoolRandomSoundBinding::ApplyNewValue(*value);
  }
};
REFLECT(BoolRandomSoundClickBinding, BoolRandomSoundBinding, ExecuteOnValueChange)

}  // namespace binding
