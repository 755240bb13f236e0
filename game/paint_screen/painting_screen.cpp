#include "game/paint_screen/painting_screen.h"

#include "engine/device/device.h"
#include "engine/device/input.h"
#include "engine/render/shader.h"

namespace paint_screen {

REFLECT(PaintingScreen, Component, Controller, Placement, Frame, Palette, Bar, Percent)

PaintingScreen* PaintingScreen::Open(Node& canvas, const std::string& picture) {
  auto view = LoadNow<Template>("UI/PaintingScreen/PaintingScreen"), drawing = LoadNow<Template>(picture);
  if (!view || !drawing) return nullptr;
  auto& screen = *Instantiate(*view->Root, &canvas).Get<PaintingScreen>();
  auto& picked = Instantiate(*drawing->Root, &*screen.Placement, {.AtOrigin = true});
  picked.Get<painting::SegmentedImage>()->Unpack();
  screen.image = picked.Add<painting::DrawingImage>();
  screen.Start(picture);
  return &screen;
}

void PaintingScreen::Start(const std::string& picture) {
  auto& segmented = *image->Get<painting::SegmentedImage>();
  auto& scaler = *Controller->Scaler;
  Vec2 size = segmented.GetSize(), room = scaler.Object().Size();
  float fit = std::min(room.x / size.x, room.y / size.y);
  image->Object().SetLocalScale({fit, fit, fit});
  scaler.SoftRange = {1, segmented.maxScale};
  scaler.HardRange = {1 / 1.6f, 1.6f * segmented.maxScale};
  Globals::Set("_CameraDistance", 0.f);  // numbers show as soon as they can be read

  image->Initialize(segmented);
  Controller->Image = image;
  saver = std::make_unique<painting::LevelSaver>(picture, *image);
  saver->RestoreLevel();
  replay = std::make_unique<painting::ReplayRecorder>(*image);
  pointTool = std::make_unique<play::PointTool>(*Controller);
  pointTool->SetEnabled(true);
  Palette->SetPalette(image->Palette());
  ShowProgress(false);

  auto& sounds = *Get<PaintingSounds>();
  subscriptions.push_back(image->OnFragmentPainted.Subscribe([this, &sounds](painting::DrawingSegment*) {
    sounds.PlayPaint();
    Device::Haptic(HapticStrength::Light);
    ShowProgress(true);
  }));
  subscriptions.push_back(image->OnFinished.Subscribe([this] { Detach(Finish()); }));
  subscriptions.push_back(image->Palette().ItemRemoved.Subscribe(
      [&sounds](painting::PaletteItem*, int) { sounds.Play("colour-finished"); }));
  subscriptions.push_back(Palette->Chosen.Subscribe([&sounds](int place) { sounds.PlayColor(place); }));
  subscriptions.push_back(pointTool->WrongColorTouched.Subscribe([this, &sounds](painting::DrawingSegment* segment) {
    sounds.Play("wrong-number");
    Palette->Shake(segment->ColorId);
  }));
  Object().Find("Panels/Back")->Get<Button>()->Clicked.Always([this] { Leave(); });
}

void PaintingScreen::ShowProgress(bool animated) {
  float part = saver->CompletionPercent();
  Tween::Fill(*Bar, part, animated ? .5f : 0).With(Ease::OutCubic);
  // Something and not yet everything say so, however little is missing.
  int percent = part <= 0 ? 0 : part >= 1 ? 100 : std::clamp(static_cast<int>(part * 100), 1, 99);
  Percent->Value = std::to_string(percent) + "%";
}

Task<> PaintingScreen::Finish() {
  saver->SaveLevel();
  Controller->Scaler->SetLocked(true);
  co_await Delay(.7);
  Get<PaintingSounds>()->Play("picture-finished");
  Device::Haptic(HapticStrength::Medium);
  co_await Controller->Scaler->FocusOut(.6f);
  co_await replay->Play(4);
}

void PaintingScreen::Leave() {
  saver->SaveLevel();
  Get<PaintingSounds>()->Play("back");
  Left();
  Object().Destroy();
}

void PaintingScreen::OnUpdate() {
  if (Input::KeyDown(Key::Escape)) Leave();
}

void PaintingScreen::OnPause(bool paused) {
  if (paused && saver) saver->SaveLevel();
}

void PaintingScreen::OnQuit() {
  if (saver) saver->SaveLevel();
}

}  // namespace paint_screen
