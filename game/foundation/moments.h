#pragma once
#include <functional>
#include <type_traits>

#include "engine/async/task.h"

// What features do at certain moments of the game, one after the other. One line adds a step, from the feature's own
// file, with its place in the order; it may be a task, and the next one waits for it:
//
//   AT(Init, 200, "Events", [] { Get<EventsController>().Update(); })
//
// A step that fails is logged, and the others go on.
namespace foundation {

enum class Moment {
  Connect,          // nothing is known of the player yet: for the time, the country, ids. It ends after ten seconds
  Init,             // the player's state is there, the launch screen in sight
  Prepare,          // the player has left the launch screen
  StartCore,        // a picture is open
  QuitCore,         // it was left, for the home screen
  QuestStarted,     // a step of the story was paid for
  QuestCompleted,   // its scenes were played
  LocationChanged,  // another place is to be seen
};

engine::Task<> Reach(Moment moment);

namespace detail {
bool AddStep(Moment moment, int place, const char* name, std::function<engine::Task<>()> step);

template <class Step>
bool ListStep(Moment moment, int place, const char* name, Step step) {
  return AddStep(moment, place, name, [step]() -> engine::Task<> {
    if constexpr (std::is_void_v<decltype(step())>) return step(), engine::Task<>();
    else return step();
  });
}
}  // namespace detail

}  // namespace foundation

#define AT(When, Place, Name, ...)                                          \
  [[maybe_unused]] static const bool ENGINE_JOIN(momentStep, __COUNTER__) = \
      ::foundation::detail::ListStep(::foundation::Moment::When, Place, Name, __VA_ARGS__);
