#pragma once
#include "game/model/rewards.h"
#include "game/ui/windows/window.h"

namespace meta {

// The great prize of an event, which the player has already. Furniture is large, in a view of its own, FOLDER/ITEM, and
// put up while he looks on. Without such a view, and for all else, `cards` makes the window.
Task<> ShowGreatPrize(model::Reward prize, std::string folder, std::function<std::shared_ptr<ui::Window>()> cards);

}  // namespace meta
