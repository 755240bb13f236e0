/*
 * Lets the views of a list enter and leave through their AnimatedItem. While a presenting bind
 * replays the items already there, OnMade delays each entrance by its index; views inserted later
 * show at once. A view without an AnimatedItem is destroyed directly when it leaves.
 */
#include "game/binding/lists/animated_grids.h"

namespace binding {

REFLECT(AnimatedGridBinding, GridBinding)
REFLECT(PresentationGridBinding, AnimatedGridBinding, Interval, Delay)

void AnimatedGridBinding::OnMade(Node& view, int) {
  if (auto* item = view.Get<AnimatedItem>()) item->Show();
}

void AnimatedGridBinding::Leave(Node& view) {
  if (auto* item = view.Get<AnimatedItem>()) item->Leave();
  else view.DestroyNow();
}

void AnimatedGridBinding::OnItemsClear() {
  for (auto& view : std::exchange(items, {}))
    if (view) Leave(*view);
}

void PresentationGridBinding::Bind() {
  isPresenting = Interval > 0;
  AnimatedGridBinding::Bind();
  isPresenting = false;
}

void PresentationGridBinding::OnMade(Node& view, int index) {
  if (!isPresenting) return AnimatedGridBinding::OnMade(view, index);
  // With an Interval of .1 and no Delay, item 3 shows after .3 seconds.
  Detach(ShowItem(view.Get<AnimatedItem>(), Interval * static_cast<float>(index) + Delay));
}

Task<> PresentationGridBinding::ShowItem(Ref<AnimatedItem> item, float delay) {
  co_await engine::Delay(delay);
  if (item) item->Show();
}

void PresentationGridBinding::PlayPaletteAnimation(int selectedColor) {
  StopPaletteAnimation();
  wave = Run(Bounce(selectedColor));
}

Task<> PresentationGridBinding::Bounce(int selectedColor) {
  for (;; co_await engine::Delay(1.2))
    for (int i = 0; i < std::ssize(items); ++i) {
      // The selected item and empty places still use up their .07 seconds, so the wave keeps its
      // pace.
      auto* item = i != selectedColor && items[i] ? items[i]->Get<AnimatedItem>() : nullptr;
      if (item) item->StartBouncing();
      co_await engine::Delay(.07);
    }
}

}  // namespace binding
