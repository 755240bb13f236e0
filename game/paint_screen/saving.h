#pragma once
#include "game/paint_screen/level.h"
#include "game/painting/level_saver.h"

namespace paint_screen {

// Brings back what was painted of this picture, and keeps what is. Parts that remember something register with the
// saver when they are made.
struct Saving : LevelPart {
  painting::LevelSaver Saver;
  explicit Saving(Level& level);
  ~Saving() override;
  Task<> Start() override;
  void OnGameEnded(GameEndReason reason) override;

private:
  Task<> SaveWithPrice();
  Level& level;
  std::vector<Subscription> subscriptions;
  Subscription painted;
  Subscription lost;       // nothing of it is kept
  bool isPainted = false;  // since it was opened
};

}  // namespace paint_screen
