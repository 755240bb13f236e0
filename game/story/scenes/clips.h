#pragma once
#include "engine/motion/timeline.h"

// What scenes are made of. A kind of clip is a struct with a REFLECT, in the folder of the feature that it belongs to;
// plays name it without its ending "Behaviour". See docs/scenes.md.
namespace story {

// Tells its beginning from going on, and a pause from its end.
struct TimelinePlayableBehaviour : engine::TimelineClip {
  virtual void OnClipStarted() {}
  virtual void OnClipPaused() {}
  virtual void OnClipResumed() {}
  virtual void OnClipEnded() {}

  void OnPlay() final { std::exchange(isStarted, true) ? OnClipResumed() : OnClipStarted(); }
  void OnPause(engine::PauseReason reason) final {
    if (!isStarted) return;
    if (reason == engine::PauseReason::Paused) return OnClipPaused();
    isStarted = false;
    OnClipEnded();
  }

private:
  bool isStarted = false;
};

// Changes something for good, once in each playing: as soon as the time has passed its start, also in a jump. So no
// skip loses a part of the story.
struct SignalBehaviour : engine::TimelineClip {
  virtual void ExecuteImpl() = 0;
  void Execute() {
    if (!std::exchange(wasAlreadyExecuted, true)) ExecuteImpl();
  }
  void Forget() { wasAlreadyExecuted = true; }  // it lies on a road that was not taken

private:
  bool wasAlreadyExecuted = false;
};

// The player decides something within the scene, which waits for him at the end of the clip. Whatever fails, the story
// goes on.
struct AskingBehaviour : engine::TimelineClip {
  void OnPlay() final;
  void OnPause(engine::PauseReason reason) final;

protected:
  virtual engine::Task<> Ask() = 0;
  virtual void Abort() = 0;  // the scene has jumped on

private:
  engine::Task<> Wait();
  bool wasAsked = false, isAsking = false;
};

// The two answers to a question lead to tracks of their own; both are silent until one is given.
enum class TrackGroups { Base = 0, GroupA = 1, GroupB = 2 };
void SwitchTrack(engine::TimelinePlayer& player, TrackGroups group);

}  // namespace story
