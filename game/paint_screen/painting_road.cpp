/*
 * Gives the test player two commands, one that opens a picture and one that paints its regions
 * with drags and taps like those of a player. Painting looks for an unpainted region of the
 * selected colour, drags the picture until the place of its number is not covered, taps there and
 * checks the result. Failures are thrown with the region or colour in the text. The painting
 * screen is also listed as a window example.
 */
#include "engine/render/camera.h"
#include "engine/scene/scene.h"
#include "game/paint_screen/game_screen.h"
#include "game/paint_screen/painting_screen.h"
#include "game/ui/windows/window_examples.h"
#include "tools/player/command.h"

namespace paint_screen {
namespace {

// Where regions are dragged towards, in the coordinates of taps: from the upper left of a screen
// of 1920 by 1080.
const Vec2 Middle{960, 480};

Vec2 PlaceOf(const painting::DrawingSegment& segment) {  // of its number, where it is widest
  auto* camera = Camera::Main();
  Vec2 at = camera->WorldToScreen(segment.Segment->Text->Object().Position());
  // The camera counts from below and taps count from above: on a screen 1080 high, 300 becomes
  // 780.
  return {at.x, static_cast<float>(Screen::Size().y) - at.y};
}

bool IsFree(Vec2 point) {
  if (point.x < 0 || point.y < 0 || point.x > 1920 || point.y > 1080) return false;
  // Turned back to count from below. The topmost hit decides, so a button or panel over the
  // picture makes the point not free.
  auto hits = EventSystem::HitAll({point.x, static_cast<float>(Screen::Size().y) - point.y});
  return !hits.empty() && hits[0].Object->GetAbove<painting::DrawingImageController>();
}

// Paints as a player would: chooses the colour, pushes the picture until the region lies free, and touches it.
void PaintNext(TestGame& game, PaintingScreen& screen) {
  auto& image = screen.Image();
  int chosen = image.Palette().SelectedItem()->Id;
  auto isLeft = [&](auto* segment) { return !segment->IsPainted && segment->ColorId == chosen; };
  auto next = std::ranges::find_if(image.Segments(), isLeft);
  if (next == image.Segments().end()) throw std::runtime_error("nothing is left of colour " + std::to_string(chosen));
  auto& segment = **next;
  // Reads the place again every .05 seconds until two readings in a row are equal; a tap on a
  // moving picture could miss.
  auto place = [&] {  // once the picture stands still
    Vec2 at;
    while (std::exchange(at, PlaceOf(segment)) != PlaceOf(segment)) game.Advance(.05);
    return at;
  };
  for (int pushes = 0; !IsFree(place()); ++pushes) {
    Vec2 at = PlaceOf(segment), way = Middle - at;
    if (pushes == 20) throw std::runtime_error("region " + std::to_string(segment.Id) + " can't be brought into view");
    // One drag covers at most 500: a way of 800 is scaled by .625, and the next round does the
    // rest. Since it is centred on Middle, neither end is more than 250 from there.
    if (float length = Length(way); length > 500) way = way * (500 / length);
    game.Drag(Middle - way / 2, Middle + way / 2, .4);
  }
  game.Tap(place());
  if (!segment.IsPainted)
    throw std::runtime_error("region " + std::to_string(segment.Id) + " of colour " + std::to_string(segment.ColorId) +
                             " was touched, but not painted");
}

// Once the curtain has opened.
PaintingScreen& Opened(TestGame& game) {
  auto& screen = *game.WaitFor("PaintingScreen").Get<PaintingScreen>();
  while (game.Find("Curtains")) game.Advance(.1);
  return screen;
}

const ::Command open("open PICTURE", [](TestGame& game, Words& words) {
  auto key = words.Next();
  // Checked first, so a wrong name fails here and not in the wait for a screen that doesn't come.
  if (!LoadNow<Template>(key)) throw std::runtime_error("there is no picture " + key);
  Detach(GameScreen::Open(key));
  Opened(game);
});

const ::Command paint("paint N|all", [](TestGame& game, Words& words) {
  auto many = words.Next();
  bool all = many == "all";
  // With "all" the count stays at 1, as !all subtracts 0, and the return below ends the loop. With
  // 3 it goes 3, 2, 1.
  for (int left = all ? 1 : ToInt(Words(many).Number()); left > 0; left -= !all) {
    auto& screen = Opened(game);
    if (screen.Image().IsFinished()) throw std::runtime_error("the picture is finished");
    PaintNext(game, screen);
    if (all && screen.Image().IsFinished()) return;
  }
});

const ui::WindowExample screen("GameScreen", [] { Detach(GameScreen::Open("Nature/NewButterfly")); });

}  // namespace
}  // namespace paint_screen
