#pragma once
#include "engine/async/task.h"
#include "game/foundation/container.h"
#include "game/foundation/stackable_bool.h"

namespace ui {

// Whether a lesson is being played: then others keep quiet, and no picture is saved.
struct ITutorialController {
  static inline bool AreOn = true;  // else none begins by itself: for players of tests that are about something else
  StackableBool Playing;
  StackableBool Leads;  // the player may press only what it points at
  bool IsPlaying() const { return static_cast<bool>(Playing); }

  virtual ~ITutorialController() = default;
  virtual bool IsNewcomer() const { return false; }  // then nobody sells him anything yet
  // Over when it has ended, or at once when it isn't the time for it.
  virtual Task<> Play(std::string id) { co_return; }
  // The player is about to do something for which there may be a lesson with such a tag. True: it plays instead.
  virtual bool PlayBefore(const std::string& tag) { return false; }
};

// For those who are there without lessons, too, as in a view that is drawn alone.
inline bool IsTutorialPlaying() {
  auto* lessons = foundation::Find<ITutorialController>();
  return lessons && lessons->IsPlaying();
}
inline bool IsNewcomer() {
  auto* lessons = foundation::Find<ITutorialController>();
  return lessons && lessons->IsNewcomer();
}

// On a button that works while a tutorial plays.
struct UnlockedTag : engine::Component {};

}  // namespace ui
