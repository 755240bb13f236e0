#pragma once
#include "engine/motion/animator.h"

// What the root of a view carries when lists show it with an entrance and let it leave with an exit.
namespace binding {

struct AnimatedItem : engine::Component {
  virtual void Show() = 0;
  virtual void StartBouncing() {}
  void Leave();  // plays its exit, then destroys its object

  void OnDisable() override;

protected:
  virtual engine::Task<> PlayExit() = 0;

private:
  engine::Task<> LeaveAfterExit();
  bool isLeaving = false;
};

// Leaves by its entrance, backwards.
struct SimpleAnimatedItem : AnimatedItem {
  std::string ClipName = "Showing";
  void Show() override;

protected:
  engine::Task<> PlayExit() override;
};

struct AnimationAnimatedItem : AnimatedItem {
  std::string EnterClipName = "Showing", ExitClipName = "Hiding";
  bool individualExitClip = false;  // else it leaves by its entrance, backwards
  void Show() override;
  void StartBouncing() override;

protected:
  engine::Task<> PlayExit() override;
};

struct AnimatorAnimatedItem : AnimatedItem {
  engine::Ref<engine::Animator> Animator;
  std::string Parameter = "IsVisible";
  float HidingTime = .1f;
  void Show() override;

protected:
  engine::Task<> PlayExit() override;
};

}  // namespace binding
