#pragma once
#include "engine/motion/animator.h"

namespace world {

enum class HeroAnimatorMode { StateMachine = 0, Graph = 1 };

// In a room somebody's animator goes from state to state; in a scene the timeline poses him with two clips, each with
// its time and weight.
struct HeroAnimator : engine::Component {
  HeroAnimatorMode Mode() const { return mode; }
  void SetMode(HeroAnimatorMode mode);

  // The input that it got, first 1, then 0; -1 when both are in use. Throws outside of graph mode.
  int AttachClip(std::shared_ptr<const engine::Clip> clip);
  // Outside of graph mode these log an error and answer false.
  bool DetachClip(int input);
  bool SetWeight(int input, float weight);
  bool SetTime(int input, float seconds);
  bool Evaluate();
  bool Autoplay();  // goes on by itself
  bool IsAutoplaying() const { return isAutoplaying; }

  void OnLateUpdate() override;

private:
  struct Input {
    std::shared_ptr<const engine::Clip> clip;
    engine::detail::Pose::Tracks tracks;
    float weight = 0, time = 0;
  };
  HeroAnimatorMode mode = HeroAnimatorMode::StateMachine;
  std::array<Input, 2> inputs;
  std::vector<int> freePorts;
  engine::detail::Pose pose;
  bool isAutoplaying = false, isPlaying = false;
  bool IsGraph() const;
  void Show();
};

// The clips that scenes name for somebody.
struct HeroAnimationSet : engine::Component {
  std::shared_ptr<const engine::Clip> GetAnimationClip(const std::string& clipName) const;  // null when there is none
};

}  // namespace world
