#pragma once
#include "engine/assets/asset.h"
#include "game/model/levels.h"
#include "game/ui/windows/window.h"

namespace library {

// Shows a picture that was drawn by lot, large. The player taps it, and it flies to its place.
struct PineLevelWindow : ui::Window {
  std::string Name, Text, Message;  // the keys of texts, or their words
  std::string Size;                 // S, M, L or XL
  int Stars = 0;                    // that it brings
  Property<Asset<Sprite>> Preview;
  Completion<> Tapped;

  explicit PineLevelWindow(const model::LevelDef& level);  // with its rarity
  PineLevelWindow(const model::LevelDef& level, std::string text, std::string message = {}, int stars = 0);
  void HandleForegroundClick() { Tapped.Complete(); }
  bool OnBackButtonClick() override {
    HandleForegroundClick();
    return true;
  }
  void LeavePicture();  // all around it fades
  Task<> FlyTo(Node& card);

protected:
  void Dispose() override { Tapped.Complete(); }  // whoever waits goes on, whichever way it is closed

private:
  Task<> ShowPicture(model::LevelDef level);
};

}  // namespace library
