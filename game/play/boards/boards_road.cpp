/*
 * Adds a command that gives the player all defined boards; those he has stay as they are.
 */
#include "game/foundation/container.h"
#include "game/play/boards/game_boards.h"
#include "tools/player/command.h"

static const ::Command boards("boards", [](TestGame&, Words&) {
  auto& boards = Get<play::GameBoardsController>();
  for (auto& board : boards.GetAllBoards()) boards.AcquireBoard(board.Id);
});
