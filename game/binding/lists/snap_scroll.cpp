/*
 * Lets a row of items be dragged and thrown, then draws the nearest one to the middle and scales
 * items by their distance from it. `Prepare` finds the scroll view on first use and adopts the
 * children already there; until then the update does nothing. Whatever changes `items` calls
 * `Arrange`, which places them `Size` apart from the content's origin, so that a content position
 * of -Size * i means item i is in the middle.
 */
#include "game/binding/lists/snap_scroll.h"

#include "engine/core/time.h"
#include "game/foundation/scene_utils.h"

namespace binding {

REFLECT(SnapScroll, Component, Size, SnapSpeed, ScaleDistance, MinScale, MaxScale, ScaleSpeed, ScrollVelocityThreshold)

namespace {

// How much of its way a value goes in this frame. The speeds are meant for steps of 0.02 s.
float Step(float speed) {
  float f = Clamp01(speed * .02f);
  return 1 - std::pow(1 - f * f * (3 - 2 * f), Time::Delta() / .02f);
}

}  // namespace

void SnapScroll::SetCurrentIndex(std::optional<int> index) {
  // The new value is stored before the event goes out, so handlers read the new index, and setting
  // the same one again is silent.
  if (std::exchange(currentIndex, index) != index) OnCurrentIndexChanged();
}

bool SnapScroll::Prepare() {
  if (scroll) return scroll->Content.Get();
  scroll = Get<ScrollView>();
  if (!scroll || !scroll->Content) throw std::runtime_error("there is no scroll view with content");
  for (auto& child : scroll->Content->Children()) items.emplace_back(child.get());
  Arrange();
  return true;
}

// The content reaches so far that its first and last item can stand in the middle, and has its origin at the first.
void SnapScroll::Arrange() {
  if (!scroll || !scroll->Content) return;
  Node& content = *scroll->Content;
  // The position is remembered and put back below, because new anchors, pivot and size could move
  // the content under the user.
  float x = content.LocalPosition().x, view = Object().Size().x;
  float width = view + Size * static_cast<float>(std::max<int>(0, static_cast<int>(items.size()) - 1));
  Anchors anchors = content.RectAnchors();
  anchors.Min.x = anchors.Max.x = .5f;
  // With a view of 600, a `Size` of 200 and 4 items the width is 1200 and the pivot 300 / 1200 =
  // .25. The origin then lies half a view from the left edge, and the last item, at 600, half a
  // view from the right one.
  anchors.Pivot.x = width > 0 ? view / 2 / width : .5f;
  anchors.Size.x = width;
  content.SetRectAnchors(anchors);
  content.SetLocalPosition({x, 0, 0});
  for (std::size_t i = 0; i < items.size(); ++i)
    if (items[i]) items[i]->SetLocalPosition({Size * static_cast<float>(i), 0, 0});
}

void SnapScroll::Insert(int index, Node& item) {
  // This must come before the item gets its parent, else the first call would find it among the
  // children and list it twice.
  if (!Prepare()) return;
  item.SetParent(scroll->Content.Get(), Placement::KeepLocal);
  item.SetLocalScale({1, 1, 1});
  item.SetLocalRotation({});
  items.emplace(items.begin() + std::clamp(index, 0, static_cast<int>(items.size())), &item);
  Arrange();
}

void SnapScroll::Remove(int index) {
  if (index < 0 || index >= static_cast<int>(items.size())) return;
  auto item = items[index];
  items.erase(items.begin() + index);
  if (item) item->DestroyNow();
  Arrange();
}

void SnapScroll::Clear() {
  items.clear();
  if (Prepare()) DestroyChildren(*scroll->Content);
  Arrange();
  SetCurrentIndex({});
}

void SnapScroll::OnBeginDrag(PointerEvent&) {
  isDragging = true;
  if (scroll) scroll->Inertia = true;
}

void SnapScroll::OnUpdate() {
  if (!scroll || !scroll->Content || Size <= 0) return;
  Node& content = *scroll->Content;
  const float x = content.LocalPosition().x;
  // Size 200 and x = -430 give 2.15, so item 2. Beyond the ends the first or last item counts, and
  // an empty row gives -1.
  const int count = static_cast<int>(items.size()),
            at = std::max(std::min(ToInt(Round(-x / Size)), count - 1), count ? 0 : -1);
  SetCurrentIndex(at);

  for (auto& item : items) {
    if (!item) continue;
    float distance = std::abs(x + item->LocalPosition().x);
    // The scale falls with the distance: a `ScaleDistance` of 100 gives .8 at 125, held between
    // `MinScale` and `MaxScale`. Right in the middle the division is avoided.
    float target = std::max(MinScale, std::min(MaxScale, distance > 0 ? ScaleDistance / distance : MaxScale));
    float now = item->LocalScale().x, to = Lerp(now, target, Step(ScaleSpeed));
    if (std::abs(to - target) < .001f) to = target;
    if (to != now) item->SetLocalScale({to, to, 1});
  }

  // Scaling goes on under the finger, but snapping would pull against it.
  if (isDragging) return;
  if (x >= 0 || x <= -Size * static_cast<float>(count)) scroll->Inertia = false;
  // `at` is checked against the present size, since handlers of the index change may have altered
  // the items. While the throw is still fast the scroll view keeps moving the content; below the
  // threshold inertia is switched off so that it doesn't work against the snapping.
  if (at < 0 || at >= static_cast<int>(items.size()) || std::abs(scroll->Velocity.x) >= ScrollVelocityThreshold) return;
  scroll->Inertia = false;
  float target = -Size * static_cast<float>(at), to = Lerp(x, target, Step(SnapSpeed));
  if (std::abs(to - target) < .05f) to = target;
  if (to != x) content.SetLocalPosition({to, 0, 0});
}

}  // namespace binding
