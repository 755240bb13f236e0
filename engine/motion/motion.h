#pragma once
#include <cstdint>

namespace engine {

// What moves by itself: tweens, clips, animators and timelines have their own phase of the frame.
struct Motion {
  static void Run();
};

namespace detail {

void RunTweens();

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
