#pragma once
#include <functional>

#include "engine/async/task.h"
#include "game/model/rewards.h"
#include "game/ui/windows/window.h"

namespace meta {

// Shows in a window of the event's own what it has left; `make` gets it. Once the player has closed that, home says no
// more of it. False: there was nothing to show.
engine::Task<bool> ShowSettled(std::string eventId,
                               std::function<std::shared_ptr<ui::Window>(const model::Rewards& left)> make);

}  // namespace meta
