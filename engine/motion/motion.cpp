/*
 * Moves everything that runs by itself once a frame: tweens first, then the listed components in
 * the order of their phases, each staying listed until its `MoveOn` returns false or throws.
 */
#include "engine/motion/motion.h"

#include "engine/core/console.h"
#include "engine/core/ref.h"
#include "engine/core/time.h"
#include "engine/device/input.h"

namespace engine {
namespace {
std::array<std::vector<Ref<detail::Moving>>, 3> moving;
double lastStart = 0;
}  // namespace

void detail::NoteStart() { lastStart = Time::Real(); }
double Motion::LastStart() { return lastStart; }

void detail::Moving::BeginToMove(Phase phase) {
  NoteStart();
  if (!std::exchange(listed, true)) moving[phase].emplace_back(this);
}

bool Motion::Rests(double since) {
  constexpr double Patience = 20;
  // The later of start and last input counts: begun at 5 s and touched at 30 s, it may rest from
  // 50 s on.
  return Time::Real() - std::max(since, Input::LastUse()) >= Patience;
}

void Motion::Run() {
  detail::RunTweens();
  for (auto& all : moving) {
    // The count is taken beforehand, so a component that joins this phase meanwhile waits for the
    // next run. Access is by index because joining can reallocate the vector.
    for (std::size_t i = 0, count = all.size(); i < count; ++i) {
      auto* one = all[i].Get();
      bool goesOn = false;
      if (one) try {
          goesOn = one->MoveOn();
        } catch (...) {
          LogCurrentException("motion");
        }
      if (goesOn) continue;
      if (one) one->listed = false;
      all[i] = nullptr;
    }
    std::erase_if(all, [](auto& one) { return !one; });
  }
}

}  // namespace engine
