#pragma once
#include <any>
#include <functional>
#include <type_traits>

#include "engine/async/task.h"

// What features do at certain moments of the game, one after the other. One line adds a step, from the feature's own
// file, with its place in the order; it may be a task, and the next one waits for it:
//
//   AT(Init, 200, "Events", [] { Get<EventsController>().Update(); })
//
// A step that fails is logged, and the others go on. One that takes a const std::any& gets what the moment is about.
namespace foundation {

enum class Moment {
  Connect,          // nothing is known of the player yet: for the time, the country, ids. It ends after ten seconds
  Init,             // the player's state is there, the launch screen in sight
  Prepare,          // the player has left the launch screen
  StartCore,        // a picture is open
  QuitCore,         // it was left, for the home screen; about the std::shared_ptr<play::EndGameResult>
  QuestStarted,     // a step of the story was paid for
  QuestCompleted,   // its scenes were played
  LocationChanged,  // another place is to be seen
  Bought,           // the player has read that something is his
};

engine::Task<> Reach(Moment moment, std::any about = {});

namespace detail {
using MomentStep = std::function<engine::Task<>(const std::any& about)>;
bool AddStep(Moment moment, int place, const char* name, MomentStep step);

template <class Step>
bool ListStep(Moment moment, int place, const char* name, Step step) {
  return AddStep(moment, place, name, [step](const std::any& about) -> engine::Task<> {
    auto call = [&] {
      if constexpr (std::invocable<const Step&, const std::any&>) return step(about);
      else return step();
    };
    if constexpr (std::is_void_v<decltype(call())>) return call(), engine::Task<>();
    else return call();
  });
}
}  // namespace detail

}  // namespace foundation

#define AT(When, Place, Name, ...)                                          \
  [[maybe_unused]] static const bool ENGINE_JOIN(momentStep, __COUNTER__) = \
      ::foundation::detail::ListStep(::foundation::Moment::When, Place, Name, __VA_ARGS__);
