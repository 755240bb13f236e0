/*
 * Fades a veil in and out between windows and what they cover, with a blurred picture of the
 * covered part on it. WindowBackgroundResolver hears of windows that come and go, keeps those
 * whose view asks for the veil, and sets its order and distance from them. Once the veil is opaque
 * and has its picture, cameras that draw to the screen leave out what lies below; when it starts
 * to fade out they draw it again.
 */
#include "game/ui/windows/window_background.h"

#include "engine/async/waits.h"
#include "engine/device/window.h"
#include "engine/render/camera.h"
#include "engine/scene/scene.h"

namespace ui {

REFLECT(WindowBackground, Component, canvas, canvasGroup, imageTransform, blur, duration)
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
  if (std::exchange(isVisible, true)) return;
  // A fade-out still under way would at its end drop the picture and switch the object off.
  tweener.Kill();
  Object().SetActive(true);
  Run(TakePicture());
  tweener = Tween::Alpha(*canvasGroup, 1, duration).With(Ease::Linear).InRealTime();
}

void WindowBackground::Hide() {
  if (!std::exchange(isVisible, false)) return;
  tweener.Kill();
  tweener = Tween::Alpha(*canvasGroup, 0, duration).With(Ease::Linear).InRealTime().OnEnd([this] {
    blur->Texture = nullptr;
    Object().SetActive(false);
  });
}

// Cameras of rooms go on: the picture that they leave has to be there as soon as the veil goes.
void WindowBackground::Cover(bool all) {
  for (auto* camera : Scene::All<Camera>()) {
    bool isCovered = all && camera->IsActive() && !camera->Target && !camera->Painter;
    camera->FromOrder = isCovered ? canvas->Order : std::numeric_limits<int>::min();
  }
}

// All that lies below it.
void WindowBackground::Draw(RenderTexture& picture) {
  auto cameras = Scene::All<Camera>();
  std::ranges::sort(cameras, {}, &Camera::Depth);
  for (auto* camera : cameras) {
    if (!camera->IsActive() || camera->Target) continue;
    camera->BelowOrder = canvas->Order;
    // Cover may have set FromOrder to the very order that BelowOrder now has, which would leave
    // nothing to draw; it is lifted for this picture and put back.
    int from = std::exchange(camera->FromOrder, std::numeric_limits<int>::min());
    camera->Render(picture);
    camera->BelowOrder = std::numeric_limits<int>::max();
    camera->FromOrder = from;
  }
}

// Made smaller and larger again step by step, it blurs.
Task<> WindowBackground::TakePicture() {
  co_await EndOfFrame();
  if (!engine::Window::IsOpen() || !blur) co_return;
  // A screen of 1920x1080 goes through 480x270, 240x135, 120x67, 60x33, 120x67 and 240x135. The
  // cameras draw into the first; the others are filled by copying.
  constexpr int Divisors[] = {4, 8, 16, 32, 16, 8};
  std::shared_ptr<RenderTexture> picture;
  for (int divisor : Divisors) {
    Int2 size{std::max(1, Screen::Size().x / divisor), std::max(1, Screen::Size().y / divisor)};
    auto next = std::make_shared<RenderTexture>(size, picture ? 0 : 24);
    if (picture) next->CopyFrom(*picture);
    else Draw(*next);
    picture = next;
  }
  blur->Texture = picture;
  blur->Object().SetActive(true);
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
    // Also drops windows and components that have gone in the meantime. A window shown twice
    // stands here twice, and one hide removes both.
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
    // The lowest order and the largest distance win: orders 99 and 50 give 50, distances 0 and 10
    // give 10.
    int order = pairs[0].component->SortingOrder;
    float distance = pairs[0].component->Distance;
    for (auto& pair : pairs) {
      order = std::min(order, pair.component->SortingOrder);
      distance = std::max(distance, pair.component->Distance);
    }
    windowBackground->SetSortingOrder(order);
    windowBackground->SetDistance(distance);
    windowBackground->Show();
  }

  void OnBackgroundClick() {
    // The window shown last decides alone; if it doesn't want the click, the others don't get it.
    if (pairs.empty() || !pairs.back().component->DestroyWindowOnClick) return;
    if (auto& window = pairs.back().window) window->Destroy();
  }
};
REFLECT(WindowBackgroundResolver, Component, windowBackground)

}  // namespace ui
