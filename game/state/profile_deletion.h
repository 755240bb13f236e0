#pragma once
#include "game/state/auto_saver.h"

namespace state {

// Removes all that there is of the player, here and on the server, and ends the game: the next start is a first one.
// Addresses of servers and pages stay.
class ProfileDeletion {
public:
  ProfileDeletion(AutoSaver& autoSaver, GameStateController& gameStateController, CloudStateSaver& cloudStateSaver)
      : autoSaver(autoSaver), gameStateController(gameStateController), cloudStateSaver(cloudStateSaver) {}

  Task<> Delete();
  void ResetPlayerData();  // only here
  bool HasBegun() const { return static_cast<bool>(lock); }

private:
  void Erase();
  AutoSaver& autoSaver;
  GameStateController& gameStateController;
  CloudStateSaver& cloudStateSaver;
  Subscription lock;  // nothing is written back
};

// Other servers know the player, too. The one that deletes him is told by what name, and passes it on. Empty: that one
// has never heard of him.
//
//   KNOWN_AS("adid", [] { … })
bool AddName(const char* field, std::function<std::string()> tell);

}  // namespace state

#define KNOWN_AS(...) \
  [[maybe_unused]] static const bool ENGINE_JOIN(known, __COUNTER__) = ::state::AddName(__VA_ARGS__);
