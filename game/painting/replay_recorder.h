#pragma once
#include "game/painting/drawing_image.h"

namespace painting {

// Knows in which order a picture was painted, and shows it again. What was painted in one frame is one step.
class ReplayRecorder {
public:
  explicit ReplayRecorder(DrawingImage& image);
  std::vector<std::vector<int>> GetReplay() const { return steps; }  // ids, the oldest first
  Task<> Play(float seconds);                                        // ends with this object
  void Stop();                                                       // shows the picture as painted

private:
  Ref<DrawingImage> image;
  std::vector<std::vector<int>> steps;
  std::int64_t lastPaintedFrame = -1;
  Subscription painted;
  int turn = 0;

public:
  Scope scope;
};

}  // namespace painting
