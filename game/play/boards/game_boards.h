#pragma once
#include "game/model/rewards.h"

namespace state {
class GameStateController;
}

// The frames in which pictures are painted. Everybody has the first one; others are won.
namespace play {

struct GameBoardDef {
  std::string Id, Template, Banner, Name;  // the view around the picture, a picture of it, the key of its name
};
struct GameBoardsDef {
  std::string DefaultBoardId;
  std::vector<GameBoardDef> Boards;
};

struct GameBoardsData {
  std::string SelectedId;
  std::vector<std::string> AcquiredBoards, DirtyBoards;  // the default one is in neither; dirty: not looked at yet
};

class GameBoardsController {
public:
  GameBoardsController(GameBoardsDef& def, GameBoardsData& data, state::GameStateController& state)
      : def(def), data(data), state(state) {}

  const std::string& SelectedId();
  const GameBoardDef* GetBoard(std::string_view id) const;  // null when there is none
  const GameBoardDef* GetSelectedBoard();  // the default one if the chosen one is no longer made; null without any
  const std::vector<GameBoardDef>& GetAllBoards() const { return def.Boards; }
  bool IsBoardSelected(std::string_view id) { return SelectedId() == id; }
  void SelectBoard(const std::string& id);  // throws for one that the player hasn't got

  bool IsBoardAcquired(std::string_view id) const;
  void AcquireBoard(const std::string& id);  // whoever gives it saves
  bool HasAnyAcquiredBoard() const { return !data.AcquiredBoards.empty(); }
  bool IsBoardDirty(std::string_view id) const;
  void ClearDirtyBoard(std::string_view id);
  bool HasAnyDirtyBoard() const { return !data.DirtyBoards.empty(); }
  std::vector<std::string> GetRequiredResources();

private:
  GameBoardsDef& def;
  GameBoardsData& data;
  state::GameStateController& state;
};

struct GameBoardRewardDef : model::RewardDef {
  std::string BoardId;
  std::string GetDefaultIconName() const override { return "gameBoard"; }
  std::string ToString() const override { return "[Type=GameBoardRewardDef, DefId=" + BoardId + "]"; }
};

}  // namespace play
