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

}  // namespace state
