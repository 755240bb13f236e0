/*
 * Leads a finished picture through its celebration: Rise fades in the wall and the frame, Come
 * brings the picture to the place "Near", and Hang moves it on to "Picture". The step decides
 * where MovePicture aims, so a new screen size can repeat the last move for the new layout. Rise
 * comes first, since it stores the screen that Come, Hang and OnLateUpdate use; until then
 * OnLateUpdate does nothing.
 */
#include "game/paint_screen/finish/finish_stage.h"

#include "game/paint_screen/effects.h"
#include "game/paint_screen/painting_screen.h"
#include "game/ui/motion/flight.h"

namespace paint_screen {

REFLECT(FinishStage, Component, Wall, Front, Parts, Safe, Wide, Tall, Caption, Star, Chest, Drops, Button)

static constexpr Color Gold{1, .75f, .18f};

static void Pop(Node& part, float seconds = .3f) {
  Vec3 full = part.LocalScale();
  part.SetActive(true);
  part.SetLocalScale({0, 0, 1});
  Tween::Scale(part, full, seconds).With(Ease::OutBack);
}

void FinishStage::Rise(PaintingScreen& of, Vec3 from) {
  screen = of;
  Wall->SetActive(true);
  Tween::Alpha(*Wall->Get<CanvasGroup>(), 1, .3f);
  Tween::Alpha(*screen->Frame, 1, .3f);
  TouchEffect::Play(*screen->Effects, from, Gold, 2.2f);
  MovePicture(.25f);
}

void FinishStage::Come() {
  step = Step::Near;
  MovePicture(.6f);
}

void FinishStage::Hang() {
  step = Step::Hung;
  Drops->SetActive(true);
  Tween::Turn(screen->Controller->Scaler->Object(), 2, .4f);
  MovePicture(.4f);
}

Node* FinishStage::PlaceOf(std::string_view part) const { return (IsWide() ? Wide : Tall)->Find(part); }

// A middle at (0, 500) in an area from (-500, -1000) with size (1000, 2000) gives (.5, .75). The
// part needs a place in the layout in use.
Vec2 FinishStage::PlaceFor(const char* part) const {
  Rect all = Safe->LocalRect();
  return (Vec2(Safe->ToLocal(ui::MiddleOf(*PlaceOf(part)))) - all.Min()) / all.Size();
}

void FinishStage::MovePicture(float seconds) {
  auto& scaler = *screen->Controller->Scaler;
  if (step == Step::Painted) {
    scaler.FocusOut(seconds);
    return;
  }
  auto& place = *PlaceOf(step == Step::Near ? "Near" : "Picture");
  Vec2 fit = place.Size() / scaler.Object().Size();
  Vec2 at = scaler.Object().Parent()->ToLocal(ui::MiddleOf(place));
  // The smaller ratio keeps the whole picture inside: a 600 by 400 place and a 1200 by 1000
  // picture give .5 and .4, so .4 counts. Unlike in Arrange, 1 is no limit.
  scaler.FocusOut(at - scaler.Home(), std::min(fit.x, fit.y), seconds);
}

// Parts have the size for which they were drawn, and shrink where there is less room.
void FinishStage::Arrange() {
  for (auto& part : Parts->Children()) {
    auto* place = PlaceOf(part->Name);
    if (!place) continue;
    Vec2 fit = place->Size() / part->Size();
    float scale = std::min({fit.x, fit.y, 1.f});
    part->SetPosition(ui::MiddleOf(*place));
    part->SetLocalScale({scale, scale, 1});
  }
}

void FinishStage::Put(const char* part, bool pops) {
  // Goes first because Pop grows the part to the scale it finds.
  Arrange();
  auto& what = *Parts->Find(part);
  if (pops) Pop(what);
  else what.SetActive(true);
}

void FinishStage::OnLateUpdate() {
  if (!screen) return;
  // The exchange keeps the new size while comparing the old one, so this runs once for each
  // change.
  if (Vec2 size = Object().Size(); std::exchange(seen, size) != size) {
    Arrange();
    MovePicture(0);
  }
  // They hang on the picture, wherever it goes.
  auto& picture = screen->Controller->Scaler->Object();
  Rect rect = picture.LocalRect();
  float width = rect.width * picture.LocalScale().x;
  auto hold = [&](Node& what, Vec2 at, float scale) {
    Vec3 place = picture.ToWorld(at);
    if (Distance(what.Position(), place) < 1e-4f) return;
    what.SetPosition(place);
    what.SetLocalScale({scale, scale, 1});
  };
  hold(*Caption, {rect.Center().x, rect.y}, std::clamp(width / 860, .4f, 1.f));
  hold(*Star, {rect.Center().x, rect.y + rect.height}, std::clamp(width / 860, .5f, 1.f));
}

}  // namespace paint_screen
