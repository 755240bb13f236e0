/*
 * Shows the acquired boards one at a time around a picture, and lets the player equip the one in
 * view. The constructor copies the acquired definitions into items and opens on a dirty one, or
 * else on the equipped one. The arrows and the constructor share one selection step, which keeps
 * the dirty marks of the items and of the controller in agreement.
 */
#include "game/play/boards/game_boards_window.h"

#include "game/painting/preview.h"

namespace play {

REFLECT(GameBoardItem, Context, Id, Name, Template, IsDirty, IsEquipped)
REFLECT(GameBoardsWindow, ui::Window, Boards, HasOthers, IsLeftDirty, IsRightDirty, Picture, OnLeftButtonClick,
        OnRightButtonClick, OnEquipButtonClick)

GameBoardsWindow::GameBoardsWindow(GameBoardsController& controller, LevelDataExt picture) : controller(controller) {
  int first = -1, equipped = 0;
  for (auto& def : controller.GetAllBoards()) {
    if (!controller.IsBoardAcquired(def.Id)) continue;
    auto item = std::make_shared<GameBoardItem>();
    item->Id = def.Id;
    item->Name = def.Name;
    item->Template = def.Template;
    item->IsDirty = controller.IsBoardDirty(def.Id);
    // Compares addresses, so the loop must go over the controller's own definitions by reference
    // and not over copies.
    item->IsEquipped = controller.GetSelectedBoard() == &def;
    if (item->IsDirty) first = Boards.Count();
    if (item->IsEquipped) equipped = Boards.Count();
    Boards.Add(item);
  }
  HasOthers = Boards.Count() > 1;
  SelectItem(first < 0 ? equipped : first);
  Detach(ShowPicture(std::move(picture.Def)));
}

Task<> GameBoardsWindow::ShowPicture(model::LevelDef level) { Picture = co_await painting::LoadPreview(level); }

void GameBoardsWindow::SelectItem(int index) {
  int count = Boards.Count();
  if (count == 0) return;
  // The controller forgets the mark as soon as a board is shown, but its item keeps it until the
  // player moves on.
  if (auto left = Boards.Selected()) left->IsDirty = false;
  // With three boards, index -1 gives 2 and index 3 gives 0.
  Boards.SelectItem((index + count) % count);
  controller.ClearDirtyBoard(Boards.Selected()->Id);
  bool isLeft = false, isRight = false;
  for (int i = 0; i < count; ++i)
    if (Boards[i]->IsDirty && i != Boards.SelectedIndex) (i < Boards.SelectedIndex ? isLeft : isRight) = true;
  IsLeftDirty = isLeft;
  IsRightDirty = isRight;
}

void GameBoardsWindow::OnEquipButtonClick() {
  auto chosen = Boards.Selected();
  if (!chosen || chosen->IsEquipped) return;
  controller.SelectBoard(chosen->Id);
  for (auto board : Boards) board->IsEquipped = board == chosen;
}

}  // namespace play
