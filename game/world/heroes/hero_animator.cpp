/*
 * Poses a figure from up to two weighted clips in graph mode, and leaves it to the Animator in
 * state machine mode. SetMode(Graph) has to come first; AttachClip then gives out an input,
 * SetWeight and SetTime adjust it, and Evaluate shows the mix. After Autoplay, OnLateUpdate moves
 * the times on and shows the mix by itself. HeroAnimationSet looks up clips by name in the Figure.
 */
#include "game/world/heroes/hero_animator.h"

#include "engine/core/time.h"
#include "engine/figures/figure.h"

namespace world {

REFLECT_ENUM(HeroAnimatorMode, StateMachine, Graph)
REFLECT(HeroAnimator, Component)
REFLECT(HeroAnimationSet, Component)

void HeroAnimator::SetMode(HeroAnimatorMode to) {
  // Asking for the present mode again changes nothing, so attached clips and their times survive
  // it.
  if (std::exchange(mode, to) == to) return;
  isAutoplaying = isPlaying = false;
  inputs = {};
  pose.Restore();
  freePorts = {0, 1};
  if (auto* animator = Get<Animator>()) animator->SetEnabled(mode == HeroAnimatorMode::StateMachine);
}

bool HeroAnimator::IsGraph() const {
  if (mode == HeroAnimatorMode::Graph) return true;
  Console::Error("HeroAnimator must be in GraphMode");
  return false;
}

int HeroAnimator::AttachClip(std::shared_ptr<const Clip> clip) {
  if (mode != HeroAnimatorMode::Graph) throw std::logic_error("HeroAnimator must be in GraphMode");
  if (freePorts.empty()) {
    Console::Error("There is no free ports");
    return -1;
  }
  int input = freePorts.back();
  freePorts.pop_back();
  auto tracks = pose.Bind(Object(), *clip);
  // Weight and time start at 0, so the clip stays unseen until SetWeight raises it. The tracks
  // were bound first because the move empties clip.
  inputs[input] = {std::move(clip), std::move(tracks)};
  return input;
}

bool HeroAnimator::DetachClip(int input) {
  if (!IsGraph()) return false;
  inputs[input] = {};
  // Detaching twice must not list the input twice, or two clips would be given the same one.
  if (!std::ranges::count(freePorts, input)) freePorts.push_back(input);
  return true;
}

bool HeroAnimator::SetWeight(int input, float weight) {
  if (!IsGraph()) return false;
  inputs[input].weight = weight;
  return true;
}

bool HeroAnimator::SetTime(int input, float seconds) {
  if (!IsGraph()) return false;
  inputs[input].time = seconds;
  return true;
}

void HeroAnimator::Show() {
  for (auto& input : inputs) {
    if (!input.clip || input.weight <= 0) continue;
    float length = input.clip->Seconds();
    // A looping clip of 2 seconds at time 5 shows second 1. Without a length there is nothing to
    // wrap by, as fmod by 0 gives no number.
    bool repeats = input.clip->Loop && length > 0;
    pose.Add(*input.clip, input.tracks, repeats ? std::fmod(input.time, length) : input.time, input.weight);
  }
  pose.Apply();
}

bool HeroAnimator::Evaluate() {
  if (!IsGraph()) return false;
  isAutoplaying = false;
  Show();
  return true;
}

bool HeroAnimator::Autoplay() {
  if (!IsGraph()) return false;
  return isAutoplaying = isPlaying = true;
}

void HeroAnimator::OnLateUpdate() {
  if (!isPlaying) return;
  for (auto& input : inputs) input.time += Time::Delta();
  Show();
}

std::shared_ptr<const Clip> HeroAnimationSet::GetAnimationClip(const std::string& clipName) const {
  auto* figure = Get<Figure>();
  auto clip = figure ? figure->ClipOf(clipName) : nullptr;
  auto rest = clip && clipName == "Sit" ? figure->ClipOf("Rest") : nullptr;
  if (!rest) return clip;
  // Sit lies over what the arms do at home. In a scene they do nothing, and would hang through the seat.
  auto sitting = std::make_shared<Clip>(*clip);
  // Goes into a copy, since the figure's own Sit clip is shared and must stay as it is.
  std::ranges::copy_if(rest->Tracks, std::back_inserter(sitting->Tracks),
                       [](auto& track) { return track.Target.find("/Arm") != std::string::npos; });
  return sitting;
}

}  // namespace world
