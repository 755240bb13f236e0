#pragma once
#include "game/paint_screen/level.h"
#include "game/painting/level_saver.h"

namespace paint_screen {

// Brings back what was painted of this picture, and keeps what is. Parts that remember something register with the
// saver when they are made.
struct Saving : LevelPart {
  painting::LevelSaver Saver;
  explicit Saving(Level& level);
  ~Saving() override { Saver.SaveLevel(); }
  Task<> Start() override;
  Task<> Finish() override;  // as the last part: all that was earned has been saved

private:
  painting::DrawingImage& image;
  Subscription saves, finished, painted;
};

}  // namespace paint_screen
