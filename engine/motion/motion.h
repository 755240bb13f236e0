#pragma once
#include <cstdint>

namespace engine {

// What moves by itself: tweens, clips, animators and timelines have their own phase of the frame.
struct Motion {
  static void Run();
  // What moves for ever asks this at the end of each round, and waits there while it is true: a screen that nobody has
  // touched for a while becomes a still picture, which costs nothing. `since` is when it began, in real time.
  static bool Rests(double since);
  static double LastStart();  // in real time: of a tween, a clip or the like
};

namespace detail {

void RunTweens();
void NoteStart();

// A component that moves each frame until it comes to rest.
class Moving {
public:
  enum Phase { ClipPhase, AnimatorPhase, TimelinePhase };
  virtual ~Moving() = default;

protected:
  void BeginToMove(Phase phase);

private:
  friend struct engine::Motion;
  virtual bool MoveOn() = 0;  // false when it rests
  bool listed = false;
};

}  // namespace detail

}  // namespace engine
