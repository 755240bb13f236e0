/*
 * Shows what ended events have left to the player, one window after another, and then strikes each
 * event from the settled list. The action goes through the list and hands every id to ShowSettled,
 * which waits for the window to close, removes the entry and saves. EventEndWindow picks its view
 * and texts by event id, with common ones to fall back on.
 */
#include "game/meta/events/event_end_window.h"

#include "engine/assets/catalogue.h"
#include "game/foundation/container.h"
#include "game/live_events/settled_events.h"
#include "game/model/actions.h"
#include "game/platform/localization.h"
#include "game/rewards/reward_windows.h"
#include "game/state/game_state_controller.h"

namespace meta {

REFLECT(EventEndWindow, ui::GiveWindow, Name, Text)

static bool HasView(const std::string& key) {
  constexpr std::string_view View[] = {"view"};
  return Catalogue::Find(View, key).has_value();
}
static std::string FarewellOf(const std::string& eventId) { return "UI/Ends/" + eventId + "Farewell"; }
static std::string ViewOf(const std::string& eventId, const model::Rewards& left) {
  // Without rewards the farewell view is used unchecked here; ShowSettled makes sure that it
  // exists before it opens a window.
  if (left.empty()) return FarewellOf(eventId);
  auto own = "UI/Ends/" + eventId;
  return HasView(own) ? own : "UI/Events/End";
}

static std::string TextOf(const std::string& eventId, const std::string& what, const std::string& other) {
  auto key = "event." + eventId + "." + what, text = platform::Localize(key);
  // A text equal to its key is taken as missing, so the fallback is returned.
  return text == key ? other : text;
}

EventEndWindow::EventEndWindow(const std::string& eventId, const model::Rewards& left, std::string view)
    : GiveWindow(view.empty() ? ViewOf(eventId, left) : std::move(view), left),
      Name(TextOf(eventId, "name", platform::Localize("ui.common.reward"))),
      Text(TextOf(eventId, "end", "")) {}

Task<bool> ShowSettled(std::string eventId, std::function<std::shared_ptr<ui::Window>(const model::Rewards&)> make) {
  auto& settled = Get<live_events::SettledEvents>().Events;
  auto own = [&](auto& event) { return event.DefId == eventId; };
  auto found = std::ranges::find_if(settled, own);
  if (found == settled.end()) co_return false;
  // An event without rewards gets a window only if it is marked for a farewell and has such a
  // view. Otherwise it is removed silently, and the answer is still true.
  if (!found->Rewards.empty() || (found->IsFarewell && HasView(FarewellOf(eventId)))) {
    auto window = make(found->Rewards);
    window->SetActive(true);
    co_await window->WhenDestroyed();
  }
  // The entry goes only after the window has closed. It is looked up by id again, because the
  // iterator may no longer be valid after the wait.
  std::erase_if(settled, own);
  Get<state::GameStateController>().Save("EventSettled");
  co_return true;
}

// A window for each event that has ended and left something.
struct ShowSettledEventsActionDef : model::ActionDef {
  std::string GetDescription() const override { return "What events have left"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto& settled = Get<live_events::SettledEvents>().Events;
    if (settled.empty()) co_return model::ActionResult::Skipped;
    while (!settled.empty()) {
      // The id is copied because ShowSettled erases the entry it comes from. That removal also
      // ends the loop: each pass takes at least the front entry away.
      auto id = settled.front().DefId;
      co_await ShowSettled(id, [id](auto& left) { return ui::Make<EventEndWindow>(id, left); });
    }
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowSettledEventsActionDef, model::ActionDef)

}  // namespace meta
