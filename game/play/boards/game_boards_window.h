#pragma once
#include "engine/assets/asset.h"
#include "engine/render/texture.h"
#include "game/play/boards/game_boards.h"
#include "game/play/lobby/game_mode.h"
#include "game/ui/windows/window.h"

namespace play {

struct GameBoardItem : Context {
  std::string Id, Name, Template;
  Property<bool> IsDirty, IsEquipped;  // not looked at before; laid around all pictures
};

// The player's frames, one at a time, around the picture that is to be painted.
struct GameBoardsWindow : ui::Window {
  Collection<GameBoardItem> Boards;
  Property<bool> HasOthers, IsLeftDirty, IsRightDirty;
  Property<Asset<engine::Sprite>> Picture;

  GameBoardsWindow(GameBoardsController& controller, LevelDataExt picture);
  void OnLeftButtonClick() { SelectItem(Boards.SelectedIndex - 1); }
  void OnRightButtonClick() { SelectItem(Boards.SelectedIndex + 1); }
  void OnEquipButtonClick();

private:
  void SelectItem(int index);  // beyond the last one is the first
  Task<> ShowPicture(model::LevelDef level);
  GameBoardsController& controller;
};

}  // namespace play
