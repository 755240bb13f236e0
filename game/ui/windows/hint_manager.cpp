/*
 * Places one hint at a time in the scene and makes sure that its callback runs once it is gone.
 * ShowHint hides the hint before it, loads the view and puts it in place; a click elsewhere, a
 * timer, the closing of the page or the loss of the view ends it. These ways meet in OnGone, which
 * resets the state and runs the callback. The counter `turn` tells a late task that its hint is no
 * longer the current one. The bindings at the end start hints from a click or from a message.
 */
#include "game/ui/windows/hint_manager.h"

#include "engine/assets/template.h"
#include "engine/async/waits.h"
#include "engine/motion/clip.h"
#include "engine/ui/layout.h"
#include "game/binding/lists/collection_binding.h"
#include "game/foundation/events_manager.h"
#include "game/ui/windows/history_window_manager.h"

namespace ui {

REFLECT_ENUM(HintAlignment, Top, Bottom, Left, Right, BottomLeft, None)
REFLECT(HintData, Context)
REFLECT(HintView, Component, body, tail, tailOffset)
REFLECT(BaseHintHider, Component)
REFLECT(HintManager, Component, backgroundCollider, hintParent, HideHint)

// ---- the bubble ----

void HintView::SetAlignment(HintAlignment alignment, bool isAbove) {
  // With None the view keeps the layout that it was made with.
  if (alignment == HintAlignment::None || !body || !tail) return;
  Anchors bubble = body->RectAnchors(), pointer = tail->RectAnchors();
  float degrees = 90;
  bubble.Pivot = pointer.Min = {.5f, 1};
  pointer.Position = {0, tailOffset};
  if (alignment == HintAlignment::Left || alignment == HintAlignment::Right) {
    bool isRight = alignment == HintAlignment::Right;
    bubble.Pivot = pointer.Min = {isRight ? 1.f : 0.f, .5f};
    pointer.Position = {isRight ? tailOffset : -tailOffset, 0};
    degrees = isRight ? 0 : 180;
  } else if (alignment == HintAlignment::BottomLeft) {
    auto* grid = Object().GetBelow<GridBinding>(true);
    // The bubble moves left and its tail moves right by the same length, so the tail still points
    // at the thing. Three children give 3 * 90 - 90 = 180.
    float aside = grid ? static_cast<float>(grid->Object().ChildCount()) * 90 - 90 : 0;
    bubble.Position.x -= aside;
    pointer.Position.x = aside;
  } else if (isAbove) {
    constexpr float Thing = 128;  // over which it stands now
    // With its pivot at the lower edge the bubble grows upwards, away from the thing below it.
    bubble.Pivot = pointer.Min = {.5f, 0};
    bubble.Position.y += Thing;
    pointer.Position = {0, -tailOffset - 12};
    degrees = -90;
  }
  // Equal Min and Max tie the tail to one point of its parent, so it doesn't stretch with it.
  pointer.Max = pointer.Min;
  body->SetRectAnchors(bubble);
  tail->SetRectAnchors(pointer);
  tail->SetLocalRotation(Quat::Around({0, 0, 1}, degrees));
}

void HintView::SetPreferedWidth(float width) {
  if (auto* element = body ? body->Get<LayoutElement>() : nullptr) element->Preferred.x = width;
}

void HintView::HideHint() {
  auto* hider = Get<BaseHintHider>();
  if (!hider || !hider->IsActive()) return Object().DestroyNow();
  // The node may be destroyed by others while the hider is still at work, so a Ref is kept and
  // checked.
  hider->HideHint([object = Ref<Node>(Object())] {
    if (object) object->DestroyNow();
  });
}

void HintView::OnDestroy() {
  // After HideHint the manager has let go of this view already and ignores the call; it matters
  // when the view is destroyed from elsewhere.
  if (auto* hints = Container::Find<HintManager>()) hints->OnViewLost(*this);
}

struct AnimationHintHider : BaseHintHider {
  std::string ClipName;

  void HideHint(std::function<void()> onComplete) override {
    StopTasks();
    Run(Hide(std::move(onComplete)));
  }

private:
  Task<> Hide(std::function<void()> onComplete) {
    if (auto* animations = Get<ClipPlayer>()) {
      animations->Rewind(ClipName);
      co_await animations->Play(ClipName);
    }
    if (onComplete) onComplete();
  }
};
REFLECT(AnimationHintHider, BaseHintHider, ClipName)

// ---- the manager ----

void HintManager::OnWake() {
  Container::Register(*this);
  backgroundCollider->SetActive(false);
}

void HintManager::SetEnabled(bool value) {
  if (std::exchange(isEnabled, value) && !value) HideHint();
}

Task<> HintManager::ShowHint(std::shared_ptr<HintData> data, Vec3 worldPosition, HintAlignment alignment,
                             float preferedWidth, float hideTime, std::function<void()> hintHideAction) {
  // The previous hint goes first, so its callback runs before anything of the new one. It also
  // raises `turn`, so the number for this call is taken afterwards.
  HideHint();
  int mine = ++turn;
  Asset<Template> view;
  if (isEnabled) view = co_await Load<Template>(data->Path);
  if (isEnabled && !view) Console::Error("There is no hint " + data->Path);
  // While the view loaded, hints may have been switched off or another one asked for. The callback
  // still runs, or whoever waits for it would wait forever.
  if (!view || !isEnabled || mine != turn) {
    if (hintHideAction) hintHideAction();
    co_return;
  }
  Node& object = Instantiate(*view->Root, &*hintParent);
  currentHint = object.Get<HintView>();
  if (!currentHint) currentHint = object.Add<HintView>();
  object.Add<ItemDataContext>()->SetContext(data);
  hideAction = std::move(hintHideAction);
  if (preferedWidth > 0) currentHint->SetPreferedWidth(preferedWidth);
  constexpr float Lowest = -.75f;  // it hangs below the thing where there is room for it
  // Low on the screen the bubble goes above the thing: y = -1 is under the limit and flips it, y =
  // 0 is not.
  currentHint->SetAlignment(alignment, worldPosition.y < Lowest);
  object.SetPosition(worldPosition);
  // The world position may carry a depth of its own; setting the local z to 0 brings the hint back
  // into its parent's plane.
  Vec3 at = object.LocalPosition();
  object.SetLocalPosition({at.x, at.y, 0});
  backgroundCollider->SetActive(true);
  if (hideTime > 0) hideRoutine = HideLater(hideTime);
  auto* windows = Container::Find<HistoryWindowManager>();
  if (auto page = windows ? windows->GetCurrentWindow() : nullptr) Detach(HideWith(page->WhenDestroyed(), mine));
}

// A page may go by itself, as when its event ends.
Task<> HintManager::HideWith(Completion<> pageGone, int shown) {
  co_await pageGone;
  // The page may outlive its hint. If that was shown as turn 5 and has gone since, `turn` is at
  // least 6 and a later hint is left alone.
  if (turn == shown) HideHint();
}

Task<> HintManager::HideLater(float seconds) {
  co_await Delay(seconds);
  HideHint();
}

void HintManager::HideHint() {
  if (!currentHint) return;
  // The pointer is cleared before the view is told. Without a hider the view dies at once and
  // calls OnViewLost, which would otherwise run OnGone a second time.
  std::exchange(currentHint, nullptr)->HideHint();
  OnGone();
}

void HintManager::OnViewLost(HintView& view) {
  if (!(currentHint == &view)) return;
  currentHint = nullptr;
  OnGone();
}

// Everything of the old hint is reset or taken out before the action runs. An action that calls
// ShowHint sets the collider, the callback and the timer anew, and a later reset would wipe them
// out.
void HintManager::OnGone() {
  ++turn;
  if (backgroundCollider) backgroundCollider->SetActive(false);
  auto routine = std::exchange(hideRoutine, {});  // the action may show the next one
  if (auto action = std::exchange(hideAction, nullptr)) action();
  routine.Stop();  // last: it may be what has called
}

// ---- what shows them ----

struct HintBinding : Binding {
  Ref<Node> Pivot;  // what it points at; none: this object
  HintAlignment Alignment = HintAlignment::Top;
  float PreferedWidth = 0, HideTime = 0;

protected:
  void Bind() override { Data(); }  // so that a path that leads nowhere is told
  std::shared_ptr<HintData> Data() {
    auto* from = FindContext();
    // Null when there is no context or the path leads to something other than HintData; both
    // bindings below check this before they show anything.
    return from ? std::dynamic_pointer_cast<HintData>(from->FindContext(GetFullCleanPath(Path), this)) : nullptr;
  }
  Task<> Show(std::function<void()> whenHidden = {}) {
    return Container::Get<HintManager>().ShowHint(Data(), (Pivot ? *Pivot : Object()).Position(), Alignment,
                                                  PreferedWidth, HideTime, std::move(whenHidden));
  }
};

struct HintOnClickBinding : HintBinding {
  void OnPointerDown(PointerEvent&) override {}  // else a button that it lies in takes the press, and no click comes
  void OnPointerClick(PointerEvent&) override {
    if (Data()) Detach(Show());
  }
};
REFLECT(HintOnClickBinding, Binding, Pivot, Alignment, PreferedWidth, HideTime)

// Whoever sends the message goes on when the player has closed the hint.
struct HintEventHandlerBinding : HintBinding {
  std::string eventName;
  int order = 0;

  void OnWake() override {
    subscription =
        Container::Get<EventsManager>().Subscribe(eventName, [this](const Value&) { return OnEvent(); }, order);
  }

private:
  Task<> OnEvent() {
    if (!Data()) co_return;
    Completion<> hidden;
    // Show is over once the hint is visible, or won't be; `hidden` completes when the hint has
    // gone. A hint that could not be shown runs the callback too, so the sender isn't held up.
    co_await Show([hidden] { hidden.Complete(); });
    co_await hidden;
  }
  Subscription subscription;
};
REFLECT(HintEventHandlerBinding, Binding, Pivot, Alignment, PreferedWidth, HideTime, eventName, order)

}  // namespace ui
