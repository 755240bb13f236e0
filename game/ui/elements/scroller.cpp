/*
 * Moves a horizontal scroll view to a position or to an element, at once or with a tween, and
 * keeps a scrollbar in step with it. The model passes calls on to its logic; the logic finds the
 * element, turns its place into a scroll position from 0 to 1 and hands that to ScrollTo. All
 * scrolling by code goes through there, so one activeTween is enough.
 */
#include "game/ui/elements/scroller.h"

#include "engine/ui/layout.h"
#include "game/foundation/container.h"
#include "game/ui/elements/elements.h"
#include "game/ui/touch/screen_layout.h"

namespace ui {

REFLECT_ENUM(ScrollBorderType, Left, Right, Center)
REFLECT(ScrollerElementView, ViewFacade, ScrollRect, Scrollbar, IsWaitUntilContentReady, ElementContainer, Bounds)

// ---- for its owner ----

Task<> ScrollerElementModel::ScrollToElement(ScrollTarget element, float place, float duration,
                                             ScrollBorderType border) {
  // Before it has a view there is no logic, and the request is dropped rather than kept for later.
  return Logic() ? Logic()->ScrollToElement(std::move(element), place, duration, border) : Task<>();
}
Task<> ScrollerElementModel::ScrollTo(float position, float duration) {
  return Logic() ? Logic()->ScrollTo(position, duration) : Task<>();
}
void ScrollerElementModel::SetLocked(bool value) {
  if (auto* view = Logic() ? Logic()->ScrollRect() : nullptr) view->SetEnabled(!value);
}
bool ScrollerElementModel::IsLocked() const {
  auto* view = Logic() ? Logic()->ScrollRect() : nullptr;
  return view && !view->IsEnabled();
}

// ---- how it is done ----

void ScrollerElementLogic::InitializeInternal() {
  if (!View->Scrollbar || !View->ScrollRect) return;
  Subscriptions.ListenEvent(View->ScrollRect->Scrolled, [this] {
    // Moving one control may report back through the other. The flag stops that second call, so
    // the two don't set each other in turn.
    if (std::exchange(isSyncing, true)) return;
    View->Scrollbar->SetValue(View->ScrollRect->Position().x);
    isSyncing = false;
  });
  Subscriptions.ListenEvent(View->Scrollbar->Changed, [this](float value) {
    if (std::exchange(isSyncing, true)) return;
    View->ScrollRect->SetPosition({value, View->ScrollRect->Position().y});
    isSyncing = false;
  });
}

Task<> ScrollerElementLogic::ScrollTo(float position, float duration) {
  auto* view = ScrollRect();
  if (!view) co_return;
  // An earlier tween would go on writing positions against this one, so it is ended even when the
  // new move is a jump.
  activeTween.Kill();
  view->Stop();
  if (duration <= 0) {
    view->SetPosition({position, view->Position().y});
    co_return;
  }
  activeTween = Tween::Value(*view, view->Position().x, position, duration,
                             [view](float x) { view->SetPosition({x, view->Position().y}); });
  co_await activeTween.Ended();
}

Task<> ScrollerElementLogic::ScrollToElement(ScrollTarget element, float place, float duration,
                                             ScrollBorderType border) {
  if (View && View->IsWaitUntilContentReady) co_await WaitUntilContentReady(ScrollRect());
  // An element that isn't found gives position 0, so the row goes to its start.
  co_await ScrollTo(PositionOf(Find(element), border, place), duration);
}

Node* ScrollerElementLogic::Find(const ScrollTarget& element) const {
  if (auto* index = std::get_if<int>(&element))
    return View && View->ElementContainer ? View->ElementContainer->Child(*index) : nullptr;
  auto* found = Container::Get<ElementManager>().FindElement(std::get<std::string>(element));
  return found ? &found->Object() : nullptr;
}

float ScrollerElementLogic::PositionOf(const Node* element, ScrollBorderType border, float place) const {
  if (!element || !View || !View->Bounds || !ScrollRect() || !ScrollRect()->Content) return 0;
  Node& content = *ScrollRect()->Content;
  // Sizes are read right below, so the layout has to be up to date first.
  LayoutNow(content);
  float inSight = View->Bounds->Size().x, hidden = content.Size().x - inSight;
  // When all of the content fits there is nothing to scroll, and the division below would have no
  // valid divisor.
  if (hidden <= 0) return 0;
  Rect shape = element->LocalRect();
  // The way leads through world space because the element need not be a direct child of the
  // content.
  float at = element->ToWorld({shape.x, 0, 0}).x;
  at = content.ToLocal({at, 0, 0}).x - content.LocalRect().x;  // from the content's left edge
  if (border == ScrollBorderType::Right) at += shape.width;
  if (border == ScrollBorderType::Center) at += shape.width / 2;
  // With content 1000 wide and 400 in sight, 600 are hidden. An element at 500 that is 100 wide
  // has its centre at 550; for place 0.5 that gives (550 - 200) / 600, about 0.58. The clamp keeps
  // the last elements from asking for more than the end.
  return Clamp01((at - inSight * place) / hidden);
}

}  // namespace ui
