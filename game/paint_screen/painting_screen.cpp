#include "game/paint_screen/painting_screen.h"

#include "engine/device/device.h"
#include "engine/render/shader.h"
#include "game/paint_screen/saving.h"
#include "game/painting/preview.h"
#include "game/ui/sound/sound_manager.h"

namespace paint_screen {
namespace {
constexpr float BesidePicture = 230;  // room for buttons
constexpr Vec2 BelowTitle{0, -53};    // where a finished picture hangs, above the button
constexpr float HangingScale = .82f;
constexpr float LastColor = .8f;  // seconds in which it runs out
}  // namespace

REFLECT(PaintingScreen, Component, Controller, Placement, Frame, Palette, Hint, Panels, Triumph, Finished, Effects)

void PaintingScreen::Start(const std::string& picture) {
  auto drawing = LoadNow<Template>(picture);
  drawing.LetGo();  // much data, and the copy has its own
  auto& segmented = *Instantiate(*drawing->Root, &*Placement, {.AtOrigin = true}).Get<painting::SegmentedImage>();
  segmented.Unpack();
  image = segmented.Object().Add<painting::DrawingImage>();
  auto& scaler = *Controller->Scaler;
  room = scaler.Object().Size();
  Fit();
  scaler.Object().SetLocalScale({.86f, .86f, 1});  // from where it springs up
  scaler.SoftRange = {1, segmented.maxScale};
  scaler.HardRange = {1 / 1.6f, 1.6f * segmented.maxScale};
  Globals::Set("_CameraDistance", 0.f);  // numbers show as soon as they can be read

  image->Initialize(segmented);
  Controller->Image = image;
  finger.emplace(*Controller);
  boosters.emplace(*finger);
  level.reset(new Level{.Def = {.Id = picture, .Preview = painting::PreviewName(picture)},
                        .Image = *image,
                        .Controller = *Controller,
                        .Finger = *finger,
                        .Boosters = *boosters,
                        .Palette = *Palette,
                        .Hint = *Hint,
                        .Screen = Object(),
                        .Effects = *Effects});
  level->MakeParts();
  for (auto* panel : Panels->AllBelow<SlidingPanel>()) {
    if (!panel->IsShown) continue;
    panel->Show(false, 0);
    panel->Show(true);
  }
  Panels->Find("Back")->Get<Button>()->Clicked.Always([this] { Leave(); });
  Finished->Find("Continue")->Get<Button>()->Clicked.Always([this] { Leave(); });
  Detach(Begin());
}

Task<> PaintingScreen::Begin() {
  co_await level->Start();
  subscriptions.push_back(image->OnFinished.Subscribe([this] { Detach(Finish(LastColor)); }));
  if (!image->IsFinished()) co_return;
  if (!level->Get<Saving>().Saver.HasEnded()) co_return co_await Finish(0);  // it was cut off before
  ShowFinished(0);
  level->IsShown();
}

void PaintingScreen::Fit() {
  Vec2 size = image->Get<painting::SegmentedImage>()->GetSize();
  float width = std::clamp(Object().Size().x - 2 * BesidePicture, BesidePicture, room.x);
  float fit = std::min(width / size.x, room.y / size.y);
  for (int axis : {0, 1}) Controller->Scaler->Object().SetSize(axis, size[axis] * fit);
  image->Object().SetLocalScale({fit, fit, fit});
}

void PaintingScreen::OnRectChanged() {
  if (image) Fit();
}

// The panels go, and the picture hangs in gold.
void PaintingScreen::ShowFinished(float seconds) {
  Controller->Scaler->SetLocked(true);
  Panels->Get<CanvasGroup>()->TakesTouches = false;
  for (auto* panel : Panels->AllBelow<SlidingPanel>()) panel->Show(false, seconds / 2);
  Triumph->SetActive(true);
  Tween::Alpha(*Triumph->Get<CanvasGroup>(), 1, seconds);
  Tween::Turn(*Triumph->Find("Rays"), Quat::Around({0, 0, 1}, 90), 15).With(Ease::Linear).Repeat();
  Tween::Alpha(*Frame, 1, seconds);
  Controller->Scaler->FocusOut(BelowTitle, HangingScale, std::max(seconds, .4f));
  Finished->SetActive(true);
  for (auto* name : {"Title", "Continue"}) {
    auto& part = *Finished->Find(name);
    part.SetLocalScale({0, 0, 1});
    Tween::Scale(part, 1, .32f).With(Ease::OutBack).After(name[0] == 'T' ? seconds : seconds + .6f);
  }
}

Task<> PaintingScreen::Finish(float wait) {
  boosters->SelectTool(nullptr);
  Hint->Palette->Show(false);
  Controller->Scaler->SetLocked(true);
  if (wait > 0) co_await Delay(wait);
  ui::SoundManager::PlayEffect("picture-finished", ui::SoundChannelType::Gameplay);
  Device::Haptic(HapticStrength::Medium);
  ShowFinished(.5f);
  co_await level->Finish();
  co_await Delay(1.4);
  level->IsShown();
}

void PaintingScreen::GoBack() {
  if (!boosters->OnBackButtonClicked()) Leave();
}

void PaintingScreen::Leave() {
  if (std::exchange(leaving, true)) return;
  level->MustSave();
  Left();
}

void PaintingScreen::OnPause(bool paused) {
  if (paused && level) level->MustSave();
}

void PaintingScreen::OnQuit() {
  if (level) level->MustSave();
}

// Whatever takes it away: the game may start anew in the middle of everything.
void PaintingScreen::OnDestroy() {
  subscriptions.clear();
  level = nullptr;
  boosters.reset();  // nobody pours on into a picture that has gone
}

}  // namespace paint_screen
