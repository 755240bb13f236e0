#pragma once
#include "game/paint_screen/boosters_manager.h"
#include "game/paint_screen/level.h"
#include "game/paint_screen/palette_view.h"
#include "game/paint_screen/panels.h"
#include "game/play/tool.h"

namespace paint_screen {

// The room around a picture that is being painted. All that happens in it are parts of the level.
struct PaintingScreen : Component {
  Ref<painting::DrawingImageController> Controller;
  Ref<Node> Placement, Panels, Effects;
  Ref<Image> Frame;  // the gold one
  Ref<PaletteView> Palette;
  Ref<HintComponent> Hint;

  void Start(const model::LevelDef& def);
  Level* GetLevel() const { return level.get(); }  // null before it has started
  painting::DrawingImage& Image() const { return *image; }
  void GoBack();  // puts a booster away, or makes a pause
  void Leave();

  void OnRectChanged() override;
  void OnPause(bool paused) override;
  void OnQuit() override;
  void OnDestroy() override;

private:
  void Fit();  // beside the buttons
  Ref<painting::DrawingImage> image;
  std::optional<play::PointTool> finger;
  std::optional<BoostersManager> boosters;
  std::unique_ptr<Level> level;
  Vec2 room;  // for the picture, where the screen is wide enough
};

}  // namespace paint_screen
