/*
 * Runs clips that lie on tracks along one common time. `Play` prepares them in `Begin` and shows
 * the frame at 0. After that `MoveOn` calls `Evaluate` each frame, which first ends the clips
 * whose span is over and then starts and feeds those that cover the new time. Callbacks may stop
 * or restart the timeline at any point, so `turn` grows with each start and end, and code that
 * finds it changed after a callback drops the rest of its work.
 */
#include "engine/motion/timeline.h"

#include "engine/audio/audio.h"
#include "engine/core/time.h"

namespace engine {

REFLECT(TimelineClip, void, Start, Duration, FadeIn, FadeOut)
REFLECT(TimelineTrack, void, Name, Group, Muted)
REFLECT(TimelinePlayer, Component, Clip, PlayOnEnable, RealTime, Speed, Play, Pause, Stop)
REFLECT(AnimationClip, TimelineClip, Clip)

namespace {

constexpr float Hair = 1e-5f;  // what the sum of many frames may lack

// One clip that fails must not hold up the others.
template <class Call>
void Try(const char* what, const Call& call) {
  try {
    call();
  } catch (...) {
    LogCurrentException(what);
  }
}

}  // namespace

TimelineClip::~TimelineClip() = default;
// The track is set when the timeline begins, so before the first start there is nothing bound.
Node* TimelineClip::Bound() const { return track ? track->Bound.Get() : nullptr; }

template <class Call>
void TimelinePlayer::EachClip(const Call& call) {
  for (auto& track : Tracks)
    for (auto& clip : track->Clips) call(*track, *clip);
  // The player's own `Clip` runs as a track of its own outside `Tracks`, and comes last.
  if (own) call(*own, *own->Clips[0]);
}

float TimelinePlayer::Duration() const {
  float longest = Clip.Seconds();
  for (auto& track : Tracks)
    for (auto& clip : track->Clips) longest = std::max(longest, clip->End());
  return longest;
}

void TimelinePlayer::Begin() {
  if (!own && (!Clip.Tracks.empty() || !Clip.Events.empty())) {
    auto clip = std::make_shared<AnimationClip>();
    // Points to the player's member rather than to a copy. The wrapper is kept between runs, and
    // its duration is taken anew at each start.
    clip->Shared = &Clip;
    own = std::make_shared<TimelineTrack>();
    own->Clips = {clip};
  }
  if (own) {
    own->Bound = Object();
    own->Clips[0]->Duration = Clip.Seconds();
  }
  EachClip([&](auto& track, auto& clip) {
    clip.player = this;
    clip.track = &track;
    clip.state = TimelineClip::Idle;
  });
  time = 0;
  // Below 0, so that a clip that starts at 0 counts as passed in the first evaluation, however
  // short it is.
  before = -1;
  duration = Duration();
  jump.reset();
  started = engine::Time::Frame();
  state = Playing;
  ended.emplace();
  for (auto& track : Tracks) Try("timeline", [&] { track->OnStarted(); });
}

Completion<> TimelinePlayer::Play() {
  // Already complete, for callers who await a timeline that can't play or that ended during its
  // first frame.
  Completion<> over;
  over.Complete();
  if (state == Gone || !Object().IsActive() || !IsEnabled()) return over;
  auto now = turn;
  // Going on after a pause keeps the completion of the first `Play`, so those who have waited
  // since then are served too.
  if (state == Paused) state = Playing;
  else if (state == Resting) {
    now = ++turn;
    Begin();
    // A track may have stopped or restarted the timeline in `OnStarted`. Then this start is out of
    // date.
    if (turn == now) Evaluate(0);
  }
  if (turn != now || !ended) return over;
  BeginToMove(TimelinePhase);
  return *ended;
}

void TimelinePlayer::Pause() {
  if (state != Playing) return;
  state = Paused;
  // In the middle of an evaluation the clips are told at its end, so none is paused while others
  // are still being played.
  if (!evaluating) PauseClips();
}

void TimelinePlayer::PauseClips() {
  EachClip([&](auto&, auto& clip) {
    if (clip.state != TimelineClip::Played || state != Paused) return;
    // Waiting is not Idle: the clip still hears when its span ends or the timeline stops, and gets
    // `OnPlay` again when the timeline goes on. The state is checked for each clip because a
    // callback may already have resumed it.
    clip.state = TimelineClip::Waiting;
    Try("timeline", [&] { clip.OnPause(PauseReason::Paused); });
  });
}

// Only noted here, and taken up by the next evaluation in place of the time passed. The limit is
// the duration measured at the start.
void TimelinePlayer::SetTime(float to) { jump = std::clamp(to, 0.f, duration); }

void TimelinePlayer::Stop() {
  if (state != Playing && state != Paused) return;
  // Set before the callbacks, so a `Stop` from inside one of them returns at once.
  state = Resting;
  EachClip([&](auto&, auto& clip) {
    if (std::exchange(clip.state, TimelineClip::Idle) == TimelineClip::Idle) return;
    clip.weight = 0;
    Try("timeline", [&] { clip.OnPause(PauseReason::Stopped); });
  });
  End();
}

void TimelinePlayer::End() {
  ++turn;
  for (auto& track : Tracks) Try("timeline", [&] { track->OnEnded(); });
  // Taken out before it completes, because a waiter may call `Play` right away, and that puts a
  // new completion in its place.
  if (auto done = std::exchange(ended, std::nullopt)) done->Complete();
}

void TimelinePlayer::OnEnable() {
  if (PlayOnEnable && state == Resting) Play();
}

void TimelinePlayer::OnDestroy() {
  Stop();
  // From here on `Play` refuses to start. Clips that no start has prepared have no player and are
  // not told.
  state = Gone;
  EachClip([&](auto&, auto& clip) {
    if (clip.player) Try("timeline", [&] { clip.OnPause(PauseReason::Destroyed); });
  });
}

// Clips whose time is over. True when one of them wants the timeline to wait: then nothing that comes after it begins.
bool TimelinePlayer::EndClips(float to, bool jumped) {
  auto now = turn;
  EachClip([&](auto& track, auto& clip) {
    if (clip.state == TimelineClip::Idle || turn != now) return;
    bool isCovered = to >= clip.Start && to < clip.End() - Hair;
    if (isCovered && !track.Muted) return;
    clip.state = TimelineClip::Idle;
    clip.weight = 0;
    bool ran = state == Playing;
    auto reason = jumped || track.Muted ? PauseReason::Jumped : PauseReason::SpanEnded;
    Try("timeline", [&] { clip.OnPause(reason); });
    // The clip has paused the timeline in its callback. With a frame from 0.9 to 1.1 and a clip
    // that ends at 1, time stays at 1 and not beyond.
    if (ran && state == Paused && !jumped) time = std::min(to, clip.End());
  });
  return state != Playing || turn != now;
}

void TimelinePlayer::Evaluate(float delta) {
  bool jumped = jump.has_value();
  // A jump replaces the step of this frame and is used up by it.
  float to = jumped ? *std::exchange(jump, std::nullopt) : std::clamp(time + delta * Speed, 0.f, duration);
  auto now = turn;
  evaluating = true;
  if (!EndClips(to, jumped)) {
    time = to;
    auto play = [&](TimelineTrack& track, TimelineClip& clip) {
      if (turn != now || track.Muted) return;
      // One that is shorter than the frame has its moment, too.
      bool isPassed = !jumped && clip.Start > before && clip.Start <= time;
      bool isCovered = time >= clip.Start && time < clip.End() - Hair;
      // A clip from 1.02 to 1.05 is not covered when a frame goes from 1 to 1.1, but it is passed,
      // so it gets `OnPlay` and one frame; the next `EndClips` ends it. A jump leaves out what it
      // skips.
      if (!isCovered && !(isPassed && clip.state == TimelineClip::Idle)) return;
      if (std::exchange(clip.state, TimelineClip::Played) != TimelineClip::Played)
        Try("timeline", [&] { clip.OnPlay(); });
      float local = time - clip.Start;
      clip.weight = 1;
      if (clip.FadeIn > 0) clip.weight = std::min(clip.weight, local / clip.FadeIn);
      if (clip.FadeOut > 0) clip.weight = std::min(clip.weight, (clip.Duration - local) / clip.FadeOut);
      // The smaller fade wins: with a duration of 1, `FadeIn` 0.2 and `FadeOut` 0.5, the weight is
      // 0.5 at 0.1 and 0.2 at 0.9. A passed clip can lie beyond its duration, where the fade out
      // would go below 0.
      clip.weight = std::clamp(clip.weight, 0.f, 1.f);
      if (turn == now && clip.state == TimelineClip::Played)
        Try("timeline", [&] { clip.OnFrame({clip.weight, local, delta * Speed}); });
    };
    for (auto& track : Tracks) {
      for (auto& clip : track->Clips) play(*track, *clip);
      if (turn == now) Try("timeline", [&] { track->OnFrame(*this); });
    }
    if (own) play(*own, *own->Clips[0]);
    before = time;
  }
  evaluating = false;
  if (state == Paused) PauseClips();
}

bool TimelinePlayer::MoveOn() {
  if (state != Playing) return false;
  float delta = RealTime ? engine::Time::RealDelta() : engine::Time::Delta();
  bool isFirst = started == engine::Time::Frame();
  auto now = turn;
  Evaluate(isFirst ? 0 : delta);
  // The frame of the start does not count, so even a timeline of length 0 lasts until the next
  // one. A jump asked for during the evaluation comes first, too.
  if (turn == now && state == Playing && !isFirst && !jump && time >= duration - Hair) {
    EndClips(duration + 1, false);  // those that the last frame began
    if (turn == now && state == Playing) {
      // At rest before anyone is told, so listeners of `Finished` see that it no longer plays and
      // may start it again. The return value then keeps it listed.
      state = Resting;
      End();
      Finished();
    }
  }
  return state == Playing;
}

// ---- clips that any timeline can use ----

void AnimationClip::OnPlay() {
  if (!Bound()) return;
  run.Bind(*Bound(), Moves(), pose);
  run.Start();
  at = 0;
}

void AnimationClip::Show(const ClipFrame& frame) {
  if (!Bound()) return;
  // The step is the distance to the timeline's local time, so the clip follows jumps and backward
  // runs as well.
  run.Advance(at, frame.Time - at);
  run.Show(pose, at, frame.Weight);
  pose.Apply();
  // Events come after the pose is written, so they see the values of this frame. They are taken
  // out of the run first, since they may restart it.
  for (auto& calls : run.TakeEvents()) calls();
}

void AnimationClip::OnFrame(const ClipFrame& frame) { Show(frame); }

void AnimationClip::OnPause(PauseReason reason) {
  // Frames seldom hit the end exactly, so the last one is shown here, with the events up to it.
  // After a fade out its weight is 0, which gives the values from before the clip.
  if (reason == PauseReason::SpanEnded) Show({.Weight = FadeOut > 0 ? 0.f : 1.f, .Time = Duration});
  if (reason != PauseReason::Paused) pose.Release();
}

// What the track is bound to is there only while this lasts.
struct ActiveClip : TimelineClip {
  void OnPlay() override {
    if (Bound()) Bound()->SetActive(true);
  }
  void OnPause(PauseReason reason) override {
    // A pause leaves the object active; the end of the span, a jump, a stop and destruction switch
    // it off.
    if (reason != PauseReason::Paused && Bound()) Bound()->SetActive(false);
  }
};
REFLECT(ActiveClip, TimelineClip)

// Heard from where the track is bound to. What has begun is heard to its end, also while the timeline waits.
struct SoundClip : TimelineClip {
  Asset<engine::Sound> Sound;
  bool Loop = false;
  float Volume = 1;

  void OnPlay() override {
    // After a pause `OnPlay` comes again while the sound may still be heard, and a second source
    // would double it.
    if (source && source->IsPlaying()) return;
    source = (Bound() ? *Bound() : Player().Object()).Add<SoundSource>();
    source->Sound = Sound;
    source->Loop = Loop;
    source->Volume = Volume;
    source->Play();
  }
  void OnPause(PauseReason reason) override {
    if (reason == PauseReason::Paused || !source) return;
    // A sound that does not repeat may ring out past its span. One that repeats would go on
    // without end, so it is removed, as any sound is on a jump, a stop or destruction.
    if (reason == PauseReason::SpanEnded && !Loop) return;
    source->Destroy();
  }

private:
  Ref<SoundSource> source;
};
REFLECT(SoundClip, TimelineClip, Sound, Loop, Volume)

}  // namespace engine
