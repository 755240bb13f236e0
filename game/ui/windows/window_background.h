#pragma once
#include "engine/motion/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "engine/ui/pointers.h"
#include "game/ui/windows/window_manager.h"

namespace ui {

// The one veil between windows and what they cover.
struct WindowBackground : engine::Component {
  engine::Ref<engine::Canvas> canvas;
  engine::Ref<engine::CanvasGroup> canvasGroup;
  engine::Ref<engine::Node> imageTransform;
  engine::Ref<engine::RawImage> blur;  // what lies below, out of focus
  float duration = .1f;

  void Initialize(std::function<void()> onClick);
  void SetSortingOrder(int order) { canvas->Order = order; }
  void SetDistance(float distance);
  void Show();
  void Hide();
  void OnPointerClick(engine::PointerEvent& event) override {
    if (onClick && !event.Dragging) onClick();
  }
  void OnDrag(engine::PointerEvent&) override {}  // a swipe beside a window is no tap

  void OnLateUpdate() override { Cover(isVisible && canvasGroup->Alpha >= 1 && blur->Texture); }
  void OnDisable() override { Cover(false); }

private:
  void Cover(bool all);  // nobody draws what lies below it
  engine::Task<> TakePicture();
  void Draw(engine::RenderTexture& picture);
  engine::Tween tweener;
  std::function<void()> onClick;
  bool isVisible = false;
};

// On the root of windows that want the veil below them.
struct WindowBackgroundComponent : engine::Component {
  int SortingOrder = 99;  // one below that of its canvas
  float Distance = 0;
  bool DestroyWindowOnClick = false;
};

}  // namespace ui
