#include "game/paint_screen/painting_screen.h"

#include "engine/core/format.h"
#include "engine/device/device.h"
#include "engine/render/shader.h"
#include "game/foundation/container.h"
#include "game/paint_screen/search_hint.h"
#include "game/paint_screen/splash.h"
#include "game/painting/levels_progress.h"
#include "game/painting/preview.h"
#include "game/painting/sprite_asset_provider.h"
#include "game/platform/asset_service.h"
#include "game/platform/localization.h"
#include "game/play/boosters.h"
#include "game/ui/windows/back_button.h"

namespace paint_screen {
namespace {
constexpr float ReplayTime = 4;
constexpr float NumberShake = .08f;   // in the world
constexpr float BesidePicture = 230;  // room for buttons
constexpr Vec2 BelowTitle{0, -53};    // where a finished picture hangs, above the button
constexpr float HangingScale = .82f;
constexpr Color BombColors[] = {{.49f, .35f, .86f}, {.11f, .7f, .67f}, {.93f, .29f, .45f}, {1, .75f, .18f}};
}  // namespace

REFLECT(PaintingScreen, Component, Controller, Placement, Frame, Palette, Hint, Bar, Percent, Panels, Triumph, Finished,
        Effects)

PaintingScreen* PaintingScreen::Open(Node& canvas, const std::string& picture) {
  auto drawing = LoadNow<engine::Template>(picture);
  if (!drawing) return nullptr;
  drawing.LetGo();  // much data, and the copy has its own
  auto& screen = *platform::AssetService::GetAssetInstanceSync(Template, &canvas).Get<PaintingScreen>();
  auto& picked = Instantiate(*drawing->Root, &*screen.Placement, {.AtOrigin = true});
  picked.Get<painting::SegmentedImage>()->Unpack();
  screen.image = picked.Add<painting::DrawingImage>();
  screen.Start(picture);
  return &screen;
}

void PaintingScreen::Start(const std::string& picture) {
  auto& segmented = *image->Get<painting::SegmentedImage>();
  auto& scaler = *Controller->Scaler;
  room = scaler.Object().Size();
  Fit();
  scaler.Object().SetLocalScale({.86f, .86f, 1});  // from where it springs up
  scaler.SoftRange = {1, segmented.maxScale};
  scaler.HardRange = {1 / 1.6f, 1.6f * segmented.maxScale};
  Globals::Set("_CameraDistance", 0.f);  // numbers show as soon as they can be read

  image->Initialize(segmented);
  Controller->Image = image;
  saver = std::make_unique<painting::LevelSaver>(
      model::LevelDef{.Id = picture, .Preview = painting::PreviewName(picture)}, *image);
  saver->RestoreLevel();
  replay = std::make_unique<painting::ReplayRecorder>(*image);
  pointTool = std::make_unique<play::PointTool>(*Controller);
  boosters = std::make_unique<BoostersManager>(*pointTool);
  AddBoosters();
  Percent->Order = 1;
  Palette->SetPalette(image->Palette());
  ShowProgress(false);
  for (auto* panel : Panels->AllBelow<SlidingPanel>())
    if (panel->IsShown) panel->Show(false, 0), panel->Show(true);

  auto& sounds = *Get<PaintingSounds>();
  sounds.Play("page");
  subscriptions.push_back(image->OnFragmentPainted.Subscribe([this, &sounds, picture](painting::DrawingSegment*) {
    if (!std::exchange(isChanged, true))  // the shelf draws another one
      Container::Get<painting::SpriteAssetProvider>().RemoveOverride(painting::PreviewName(picture));
    sounds.PlayPaint();
    ShowProgress(true);
  }));
  subscriptions.push_back(image->OnFinished.Subscribe([this] { Detach(Finish()); }));
  subscriptions.push_back(image->Palette().ItemRemoved.Subscribe(
      [&sounds](painting::PaletteItem*, int) { sounds.Play("colour-finished"); }));
  subscriptions.push_back(Palette->Chosen.Subscribe([&sounds](int place) { sounds.PlayColor(place); }));
  subscriptions.push_back(pointTool->Painted.Subscribe(
      [this](Vec3 at) { Splash::Play(*Effects, at, image->PaintedSegments().back()->Segment->Color); }));
  subscriptions.push_back(Controller->OnAnyActionEvent.Subscribe([this] {
    if (image->IsFinished()) replay->Stop();
  }));
  subscriptions.push_back(pointTool->WrongColorTouched.Subscribe([this, &sounds](painting::DrawingSegment* segment) {
    sounds.Play("wrong-number");
    Device::Haptic(HapticStrength::Light);
    Palette->Shake(segment->ColorId);
    shaking.Complete();
    Vec3 by{NumberShake / segment->Object().WorldScale().x, 0, 0};
    shaking = Tween::Punch(segment->Segment->Text->Object(), by, .35f, 3);
  }));
  subscriptions.push_back(Container::Get<ui::BackButtonManager>().Unused.Subscribe([this] {
    if (!boosters->OnBackButtonClicked()) Leave();
    return true;
  }));
  Panels->Find("Back")->Get<Button>()->Clicked.Always([this] { Leave(); });
  Finished->Find("Continue")->Get<Button>()->Clicked.Always([this] { Leave(); });
  if (image->IsFinished()) {
    ShowFinished(0);
    Detach(replay->Play(ReplayTime));
  }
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

void PaintingScreen::AddBoosters() {
  auto* search =
      dynamic_cast<play::SearchBoosterDef*>(Container::Get<play::BoostersDef>().Find(play::BoosterType::Search));
  if (auto* arrow = Panels->GetBelow<SearchHint>(); arrow && search) {
    auto show = [arrow, search](auto*) { arrow->Show(*search); };
    subscriptions.push_back(image->OnFragmentPainted.Subscribe(show));
    subscriptions.push_back(image->Palette().SelectedItemChanged.Subscribe(show));
    subscriptions.push_back(boosters->AnyToolSelected.Subscribe([arrow] { arrow->Hide(); }));
    arrow->Show(*search);
  }
  for (auto* item : Panels->AllBelow<BoosterItem>()) {
    auto* def = Container::Get<play::BoostersDef>().Find(item->Type);
    auto tool = def && CanShow(*def) ? MakeTool(*def) : nullptr;
    item->Object().SetActive(tool != nullptr);
    if (!tool) continue;
    if (!IsPasses(def->Restriction)) {
      item->SetLocked(true);
      item->Lock->Get<Button>()->Clicked.Always(
          [this, def] { Hint->Tell(Format(platform::Localize("ui.BoosterUnlock.Hint"), def->UnlockLevel), 2.5f); });
    }
    tool->IsEnabledChanged.Always(
        [this, hint = def->Hint](play::BaseTool* tool) { Hint->SetHint(tool->IsEnabled() ? hint : ""); });
    if (auto* brush = dynamic_cast<play::BrushTool*>(tool.get())) {
      item->Left->Object().SetActive(true);
      brush->ProgressChanged.Always([item](float left) { item->Left->Amount = left; });
    }
    boosters->Add(*item, std::move(tool));
  }
}

// Their use is free until boosters can be bought.
std::unique_ptr<play::BaseTool> PaintingScreen::MakeTool(const play::BoosterDef& def) {
  auto& sounds = *Get<PaintingSounds>();
  if (dynamic_cast<const play::SearchBoosterDef*>(&def)) {
    auto search = std::make_unique<play::SearchTool>(*Controller);
    search->IsEnabledChanged.Always([&sounds](play::BaseTool* tool) {
      if (!tool->IsEnabled()) sounds.Play("search");
    });
    return search;
  }
  if (auto* brush = dynamic_cast<const play::BrushBoosterDef*>(&def)) {
    Controller->OnStroke.Always([&sounds](bool begins) { sounds.Stroke(begins); });
    return std::make_unique<play::BrushTool>(*Controller, *brush);
  }
  if (dynamic_cast<const play::BucketBoosterDef*>(&def)) {
    auto bucket = std::make_unique<play::BucketTool>(*Controller);
    bucket->Poured.Always([this, &sounds] {
      Hint->SetHint("");
      sounds.Play("bucket");
    });
    return bucket;
  }
  if (auto* bombDef = dynamic_cast<const play::BombBoosterDef*>(&def)) {
    auto bomb = std::make_unique<play::BombTool>(*Controller, *bombDef);
    bomb->Exploded.Always([this, &sounds](Vec3 at) {
      float size = 2.5f;
      for (auto color : BombColors) Splash::Play(*Effects, at, color, size += .4f);
      sounds.Play("bomb");
      Device::Haptic(HapticStrength::Heavy);
      shaking.Complete();
      shaking = Tween::Punch(*Controller->Scaler->Object().Parent(), {10, 6, 0}, .35f, 4);
    });
    return bomb;
  }
  return nullptr;
}

void PaintingScreen::ShowProgress(bool animated) {
  Tween::Fill(*Bar, saver->CompletionPercent(), animated ? .5f : 0).With(Ease::OutCubic);
  Percent->Value = painting::PercentText(saver->CompletionPercent());
}

// The panels go, and the picture hangs in gold.
void PaintingScreen::ShowFinished(float seconds) {
  Controller->Scaler->SetLocked(true);
  Panels->Get<CanvasGroup>()->TakesTouches = false;
  if (auto* arrow = Panels->GetBelow<SearchHint>()) arrow->Hide();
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

Task<> PaintingScreen::Finish() {
  saver->SaveLevel();
  boosters->SelectTool(nullptr);
  Hint->Palette->Show(false);
  Controller->Scaler->SetLocked(true);
  co_await Delay(.8);  // the last colour runs out
  Get<PaintingSounds>()->Play("picture-finished");
  Device::Haptic(HapticStrength::Medium);
  ShowFinished(.5f);
  co_await Delay(1.4);
  co_await replay->Play(ReplayTime);
}

void PaintingScreen::Leave() {
  if (std::exchange(leaving, true)) return;
  saver->SaveLevel();
  Left();
  Object().Destroy();
}

void PaintingScreen::OnPause(bool paused) {
  if (paused && saver) saver->SaveLevel();
}

void PaintingScreen::OnQuit() {
  if (saver) saver->SaveLevel();
}

// Whatever takes it away: the game may start anew in the middle of everything.
void PaintingScreen::OnDestroy() {
  if (saver && !leaving) saver->SaveLevel();
  subscriptions.clear();
  boosters = nullptr;  // nobody pours on into a picture that has gone
}

}  // namespace paint_screen
