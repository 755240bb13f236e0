/*
 * Moves views between shown and hidden by clips, an animator or tweens. SetVisible starts the way
 * and the end of the motion reports the arrival; callers follow it through State. Three of the
 * components store that state and settle it in OnDisable, while the one with a single clip works
 * it out from the clip whenever asked. A new call may come while the last one is still under way,
 * so what the old one would do on arrival has to be stopped or turned round first.
 */
#include "game/ui/windows/visibility_components.h"

#include "engine/async/waits.h"
#include "engine/ui/graphic.h"
#include "game/ui/motion/flight.h"
#include "game/ui/motion/tween_target.h"
#include "game/ui/tween_nodes/tween_node.h"

namespace ui {

REFLECT(DoubleAnimationVisibilityComponent, Component, ShowingClip, HidingClip, ShowingSound, HidingSound, ChannelType,
        animation, DontDeactivate, FoldingTarget, FoldingClip, Body, FoldingDuration)
REFLECT(AnimationVisibilityComponent, Component, ClipName, ShowingSpeed, HiddingSpeed, animation)
REFLECT(AnimatorVisibilityComponent, Component, animator, SetVisibilityState)
REFLECT(TweenVisibilityComponent, Component, HiddenOffset, HiddenAlpha, Duration)

namespace {

VisibilityState Moving(bool isVisible) { return isVisible ? VisibilityState::Showing : VisibilityState::Hiding; }
VisibilityState Arrived(bool isVisible) { return isVisible ? VisibilityState::Showed : VisibilityState::Hidden; }
// Takes the end of the way for granted: Showing becomes Showed and Hiding becomes Hidden. States
// that have arrived stay as they are.
VisibilityState Settled(VisibilityState state) {
  return Arrived(state == VisibilityState::Showing || state == VisibilityState::Showed);
}
bool Has(VisibilityOptions options, VisibilityOptions option) {
  return static_cast<int>(options) & static_cast<int>(option);
}

}  // namespace

// ---- two clips ----

void DoubleAnimationVisibilityComponent::SetVisible(bool isVisible, VisibilityOptions options) {
  if (!animation) animation = Get<ClipPlayer>();
  if (animation) animation->RealTime = true;
  if (Has(options, VisibilityOptions::Immediately)) {
    // The flag serves as the time: 1 is the end of the showing clip, 0 its start. So the hidden
    // pose comes from the showing clip too, not from the hiding one.
    if (animation) animation->Sample(ShowingClip, isVisible);
    state = Arrived(isVisible);
    return;
  }
  // A Finish left from hiding would otherwise deactivate a view that is being shown again.
  StopTasks();
  state = Moving(isVisible);
  SoundManager::PlayEffect(isVisible ? ShowingSound : HidingSound, ChannelType);
  bool isLast = !isVisible && Has(options, VisibilityOptions::Destroying);
  // Folding needs a window that closes for good, a Body and a target that is there now. If one is
  // lacking, the plain hiding clip plays.
  Node* target = isLast && Body && !FoldingTarget.empty() ? TweenTarget::Get(FoldingTarget) : nullptr;
  if (target) FoldInto(*target);
  Completion<> clip;
  const std::string& name = isVisible ? ShowingClip : target ? FoldingClip : HidingClip;
  if (auto* found = animation ? animation->Find(name) : nullptr) {
    found->Speed = 1;
    animation->Rewind(name);
    clip = animation->Play(name);
  } else {
    // With no clip to wait for, Finish still runs and reports the arrival.
    clip.Complete();
  }
  Run(Finish(clip, isVisible));
}

void DoubleAnimationVisibilityComponent::FoldInto(Node& target) {
  Tween::Scale(*Body, .1f, FoldingDuration).With(Ease::InCubic).InRealTime();
  Tween::MoveInWorld(*Body, MiddleOf(target), FoldingDuration)
      .With(Ease::InOutCubic)
      .InRealTime()
      .OnEnd([target = Ref<Node>(target)] {
        // The target may have gone during the flight.
        if (target) TweenTaskUtils::DOBounce(*target);
      });
}

Task<> DoubleAnimationVisibilityComponent::Finish(Completion<> clip, bool isVisible) {
  co_await clip;
  // The state comes before the deactivation, so OnDisable finds it settled and changes nothing.
  state = Arrived(isVisible);
  if (!isVisible && !DontDeactivate) Object().SetActive(false);
}

void DoubleAnimationVisibilityComponent::OnDisable() { state = Settled(state); }

// ---- one clip ----

VisibilityState AnimationVisibilityComponent::State() const {
  // Without its clip the view counts as hidden, whatever was asked for.
  if (!animation || !animation->Find(ClipName)) return VisibilityState::Hidden;
  return animation->IsPlaying(ClipName) ? Moving(isVisible) : Arrived(isVisible);
}

void AnimationVisibilityComponent::SetVisible(bool to, VisibilityOptions options) {
  if (!animation) animation = Get<ClipPlayer>();
  isVisible = to;
  if (!animation) return Console::Error("[AnimationVisibilityComponent] doesnt have animation on object");
  auto* clip = animation->Find(ClipName);
  if (!clip)
    return Console::Error("[AnimationVisibilityComponent] doesnt have state for clip " + ClipName + " and object");
  animation->RealTime = true;
  if (Has(options, VisibilityOptions::Immediately)) return animation->Sample(ClipName, isVisible);
  // Only the speed changes then: a view shown up to .4 of its clip runs back from .4 to 0, without
  // a jump.
  bool turns = animation->IsPlaying(ClipName);  // it goes back from where it is
  clip->Speed = isVisible ? ShowingSpeed : -HiddingSpeed;
  if (turns) return;
  // Backwards the clip has to begin at its end.
  clip->NormalizedTime = isVisible ? 0 : 1;
  animation->Play(ClipName);
}

// ---- an animator ----

void AnimatorVisibilityComponent::SetVisible(bool isVisible, VisibilityOptions) {
  if (!animator) animator = Get<Animator>();
  StopTasks();
  state = Moving(isVisible);
  if (animator) animator->Set("IsVisible", isVisible);
  // An inactive object has no animation to wait for, so it arrives at once.
  if (animator && Object().IsActive()) Run(Finish());
  else state = Arrived(isVisible);
}

Task<> AnimatorVisibilityComponent::Finish() {
  co_await NextFrame();
  co_await NextFrame();  // the transition has begun
  co_await Until([this] {
    // Stops waiting once the state is no longer a moving one, as when SetVisibilityState was
    // called: Showed settles to Showed, whose moving form is Showing, and the two differ. While it
    // is still Showing they are equal and the wait goes on.
    if (!animator || state != Moving(Settled(state) == VisibilityState::Showed)) return true;
    auto present = animator->Present();
    return !animator->IsInTransition() && (present.Length <= 0 || present.NormalizedTime >= 1);
  });
  state = Settled(state);
}

void AnimatorVisibilityComponent::OnDisable() { state = Settled(state); }

// ---- a tween ----

void TweenVisibilityComponent::Init() {
  // The resting place is read once, before the first move. Read again in mid-slide, it would take
  // a point on the way for the place to return to.
  if (std::exchange(isInited, true)) return;
  showedPosition = Object().RectAnchors().Position;
  if (auto* group = Get<CanvasGroup>()) showedAlpha = group->Alpha;
}

void TweenVisibilityComponent::SetVisible(bool isVisible, VisibilityOptions) {
  Init();
  if (isVisible) Object().SetActive(true);
  state = Moving(isVisible);
  // The old move would end with its own Arrive, and after a hide that switches off a view now
  // being shown.
  moveTweener.Kill();
  alphaTweener.Kill();
  if (auto* group = Get<CanvasGroup>())
    alphaTweener = Tween::Alpha(*group, isVisible ? showedAlpha : HiddenAlpha, Duration).InRealTime();
  Vec2 to = isVisible ? showedPosition : showedPosition + HiddenOffset;
  moveTweener = Tween::MoveAnchored(Object(), to, Duration).InRealTime();
  // A tween that is already over has no end left to report, so the arrival is handled here.
  if (moveTweener.IsRunning()) moveTweener.OnEnd([this, isVisible] { Arrive(isVisible); });
  else Arrive(isVisible);
}

void TweenVisibilityComponent::Arrive(bool isVisible) {
  state = Arrived(isVisible);
  if (!isVisible) Object().SetActive(false);
}

void TweenVisibilityComponent::OnDisable() { state = Settled(state); }

}  // namespace ui
