/*
 * Shows what ended events have left and strikes each from the list once its window has closed. The
 * action goes through the whole list with a common reward window, while ShowSettled handles one
 * event in a window the caller makes. Both work on the same list and save after striking, so an
 * entry stays in it as long as its window is open.
 */
#include "game/meta/events/settled_events.h"

#include "game/foundation/container.h"
#include "game/live_events/settled_events.h"
#include "game/model/actions.h"
#include "game/platform/localization.h"
#include "game/rewards/reward_windows.h"
#include "game/state/game_state_controller.h"

namespace meta {

// Localize hands back the key itself when there is no text; that becomes an empty string here.
static std::string TextOf(const std::string& eventId, const std::string& what) {
  auto key = "event." + eventId + "." + what, text = platform::Localize(key);
  return text == key ? "" : text;
}

// A window for each event that has ended and left something: its name, and what the text event.ID.end says.
struct ShowSettledEventsActionDef : model::ActionDef {
  std::string GetDescription() const override { return "What events have left"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto& settled = Get<live_events::SettledEvents>().Events;
    if (settled.empty()) co_return model::ActionResult::Skipped;
    while (!settled.empty()) {
      // A copy, not a reference: the list may change while the window is open.
      auto [id, rewards] = settled.front();
      model::Rewards things;  // a box may have held several
      // Unpack gives plain pointers, so the window gets clones that it can own.
      for (auto* thing : model::Unpack(rewards)) things.push_back(Clone(*thing));
      auto name = TextOf(id, "name");
      auto window =
          ui::Make<rewards::RewardWindow>(name.empty() ? platform::Localize("ui.common.reward") : name, things);
      window->Message = TextOf(id, "end");
      window->NeedToPlayEffect = true;
      window->SetActive(true);
      co_await window->WhenDestroyed();
      // Looked up again by id, as the place found before the wait may no longer hold.
      auto shown = std::ranges::find(settled, id, &live_events::SettledEvent::DefId);
      if (shown != settled.end()) settled.erase(shown);
      Get<state::GameStateController>().Save("EventSettled");
    }
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowSettledEventsActionDef, model::ActionDef)

Task<bool> ShowSettled(std::string eventId, std::function<std::shared_ptr<ui::Window>(const model::Rewards&)> make) {
  auto& settled = Get<live_events::SettledEvents>().Events;
  auto own = [&](auto& event) { return event.DefId == eventId; };
  auto found = std::ranges::find_if(settled, own);
  if (found == settled.end()) co_return false;
  auto window = make(found->Rewards);
  window->SetActive(true);
  co_await window->WhenDestroyed();
  // Strikes every entry of this event, though only the rewards of the first were passed to `make`.
  std::erase_if(settled, own);
  Get<state::GameStateController>().Save("EventSettled");
  co_return true;
}

}  // namespace meta
