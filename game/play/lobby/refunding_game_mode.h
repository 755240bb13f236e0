#pragma once

namespace play {

// A game mode whose StartGame takes something, such as a ticket. When the picture can't be shown, it is asked to give
// that back.
struct IRefundingGameMode {
  virtual ~IRefundingGameMode() = default;
  virtual void GiveBack() = 0;
};

}  // namespace play
