/*
 * Shows one picture in a window, whose preview arrives some time after it is made. Its user waits
 * for Tapped, may then call FlyTo to send the picture to a card while the rest fades, and destroys
 * the window himself.
 */
#include "game/library/owned/level_window.h"

#include "game/painting/preview.h"
#include "game/ui/motion/flight.h"

namespace library {

REFLECT(PineLevelWindow, ui::Window, Name, Text, Message, Size, Stars, Preview, HandleForegroundClick)

PineLevelWindow::PineLevelWindow(const model::LevelDef& level)
    : PineLevelWindow(level, "ui.StartGameWindow.Rarity." + EnumName(level.GetRarity())) {}
PineLevelWindow::PineLevelWindow(const model::LevelDef& level, std::string text, std::string message, int stars)
    : Name(level.GetName()),
      Text(std::move(text)),
      Message(std::move(message)),
      Size(EnumName(level.GetSize())),
      Stars(stars) {
  Detach(ShowPicture(level));
}

void PineLevelWindow::LeavePicture() {
  if (!SceneObject()) return;  // it was closed instead of tapped
  Tween::Alpha(*SceneObject()->Find("Content/Around")->Get<CanvasGroup>(), 0, .2f);
}

Task<> PineLevelWindow::FlyTo(Node& card) {
  if (!SceneObject()) co_return;
  auto& picture = *SceneObject()->Find("Content/Picture");
  LeavePicture();
  // Not awaited, so the picture shrinks to 0.4 while it flies; only the end of the flight is
  // waited for.
  Tween::Scale(picture, .4f, .5f);
  co_await ui::Fly(picture, card, {0, 1, 0}, {});
}

Task<> PineLevelWindow::ShowPicture(model::LevelDef level) {
  Preview = co_await painting::LoadPreview(std::move(level));
}

}  // namespace library
