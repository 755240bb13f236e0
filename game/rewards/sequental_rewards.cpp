/*
 * Shows a list of rewards in groups, one group per click. The constructor sorts the rewards by
 * TurnOf and leaves out empty groups; each click then sends off the cards on show, and CardOf
 * makes those of the next group. When no group is left, the click runs onClose and destroys the
 * window.
 */
#include "game/rewards/sequental_rewards.h"

#include "game/foundation/container.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/model/reward_kinds.h"
#include "game/play/boards/game_boards.h"

namespace rewards {

REFLECT(SequentalRewardWindow, ui::GiveWindow, GiftTemplate, Title, Text, IsOpen, OnContinueButtonClick)

namespace {

// The order here is the order of showing. Last is no kind of reward but the bound of the
// constructor's loop.
enum Turn { Banners, Boards, Levels, Others, Last };

Turn TurnOf(const model::RewardDef& reward) {
  return dynamic_cast<const model::FakeRewardDef*>(&reward)              ? Banners
         : dynamic_cast<const play::GameBoardRewardDef*>(&reward)        ? Boards
         : dynamic_cast<const library::RewardedLevelRewardDef*>(&reward) ? Levels
                                                                         : Others;
}

// Frames and pictures show themselves. What content doesn't have any more keeps its usual icon.
std::shared_ptr<ui::Given> CardOf(const model::Reward& reward) {
  auto card = std::make_shared<ui::Given>(reward);
  if (auto* banner = dynamic_cast<model::FakeRewardDef*>(reward.get())) {
    card->Icon = banner->Banner;
  } else if (auto* board = dynamic_cast<play::GameBoardRewardDef*>(reward.get())) {
    if (auto* def = Get<play::GameBoardsController>().GetBoard(board->BoardId)) card->Icon = def->Banner;
  } else if (auto* level = dynamic_cast<library::RewardedLevelRewardDef*>(reward.get())) {
    if (auto* def = Get<library::RewardedLevelsController>().GetLevelDef(level->LevelId))
      card->Icon = def->GetPreview();
  }
  return card;
}

}  // namespace

SequentalRewardWindow::SequentalRewardWindow(model::Rewards rewards, std::string giftTemplate, std::string title,
                                             std::string text, OnClose onClose)
    : GiveWindow("UI/CreativeRaceRewardWindow/SequentalRewardWindow", {}),
      GiftTemplate(std::move(giftTemplate)),
      Title(std::move(title)),
      Text(std::move(text)),
      onClose(std::move(onClose)) {
  for (int turn = 0; turn < Last; ++turn) {
    model::Rewards group;
    // Energy, a board and gold, in this order, make two groups: the board, then energy with gold,
    // since copy_if keeps the order inside a turn.
    std::ranges::copy_if(rewards, std::back_inserter(group), [turn](auto& reward) { return TurnOf(*reward) == turn; });
    if (!group.empty()) groups.push_back(std::move(group));
  }
}

void SequentalRewardWindow::OnContinueButtonClick() {
  if (IsDestroyed()) return;
  // The cards have to fly before Clear takes them away. The first click finds none yet, so two
  // groups take three clicks.
  Fly();
  Rewards.Clear();
  if (groups.empty()) {
    // The exchange empties onClose before the call, so a callback that leads back here can't run
    // twice.
    if (auto call = std::exchange(onClose, nullptr)) call();
    return Destroy();
  }
  IsOpen = true;
  for (auto& reward : groups.front()) Rewards.Add(CardOf(reward));
  groups.erase(groups.begin());
}

}  // namespace rewards
