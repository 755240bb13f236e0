#pragma once
#include "game/foundation/stackable_bool.h"
#include "game/model/levels.h"
#include "game/painting/drawing_image.h"
#include "game/painting/drawing_image_save.h"

namespace painting {

// What a feature of the level remembers until the level is continued.
struct IGameFeatureSaver {
  virtual ~IGameFeatureSaver() = default;
  virtual std::string FeatureName() const = 0;  // of its file, too
  virtual std::string Save() = 0;
  virtual void Restore(const std::optional<std::string>& data) = 0;  // none when it has saved nothing
};

// Keeps how far a picture is painted, in a folder of its own: a second after a fill, and at once when the game is
// paused or ends and when the player leaves. The work of writing is a worker's, unless it must be done inside the call.
class LevelSaver {
public:
  static constexpr float SavesAfter = 1;  // seconds; a kill costs at most as much
  StackableBool Locks;                    // while anybody holds it, and while a tutorial plays, nothing is written
  Event<> OnLevelSaved;

  LevelSaver(model::LevelDef level, DrawingImage& image);
  void RegisterFeatureSaver(IGameFeatureSaver& saver, bool saveOnce = false);  // once: only by the first save
  void RestoreLevel();
  void SaveLevel();                 // done when it returns
  void SaveByWorker();              // soon
  float CompletionPercent() const;  // 0 to 1

  // A full picture counts as begun until all that follows its last fill is over: whoever was cut off gets it again.
  void EndLevel();
  bool HasEnded() const { return hasEnded; }  // also when it was restored so

  static void Clear(const model::LevelDef& level);                          // it begins anew the next time
  static std::optional<DrawingImageSave> Read(const std::string& levelId);  // none when nothing good is there
  static std::string PictureSavePath(const std::string& levelId);  // a folder; empty for an id that can't be one

private:
  void Remember();  // soon
  Task<> SaveSoon();
  bool CanSave() const;
  std::string ImageText() const;
  template <class Write>
  void Save(bool paintsOn, Write write);
  model::LevelDef level;
  std::string folder;
  Ref<DrawingImage> image;
  std::vector<IGameFeatureSaver*> featureSavers, saveOnceFeatureSavers;
  std::vector<Subscription> subscriptions;
  int changes = 0, saved = 0;
  bool isWaiting = false, wasSaved = false, hasEnded = false;

public:
  Scope scope;
};

}  // namespace painting
