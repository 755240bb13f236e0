/*
 * Keeps a lineup of steps for each moment and runs it in order, logging the time that each
 * successful step took. Run catches a step's exception, so Reach goes on to the next.
 */
#include "game/foundation/moments.h"

#include <chrono>
#include <map>

#include "engine/core/console.h"

namespace foundation {
namespace {

struct Step {
  std::string name;
  detail::MomentStep call;
};

Lineup<Step>& StepsOf(Moment moment) {
  // Made on first use, because AT adds steps while other files' statics are still being set up.
  static std::map<Moment, Lineup<Step>> steps;
  return steps[moment];
}

Task<> Run(const Step& step, const std::any& about) {
  using Clock = std::chrono::steady_clock;
  Console::Log("[" + step.name + "] Started");
  auto start = Clock::now();
  try {
    co_await step.call(about);
  } catch (...) {
    Console::Exception(std::current_exception(), "[" + step.name + "]");
    co_return;
  }
  auto time = std::chrono::duration_cast<std::chrono::milliseconds>(Clock::now() - start);
  Console::Log("[" + step.name + "] Completed in " + std::to_string(time.count()) + "ms");
}

}  // namespace

bool detail::AddStep(Moment moment, Place place, const char* name, MomentStep step) {
  return StepsOf(moment).Add(name, place, {name, std::move(step)});
}

Task<> Reach(Moment moment, std::any about) {
  // The loop walks the lineup's own list, so no step may be added to this moment meanwhile.
  for (auto& step : StepsOf(moment).All()) co_await Run(step, about);
}

}  // namespace foundation
