/*
 * Builds the room for one picture and takes it down again. Start copies the picture into the
 * scene, fits it between the buttons, and sets up the painting tool, the boosters and the level in
 * that order, since each uses the ones before. The parts of the level are then made and started.
 * Pausing, quitting and destruction each make the level save.
 */
#include "game/paint_screen/painting_screen.h"

#include "engine/render/shader.h"
#include "game/paint_screen/game_commands.h"
#include "game/paint_screen/pause.h"
#include "game/painting/levels_progress.h"
#include "game/platform/cache.h"
#include "game/play/lobby/lobby_controller.h"

namespace paint_screen {

static constexpr float BesidePicture = 230;  // room for buttons

REFLECT(PaintingScreen, Component, Controller, Placement, Frame, Palette, Hint, Panels, Effects)

static bool KeepsAll() {
  auto* mode = Get<play::LobbyController>().GetGameMode();
  // Without a game mode, being able to save progress is enough; with one, leaving must also cost
  // nothing.
  return Get<painting::LevelsProgressController>().CanUseLevelProgress() && (!mode || mode->LossByLeaving().empty());
}

void PaintingScreen::Start(const model::LevelDef& def) {
  auto drawing = LoadNow<Template>(def.GetImage());
  drawing.LetGo();  // much data, and the copy has its own
  auto& segmented = *Instantiate(*drawing->Root, &*Placement, {.AtOrigin = true}).Get<painting::SegmentedImage>();
  segmented.Unpack();
  image = segmented.Object().Add<painting::DrawingImage>();
  auto& scaler = *Controller->Scaler;
  // Read before Fit changes this size. Later fits measure against the original room, so the
  // picture can grow back after the window was narrow.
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
  level.reset(new Level{.Def = def,
                        .Image = *image,
                        .Controller = *Controller,
                        .Finger = *finger,
                        .Boosters = *boosters,
                        .Palette = *Palette,
                        .Hint = *Hint,
                        .Screen = Object(),
                        .Effects = *Effects});
  foundation::Get<platform::CacheService>().ClearCache();
  level->MakeParts();
  for (auto* panel : Panels->AllBelow<SlidingPanel>()) {
    // Hidden at once and then shown, so they slide in. This comes after MakeParts, which may have
    // put things into the panels.
    if (!panel->IsShown) continue;
    panel->Show(false, 0);
    panel->Show(true);
  }
  Panels->Find("Back")->Get<Button>()->Clicked.Always([this] {
    if (KeepsAll()) Leave();
    else GoBack();  // it asks first
  });
  Detach(level->Start());
}

void PaintingScreen::Fit() {
  Vec2 size = image->Get<painting::SegmentedImage>()->GetSize();
  // A width of 1920 leaves 1460 and one of 1200 leaves 740, if the room is that wide. Below 690 it
  // stays at 230. The clamp needs a room at least 230 wide.
  float width = std::clamp(Object().Size().x - 2 * BesidePicture, BesidePicture, room.x);
  // The smaller scale wins, so the whole picture fits: 1000 by 500 in 740 by 800 gives min(.74,
  // 1.6) and becomes 740 by 370.
  float fit = std::min(width / size.x, room.y / size.y);
  for (int axis : {0, 1}) Controller->Scaler->Object().SetSize(axis, size[axis] * fit);
  image->Object().SetLocalScale({fit, fit, fit});
}

void PaintingScreen::OnRectChanged() {
  // The rect can change before Start, when there is no image to fit.
  if (image) Fit();
}

void PaintingScreen::GoBack() {
  if (boosters->OnBackButtonClicked()) return;
  if (image->IsFinished()) Leave();
  else OpenPause(*level);
}

void PaintingScreen::Leave() { AbortGame(); }

void PaintingScreen::OnPause(bool paused) {
  if (paused && level) level->MustSave();
}

void PaintingScreen::OnQuit() {
  if (level) level->MustSave();
}

// Whatever takes it away: the game may start anew in the middle of everything.
void PaintingScreen::OnDestroy() {
  // Goes first: its destructor saves and ends the parts, and the level holds references to the
  // boosters and the finger.
  level = nullptr;
  boosters.reset();  // nobody pours on into a picture that has gone
}

}  // namespace paint_screen
