/*
 * Keeps which frames a player owns, which one he has chosen and which he has not looked at yet.
 * Definitions say what boards exist, while the saved data holds only their ids, so an id may
 * outlive its board and lookups allow for that. Rewards add boards through AcquireBoard, which
 * marks them dirty until they are selected or cleared. The selected and dirty boards also name the
 * resources to be fetched ahead.
 */
#include "game/play/boards/game_boards.h"

#include "game/analytics/resources.h"
#include "game/foundation/service.h"
#include "game/model/section_files.h"
#include "game/model/sections.h"
#include "game/platform/asset_service.h"
#include "game/platform/warm_up.h"
#include "game/state/definitions/definitions.h"
#include "game/state/game_state_controller.h"

namespace play {

REFLECT(GameBoardDef, void, Id, Template, Banner, Name)
REFLECT(GameBoardsDef, void, DefaultBoardId, Boards)
SECTION(GameBoardsDef, "GameBoards")
SECTION_FILES(.Section = "GameBoards", .Folder = "gameboarddefs", .Keys = {{"Boards", "Id"}})
REFLECT(GameBoardsData, void, SelectedId, AcquiredBoards, DirtyBoards)
SAVED_SECTION(GameBoardsData, "GameBoards")
SERVICE(GameBoardsController)
REQUIRED_RESOURCES("GameBoards", [] { return Get<GameBoardsController>().GetRequiredResources(); })

namespace {
bool Has(const std::vector<std::string>& ids, std::string_view id) { return std::ranges::find(ids, id) != ids.end(); }
}  // namespace

const std::string& GameBoardsController::SelectedId() {
  // The first read writes the default into the saved data, which is why this method and those that
  // use it aren't const.
  if (data.SelectedId.empty()) data.SelectedId = def.DefaultBoardId;
  return data.SelectedId;
}

const GameBoardDef* GameBoardsController::GetBoard(std::string_view id) const {
  auto found = std::ranges::find(def.Boards, id, &GameBoardDef::Id);
  // The pointer leads into the list of definitions and holds only as long as that list is
  // unchanged.
  return found == def.Boards.end() ? nullptr : &*found;
}

const GameBoardDef* GameBoardsController::GetSelectedBoard() {
  auto* selected = GetBoard(SelectedId());
  // The saved id stays as it is, so the player's choice returns if its board is defined again.
  return selected ? selected : GetBoard(def.DefaultBoardId);
}

void GameBoardsController::SelectBoard(const std::string& id) {
  if (!IsBoardAcquired(id)) throw std::runtime_error("[GameBoards] Попытка выбрать борду, которая не была куплена");
  // Choosing the current board again neither clears its dirty mark nor saves.
  if (IsBoardSelected(id)) return;
  data.SelectedId = id;
  ClearDirtyBoard(id);
  state.Save("GameBoardSelected");
}

bool GameBoardsController::IsBoardAcquired(std::string_view id) const {
  // The default board counts as owned without being listed, so a change of default in the
  // definitions needs no change to saved data.
  return id == def.DefaultBoardId || Has(data.AcquiredBoards, id);
}

void GameBoardsController::AcquireBoard(const std::string& id) {
  // Keeps ids from being listed twice, and a board already looked at from becoming dirty again.
  if (IsBoardAcquired(id)) return;
  data.AcquiredBoards.push_back(id);
  data.DirtyBoards.push_back(id);
}

bool GameBoardsController::IsBoardDirty(std::string_view id) const { return Has(data.DirtyBoards, id); }
// An id that isn't listed changes nothing.
void GameBoardsController::ClearDirtyBoard(std::string_view id) { std::erase(data.DirtyBoards, id); }

std::vector<std::string> GameBoardsController::GetRequiredResources() {
  std::vector<std::string> keys;
  auto add = [&](const GameBoardDef* board) {
    // Null comes from a saved id whose board is no longer defined; it simply adds no keys.
    if (!board) return;
    for (auto& key : {board->Template, board->Banner})
      if (!key.empty()) keys.push_back(key);
  };
  add(GetSelectedBoard());
  // Unseen boards are included because the player may open them next. Keys named twice are merged
  // in CalculateRequiredResources.
  for (auto& id : data.DirtyBoards) add(GetBoard(id));
  return keys;
}

REFLECT(GameBoardRewardDef, model::RewardDef, BoardId)
CHECK_IDS("BoardId", "GameBoards", "Boards")

namespace {

struct GameBoardRewardApplier : model::RewardApplier<GameBoardRewardDef> {
  GameBoardsController& boards;
  explicit GameBoardRewardApplier(GameBoardsController& boards) : boards(boards) {}
  void Apply(const GameBoardRewardDef& reward, model::ResourceChangedReason reason) override {
    // Checked before tracking, so that a board the player already has is not reported as received
    // again.
    if (boards.IsBoardAcquired(reward.BoardId)) return;
    analytics::TrackReceive("GameBoard", 1, reason, reward.BoardId);
    boards.AcquireBoard(reward.BoardId);
  }
  // Says no for an owned board, the same case in which Apply does nothing.
  std::optional<bool> IsNeeded(const GameBoardRewardDef& reward) override {
    return !boards.IsBoardAcquired(reward.BoardId);
  }
};
REWARD_APPLIER(GameBoardRewardApplier)

struct HasAnyDirtyGameBoardRestrictionDef : model::RestrictionDef {
  // Passes as long as at least one board is unseen, and stops once the last mark is cleared.
  bool IsPasses() const override { return Get<GameBoardsController>().HasAnyDirtyBoard(); }
};
REFLECT(HasAnyDirtyGameBoardRestrictionDef, model::RestrictionDef)

}  // namespace
}  // namespace play
