#pragma once
#include "game/paint_screen/boosters_manager.h"
#include "game/paint_screen/palette_view.h"
#include "game/paint_screen/panels.h"
#include "game/paint_screen/sounds.h"
#include "game/painting/level_saver.h"
#include "game/painting/replay_recorder.h"
#include "game/play/tool.h"

namespace paint_screen {

// One picture being painted, from its opening until the player leaves.
struct PaintingScreen : Component {
  Ref<painting::DrawingImageController> Controller;
  Ref<Node> Placement, Panels, Triumph, Finished, Effects;
  Ref<Image> Frame;  // the gold one
  Ref<PaletteView> Palette;
  Ref<HintComponent> Hint;
  Ref<Image> Bar;
  Ref<Text> Percent;
  Event<> Left;  // what was painted is saved

  static constexpr const char* Template = "UI/PaintingScreen/PaintingScreen";
  // Above all else on the canvas. Null when there is no such picture.
  static PaintingScreen* Open(Node& canvas, const std::string& picture);
  painting::DrawingImage& Image() const { return *image; }
  void Leave();

  void OnRectChanged() override;
  void OnPause(bool paused) override;
  void OnQuit() override;
  void OnDestroy() override;

private:
  void Start(const std::string& picture);
  void Fit();  // beside the buttons
  void ShowProgress(bool animated);
  void AddBoosters();
  std::unique_ptr<play::BaseTool> MakeTool(const play::BoosterDef& def);
  void ShowFinished(float seconds);
  Task<> Finish();
  Ref<painting::DrawingImage> image;
  std::unique_ptr<painting::LevelSaver> saver;
  std::unique_ptr<painting::ReplayRecorder> replay;
  std::unique_ptr<play::PointTool> pointTool;
  std::unique_ptr<BoostersManager> boosters;
  std::vector<Subscription> subscriptions;
  Vec2 room;  // for the picture, where the screen is wide enough
  Tween shaking;
  bool isChanged = false, leaving = false;
};

}  // namespace paint_screen
