/*
 * Covers the screen while something changes behind it. LoadingScreen remembers a state, has its
 * view made when one is first needed, and passes state and colour on to it; the view does the
 * moving. LazyLoadingLocationScreen covers a change of place with a window of its own, or takes
 * over the curtain if that was just opening. The LocationChanged handlers at the end close it
 * before the change and open it afterwards. Whoever changes things behind a cover first waits for
 * WhenSettled or WhenClosed.
 */
#include "game/play/loading_screen.h"

#include "engine/async/waits.h"
#include "engine/ui/graphic.h"
#include "engine/walking/walk_mesh.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/continual_queue.h"
#include "game/model/restrictions.h"
#include "game/painting/picture_completion.h"
#include "game/ui/sound/sound_manager.h"
#include "game/ui/windows/window_manager.h"

namespace play {

REFLECT(LoadingScreenView, Component)
REFLECT(CurtainsLoadingScreenView, LoadingScreenView, Left, Right, Middle, EasyColor, HardColor, RandomLevelColor)
REFLECT(LoadingLocationScreen, ui::Window, Percent, HasPercent)
SERVICE(LoadingScreen)
SERVICE(LazyLoadingLocationScreen)

// ---- the curtain ----

void CurtainsLoadingScreenView::SetState(LoadingScreenState state) {
  bool isOpen = state == LoadingScreenState::Hidden;
  float seconds = isOpen ? .4f : .35f;
  Object().SetActive(true);
  Get<HitArea>()->TakesTouches = !isOpen;  // what can be seen between the halves can be touched
  ui::SoundManager::PlayEffect(isOpen ? "curtain-open" : "curtain-close", ui::SoundChannelType::UI);
  Vec2 size = Object().Size();
  // Each half takes this share of the view's width. At a width of 1000 that is 505 when visible,
  // so that the two overlap by 10 and leave no gap, 190 when half visible, and 0 when open.
  size.x *= isOpen ? 0 : state == LoadingScreenState::SemiVisible ? .19f : .505f;
  auto ease = isOpen ? Ease::InOutQuad : Ease::OutCubic;
  left.Kill();  // it may turn round half-way
  left = Tween::Size(*Left, size, seconds).With(ease).InRealTime();
  // An opening carries the OnEnd below, which would switch off the object while it is closing
  // again.
  motion.Kill();
  // IsMoving looks at this half alone; the other runs for the same time.
  motion = Tween::Size(*Right, size, seconds).With(ease).InRealTime();
  Tween::Alpha(*Middle->Get<CanvasGroup>(), state == LoadingScreenState::Visible, .2f).InRealTime();
  if (isOpen) motion.OnEnd([this] { Object().SetActive(false); });
}

void CurtainsLoadingScreenView::SetColor(LoadingScreenColor color) {
  SetColor(color == LoadingScreenColor::Event    ? HardColor
           : color == LoadingScreenColor::Random ? RandomLevelColor
                                                 : EasyColor);
}

void CurtainsLoadingScreenView::SetColor(engine::Color color) {
  for (auto* half : {Left.Get(), Right.Get()}) half->Get<Image>()->Color = color;
}

// One colour over all. It waits a little before it goes, and goes for good.
struct FadeLoadingScreenView : LoadingScreenView {
  float duration = 1, hideDelay = 2;
  void SetState(LoadingScreenState state) override {
    // A hiding that still waits or fades would otherwise destroy the view after it has been asked
    // to show again.
    fading.Stop();
    fading = Show(state != LoadingScreenState::Hidden);
  }
  bool IsMoving() const override { return !fading.IsOver(); }

private:
  Task<> fading;
  Task<> Show(bool isShown) {
    if (!isShown) co_await DelayReal(hideDelay);
    Object().SetActive(true);
    co_await Tween::Alpha(*Get<CanvasGroup>(), isShown ? 1.f : 0.f, duration).InRealTime();
    if (!isShown) Object().Destroy();
  }
};
REFLECT(FadeLoadingScreenView, LoadingScreenView, duration, hideDelay)

void LoadingScreen::SetView(std::string to) {
  // The exchange stores the new path and returns the old one, so naming the same path again keeps
  // the view. After a real change the next Show makes one from the new path.
  if (std::exchange(path, std::move(to)) != path && view) view->Object().Destroy();
}

void LoadingScreen::SetState(LoadingScreenState to) {
  if (std::exchange(state, to) != to) Detach(Show({}));
}

void LoadingScreen::SetState(LoadingScreenState to, engine::Color once) {
  if (std::exchange(state, to) != to) Detach(Show(once));
}

Task<> LoadingScreen::Show(std::optional<engine::Color> once) {
  if (isComing) co_return;  // it will show the latest state
  if (!view) {
    // With no view there is nothing to open, so none is loaded just to be hidden.
    if (state == LoadingScreenState::Hidden) co_return;
    isComing = true;
    // Each loading gets a new one, since WhenSettled waits on it as long as isComing holds.
    coming = {};
    Node* made = co_await Get<ui::WindowManager>().CreateWindow(path);
    isComing = false;
    view = made ? made->Get<LoadingScreenView>() : nullptr;
    if (view) Apply(once);
    co_return coming.Complete();  // it moves: who waits sees no change before it is closed
  }
  Apply(once);
}

void LoadingScreen::Apply(const std::optional<engine::Color>& once) {
  if (once) view->SetColor(*once);
  else view->SetColor(color);
  view->SetState(state);
}

bool LoadingScreen::IsOpening() const { return state == LoadingScreenState::Hidden && view && view->IsMoving(); }

Task<> LoadingScreen::WhenSettled() {
  if (isComing) co_await coming;
  // Without a view, also after one couldn't be made, this is over at once.
  co_await Until([this] { return !view || !view->IsMoving(); });
}

// ---- on the way to another place ----

void LazyLoadingLocationScreen::SetActive(bool to) {
  // The wish is noted even if StaysClosed refuses it now: when the hold ends, the subscription to
  // StaysClosed finds it and closes the screen.
  isWanted = to;
  if (!to && StaysClosed) return;
  if (std::exchange(isActive, to) == to) return;
  auto* offers = Find<model::ContinualQueueWatcher>();
  offersWait = to && offers ? offers->IsBusy.Hold() : Subscription();
  auto& curtain = Get<LoadingScreen>();
  // Decided only on the way in and kept until the way out, so that what was closed is also what
  // opens.
  if (to) keepsCurtain = curtain.IsOpening();
  if (keepsCurtain) curtain.SetState(to ? LoadingScreenState::Visible : LoadingScreenState::Hidden);
  // The curtain does the work alone, unless SetProgress has added a window to it; that one has to
  // go too.
  if (keepsCurtain && (to || !screen)) return;
  // The destruction planned by the last closing would take away the window that is used again
  // here.
  ending.Stop();
  if (to && (!screen || screen->IsDestroyed())) screen = ui::Make<LoadingLocationScreen>();
  screen->SetActive(to);
  if (!to) ending = DestroyLater();
}

Task<> LazyLoadingLocationScreen::WhenClosed() {
  if (keepsCurtain) co_return co_await Get<LoadingScreen>().WhenSettled();
  // DestroyLater may empty the member during the waits below; this copy keeps the window alive
  // until they are over.
  auto shown = screen;
  co_await shown->WhenReady();
  co_await Until([&] { return !isActive || shown->IsDestroyed() || shown->State() == VisibilityState::Showed; });
}

Task<> LazyLoadingLocationScreen::DestroyLater() {
  co_await Delay(2);  // the next place may follow at once
  std::exchange(screen, nullptr)->Destroy();
}

void LazyLoadingLocationScreen::SetProgress(std::int64_t loadedBytes, std::int64_t totalBytes) {
  // 512 of 1024 bytes give .5. An unknown or empty total counts as done and avoids dividing by
  // zero.
  SetProgress(totalBytes > 0 ? static_cast<float>(loadedBytes) / static_cast<float>(totalBytes) : 1);
}

void LazyLoadingLocationScreen::SetProgress(float progress) {
  if (keepsCurtain && isActive && !screen) {  // a mere curtain can't say it
    screen = ui::Make<LoadingLocationScreen>();
    screen->SetActive(true);
  }
  if (!screen) return;
  screen->Percent = static_cast<int>(std::nearbyint(progress * 100));
  screen->HasPercent = true;
  auto* view = screen->SceneObject();
  auto* picture = view ? view->GetBelow<painting::IPictureCompletionProgressHelper>(true) : nullptr;
  if (picture) picture->Initialize();
}

// The places change behind it.
AT(LocationChanged, BeforeAll, "Curtain", []() -> Task<> {
  if (!Find<ui::WindowManager>()) co_return;  // nobody looks
  auto& screen = Get<LazyLoadingLocationScreen>();
  screen.SetActive(true);
  co_await screen.WhenClosed();
})
AT(LocationChanged, AfterAll, "CurtainOpens", []() -> Task<> {
  co_await Delay(.1);
  co_await Until([] { return !Walking::IsBeingBuilt(); });  // people find their places
  Get<LazyLoadingLocationScreen>().SetActive(false);
})

struct NoLoadingScreenRestrictionDef : model::RestrictionDef {
  // The state changes before the view moves, so this passes as soon as the curtain begins to open.
  bool IsPasses() const override { return Get<LoadingScreen>().State() == LoadingScreenState::Hidden; }
};
REFLECT(NoLoadingScreenRestrictionDef, model::RestrictionDef)

}  // namespace play
