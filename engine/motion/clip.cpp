/*
 * Plays clips: ClipRun keeps one clip's place in time and collects the events it passes,
 * ClipPlayer runs several of them with weights, fades and layers. Start makes a clip active,
 * MoveOn advances the active ones, shows them together through one pose and then calls events and
 * ends clips. Whoever waits for an end goes on from within TellEnded and may start or stop clips
 * there. For that reason each Running counts `turn`, and nothing is called for a turn that is
 * over.
 */
#include "engine/motion/clip.h"

#include "engine/core/time.h"

namespace engine {

REFLECT(Clip::Track, void, Target, Field, Keys)
REFLECT(Clip::Event, void, Time, Call)
REFLECT(Clip, void, Name, Length, Loop, Tracks, Events)
REFLECT(ClipPlayer, Component, Clips, Default, PlayOnEnable, RealTime, Play, Rewind, Stop)

namespace {

constexpr float Hair = 1e-5f;  // what the sum of many frames may lack

// Emptied before it completes: those who wait may ask for the next end right away, and that needs
// a new one.
void Complete(std::optional<Completion<>>& ended) {
  if (auto done = std::exchange(ended, std::nullopt)) done->Complete();
}
// For callers who would wait for something that does not run; they go on without waiting.
Completion<> Over() {
  Completion<> over;
  over.Complete();
  return over;
}

}  // namespace

// A given Length wins. Otherwise the last key or event decides, whichever is later, and a clip
// with neither has 0 seconds.
float Clip::Seconds() const {
  if (Length > 0) return Length;
  float longest = 0;
  for (auto& track : Tracks) longest = std::max(longest, track.Keys.Length());
  for (auto& event : Events) longest = std::max(longest, event.Time);
  return longest;
}

// ---- where a clip stands ----

void detail::ClipRun::Bind(Node& root, const Clip& of, Pose& pose) {
  // Binding again is skipped while the same clip is bound and its tracks and the targets of its
  // calls still exist. If one of them is gone, all are looked up anew.
  bool isWhole = clip == &of && pose.IsAlive(tracks) && std::ranges::all_of(calls, [](auto& callbacks) {
                   return std::ranges::all_of(callbacks.Calls, [](auto& call) { return bool(call.Target); });
                 });
  if (isWhole) return;
  clip = &of;
  length = of.Seconds();
  tracks = pose.Bind(root, of);
  calls.clear();
  // An entry is added before its text is parsed, so calls[i] belongs to Events[i] even if parsing
  // fails. Such an event stays empty and the others still work.
  for (auto& event : of.Events) try {
      calls.emplace_back();
      calls.back() = ParseCallbacks(event.Call, root);
    } catch (const std::exception& error) {
      Console::ErrorOnce(root.Path() + ": clip " + of.Name + ": " + error.what());
    }
}

// `fresh` lets the next Pass include an event exactly at the starting point. Events passed earlier
// but not yet called are dropped.
void detail::ClipRun::Start() {
  started = Time::Frame();
  since = Time::Real();
  fresh = true;
  passed.clear();
}

// Nothing in the frame of the start, however long that frame was, so the first picture shows the
// clip where it begins.
float detail::ClipRun::Due(float delta) const { return started == Time::Frame() ? 0 : delta; }

bool detail::ClipRun::Advance(float& time, float by, bool mayRest) {
  // Standing still passes nothing and leaves `fresh` as it is, so an event at the start waits for
  // the first movement.
  if (by == 0) return false;
  float from = time;
  time += by;
  if (clip->Loop && length > 0) {
    if (mayRest && (time > length || time < 0) && Motion::Rests(since)) {
      // At rest the clip stays at its end, or at 0 when it plays backwards. Later frames land here
      // again and pass no event a second time.
      time = by > 0 ? length : 0;
      Pass(from, time);
      return false;
    }
    // One round ends and the next begins. With a length of .2, from .15 by .1: events up to .2 are
    // passed, then those from 0 to .05, including one at 0. A long frame may go round several
    // times.
    auto wrap = [&](float end, float start) {
      Pass(from, end);
      time += start - end;
      from = start;
      fresh = true;
    };
    while (time > length) wrap(length, 0);
    while (time < 0) wrap(0, length);
    Pass(from, time);
    return false;
  }
  // Many small steps may add up to a little less than the length. Within a Hair of it the time is
  // set to the end itself, so events that lie there are passed too.
  bool end = by > 0 ? time >= length - Hair : time <= Hair;
  if (end) time = by > 0 ? length : 0;
  Pass(from, time);
  return end;
}

void detail::ClipRun::Pass(float from, float to) {
  bool withStart = std::exchange(fresh, false);
  std::vector<std::pair<float, std::size_t>> found;
  for (std::size_t i = 0; i < calls.size(); ++i) {
    float at = std::min(clip->Events[i].Time, length);  // whatever lies behind the end comes with it
    // The starting point does not count and the target does, so two frames that meet at an event
    // call it once. Backwards it is the same with the sides exchanged.
    bool isPassed = from <= to ? at > from && at <= to : at < from && at >= to;
    if (isPassed || (withStart && at == from)) found.emplace_back(std::abs(at - from), i);
  }
  // In the order in which the movement meets them; at the same distance, in the order of the clip.
  std::ranges::sort(found);
  for (auto& [distance, i] : found) passed.push_back(calls[i]);
}

// Adds to the pose; the values are written when the caller applies it, after all clips have been
// added.
void detail::ClipRun::Show(Pose& pose, float time, float weight, int layer) const {
  pose.Add(*clip, tracks, time, weight, layer);
}

// ---- players ----

const std::string& ClipPlayer::NameOf(const std::string& name) const {
  if (!name.empty()) return name;
  return Default.empty() && !Clips.empty() ? Clips[0].Name : Default;
}

// running[i] belongs to Clips[i]. They are held by pointer, so a Running stays where it is when a
// callback makes the list grow.
ClipPlayer::Running* ClipPlayer::Get(const std::string& given) {
  while (running.size() < Clips.size()) {
    auto& added = running.emplace_back(std::make_unique<Running>());
    added->place = running.size() - 1;
    added->Length = Clips[added->place].Seconds();
  }
  auto found = std::ranges::find(Clips, NameOf(given), &Clip::Name);
  return found == Clips.end() ? nullptr : running[found - Clips.begin()].get();
}

ClipState* ClipPlayer::Find(const std::string& name) { return Get(name); }

// Null when it does not run then.
ClipPlayer::Running* ClipPlayer::Start(const std::string& name, float weight, float seconds) {
  auto* clip = Get(name);
  if (!clip) {
    Console::ErrorOnce(Object().Path() + " has no clip \"" + NameOf(name) + "\"");
    return nullptr;
  }
  if (!Object().IsActive() || !IsEnabled()) {
    // A clip that does not move can still be shown on an inactive object: its one picture is set
    // here, and there is nothing to wait for.
    if (clip->Speed == 0) Sample(name, clip->NormalizedTime);
    return nullptr;
  }
  // A clip that already runs keeps its time and gets just a new weight to go to. One that stood at
  // its end begins again from the other side, and its weight starts at 0 for the fade.
  if (!std::exchange(clip->active, true)) {
    clip->run.Bind(Object(), Clips[clip->place], pose);
    clip->run.Start();
    ++clip->turn;
    if (clip->Speed > 0 && clip->NormalizedTime >= 1) clip->NormalizedTime = 0;
    if (clip->Speed < 0 && clip->NormalizedTime <= 0) clip->NormalizedTime = 1;
    clip->Weight = 0;
  }
  clip->fadeTo = weight;
  // Weight per second: a fade of .5 seconds gives 2.
  clip->fadeSpeed = seconds > 0 ? 1 / seconds : 0;
  if (seconds <= 0) clip->Weight = weight;
  BeginToMove(ClipPhase);
  return clip;
}

Completion<> ClipPlayer::EndOf(Running* clip) {
  if (!clip || !clip->IsPlaying()) return Over();
  if (!clip->ended) clip->ended.emplace();
  return *clip->ended;
}

Completion<> ClipPlayer::Play(const std::string& name) {
  auto* clip = Start(name, 1, 0);
  if (!clip) return Over();
  // By index, because End lets those who wait go on, and they may add to `running`.
  for (std::size_t i = 0; i < running.size(); ++i)
    if (running[i].get() != clip && running[i]->Layer == clip->Layer) End(*running[i], true);
  // The new clip is seen in this frame already, before MoveOn gets to it.
  Show();
  return EndOf(clip);
}

// The others of the layer fade out over the same time, and MoveOn ends them when their weight
// reaches 0.
Completion<> ClipPlayer::FadeTo(const std::string& name, float seconds) {
  if (seconds <= 0) return Play(name);
  auto* clip = Start(name, 1, seconds);
  if (!clip) return Over();
  for (auto& other : running)
    if (other.get() != clip && other->Layer == clip->Layer) {
      other->fadeTo = 0;
      other->fadeSpeed = 1 / seconds;
    }
  return EndOf(clip);
}

// Leaves the other clips of the layer as they are, unlike Play and FadeTo.
void ClipPlayer::Blend(const std::string& name, float weight, float seconds) { Start(name, weight, seconds); }

void ClipPlayer::Rewind(const std::string& name) {
  auto* clip = Get(name);
  if (!clip) return;
  clip->NormalizedTime = 0;
  if (!clip->active) return;
  // If this is called from an event of the same clip, the rest of its events and its end in this
  // frame are dropped.
  ++clip->turn;
  clip->run.Start();
}

// Shows a single moment without making the clip active. NormalizedTime is not changed.
void ClipPlayer::Sample(const std::string& name, float normalizedTime) {
  auto* clip = Get(name);
  if (!clip) return;
  clip->run.Bind(Object(), Clips[clip->place], pose);
  clip->run.Show(pose, normalizedTime * clip->Length);
  pose.Apply();
}

void ClipPlayer::End(Running& clip, bool rewind) {
  // Marked as inactive before anyone is told, so a second End from there does nothing.
  if (!std::exchange(clip.active, false)) return;
  if (rewind) clip.NormalizedTime = 0;
  ++clip.turn;
  TellEnded();
}

// An empty name stops all clips; it does not stand for the default clip as it does in Play.
void ClipPlayer::Stop(const std::string& name) {
  for (std::size_t i = 0; i < running.size(); ++i)
    if (name.empty() || Clips[i].Name == name) End(*running[i], true);
}

// Those who wait go on at once and may do anything.
void ClipPlayer::TellEnded() {
  for (std::size_t i = 0; i < running.size(); ++i)
    if (!running[i]->IsPlaying()) Complete(running[i]->ended);
  // Asked after the single ends were told, since one of those who waited may have started the next
  // clip.
  if (allEnded && !IsPlaying()) Complete(allEnded);
}

bool ClipPlayer::IsPlaying(const std::string& name) const {
  // Neighbours that are enabled before this one may ask already.
  bool begins = PlayOnEnable && !IsActive() && IsEnabled() && Object().IsActive() && !Clips.empty();
  // OnEnable will play the default clip, so that name and "any clip" are answered as if it ran.
  if (begins && (name.empty() || name == NameOf({}))) return true;
  return std::ranges::any_of(
      running, [&](auto& clip) { return clip->IsPlaying() && (name.empty() || Clips[clip->place].Name == name); });
}

Completion<> ClipPlayer::Ended() {
  if (!IsPlaying()) return Over();
  if (!allEnded) allEnded.emplace();
  return *allEnded;
}

void ClipPlayer::OnEnable() {
  // What a neighbour or a callback has started before is not replaced by the default clip.
  if (PlayOnEnable && !Clips.empty() && !IsPlaying()) Play();
}

void ClipPlayer::Show() {
  std::vector<Running*> active;
  for (auto& clip : running)
    if (clip->active) active.push_back(clip.get());
  // Layers from low to high, and within a layer as in Clips, so the result does not depend on
  // which clip was started first.
  std::ranges::sort(active, {}, [](auto* clip) { return std::pair(clip->Layer, clip->place); });
  for (auto* clip : active) clip->run.Show(pose, clip->NormalizedTime * clip->Length, clip->Weight, clip->Layer);
  pose.Apply();
}

bool ClipPlayer::MoveOn() {
  struct Moved {
    Running* clip;
    std::uint32_t turn;
    bool ends, fadedOut;
  };
  // First all clips advance and are shown, then events are called, so a callback finds the whole
  // frame done and cannot disturb the loop over `running`.
  std::vector<Moved> moved;
  for (auto& own : running) {
    auto& clip = *own;
    float delta = clip.run.Due(RealTime ? Time::RealDelta() : Time::Delta());
    if (!clip.active || delta == 0 || (clip.Speed == 0 && clip.fadeSpeed == 0)) continue;
    float time = clip.NormalizedTime * clip.Length;
    bool ends = clip.run.Advance(time, delta * clip.Speed, !RealTime);  // the lock screen tells that we are at work
    // Without a length there is nothing to divide by: forwards the clip is at its end at once,
    // otherwise at 0.
    clip.NormalizedTime = clip.Length > 0 ? time / clip.Length : clip.Speed > 0;
    bool fades = clip.fadeSpeed > 0;
    if (fades) clip.Weight = MoveTowards(clip.Weight, clip.fadeTo, clip.fadeSpeed * delta);
    if (clip.Weight == clip.fadeTo) clip.fadeSpeed = 0;
    // A weight of 0 ends a clip if a fade has brought it there.
    moved.push_back({&clip, clip.turn, ends, fades && clip.Weight == 0});
  }
  if (!moved.empty()) Show();
  for (auto& [clip, turn, ends, fadedOut] : moved) {
    for (auto& calls : clip->run.TakeEvents())
      if (clip->turn == turn) calls();
    // Events at the end have been called by now. A clip that has played to its end keeps that
    // time, one that faded out goes back to 0.
    if ((ends || fadedOut) && clip->turn == turn) End(*clip, fadedOut);
  }
  TellEnded();
  bool rests = std::ranges::none_of(running, &Running::active);
  // With no clip active the pose is given up and the movement stops; Start calls BeginToMove
  // again.
  if (rests) pose.Release();
  return !rests;
}

}  // namespace engine
