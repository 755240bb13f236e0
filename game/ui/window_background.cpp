/*
 * Fades one shared veil in and out behind the shown windows whose scene object carries a
 * WindowBackgroundComponent. The resolver gets each change of a window's visibility, keeps the
 * shown windows as pairs in the order they came, and works out the veil's place anew from all of
 * them. With no pair left the veil fades out. A click on it concerns the newest pair alone.
 */
#include "game/ui/window_background.h"

namespace ui {

REFLECT(WindowBackground, Component, canvas, canvasGroup, imageTransform, duration)
REFLECT(WindowBackgroundComponent, Component, SortingOrder, Distance, DestroyWindowOnClick)

void WindowBackground::Initialize(std::function<void()> to) {
  onClick = std::move(to);
  canvasGroup->Alpha = 0;
  Object().SetActive(false);
}

void WindowBackground::SetDistance(float distance) {
  Vec3 at = imageTransform->LocalPosition();
  imageTransform->SetLocalPosition({at.x, at.y, distance});
}

void WindowBackground::Show() {
  // The resolver calls this on each change while a pair is left, so a veil that is already on must
  // not start its fade again.
  if (std::exchange(isVisible, true)) return;
  tweener.Kill();
  Object().SetActive(true);
  tweener = Tween::Alpha(*canvasGroup, 1, duration).InRealTime();
}

void WindowBackground::Hide() {
  if (!std::exchange(isVisible, false)) return;
  tweener.Kill();
  // The object stays active until the fade ends. Show kills this tween first, else its end would
  // switch off a veil that is wanted again.
  tweener = Tween::Alpha(*canvasGroup, 0, duration).InRealTime().OnEnd([this] { Object().SetActive(false); });
}

// Keeps the veil below every visible window that wants it.
struct WindowBackgroundResolver : Component, IWindowResolver {
  Ref<WindowBackground> windowBackground;

  void OnWake() override { Container::Get<WindowManager>().AddResolver(*this); }
  void OnRegister(WindowManager&) override {
    windowBackground->Initialize([this] { OnBackgroundClick(); });
  }

  void OnWindowVisibilityChanged(Window& window, bool isVisible) override {
    auto* component = window.SceneObject() ? window.SceneObject()->Get<WindowBackgroundComponent>() : nullptr;
    if (!component) return;
    std::erase_if(
        pairs, [&](auto& pair) { return !pair.window || !pair.component || (!isVisible && pair.window == &window); });
    if (isVisible) pairs.push_back({window, component});
    UpdateBackgroundState();
  }

private:
  struct Pair {
    Ref<Window> window;
    Ref<WindowBackgroundComponent> component;
  };
  std::vector<Pair> pairs;

  void UpdateBackgroundState() {
    if (pairs.empty()) return windowBackground->Hide();
    int order = pairs[0].component->SortingOrder;
    float distance = pairs[0].component->Distance;
    // The lowest order and the greatest distance win, even from different windows: orders 10 and
    // 20 with distances 5 and 8 give 10 and 8.
    for (auto& pair : pairs) {
      order = std::min(order, pair.component->SortingOrder);
      distance = std::max(distance, pair.component->Distance);
    }
    windowBackground->SetSortingOrder(order);
    windowBackground->SetDistance(distance);
    windowBackground->Show();
  }

  void OnBackgroundClick() {
    if (pairs.empty() || !pairs.back().component->DestroyWindowOnClick) return;
    if (auto& window = pairs.back().window) window->Destroy();
  }
};
REFLECT(WindowBackgroundResolver, Component, windowBackground)

}  // namespace ui
