/*
 * Gives the offers ways to be tried out without waiting for them in play. The examples start an
 * event if it is not running yet, then open its window directly or through the action that would
 * open it. The calendar command plays through a number of days on a test game, closes what opens,
 * and throws at the first broken rule, together with the story so far.
 */
#include "game/live_events/events_controller.h"
#include "game/model/actions.h"
#include "game/model/testing.h"
#include "game/offers/jar/windows.h"
#include "game/offers/parts/offer_in_parts.h"
#include "game/offers/receipts/receipts.h"
#include "game/state/player_data.h"
#include "game/ui/windows/history_window_manager.h"
#include "game/ui/windows/window_examples.h"
#include "tools/player/command.h"

namespace offers {
namespace {

// A run of it, as windows want it.
template <class Data>
std::shared_ptr<Data> Run(const char* id) {
  // A running event is reused, so its progress stays as it is. The result is null if the event
  // under this id holds data of another type.
  auto& events = Get<live_events::EventsController>();
  if (!events.GetEvent(id)) events.RunAnyway(id);
  return std::dynamic_pointer_cast<Data>(events.GetEvent(id));
}
const ui::Example<std::shared_ptr<PartsOfferData>> parts([] { return Run<PartsOfferData>("EverythingMatches"); });
const ui::Example<std::shared_ptr<CashboxEventData>> jar([] { return Run<CashboxEventData>("CashboxEvent"); });
const ui::Example<std::shared_ptr<CashbackEventData>> receipts([] { return Run<CashbackEventData>("Receipts"); });

// One that an action at home opens.
ui::WindowExample::Open ByAction(const char* event, std::string action) {
  return [event, action] {
    auto& events = Get<live_events::EventsController>();
    if (!events.GetEvent(event)) events.RunAnyway(event);
    // The list is static and only grows, so an action outlives the call that opened it. The
    // coroutine takes its own copy of the handle, because shown may dangle once a later call makes
    // the vector reallocate.
    static std::vector<model::Action> kept;  // until its window has gone
    auto& shown = kept.emplace_back(model::Read<model::ActionDef>("{\"$Type\": \"" + action + "\"}"));
    Detach([](model::Action it) -> Task<> { co_await it->Execute(nullptr); }(shown));
  };
}
const ui::WindowExample hanger("WardrobeSkinOfferWindow",
                               ByAction("OnTheHanger", "ShowWardrobeSkinOfferWindowActionDef"));
const ui::WindowExample rain("PackFlashSalesEventWindow",
                             ByAction("RainyDayPictures", "ShowPackFlashSalesEventWindowActionDef"));

const ui::WindowExample coin("PiggyBankGameOverWindow", [] {
  // The reward only goes to the window, which shows it as what has dropped; nothing here applies
  // it to the jar.
  auto reward = model::Read<model::RewardDef>(R"({"$Type": "CashboxRewardDef", "Amount": 80})");
  ui::Make<PiggyBankGameOverWindow>(Run<CashboxEventData>("CashboxEvent"), reward)->SetActive(true);
});

const ui::WindowExample guest("NewGameOverWindow", [] {
  // The reward matters here: without one the window would drop the jar and show only its other
  // half.
  auto reward = model::Read<model::RewardDef>(R"({"$Type": "CashboxRewardDef", "Amount": 80})");
  ui::Make<NewGameOverWindow>(Run<CashboxEventData>("CashboxEvent"), reward)->SetActive(true);
});

const ui::WindowExample lost("CompensationWindow", [] {  // for somebody who comes from an older version
  // The time is 0 only while Open runs and is put back right after, so the player's own value is
  // not lost.
  auto& firstLaunch = Get<state::PlayerData>().FirstLaunchUtcTime;
  auto own = std::exchange(firstLaunch, 0);
  ui::Window::Open("CompensationWindow");
  firstLaunch = own;
});

// Comes home four times a day and closes whatever opens: one offer a day at most opens by itself, none on the first
// day, none twice in a row, and the lane has one at a time.
const ::Command calendar("calendar DAYS", [](TestGame& game, Words& words) {
  constexpr double Day = 86400, Hour = 3600;
  std::string last, story;
  std::set<std::string> met;
  int days = static_cast<int>(words.Number());
  auto fail = [&](int day, const std::string& why) {
    throw std::runtime_error("day " + std::to_string(day) + ": " + why + "\n" + story);
  };
  for (int day = 1; day <= days; ++day) {
    int opened = 0;
    // The first day has visits after 1, 2, 3 and 4 hours. Later days begin with 21 hours away and
    // add three more, 24 in all, so each day's visits fall at the same hours.
    for (double away : {day == 1 ? Hour : Day - 3 * Hour, Hour, Hour, Hour}) {
      game.Away(away);
      Get<live_events::EventsController>().Update();  // as after a picture
      // A visit ends after six steps of .4 seconds without a window. A window sets calm back to 0
      // and the loop raises it to 1, so five more quiet steps, 2 seconds, must follow it.
      for (int calm = 0; calm < 6; ++calm) {
        game.Advance(.4);
        auto window = Get<ui::HistoryWindowManager>().GetCurrentWindow();
        if (!window) continue;
        calm = 0;
        if (window->Path().starts_with("UI/Offers/") || window->Path().starts_with("UI/PiggyBank")) {
          if (day == 1) fail(day, window->Path() + " on the first day");
          // The count covers all four visits of the day, whereas last is kept from day to day, so
          // the check below also compares today's offer with that of an earlier day.
          if (++opened > 1) fail(day, window->Path() + " is the second one");
          if (window->Path() == last) fail(day, window->Path() + " twice in a row");
          story += std::to_string(day) + " " + (last = window->Path()) + "\n";
          met.insert(last);
          window->Destroy();
        } else if (auto* button = game.Find("Take") ? "Take" : game.Find("Close") ? "Close" : nullptr) {
          game.Tap(button);  // letters and presents want to be taken
        } else {
          window->Destroy();
        }
      }
      // Checked after each visit, over running events rather than windows: two offers at once fail
      // even if neither has opened. Those tagged Welcome or Soup do not count.
      std::string lane;
      for (auto event : Get<live_events::EventsController>().GetEvents()) {
        auto& record = *event->RecordDef;
        bool isOffer =
            dynamic_cast<live_events::OfferEventData*>(event.get()) || dynamic_cast<PartsOfferData*>(event.get());
        if (!isOffer || record.HasTag("Welcome") || record.HasTag("Soup")) continue;
        if (!lane.empty()) fail(day, lane + " and " + record.Id + " at once");
        lane = record.Id;
      }
    }
  }
  // The story has a line for each opening, while met counts different windows, so one offer shown
  // on three days counts once.
  std::printf("%s%zu offers\n", story.c_str(), met.size());
});

}  // namespace
}  // namespace offers
