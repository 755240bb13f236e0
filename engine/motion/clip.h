#pragma once
#include "engine/core/curve.h"
#include "engine/motion/motion.h"
#include "engine/motion/pose.h"
#include "engine/scene/callbacks.h"

namespace engine {

// A short animation, as content writes it:
//
//   <Clip Name="Showing" Length="0.25">
//     <Track Target="Panel" Field="Scale" Keys="0,0.8 0.25,1"/>
//     <Track Field="CanvasGroup.Alpha" Keys="0,0 0.1,1"/>
//     <Event Time="0.25" Call="AnimatorVisibilityComponent.SetVisibilityState(Showed)"/>
//   </Clip>
//
// Targets are paths from the object that plays it. Fields are Position.x, Rotation (about z), Rotation.x, Scale,
// Scale.x, Size.x, Active, or listed numbers of a component.
struct Clip {
  struct Track {
    std::string Target, Field;
    Curve Keys;
  };
  struct Event {
    float Time = 0;
    std::string Call;  // as in views: "path:Component.Method(constant)"
  };
  std::string Name;
  float Length = 0;  // 0: up to the last key or event
  bool Loop = false;
  std::vector<Track> Tracks;
  std::vector<Event> Events;

  float Seconds() const;
};

namespace detail {

// Where a clip stands on the object that plays it.
class ClipRun {
public:
  void Bind(Node& root, const Clip& clip, Pose& pose);
  void Start();                  // the events of the moment it stands at will come, too
  void Settle() { since = 0; }   // it rests as soon as the screen may, however late it began
  float Due(float delta) const;  // it does not move yet in the frame in which it started
  // True when it has reached its end, or backwards its start. One that repeats may rest there: see Motion.
  bool Advance(float& time, float by, bool mayRest = true);
  void Show(Pose& pose, float time, float weight = 1, int layer = 0) const;
  std::vector<Callbacks> TakeEvents() { return std::exchange(passed, {}); }
  float Length() const { return length; }

private:
  void Pass(float from, float to);
  const Clip* clip = nullptr;
  Pose::Tracks tracks;
  std::vector<Callbacks> calls;   // of its events
  std::vector<Callbacks> passed;  // still to be made
  float length = 0;
  std::int64_t started = -1;  // the frame
  double since = 0;
  bool fresh = false;
};

}  // namespace detail

// How a clip of a player runs. All but the length can be written at any time, also while it plays.
struct ClipState {
  float Speed = 1;           // negative runs backwards; at 0 it shows its frame and does not count as playing
  float NormalizedTime = 0;  // 0 is the start, 1 the end
  float Weight = 1;          // Play sets it to 1
  int Layer = 0;             // higher ones are laid over lower ones
  float Length = 0;
};

// Plays the clips of an object. A clip rests where it has ended; deactivating the object ends all.
struct ClipPlayer : Component, detail::Moving {
  std::vector<Clip> Clips;
  std::string Default;  // none: the first
  bool PlayOnEnable = true;
  bool RealTime = false;

  // No name stands for the default clip.
  ClipState* Find(const std::string& name = {});  // null when there is none
  // In place of the others on its layer: from where it stands, or anew when it rests at its end. Can be awaited.
  Completion<> Play(const std::string& name = {});
  Completion<> FadeTo(const std::string& name, float seconds = .3f);
  void Blend(const std::string& name, float weight = 1, float seconds = .3f);  // beside the others
  void Rewind(const std::string& name = {});
  void Sample(const std::string& name, float normalizedTime);  // shows a frame, also on an inactive object

  // No name stands for all.
  void Stop(const std::string& name = {});
  bool IsPlaying(const std::string& name = {}) const;
  Completion<> Ended();  // when nothing plays any more

  void OnEnable() override;
  void OnDisable() override { Stop(); }

private:
  struct Running : ClipState {
    std::size_t place;
    detail::ClipRun run;
    float fadeTo = 1, fadeSpeed = 0;
    std::uint32_t turn = 0;  // grows with each start and end: what belongs to the one before is dropped
    bool active = false;
    std::optional<Completion<>> ended;
    bool IsPlaying() const { return active && Speed != 0; }
  };
  std::vector<std::unique_ptr<Running>> running;  // one for each of Clips
  detail::Pose pose;
  std::optional<Completion<>> allEnded;

  const std::string& NameOf(const std::string& name) const;
  Running* Get(const std::string& name);
  Running* Start(const std::string& name, float weight, float seconds);
  Completion<> EndOf(Running* clip);
  void End(Running& clip, bool rewind);
  void TellEnded();
  void Show();
  bool MoveOn() override;
};

}  // namespace engine
