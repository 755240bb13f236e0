/*
 * Plays the entrance and exit of a view and destroys its object once the exit is over. Leave
 * starts a task that waits for the subclass's PlayExit, so the time PlayExit takes decides how
 * long the view lives on. The subclasses drive a clip player or an animator.
 */
#include "game/binding/lists/animated_items.h"

namespace binding {

REFLECT(AnimatedItem, Component)
REFLECT(SimpleAnimatedItem, AnimatedItem, ClipName)
REFLECT(AnimationAnimatedItem, AnimatedItem, EnterClipName, ExitClipName, individualExitClip)
REFLECT(AnimatorAnimatedItem, AnimatedItem, Animator, Parameter, HidingTime)

void AnimatedItem::Leave() {
  if (!Object().IsActive()) return Object().DestroyNow();  // also inside the call that hides it
  // The flag makes a second Leave during the exit do nothing, and tells OnDisable that the object
  // has to go.
  if (!std::exchange(isLeaving, true)) Run(LeaveAfterExit());
}

Task<> AnimatedItem::LeaveAfterExit() {
  co_await Guard(PlayExit());
  Object().DestroyNow();
}

void AnimatedItem::OnDisable() {
  if (isLeaving) Object().Destroy();  // its exit has ended with this
}

namespace {

ClipState& Clip(const Component& item, const std::string& name) {
  auto* player = item.Get<ClipPlayer>();
  auto* clip = player ? player->Find(name) : nullptr;
  if (!clip) throw std::runtime_error("there is no clip " + name);
  return *clip;
}

void PlayFrom(const Component& item, const std::string& name, float time, float speed) {
  auto& clip = Clip(item, name);
  // A backwards exit leaves the clip with speed -1, so both values are set anew on each play.
  clip.Speed = speed;
  clip.NormalizedTime = time;
  item.Get<ClipPlayer>()->Play(name);
}

}  // namespace

void SimpleAnimatedItem::Show() { PlayFrom(*this, ClipName, 0, 1); }

Task<> SimpleAnimatedItem::PlayExit() {
  PlayFrom(*this, ClipName, 1, -1);
  co_await Delay(Clip(*this, ClipName).Length);
}

void AnimationAnimatedItem::Show() { PlayFrom(*this, EnterClipName, 0, 1); }
void AnimationAnimatedItem::StartBouncing() { PlayFrom(*this, "Bouncing", 0, 1); }

Task<> AnimationAnimatedItem::PlayExit() {
  co_await NextFrame();
  auto& name = individualExitClip ? ExitClipName : EnterClipName;
  auto& clip = Clip(*this, name);
  if (auto* player = Get<ClipPlayer>(); !player->IsPlaying(EnterClipName)) {  // one that still enters just goes
    if (!individualExitClip) {
      clip.Speed = -1;
      clip.NormalizedTime = 1;
    }
    player->FadeTo(name);
  }
  // The wait is the chosen clip's full length, even when the entrance was still running and
  // nothing was faded to.
  co_await Delay(clip.Length);
}

void AnimatorAnimatedItem::Show() {
  if (Animator) Animator->Set(Parameter, 1);
}

Task<> AnimatorAnimatedItem::PlayExit() {
  if (Animator) Animator->Set(Parameter, 0);
  // Nothing ties this to the animator's own timing: a HidingTime shorter than its hiding animation
  // cuts that off.
  co_await Delay(HidingTime);
}

}  // namespace binding
