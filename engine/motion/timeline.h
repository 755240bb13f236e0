#pragma once
#include "engine/motion/clip.h"

namespace engine {

struct TimelinePlayer;
struct TimelineTrack;

// Why a clip of a timeline is no longer played.
enum class PauseReason {
  SpanEnded,  // it has run to its end
  Paused,     // the whole timeline waits, and goes on from here
  Jumped,     // the time went elsewhere, or its track was muted
  Stopped,
  Destroyed  // with the player; clips that were never played hear of it, too
};

struct ClipFrame {
  float Weight = 1;  // less while it fades in or out
  float Time = 0;    // since its start
  float Delta = 0;
};

// Something that happens for a while on a timeline. A kind is a struct with fields and the hooks that it needs; it
// needs no header, since plays and content name it.
struct TimelineClip {
  float Start = 0, Duration = 1, FadeIn = 0, FadeOut = 0;

  virtual ~TimelineClip();
  virtual void OnPlay() {}  // also when the timeline goes on after a pause
  virtual void OnFrame(const ClipFrame& frame) {}
  virtual void OnPause(PauseReason reason) {}

  float End() const { return Start + Duration; }
  float Weight() const { return weight; }  // 0 while it isn't played
  TimelinePlayer& Player() const { return *player; }
  Node* Bound() const;  // what its track acts on

private:
  friend struct TimelinePlayer;
  enum { Idle, Played, Waiting } state = Idle;
  float weight = 0;
  TimelinePlayer* player = nullptr;
  TimelineTrack* track = nullptr;

public:
  Scope scope;
};

struct TimelineTrack {
  std::string Name, Group;
  bool Muted = false;  // can be changed at any time; nothing starts anew
  Ref<Node> Bound;
  std::vector<std::shared_ptr<TimelineClip>> Clips;

  virtual ~TimelineTrack() = default;
  virtual void OnStarted() {}
  virtual void OnFrame(TimelinePlayer& player) {}  // after its clips, also while muted
  virtual void OnEnded() {}                        // once for each start, whatever ended it
};

// Plays what lies on tracks, side by side. Pause evaluates nothing until it is played again; at Speed 0 clips go on to
// get their frames, at the same moment.
struct TimelinePlayer : Component, detail::Moving {
  engine::Clip Clip;  // moves this object and what is below it, from the start
  std::vector<std::shared_ptr<TimelineTrack>> Tracks;
  bool PlayOnEnable = false;
  bool RealTime = false;
  float Speed = 1;
  Event<> Finished;  // after its last frame; not when it was stopped

  Completion<> Play();  // from the start, or on after a pause. Over when it ends or is stopped
  void Pause();
  void Stop();
  void SetTime(float to);  // in the next frame: clips that lie between are never played
  float Time() const { return time; }
  float Duration() const;
  bool IsPlaying() const { return state == Playing; }
  bool IsPaused() const { return state == Paused; }

  void OnEnable() override;
  void OnDisable() override { Stop(); }
  void OnDestroy() override;

private:
  enum { Resting, Playing, Paused, Gone } state = Resting;
  std::shared_ptr<TimelineTrack> own;  // with Clip
  std::optional<Completion<>> ended;
  std::optional<float> jump;
  float time = 0, duration = 0, before = 0;
  std::int64_t started = -1;  // the frame
  std::uint32_t turn = 0;     // grows with each start and end
  bool evaluating = false;

  template <class Call>
  void EachClip(const Call& call);
  void Begin();
  void End();
  void Evaluate(float delta);
  bool EndClips(float to, bool jumped);
  void PauseClips();
  bool MoveOn() override;
};

// ---- clips that any timeline can use ----

// Moves what the track is bound to.
struct AnimationClip : TimelineClip {
  engine::Clip Clip;
  const engine::Clip* Shared = nullptr;  // in place of it

  void OnPlay() override;
  void OnFrame(const ClipFrame& frame) override;
  void OnPause(PauseReason reason) override;

private:
  const engine::Clip& Moves() const { return Shared ? *Shared : Clip; }
  void Show(const ClipFrame& frame);
  detail::Pose pose;
  detail::ClipRun run;
  float at = 0;
};

}  // namespace engine
