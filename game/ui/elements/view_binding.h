#pragma once
#include "engine/motion/tween.h"
#include "engine/ui/graphic.h"
#include "game/binding/values/variants.h"
#include "game/ui/elements/view_logic.h"

namespace ui {

// Lets a part of a view follow properties of a model, in a logic:
//
//   lit = ActiveBinding(*View->Lamp).Follow([](bool on, bool broken) { return on && !broken; }, Model->IsOn,
//   Model->IsBroken);
//
// It shows their values at once and after each change, until it dies.
template <class V>
class ViewBinding {
public:
  explicit ViewBinding(std::function<void(const V&)> show) : show(std::move(show)) {}

  template <class Function, class... T>
  std::unique_ptr<ViewBinding> Follow(Function value, Property<T>&... properties) && {
    auto made = std::make_unique<ViewBinding>(std::move(*this));
    auto apply = [show = made->show, value, &properties...] { show(value(properties.Value()...)); };
    (made->subscriptions.push_back(properties.OnChange.Subscribe(apply)), ...);
    apply();
    return made;
  }
  std::unique_ptr<ViewBinding> Follow(Property<V>& property) && {
    return std::move(*this).Follow([](const V& value) { return value; }, property);
  }

private:
  std::function<void(const V&)> show;
  std::vector<engine::Subscription> subscriptions;
};

ViewBinding<bool> ActiveBinding(engine::Node& object);
ViewBinding<bool> SizeBinding(engine::Node& object, engine::Vec2 trueSize, engine::Vec2 falseSize);
// By the number of an enumeration's value. The present look stands for all that have no variant.
ViewBinding<int> ColorBinding(engine::Graphic& graphic, std::vector<ColorVariant> variants);
ViewBinding<int> ImageBinding(engine::Image& image, std::vector<ImageVariant> variants);

struct FadeOptions {
  float Duration = .5f;
  bool HideWithoutTween = true;
  engine::Ease FadeEase = engine::Ease::Linear;
};
ViewBinding<bool> FadeBinding(engine::CanvasGroup& group, FadeOptions options = {});
ViewBinding<bool> FadeBinding(engine::Graphic& graphic, FadeOptions options = {});

// Variants that a template sets, for the two above.
struct ColorVariantsHolder : engine::Component {
  std::vector<ColorVariant> Variants;
};
struct ImageVariantsHolder : engine::Component {
  std::vector<ImageVariant> Variants;
};

}  // namespace ui
