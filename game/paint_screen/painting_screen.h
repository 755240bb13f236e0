#pragma once
#include "game/paint_screen/boosters_manager.h"
#include "game/paint_screen/level.h"
#include "game/paint_screen/palette_view.h"
#include "game/paint_screen/panels.h"
#include "game/play/tool.h"

namespace paint_screen {

// The room around a picture that is being painted: its layout, its opening, the finish and the way out. All else are
// parts of the level.
struct PaintingScreen : Component {
  Ref<painting::DrawingImageController> Controller;
  Ref<Node> Placement, Panels, Triumph, Finished, Effects;
  Ref<Image> Frame;  // the gold one
  Ref<PaletteView> Palette;
  Ref<HintComponent> Hint;
  Event<> Left;  // what was painted is saved

  void Start(const std::string& picture);
  bool IsOpen() const { return level != nullptr; }
  painting::DrawingImage& Image() const { return *image; }
  void GoBack();  // puts a booster away, or leaves
  void Leave();

  void OnRectChanged() override;
  void OnPause(bool paused) override;
  void OnQuit() override;
  void OnDestroy() override;

private:
  void Fit();  // beside the buttons
  void ShowFinished(float seconds);
  Task<> Begin();
  Task<> Finish(float wait);  // before it is shown
  Ref<painting::DrawingImage> image;
  std::optional<play::PointTool> finger;
  std::optional<BoostersManager> boosters;
  std::unique_ptr<Level> level;
  std::vector<Subscription> subscriptions;
  Vec2 room;  // for the picture, where the screen is wide enough
  bool leaving = false;
};

}  // namespace paint_screen
