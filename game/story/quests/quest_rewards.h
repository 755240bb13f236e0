#pragma once
#include "engine/async/task.h"
#include "engine/render/texture.h"
#include "game/model/rewards.h"

namespace story {

enum class RewardWindowType { DayRewardWindow, LetterWindow, RewardWindow };

// How the player is shown what a quest has brought.
struct QuestRewardsView {
  std::optional<RewardWindowType> RewardWindow;  // none: that of the day, if the quest has ended one
  std::string Text;                              // the key of its title, or of the letter
  engine::Asset<engine::Sprite> Image;           // beside a letter
};

// What the player has got at the end of a quest or of a day, until he has looked at it. Without anything: no window.
engine::Task<> ShowQuestRewards(model::Rewards rewards, QuestRewardsView view = {});

}  // namespace story
