/*
 * Follows the selection of a collection and scrolls the view beside it so that the chosen cell
 * stands in the middle.
 */
#include "engine/motion/tween.h"
#include "engine/ui/controls.h"
#include "engine/ui/layout.h"
#include "game/binding/binding.h"

namespace world {

// Beside a ScrollView whose cells are all of one size: brings the one that is selected into its middle.
struct ScrollToSelectedCellBinding : binding::Binding {
  float Duration = 1;

protected:
  void Bind() override {
    collection = FindCollection(Path);
    if (collection) subscriptions.push_back(collection->OnSelectionChange.Subscribe([this] { Scroll(); }));
  }
  void Unbind() override {
    Binding::Unbind();
    collection = nullptr;
  }

private:
  std::shared_ptr<AnyCollection> collection;
  Tween scrolling;

  void Scroll() {
    auto& view = Own<ScrollView>();
    scrolling.Kill();
    view.Stop();
    if (!view.Content || collection->SelectedIndex < 0) return;
    // The layout is done first, since the part in sight is measured from it.
    LayoutNow(*view.Content);
    Vec2 seen = view.PartInSight(), to = view.Position();
    float cells = static_cast<float>(collection->Count()), index = static_cast<float>(collection->SelectedIndex);
    auto part = [&](float inSight) {  // from the first
      // With 10 cells, a fifth in sight and index 5 this is (.55 - .1) / .8 = .5625. Index 0 would
      // give less than 0 and is clamped. When all is in sight, dividing by 1 - inSight is avoided.
      return inSight < 1 ? std::clamp(((index + .5f) / cells - inSight / 2) / (1 - inSight), 0.f, 1.f) : 0;
    };
    if (view.Horizontal) to.x = part(seen.x);
    // Vertical positions count from the bottom, so the first cell is at 1.
    if (view.Vertical) to.y = 1 - part(seen.y);
    scrolling = Tween::Scroll(view, to, Duration);
  }
};
REFLECT(ScrollToSelectedCellBinding, binding::Binding, Duration)

}  // namespace world
