#pragma once
#include <any>
#include <functional>
#include <type_traits>

#include "engine/async/task.h"
#include "game/foundation/lineup.h"

// What features do at certain moments of the game, one after the other. One line adds a step, from the feature's own
// file; it may be a task, and the next one waits for it. Where the order matters, it says so: see lineup.h.
//
//   AT(Init, "Flask", [] { Get<LobbyController>().OnGameStarting.Always(…); })
//   AT(Init, After("Quests"), "Events", [] { Get<EventsController>().Update(); })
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
bool AddStep(Moment moment, Place place, const char* name, MomentStep step);

template <class Step>
bool ListStep(Moment moment, Place place, const char* name, Step step) {
  return AddStep(moment, place, name, [step](const std::any& about) -> engine::Task<> {
    auto call = [&] {
      if constexpr (std::invocable<const Step&, const std::any&>) return step(about);
      else return step();
    };
    if constexpr (std::is_void_v<decltype(call())>) {
      call();
      return engine::Task<>();
    } else {
      return call();
    }
  });
}
template <class Step>
bool ListStep(Moment moment, const char* name, Step step) {
  return ListStep(moment, Place(), name, std::move(step));
}
}  // namespace detail

}  // namespace foundation

// When, its place if that matters, its name, and what it does.
#define AT(When, ...)                                                       \
  [[maybe_unused]] static const bool ENGINE_JOIN(momentStep, __COUNTER__) = \
      ::foundation::detail::ListStep(::foundation::Moment::When, __VA_ARGS__);
