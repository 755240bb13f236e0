#pragma once

namespace play {

// A game mode whose StartGame takes something for the picture: a ticket.
struct IPaidGameMode {
  virtual ~IPaidGameMode() = default;
  virtual void GiveBack() = 0;  // the picture couldn't be shown
};

}  // namespace play
