/*
 * Places the selected board's template in the frame of a level's screen when the level part is
 * made, and notes the board's id when the game ends.
 */
#include "game/paint_screen/level.h"
#include "game/platform/asset_service.h"
#include "game/play/boards/game_boards.h"
#include "game/play/lobby/lobby_controller.h"

namespace level_parts {
namespace {

// Lays the chosen game board around the picture, over the plain frame.
struct BoardAroundPicture : paint_screen::LevelPart {
  void OnGameEnded(paint_screen::GameEndReason) override {
    auto* playing = Get<play::LobbyController>().GetPlayingLevel();
    // Asked anew, so the id is that of the board selected at the end.
    auto* board = Get<play::GameBoardsController>().GetSelectedBoard();
    if (playing && board) playing->LaunchParams["GameBoardId"] = board->Id;
  }
  explicit BoardAroundPicture(paint_screen::Level& level) {
    auto* board = Get<play::GameBoardsController>().GetSelectedBoard();
    auto* frame = level.Screen.Find("Picture/Board/Content/Frame");
    // Without a board, a frame or a template the plain frame stays.
    if (!board || !frame || board->Template.empty()) return;
    platform::AssetService::GetAssetInstanceSync(board->Template, frame);
  }
};
LEVEL_PART(BoardAroundPicture, Before("Palette"))

}  // namespace
}  // namespace level_parts
