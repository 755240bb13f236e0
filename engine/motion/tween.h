#pragma once
#include <concepts>
#include <memory>
#include <string>
#include <type_traits>

#include "engine/async/task.h"
#include "engine/core/curve.h"
#include "engine/core/event.h"
#include "engine/core/ref.h"

namespace engine {

class Node;
struct Component;

namespace detail {

struct TweenState {
  Ref<Living> target;
  Ease ease = Ease::Default;
  std::unique_ptr<Curve> curve;
  float delay = 0, seconds, time = 0;
  int ways = 1;       // 0: for ever
  std::int64_t born;  // the frame: there it still shows its start
  bool swings = false, real = false, paused = false, inSequence = false, listed = false;
  bool begun = false, settled = false, over = false, killed = false;
  Event<> stepped, ended;
  std::unique_ptr<Completion<>> completion;

  TweenState(Living& target, float seconds);
  virtual ~TweenState() = default;
  virtual void Begin() {}          // reads where it starts
  virtual void Show(float t) = 0;  // 0 is the start, 1 the end; eases may leave that
  virtual void KillParts() {}
  float Length() const { return delay + seconds * static_cast<float>(ways); }
  void GoTo(float now);  // also back
  void Settle();         // what takes no time is there at once
  void Rewind();
  void End(bool kill);
};

template <class V>
V Blend(V from, V to, float t) {
  return LerpUnclamped(from, to, t);
}
inline Quat Blend(Quat from, Quat to, float t) { return Slerp(from, to, t); }

template <class T, class V, class Get, class Set>
struct ValueTween final : TweenState {
  T& object;
  V from, to;
  Get get;
  Set set;
  ValueTween(T& object, V to, float seconds, Get get, Set set)
      : TweenState(object, seconds), object(object), from(to), to(to), get(std::move(get)), set(std::move(set)) {}
  void Begin() override { from = get(object); }
  void Show(float t) override { set(object, Blend(from, to, t)); }
};

}  // namespace detail

// Changes a value within some seconds, by itself from the call on:
//
//   Tween::Move(icon, {0, 120}, .3f);
//   Tween::Scale(star, 1.2f, .1f).After(.5f).With(Ease::OutBack).OnEnd([this] { Count(); });
//   co_await Tween::Alpha(group, 0, .2f);
//
// It starts from the value of the moment in which it begins, goes on while its target is inactive, and ends silently
// with it. Older tweens of the same value go on. With 0 seconds the value is there when the call returns.
class Tween {
public:
  Tween() = default;  // one that is over

  // Objects.
  static Tween Move(Node& node, Vec3 to, float seconds);  // within its parent
  static Tween MoveInWorld(Node& node, Vec3 to, float seconds);
  static Tween MoveAnchored(Node& node, Vec2 to, float seconds);
  static Tween Turn(Node& node, Quat to, float seconds);  // the shorter way
  static Tween Turn(Node& node, float degrees, float seconds);
  static Tween Scale(Node& node, Vec3 to, float seconds);
  static Tween Scale(Node& node, float to, float seconds) { return Scale(node, Vec3(to, to, to), seconds); }
  static Tween Size(Node& node, Vec2 to, float seconds);
  static Tween Punch(Node& node, Vec3 by, float seconds, int swings = 5);  // shakes it less and less

  // Components that have such a value: graphics, groups, shadows, images, sounds, scroll views.
  template <class T>
  static Tween Color(T& target, engine::Color to, float seconds) {
    return Field(target, &T::Color, to, seconds);
  }
  template <class T>
  static Tween Alpha(T& target, float to, float seconds) {
    if constexpr (requires { target.Alpha; }) return Field(target, &T::Alpha, to, seconds);
    else return Change(target, to, seconds, [](T& t) { return t.Color.a; }, [](T& t, float a) { t.Color.a = a; });
  }
  template <class T>
  static Tween Fill(T& image, float to, float seconds) {
    return Field(image, &T::Amount, to, seconds);
  }
  template <class T>
  static Tween Volume(T& source, float to, float seconds) {
    return Field(source, &T::Volume, to, seconds);
  }
  template <class T>
  static Tween Scroll(T& view, Vec2 to, float seconds) {
    return Change(view, to, seconds, [](T& v) { return v.Position(); }, [](T& v, Vec2 at) { v.SetPosition(at); });
  }
  // What one renderer gives its shader: Tween::Set(segment, "_PaintProgress", 1.3f, .4f).
  template <class T>
  static Tween Set(T& renderer, std::string name, float to, float seconds) {
    return Change(
        renderer, to, seconds, [name](T& r) { return r.Value(name).x; },
        [name](T& r, float value) { r.Set(name, value); });
  }

  // Anything: a field, one by its listed name ("Color.a"), or what a call does with the value.
  template <std::derived_from<Living> T, class Owner, class V>
  static Tween Field(T& target, V Owner::* field, std::type_identity_t<V> to, float seconds) {
    return Change(
        target, to, seconds, [field](T& t) { return t.*field; }, [field](T& t, V value) { t.*field = value; });
  }
  static Tween Field(Component& target, const std::string& path, float to, float seconds);
  template <class V, std::invocable<V> Set>
  static Tween Value(Living& target, V from, std::type_identity_t<V> to, float seconds, Set set) {
    return Change(target, to, seconds, [from](Living&) { return from; }, [set](Living&, V value) { set(value); });
  }
  template <std::derived_from<Living> T, class V, class Get, class Set>
  static Tween Change(T& target, V to, float seconds, Get get, Set set) {
    auto made = std::make_shared<detail::ValueTween<T, V, Get, Set>>(target, to, seconds, get, set);
    made->Settle();
    return Tween(std::move(made));
  }

  // How.
  Tween& After(float seconds);
  Tween& With(Ease ease);
  Tween& With(Curve curve);      // over times from 0 to 1
  Tween& Repeat(int times = 0);  // from the start each time; 0 is for ever
  Tween& Swing(int times = 0);   // there and back
  Tween& InRealTime();
  Tween& OnStep(std::function<void()> call);
  Tween& OnEnd(std::function<void()> call);

  // Later.
  void Kill();      // ends where it stands, without OnEnd
  void Complete();  // jumps to its end, with OnEnd
  Tween& Pause();
  void Play();
  void Restart();  // from where it started at first
  bool IsRunning() const { return state && !state->over; }
  Completion<> Ended() const;  // also when it was killed
  static void KillAll(const Living& target);

protected:
  friend class Sequence;
  explicit Tween(std::shared_ptr<detail::TweenState> state);
  std::shared_ptr<detail::TweenState> state;
};

// Tweens one after the other, as one that ends with its target:
//
//   Sequence(icon).Append(Tween::Scale(icon, 1.1f, .07f)).Append(Tween::Scale(icon, 1, .03f));
class Sequence : public Tween {
public:
  explicit Sequence(Living& target);
  Sequence& Append(const Tween& tween);
  Sequence& Join(const Tween& tween);  // begins with the one that was appended last
  Sequence& Wait(float seconds);
};

}  // namespace engine
