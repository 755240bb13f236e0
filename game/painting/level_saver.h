#pragma once
#include "game/foundation/stackable_bool.h"
#include "game/painting/drawing_image.h"

namespace painting {

struct DrawingImageSave {
  std::vector<int> PaintedSegments;  // in the order in which they were painted
  std::vector<int> SparkledSegments, PaintedBySparkleSegments;
  int SelectedColor = 0;
};

// Keeps how far a picture is painted: a second after the last fill, and at once when the game is paused or ends and
// when the player leaves. The work of writing is a worker's, unless it must be done inside the call.
class LevelSaver {
public:
  static constexpr float SavesAfter = 1;  // seconds; a kill costs at most as much
  StackableBool Locks;                    // while anybody holds it, nothing is written

  LevelSaver(std::string levelId, DrawingImage& image);
  void RestoreLevel();
  void SaveLevel();                 // done when it returns
  void SaveByWorker();              // soon
  float CompletionPercent() const;  // 0 to 1

  static std::optional<DrawingImageSave> Read(const std::string& levelId);  // none when nothing sound is there
  static std::string PictureSavePath(const std::string& levelId);  // a folder; empty for an id that can't be one

private:
  Task<> SaveSoon();
  std::string Text() const;
  std::string levelId;
  Ref<DrawingImage> image;
  Subscription painted, unpainted;
  int changes = 0, saved = 0;

public:
  Scope scope;
};

}  // namespace painting
