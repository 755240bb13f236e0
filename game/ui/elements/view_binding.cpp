/*
 * Makes bindings that write a bool or an int into a part of a view: its activity, size, colour,
 * picture or opacity. Each holds a Ref to its target and does nothing once that is gone.
 */
#include "game/ui/elements/view_binding.h"

namespace ui {

REFLECT(ColorVariantsHolder, Component, Variants)
REFLECT(ImageVariantsHolder, Component, Variants)

ViewBinding<bool> ActiveBinding(Node& object) {
  return ViewBinding<bool>([object = Ref<Node>(object)](bool value) {
    if (object) object->SetActive(value);
  });
}

ViewBinding<bool> SizeBinding(Node& object, Vec2 trueSize, Vec2 falseSize) {
  return ViewBinding<bool>([=, object = Ref<Node>(object)](bool value) {
    if (!object) return;
    Anchors anchors = object->RectAnchors();
    anchors.Size = value ? trueSize : falseSize;
    object->SetRectAnchors(anchors);
  });
}

// Puts what a variant holds into a field of the part, or what was there at first.
template <class Part, class Variant, class Value>
static ViewBinding<int> ChooseVariant(Part& part, std::vector<Variant> variants, Value Variant::* from, Value& into) {
  // The value found now is copied as the fallback, while the field itself is held by reference. It
  // lies inside the part, so the check of part must come before it is touched.
  return ViewBinding<int>([=, part = Ref<Part>(part), otherwise = into, &into](int value) {
    if (!part) return;
    // Keys are compared as text: 3 finds the variant "3", but not "03".
    auto found = std::ranges::find(variants, std::to_string(value), &Variant::Value);
    into = found == variants.end() ? otherwise : (*found).*from;
  });
}
ViewBinding<int> ColorBinding(Graphic& graphic, std::vector<ColorVariant> variants) {
  return ChooseVariant(graphic, std::move(variants), &ColorVariant::Color, graphic.Color);
}
ViewBinding<int> ImageBinding(Image& image, std::vector<ImageVariant> variants) {
  return ChooseVariant(image, std::move(variants), &ImageVariant::Sprite, image.Sprite);
}

template <class Part>
static ViewBinding<bool> Fade(Part& part, float& alpha, FadeOptions options) {
  struct Running : Tween {  // ends with the binding
    Running() = default;
    // A copy would kill the tween in its destructor while the original still needs it.
    Running(const Running&) = delete;
    ~Running() { Kill(); }
    void Start(const Tween& tween) { Tween::operator=(tween); }
  };
  return ViewBinding<bool>([=, &alpha, part = Ref<Part>(part), tween = std::make_shared<Running>()](bool isVisible) {
    // A tween still running would overwrite the alpha set below.
    tween->Kill();
    if (!part) return;
    // Showing starts from 0 and fades in. Hiding fades out from the present alpha, or with
    // HideWithoutTween drops to 0 at once and starts no tween.
    if (isVisible || options.HideWithoutTween) alpha = 0;
    if (isVisible || !options.HideWithoutTween)
      tween->Start(Tween::Alpha(*part, isVisible, options.Duration).With(options.FadeEase));
  });
}
ViewBinding<bool> FadeBinding(CanvasGroup& group, FadeOptions options) { return Fade(group, group.Alpha, options); }
ViewBinding<bool> FadeBinding(Graphic& graphic, FadeOptions options) { return Fade(graphic, graphic.Color.a, options); }

}  // namespace ui
