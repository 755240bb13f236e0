#pragma once
#include <functional>

#include "engine/async/task.h"
#include "game/ui/windows/give_window.h"

// The end of an event, as all of them have it: its name, what the text event.ID.end says, and what it has left, which
// the player has already. UI/Ends/ID is its view, made of UI/Events/End in the colours of its pages.
namespace meta {

struct EventEndWindow : ui::GiveWindow {
  const std::string Name, Text;
  EventEndWindow(const std::string& eventId, const std::vector<ui::GivenReward>& left, std::string view = {});
};

// Shows in a window of the event's own what it has left; `make` gets it. Once the player has closed that, home says no
// more of it. False: there was nothing to show.
engine::Task<bool> ShowSettled(
    std::string eventId, std::function<std::shared_ptr<ui::Window>(const std::vector<ui::GivenReward>& left)> make);

}  // namespace meta
