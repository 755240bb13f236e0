/*
 * Advances tweens from one list with each call of RunTweens. It adds the frame's time to a tween,
 * GoTo turns that time into a share t from 0 to 1, Show writes the value for t, and End tells the
 * callbacks or the waiters. Tweens in a sequence leave the list and get their time from the
 * sequence's Show. Callbacks may start, kill or restart tweens while the list is being walked, so
 * it only grows meanwhile; what is over is taken out afterwards.
 */
#include "engine/motion/tween.h"

#include "engine/core/time.h"
#include "engine/motion/motion.h"
#include "engine/motion/pose.h"

namespace engine {
namespace {

using State = detail::TweenState;
using Pointer = std::shared_ptr<State>;

constexpr float Hair = 1e-5f;  // what the sum of many frames may lack

std::vector<Pointer>& Running() {
  static std::vector<Pointer> running;
  return running;
}

struct PunchState final : State {
  Node& node;
  Vec3 by, from;
  float swings;
  PunchState(Node& node, Vec3 by, float seconds, int swings)
      : State(node, seconds), node(node), by(by), swings(static_cast<float>(swings)) {
    ease = Ease::Linear;
  }
  void Begin() override {
    from = node.LocalPosition();
    for (auto& other : Running())  // one that still shakes it knows where it belongs
      if (auto* punch = dynamic_cast<PunchState*>(other.get());
          punch && punch != this && &punch->node == &node && punch->begun && !punch->over)
        from = punch->from;
  }
  // The sine is 0 at the start and 1 - t is 0 at the end, so the node comes to rest at from. With
  // 3 swings and 10 for by, t = .25 gives 10 * sin(1.5 * Pi) * .75 = -7.5.
  void Show(float t) override { node.SetLocalPosition(from + by * (std::sin(2 * Pi * swings * t) * (1 - t))); }
};

struct SequenceState final : State {
  struct Step {
    Pointer tween;
    float at;
  };
  std::vector<Step> steps;
  float lastAt = 0, shown = 0;

  explicit SequenceState(Living& target) : State(target, 0) { ease = Ease::Linear; }
  void Show(float t) override {
    // At the end it goes past seconds, since a part without a length that lies right there is
    // reached only when now > at.
    float now = t >= 1 ? seconds + 1 : t * seconds;
    float before = std::exchange(shown, now);
    for (std::size_t i = 0, count = steps.size(); i < count; ++i) {
      // Going back, the last part comes first, so that of two parts that change one value the
      // earlier one writes its start last. The binding is a copy, which keeps the tween alive
      // through its callbacks.
      auto [tween, at] = steps[now < before ? count - 1 - i : i];
      // A part that was passed and lies ahead again gets a time below 0 and shows its start.
      if (now > at || before > at) tween->GoTo(now - at);
    }
  }
  void KillParts() override {
    for (auto& step : std::vector(steps)) step.tween->End(true);
  }
  void Add(const Pointer& tween, float at) {
    if (!tween) return;
    if (!tween->ways) throw std::logic_error("a tween without an end can't be part of a sequence");
    // A tween of 0 seconds has already shown its end; this puts its start back until the sequence
    // reaches it.
    tween->Rewind();
    tween->inSequence = true;
    steps.push_back({tween, lastAt = at});
    seconds = std::max(seconds, at + tween->Length());
  }
};

}  // namespace

// ---- the life of a tween ----

detail::TweenState::TweenState(Living& target, float seconds)
    : target(target), seconds(std::max(seconds, 0.f)), born(Time::Frame()) {}

void detail::TweenState::GoTo(float now) {
  // Being over stops only times at the end: a sequence that goes back calls a part with an earlier
  // time, and the part runs again.
  if (killed || (over && now >= Length() - Hair) || (now < delay && !begun)) return;
  if (!target) return End(true);
  if (!std::exchange(begun, true)) Begin();
  bool end = ways && now >= Length() - Hair;
  float t = now >= delay;  // one without a length is there at once
  if (end) {
    t = !swings;
  } else if (seconds > 0) {
    t = std::max(now - delay, 0.f) / seconds;
    // With 2 ways of .2 seconds, a time of .3 gives 1.5: swinging, 1 - |1.5 - 1| = .5 on the way
    // back; repeating, .5 of the second round.
    t = swings ? 1 - std::abs(std::fmod(t, 2.f) - 1) : std::fmod(t, 1.f);
  }
  over = false;
  // Settle has shown this value; showing it again would overwrite what others wrote since.
  if (!std::exchange(settled, false)) Show(curve ? curve->At(t) : Evaluate(ease, t));
  stepped();
  if (end) End(false);
}

void detail::TweenState::Settle() {
  if (seconds > 0 || delay > 0 || inSequence || !ways) return;
  if (!std::exchange(begun, true)) Begin();
  float t = !swings;
  Show(curve ? curve->At(t) : t);
  settled = true;
}

void detail::TweenState::Rewind() {
  // Shows the start that Begin once read; as begun is false now, the next GoTo reads it anew.
  // killed stays as it is, and Restart clears it.
  if (std::exchange(begun, false)) Show(0);
  time = 0;
  over = settled = false;
}

void detail::TweenState::End(bool kill) {
  // Set before anything is called, so a callback that kills or completes this tween again does
  // nothing.
  if (std::exchange(over, true)) return;
  killed = kill;
  if (kill) KillParts();
  else ended();
  if (auto done = std::exchange(completion, nullptr)) done->Complete();
}

void detail::RunTweens() {
  auto& running = Running();
  float delta = Time::Delta(), realDelta = Time::RealDelta();
  bool someEnded = false;
  // The count is fixed, so tweens started by callbacks wait for the next call. The index stays
  // good when the list moves in memory, as an iterator would not.
  for (std::size_t i = 0, count = running.size(); i < count; ++i) {
    State& tween = *running[i];
    if (!tween.target) tween.End(true);
    if (!tween.over && !tween.inSequence && !tween.paused) {
      if (tween.born != Time::Frame()) tween.time += tween.real ? realDelta : delta;
      try {
        tween.GoTo(tween.time);
      } catch (...) {
        LogCurrentException("tween");
        // Killed, or a broken setter would throw and log again in the next frame.
        tween.End(true);
      }
    }
    someEnded |= tween.over || tween.inSequence;
  }
  if (!someEnded) return;
  std::vector<Pointer> ended;  // what their callbacks hold dies after the list is whole again
  std::erase_if(running, [&](Pointer& tween) {
    if (!tween->over && !tween->inSequence) return false;
    // Lets Restart list it again; one that is restarted while still listed must not be added
    // twice.
    tween->listed = false;
    ended.push_back(std::move(tween));
    return true;
  });
}

// ---- handles ----

Tween::Tween(Pointer made) : state(std::move(made)) {
  state->listed = true;
  Running().push_back(state);
  detail::NoteStart();
}

Tween& Tween::After(float seconds) {
  state->Rewind();
  state->delay = seconds;
  return *this;
}
Tween& Tween::With(Ease ease) {
  state->ease = ease;
  return *this;
}
Tween& Tween::With(Curve curve) {
  state->curve = std::make_unique<Curve>(std::move(curve));
  if (state->settled) state->Settle();
  return *this;
}
Tween& Tween::Repeat(int times) {
  state->ways = times;
  return *this;
}
Tween& Tween::Swing(int times) {
  // There and back are two ways: Swing(1) of .2 seconds takes .4.
  state->ways = times * 2;
  state->swings = true;
  if (state->settled) state->Settle();
  return *this;
}
Tween& Tween::InRealTime() {
  state->real = true;
  return *this;
}
Tween& Tween::OnStep(std::function<void()> call) {
  state->stepped.Always(std::move(call));
  return *this;
}
Tween& Tween::OnEnd(std::function<void()> call) {
  state->ended.Always(std::move(call));
  return *this;
}

void Tween::Kill() {
  if (auto keep = state) keep->End(true);
}
void Tween::Complete() {
  auto keep = state;
  if (!keep || keep->over) return;
  // An endless one gets one round, since GoTo sees no end while ways is 0.
  if (!keep->ways) keep->ways = keep->swings ? 2 : 1;
  keep->GoTo(keep->Length());
}
Tween& Tween::Pause() {
  state->paused = true;
  return *this;
}
void Tween::Play() { state->paused = false; }
void Tween::Restart() {
  state->Rewind();
  state->killed = state->paused = false;
  state->born = Time::Frame();
  if (!std::exchange(state->listed, true)) Running().push_back(state);
}

Completion<> Tween::Ended() const {
  auto keep = state;
  // A settled tween has its value already, so it ends now, and the waiter needn't wait for a
  // frame.
  if (keep && keep->settled && !keep->paused) keep->GoTo(0);
  if (!keep || keep->over) {
    Completion<> over;
    over.Complete();
    return over;
  }
  if (!keep->completion) keep->completion = std::make_unique<Completion<>>();
  return *keep->completion;
}

void Tween::KillAll(const Living& target) {
  auto& running = Running();
  for (std::size_t i = 0, count = running.size(); i < count; ++i)
    if (running[i]->target == &target && !running[i]->inSequence) running[i]->End(true);
}

Sequence::Sequence(Living& target) : Tween(std::make_shared<SequenceState>(target)) {}
Sequence& Sequence::Append(const Tween& tween) {
  auto& sequence = static_cast<SequenceState&>(*state);
  // seconds is the end so far, waits included; Join takes lastAt, which Wait doesn't move.
  sequence.Add(tween.state, sequence.seconds);
  return *this;
}
Sequence& Sequence::Join(const Tween& tween) {
  auto& sequence = static_cast<SequenceState&>(*state);
  sequence.Add(tween.state, sequence.lastAt);
  return *this;
}
Sequence& Sequence::Wait(float seconds) {
  state->seconds += seconds;
  return *this;
}

// ---- what can move ----

Tween Tween::Move(Node& node, Vec3 to, float seconds) {
  return Change(
      node, to, seconds, [](Node& n) { return n.LocalPosition(); }, [](Node& n, Vec3 at) { n.SetLocalPosition(at); });
}
Tween Tween::MoveInWorld(Node& node, Vec3 to, float seconds) {
  return Change(node, to, seconds, [](Node& n) { return n.Position(); }, [](Node& n, Vec3 at) { n.SetPosition(at); });
}
Tween Tween::MoveAnchored(Node& node, Vec2 to, float seconds) {
  return Change(
      node, to, seconds, [](Node& n) { return n.RectAnchors().Position; },
      [](Node& n, Vec2 at) {
        // Read anew for each step, so changes made to the other anchors meanwhile are kept.
        auto anchors = n.RectAnchors();
        anchors.Position = at;
        n.SetRectAnchors(anchors);
      });
}
Tween Tween::Turn(Node& node, Quat to, float seconds) {
  return Change(
      node, to, seconds, [](Node& n) { return n.LocalRotation(); }, [](Node& n, Quat to) { n.SetLocalRotation(to); });
}
Tween Tween::Turn(Node& node, float degrees, float seconds) {
  return Turn(node, Quat::Euler({0, 0, degrees}), seconds);
}
Tween Tween::Scale(Node& node, Vec3 to, float seconds) {
  return Change(
      node, to, seconds, [](Node& n) { return n.LocalScale(); }, [](Node& n, Vec3 to) { n.SetLocalScale(to); });
}
Tween Tween::Size(Node& node, Vec2 to, float seconds) {
  return Change(
      node, to, seconds, [](Node& n) { return n.Size(); },
      [](Node& n, Vec2 to) {
        n.SetSize(0, to.x);
        n.SetSize(1, to.y);
      });
}
Tween Tween::Punch(Node& node, Vec3 by, float seconds, int swings) {
  return Tween(std::make_shared<PunchState>(node, by, seconds, swings));
}
Tween Tween::Field(Component& target, const std::string& path, float to, float seconds) {
  detail::Number number(target, path);
  return Change(
      target, to, seconds, [number](Component&) { return number.Get(); },
      [number](Component&, float value) { number.Set(value); });
}

}  // namespace engine
