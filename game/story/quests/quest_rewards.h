#pragma once
#include "engine/async/task.h"
#include "game/model/rewards.h"

namespace story {

// What the player has got at the end of a quest or of a day, until he has looked at it. Without anything: no window.
engine::Task<> ShowQuestRewards(model::Rewards rewards);

}  // namespace story
