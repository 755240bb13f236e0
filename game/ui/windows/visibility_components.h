#pragma once
#include "engine/motion/animator.h"
#include "engine/motion/clip.h"
#include "engine/motion/tween.h"
#include "game/binding/values/visibility.h"
#include "game/ui/sound/sound_manager.h"

// How views come and go, beside binding::ActiveVisibilityComponent. All in real time; one that is switched off on its
// way has arrived.
namespace ui {

// One clip to show and another one to hide.
struct DoubleAnimationVisibilityComponent : engine::Component, IVisibilityComponent {
  std::string ShowingClip = "Showing", HidingClip = "Hiding";
  engine::Asset<engine::Sound> ShowingSound, HidingSound;
  SoundChannelType ChannelType = SoundChannelType::UI;
  engine::Ref<engine::ClipPlayer> animation;  // none: the one beside it
  bool DontDeactivate = false;                // when it is hidden

  // A window that closes for good may fold into what has opened it: the tween target of that name, if it is there.
  std::string FoldingTarget, FoldingClip = "Folding";
  engine::Ref<engine::Node> Body;  // that folds
  float FoldingDuration = .2f;

  VisibilityState State() const override { return state; }
  void SetVisible(bool isVisible, VisibilityOptions options) override;
  void OnDisable() override;

private:
  void FoldInto(engine::Node& target);
  engine::Task<> Finish(engine::Completion<> clip, bool isVisible);
  VisibilityState state = VisibilityState::Hidden;
};

// A clip that is played forwards to show and backwards to hide.
struct AnimationVisibilityComponent : engine::Component, IVisibilityComponent {
  std::string ClipName;
  float ShowingSpeed = 1, HiddingSpeed = 1;
  engine::Ref<engine::ClipPlayer> animation;

  VisibilityState State() const override;
  void SetVisible(bool isVisible, VisibilityOptions options) override;

private:
  bool isVisible = false;
};

// An animator with the parameter IsVisible. Its clips may tell when they are through, else the end of its state does.
struct AnimatorVisibilityComponent : engine::Component, IVisibilityComponent {
  engine::Ref<engine::Animator> animator;

  VisibilityState State() const override { return state; }
  void SetVisible(bool isVisible, VisibilityOptions options) override;
  void SetVisibilityState(VisibilityState to) { state = to; }
  void OnDisable() override;

private:
  engine::Task<> Finish();
  VisibilityState state = VisibilityState::Hidden;
};

// Slides and fades. It does so when told to be there at once, too.
struct TweenVisibilityComponent : engine::Component, IVisibilityComponent {
  engine::Vec2 HiddenOffset;
  float HiddenAlpha = 0, Duration = .18f;

  VisibilityState State() const override { return state; }
  void SetVisible(bool isVisible, VisibilityOptions options) override;
  void OnWake() override { Init(); }
  void OnDisable() override;

private:
  void Init();
  void Arrive(bool isVisible);
  engine::Vec2 showedPosition;
  float showedAlpha = 1;
  engine::Tween moveTweener, alphaTweener;
  VisibilityState state = VisibilityState::Showed;
  bool isInited = false;
};

}  // namespace ui
