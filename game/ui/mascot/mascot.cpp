/*
 * Shows a mascot with a speech bubble and lets her go again, through three layers that share one
 * interface. The outermost picks the original or the one put in its place; the lazy one loads the
 * view for Show or CreateWidget and destroys it once Hidden is raised; the view itself moves,
 * speaks and animates. Hide only starts a delayed task, which Show, Say with words or CreateWidget
 * cancel, so she can be called back. The outer layers keep modifications too, for views that come
 * later.
 */
#include "game/ui/mascot/mascot.h"

#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "game/foundation/service.h"
#include "game/platform/asset_service.h"
#include "game/ui/windows/history_window_manager.h"

namespace ui {

REFLECT_ENUM(MascotAlignment, Left, Center, Right)
REFLECT_ENUM(MascotAnimation, Clapping)
REFLECT(MascotBubble, Component, bubble, content, tail, bubbleRange, tailRange)
REFLECT(Mascot, Component, leftMascotPoint, centerMascotPoint, rightMascotPoint, mascotPivot, canvas, bubble,
        mascotAnimator, bubbleText, mascotBubble, hideDuration)

SERVICE(IMascot, [] {
  return std::static_pointer_cast<IMascot>(
      std::make_shared<OverridableMascot>(std::make_shared<LazyMascot>("UI/Mascot/Mascot")));
})

static const char* const NobodyIsShown = "Нельзя поменять alignment, когда маскот скрыт";

// At 0 the bubble hangs by its left edge at -43.138, and the tail is 40.6 to the right of its
// parent's left end. At .5 both are at 0, and at 1 they mirror the first case. The content keeps
// its x; only its pivot changes.
void MascotBubble::SetAlignment(float alignment) {
  Alignment = alignment;
  auto set = [&](Node& node, float x, bool isTail) {
    Anchors anchors = node.RectAnchors();
    if (isTail) anchors.Min = anchors.Max = {alignment, 0};
    else anchors.Pivot.x = alignment;
    anchors.Position.x = x;
    node.SetRectAnchors(anchors);
  };
  set(*bubble, bubbleRange.Lerp(alignment), false);
  set(*content, content->RectAnchors().Position.x, false);
  set(*tail, tailRange.Lerp(alignment), true);
}

// ---- the one who is seen ----

Node& Mascot::GetMascotPoint(MascotAlignment alignment) const {
  switch (alignment) {
    case MascotAlignment::Left: return *leftMascotPoint;
    case MascotAlignment::Center: return *centerMascotPoint;
    case MascotAlignment::Right: return *rightMascotPoint;
  }
  throw std::invalid_argument("alignment");
}

// Relies on the enumeration running from -1 to 1: Left gives 0, Center .5 and Right 1.
static float TowardsMiddle(MascotAlignment alignment) { return (static_cast<float>(alignment) + 1) / 2; }

// Where she stood before is where she belongs: on a picture's last page that is below windows, too.
void Mascot::StandBehindWindows(bool isBehind) {
  constexpr int Behind = 98;  // windows have 100, and their veil 99
  auto& order = canvas->Get<Canvas>()->Order;
  // An order above 98, say 120, is saved, lowered to 98 and later put back. A lower one, say 15,
  // fits neither branch and stays.
  if (isBehind && order > Behind) orderBefore = std::exchange(order, Behind);
  else if (!isBehind && order == Behind) order = orderBefore;
}

void Mascot::Show(MascotAlignment alignment) {
  auto& point = GetMascotPoint(alignment);
  Object().SetActive(true);
  StandBehindWindows(false);
  // Stops a departure that still waits, or its Hidden would take her away after she has come back.
  StopTasks();
  moving.Kill();
  mascotPivot->SetParent(&point, Placement::KeepLocal);
  mascotPivot->SetLocalPosition({});
  mascotAnimator->Set("Position", static_cast<float>(alignment));
  mascotAnimator->SetTrigger("Show");
  // Moves the animator on at once, so that the new position and trigger don't wait for its next
  // turn.
  mascotAnimator->Update(static_cast<float>(Time::Delta()));
  currentAlignment = alignment;
  mascotBubble->SetAlignment(TowardsMiddle(alignment));  // so that all of it is on the screen
}

void Mascot::SetAlignment(MascotAlignment alignment) {
  if (!currentAlignment) throw std::logic_error(NobodyIsShown);
  auto& point = GetMascotPoint(alignment);
  if (currentAlignment == alignment) return;
  // Keeps her place in the world, so that the slide to the new point starts where she stands. Show
  // keeps the local place instead, as it puts her there at once.
  mascotPivot->SetParent(&point, Placement::KeepWorld);
  mascotAnimator->Set("Position", static_cast<float>(alignment));
  currentAlignment = alignment;
  moving.Kill();
  moving = Tween::Move(*mascotPivot, {}, .3f);
  SetBubbleAlignment(TowardsMiddle(alignment));
}

void Mascot::SetBubbleAlignment(float alignment) {
  turning.Kill();
  // A closed bubble jumps. An open one turns from its present alignment, even halfway through an
  // earlier turn.
  if (!bubble->IsActive()) return mascotBubble->SetAlignment(alignment);
  turning = Tween::Value(*mascotBubble, mascotBubble->Alignment, alignment, 1,
                         [this](float now) { mascotBubble->SetAlignment(now); });
}

void Mascot::Hide() {
  StopTasks();
  if (!Object().IsActive()) return;
  mascotAnimator->SetTrigger("Hide");
  Say({});
  ShowThumbsUp(false);
  mascotAnimator->Set("Finish", 0);
  // From here on SetAlignment throws, though she is still there until the delay is over.
  currentAlignment.reset();
  moving.Kill();
  auto window = Container::Get<HistoryWindowManager>().GetCurrentWindow();
  StandBehindWindows(window && window->State() == VisibilityState::Showing);  // it covers whoever goes
  Run(HideLater());
}

Task<> Mascot::HideLater() {
  co_await Delay(hideDuration);
  // Only raises the event; removing the view is up to whoever listens.
  Hidden();
}

void Mascot::Say(const std::string& text) {
  if (!text.empty()) StopTasks();  // whoever was about to go stays
  mascotAnimator->Set("IsTalking", !text.empty());
  bubble->SetActive(!text.empty());
  if (text.empty()) return;
  bubbleText->Value = text;
  StandBehindWindows(false);
}

void Mascot::PlayAnimation(MascotAnimation animation) {
  if (animation != MascotAnimation::Clapping) throw std::invalid_argument("animation");
  mascotAnimator->SetTrigger("Finish");
}

void Mascot::ApplyModification(std::shared_ptr<IMascotModification> modification) {
  modification->Apply(*this);
  modifications.push_back(std::move(modification));
}

void Mascot::RemoveModifications() {
  // The list is emptied before the first Revert, so none is reverted twice if one of them asks for
  // removal again.
  for (auto& modification : std::exchange(modifications, {})) modification->Revert();
}

Node& Mascot::CreateWidget(const Node& widget) {
  StopTasks();
  return Instantiate(widget, &*canvas);
}

// ---- whoever comes when he is wanted ----

LazyMascot::~LazyMascot() {
  if (view) view->Object().Destroy();
}

Mascot& LazyMascot::View() {
  if (view) return *view;
  auto loaded = LoadNow<Template>(resourceName);
  if (!loaded) throw std::runtime_error("Ассет с именем " + resourceName + " не загружен");
  view = platform::AssetService::GetAssetInstanceSync(resourceName).Get<Mascot>();
  hidden = view->Hidden.Subscribe([this] {
    hidden.End();
    // The reference is emptied before the object goes, so the next Show loads a new view.
    std::exchange(view, nullptr)->Object().Destroy();
  });
  // A new view knows none of the modifications, so those that still hold are applied before it is
  // used.
  for (auto& modification : modifications) view->ApplyModification(modification);
  return *view;
}

// For calls that make no sense without a view. Hide, Say and their like do nothing then.
Mascot& LazyMascot::Shown() const {
  if (!view) throw std::logic_error(NobodyIsShown);
  return *view;
}

void LazyMascot::Hide() {
  if (view) view->Hide();
}
void LazyMascot::Say(const std::string& text) {
  if (view) view->Say(text);
}
void LazyMascot::ShowThumbsUp(bool show) {
  if (view) view->ShowThumbsUp(show);
}
void LazyMascot::PlayAnimation(MascotAnimation animation) {
  if (view) view->PlayAnimation(animation);
}

void LazyMascot::ApplyModification(std::shared_ptr<IMascotModification> modification) {
  modifications.push_back(modification);
  if (view) view->ApplyModification(std::move(modification));
}

void LazyMascot::RemoveModifications() {
  modifications.clear();
  if (view) view->RemoveModifications();
}

// ---- whoever takes his place ----

void OverridableMascot::OverrideMascot(std::shared_ptr<IMascot> overrideMascot) {
  other = std::move(overrideMascot);
  // The newcomer catches up with what was applied before it came.
  for (auto& modification : modifications) other->ApplyModification(modification);
}

void OverridableMascot::ApplyModification(std::shared_ptr<IMascotModification> modification) {
  modifications.push_back(modification);
  // The original gets it even while it is replaced, so that it is up to date when the override
  // goes.
  original->ApplyModification(modification);
  if (other) other->ApplyModification(std::move(modification));
}

void OverridableMascot::RemoveModifications() {
  modifications.clear();
  original->RemoveModifications();
  if (other) other->RemoveModifications();
}

void PositionMascotModification::Apply(Mascot& mascot) {
  point = mascot.GetMascotPoint(alignment);
  Vec2 at = point->RectAnchors().Position;
  // Kept for Revert and measured anew at each Apply. With an offset of 200, a point at 260 moves
  // to 460.
  before = at;
  moving = Tween::MoveAnchored(*point, {at.x + offset, at.y - down}, .1f);
}

void PositionMascotModification::Revert() {
  // The way out has to stop first, or it would pull against the way back. The point may have gone
  // with its mascot.
  moving.Kill();
  if (point) Tween::MoveAnchored(*point, before, .1f);
}

}  // namespace ui
