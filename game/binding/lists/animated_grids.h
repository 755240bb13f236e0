#pragma once
#include "game/binding/lists/animated_items.h"
#include "game/binding/lists/collection_binding.h"

namespace binding {

// The template's root has an AnimatedItem: views come with their entrance and leave with their exit.
struct AnimatedGridBinding : GridBinding {
protected:
  void OnMade(engine::Node& view, int index) override;
  void Leave(engine::Node& view) override;
  void OnItemsClear() override;
};

// What is in the list at first comes one after the other.
struct PresentationGridBinding : AnimatedGridBinding {
  float Interval = .1f, Delay = 0;

  PresentationGridBinding() { RespectSorting = true; }
  void PlayPaletteAnimation(int selectedColor);  // a wave of bounces over all but the selected one, again and again
  void StopPaletteAnimation() { wave.Stop(); }

protected:
  void Bind() override;
  void OnMade(engine::Node& view, int index) override;

private:
  engine::Task<> ShowItem(engine::Ref<AnimatedItem> item, float delay);
  engine::Task<> Bounce(int selectedColor);
  Running wave;
  bool isPresenting = false;
};

}  // namespace binding
