#pragma once
#include <variant>

#include "engine/motion/tween.h"
#include "game/ui/elements/mvvm_element.h"

namespace ui {

enum class ScrollBorderType { Left = 0, Right = 10, Center = 20 };

struct ScrollerElementView : ViewFacade {
  engine::Ref<engine::ScrollView> ScrollRect;
  engine::Ref<engine::Slider> Scrollbar;       // moves with it; may be missing
  bool IsWaitUntilContentReady = false;        // scrolls to elements when the content has its size
  engine::Ref<engine::Node> ElementContainer;  // whose children are the elements
  engine::Ref<engine::Node> Bounds;            // what is in sight
};

// Its place in the container, or the id of a BehaviourElement.
using ScrollTarget = std::variant<int, std::string>;

class ScrollerElementLogic;

// A row that scrolls to its elements. Places are fractions of the width in sight.
class ScrollerElementModel : public MvvmElement<ScrollerElementLogic> {
public:
  using MvvmElement::MvvmElement;
  // Over when it has arrived, or when it is sent elsewhere.
  engine::Task<> ScrollToElement(ScrollTarget element, float place, float duration, ScrollBorderType border);
  engine::Task<> ScrollTo(float position, float duration);
  void ScrollToElement(ScrollTarget element, float place, ScrollBorderType border) {
    Detach(ScrollToElement(std::move(element), place, 0, border));
  }
  void ScrollTo(float position) { Detach(ScrollTo(position, 0)); }
  void SetLocked(bool value);  // then fingers don't move it
  bool IsLocked() const;
};

class ScrollerElementLogic : public LockableViewLogic<ScrollerElementView, ScrollerElementModel> {
public:
  engine::Task<> ScrollToElement(ScrollTarget element, float place, float duration, ScrollBorderType border);
  engine::Task<> ScrollTo(float position, float duration);
  engine::ScrollView* ScrollRect() const { return View ? View->ScrollRect.Get() : nullptr; }

private:
  void InitializeInternal() override;
  void DeInitializeInternal() override { activeTween.Kill(); }
  engine::Node* Find(const ScrollTarget& element) const;
  float PositionOf(const engine::Node* element, ScrollBorderType border, float place) const;
  engine::Tween activeTween;
  bool isSyncing = false;
};

}  // namespace ui
