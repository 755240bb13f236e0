/*
 * Ties the race to the home screen. Its steps open windows, fly newly earned points to the race's
 * button and announce a climb, while restrictions decide from the same race what may run. The race
 * is fetched from the controller at each use and may be null. Two marks on it keep things from
 * being told twice: UnappliedScore, which the flight empties, and ItemSeenPlace, which the climb
 * step or the watcher brings up to date. Refreshing from the server is started here but not waited
 * for, so the code works with what is known already.
 */
#include "engine/async/waits.h"
#include "engine/core/format.h"
#include "engine/core/random.h"
#include "game/events/race/race.h"
#include "game/foundation/cheats.h"
#include "game/foundation/events_manager.h"
#include "game/foundation/list_utils.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/live_events/events_controller.h"
#include "game/meta/main_screen/event_button.h"
#include "game/meta/main_screen/home_watcher.h"
#include "game/model/show_window.h"
#include "game/platform/localization.h"
#include "game/rewards/reward_windows.h"
#include "game/state/game_state_controller.h"
#include "game/ui/elements/hud.h"
#include "game/ui/motion/flight.h"
#include "game/ui/motion/steps.h"
#include "game/ui/motion/tween_target.h"
#include "game/ui/windows/custom_window.h"

// The race away from its windows: its button, steps at home, conditions, commands.
namespace events {
namespace {

CreativeRaceController& Race() { return Get<CreativeRaceController>(); }

EVENT_BUTTON(CreativeRaceEventItem, CreativeRaceEventData)

// ---- steps ----

struct ShowCreativeRaceStartWindowDef : model::ShowWindowActionDef {
  std::string GetDescription() const override { return "Показать окно старта творческих гонок"; }
  std::shared_ptr<ui::Window> MakeWindow() const override {
    auto race = Race().GetEvent();
    // Null unless the race is still to be introduced: one that has started or run out is left
    // alone.
    if (!race || race->IsStarted || race->IsEnded) return nullptr;
    auto window = ui::Window::Open("CreativeRaceStartWindow");
    // Marked and saved once the window is open, so the check above doesn't bring the start window
    // a second time.
    race->IsStarted = true;
    Get<state::GameStateController>().Save("CreativeRaceStarted");
    return window;
  }
};
REFLECT(ShowCreativeRaceStartWindowDef, model::ActionDef)

struct ShowCreativeRaceEventWindowDef : model::ShowWindowActionDef {
  std::string GetDescription() const override { return "Показать ивентовое окно творческих гонок"; }
  std::shared_ptr<ui::Window> MakeWindow() const override {
    auto race = Race().GetEvent();
    // Left out are a race without a single point and the gap between its end and the closing of
    // its leaderboard, when places may still change. The step with the no-reward window covers
    // that gap.
    if (!race || !race->IsStarted || race->Score < 1 || (race->IsEnded && !race->IsClosed)) return nullptr;
    return ui::Window::Open("CreativeRaceEventWindow");
  }
};
REFLECT(ShowCreativeRaceEventWindowDef, model::ActionDef)

struct ShowCreativeRaceNoRewardWindowDef : model::ShowWindowActionDef {
  std::string GetDescription() const override { return "Показать окно творческих гонок о том, что награда ещё в пути"; }
  std::shared_ptr<ui::Window> MakeWindow() const override {
    auto race = Race().GetEvent();
    return race && race->IsEnded && !race->IsClosed ? ui::Window::Open("CreativeRaceNoRewardWindow") : nullptr;
  }
};
REFLECT(ShowCreativeRaceNoRewardWindowDef, model::ActionDef)

constexpr auto Button = "CreativeRace/Posts";
constexpr float HalfButton = .75f;  // in the world: what is said stands beside it

// What pictures have brought flies to the race's button.
struct ShowCreativeRaceScoreEarnedDef : model::ActionDef {
  std::string GetDescription() const override { return "Показать очки творческих гонок заработанные в коре"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    // Not waited for: the check below takes the race as it stands. The server is asked even when
    // this step is then skipped.
    Detach(Race().UpdateEventState());
    auto race = Race().GetEvent();
    if (!race || !race->IsActive() || race->UnappliedScore <= 0) co_return model::ActionResult::Skipped;
    // Set to zero before the flight starts, so another run of the step meanwhile finds nothing to
    // fly.
    auto posts = MakePosts(std::exchange(race->UnappliedScore, 0));
    co_await ui::ShowInTurn({[posts] { return Fly(posts); }});
    co_return model::ActionResult::Completed;
  }
  static Task<> Fly(model::Reward posts) {
    // Points still in the air, shared by the callback and the wait. Five posts that land as 2, 2
    // and 1 take it from 5 to 3, 1 and 0, and then the step goes on.
    auto left = std::make_shared<int>(posts->Amount);
    ui::FlyReward(ui::HUD::GetFlights().Position(), *posts, [left](int share) { *left -= share; }, Button);
    co_await Until([left] { return *left <= 0; });
  }
};
REFLECT(ShowCreativeRaceScoreEarnedDef, model::ActionDef)

// Then its page opens by itself.
bool HasReachedMilestone(const CreativeRaceEventData& race) {
  // A board with too few players has no milestones. Otherwise the next one after the best place
  // seen must not be ahead of the present place: with a milestone at 10, place 8 has reached it
  // and place 12 has not.
  auto& defs = Get<CreativeRaceDefs>();
  return race.IsRegistered() && std::ssize(race.Leaderboard) >= defs.MinPlayersForMilestones &&
         defs.GetNextMilestone(race.TopSeenPlace) >= race.Place;
}

struct CreativeRacePlaceChanged : foundation::IEvent {
  // The first place is the lowest number, so PlaceChange is positive for a climb: from 7 to 4 it
  // is 3.
  int OldPlace = 0, NewPlace = 0, PlaceChange = 0;
};
REFLECT(CreativeRacePlaceChanged, foundation::IEvent, OldPlace, NewPlace, PlaceChange)

// A climb is counted on the button and told, with the name of who was overtaken. Nobody hears of a fall.
struct ShowCreativeRacePlaceChangeDef : model::ActionDef {
  std::string GetDescription() const override { return "Показать смену места в лидерборде творческих гонок"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto race = Race().GetEvent();
    if (!race || !race->IsActive() || !race->IsRegistered() || race->Place == race->ItemSeenPlace)
      co_return model::ActionResult::Skipped;
    // Both are copied before the wait. If an answer moves the player while the climb is shown,
    // ItemSeenPlace gets the place that was told, and the rest of the difference is left for the
    // next run.
    int before = race->ItemSeenPlace, now = race->Place;
    if (now < before)
      co_await ui::ShowInTurn({[=] {
        return Emit(CreativeRacePlaceChanged{.OldPlace = before, .NewPlace = now, .PlaceChange = before - now});
      }});
    race->ItemSeenPlace = now;
    auto* button = ui::TweenTarget::Get(Button);
    // An index into the leaderboard, whose first entry stands at FirstPlace(). With a first place
    // of 1 and the player now at 3, he has index 2 and next is 3. For the last on the board it
    // equals the size, which the check below refuses.
    auto next = now - race->FirstPlace() + 1;  // who is right behind
    // No hint without a button to stand beside, nor where a milestone is reached and the page has
    // the news.
    if (now < before && button && next < std::ssize(race->Leaderboard) && !HasReachedMilestone(*race))
      Detach(Get<ui::HintManager>().ShowHint(
          std::make_shared<rewards::HelpHint>(
              Format(platform::Localize("event.LongFence.up"), race->Leaderboard[next].nickname)),
          ui::MiddleOf(*button) - Vec3(HalfButton, 0, 0), ui::HintAlignment::Right, 520, 3));
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowCreativeRacePlaceChangeDef, model::ActionDef)

// Who comes back from a window finds his place on the button. A climb waits until it can be told.
struct CreativeRaceWindowWatcher : meta::HomeWatcher {
  using HomeWatcher::HomeWatcher;
  void OnHome(bool isIdle) override {
    auto race = Race().GetEvent();
    if (!race || !race->IsRegistered()) return;
    // When not idle, only a fall is taken over: seen 4 and now 7 becomes 7, while seen 7 and now 4
    // stays 7 for ShowCreativeRacePlaceChangeDef. When idle both are taken over, so a climb still
    // untold by then isn't told by that step.
    if (isIdle || race->Place > race->ItemSeenPlace) race->ItemSeenPlace = race->Place.Value();
    // Asked only when idle. A place that the answer changes is a new difference for a later call.
    if (isIdle) Detach(Race().UpdateEventState());
  }
};
SERVICE(CreativeRaceWindowWatcher)
AT(Init, After("MainScreen"), "CreativeRaceWindowWatcher", [] { Get<CreativeRaceWindowWatcher>(); })

// ---- conditions ----

template <bool (*Test)(const CreativeRaceEventData& race)>
struct RaceRestrictionDef : model::RestrictionDef {
  // Without a race the condition fails, so a Test needs no check for null.
  bool IsPasses() const override {
    auto race = Race().GetEvent();
    return race && Test(*race);
  }
};

bool IsRegistered(const CreativeRaceEventData& race) { return race.IsRegistered(); }
bool HasPosts(const CreativeRaceEventData& race) { return race.Score > 0; }
// Doesn't look at IsClosed, so it holds after the leaderboard is closed as well.
bool IsEnding(const CreativeRaceEventData& race) { return race.IsEnded; }
// Measured against the leaderboard's own mark, not the button's ItemSeenPlace: a climb already
// told at home still counts here until LeaderboardSeenPlace moves.
bool HasClimbed(const CreativeRaceEventData& race) {
  return race.IsRegistered() && race.Place < race.LeaderboardSeenPlace;
}

struct CreativeRaceIsRegisteredRestrictionDef : RaceRestrictionDef<IsRegistered> {};
struct CreativeRaceHasPostsRestrictionDef : RaceRestrictionDef<HasPosts> {};
struct CreativeRaceIsEndingRestrictionDef : RaceRestrictionDef<IsEnding> {};
struct CreativeRacePlaceHasIncreased : RaceRestrictionDef<HasClimbed> {};
struct CreativeRaceMilestoneReachedRestrictionDef : RaceRestrictionDef<HasReachedMilestone> {};
REFLECT(CreativeRaceIsRegisteredRestrictionDef, model::RestrictionDef)
REFLECT(CreativeRaceHasPostsRestrictionDef, model::RestrictionDef)
REFLECT(CreativeRaceIsEndingRestrictionDef, model::RestrictionDef)
REFLECT(CreativeRacePlaceHasIncreased, model::RestrictionDef)
REFLECT(CreativeRaceMilestoneReachedRestrictionDef, model::RestrictionDef)

struct HasCreativeRaceServerPatchRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override { return Race().HasServerPatch(); }
};
REFLECT(HasCreativeRaceServerPatchRestrictionDef, model::RestrictionDef)

struct CreativeRaceEventsFinishedRestrictionDef : model::RestrictionDef {
  int Count = 0;
  // OnRaceOver raises the count, for races the player has signed up for. With Count left at 0 this
  // passes from the start.
  bool IsPasses() const override { return Get<CreativeRaceData>().FinishedEventsCount >= Count; }
};
REFLECT(CreativeRaceEventsFinishedRestrictionDef, model::RestrictionDef, Count)

// ---- for testers ----

Cheat AddScore(int amount) {
  return {Format("Add {0} score", amount), [amount] {
            auto race = Race().GetEvent();
            if (!race) return;
            CreativeRaceGameResult result;
            result.Score = result.TotalStepsEarned = amount;
            result.PaintedPictures = 1;
            // At least one entry, as the next line writes to the first even if there are no charge
            // amounts.
            result.StepsEarned.resize(std::max<std::size_t>(1, Race().GetFireworkDef().ChargeAmounts.size()));
            result.StepsEarned[0] = amount;
            // Goes to the race itself, so the controller's saving and reporting are passed over.
            race->ApplyGameResult(result);
          }};
}
Cheat Reset(bool isRandom) {
  auto& uid = Get<CreativeRaceData>().Uid;
  return {Format("Reset with {0} Uid (Current:{1})", isRandom ? "random" : "default", uid.empty() ? "default" : uid),
          [isRandom] {
            // The leading 1 is there to keep the zeros and is cut off again: 100000042 gives
            // 00000042, always eight digits.
            auto number = std::to_string(100'000'000 + Random::Range(0, 100'000'000)).substr(1);
            Get<CreativeRaceData>().Uid = isRandom ? "id" + number : "";
            if (auto race = Race().GetEvent()) race->ResetData();
          }};
}
void ShowInfo() {
  // Works without a race, too: the fields that come from it are then left blank.
  auto race = Race().GetEvent();
  ui::Make<ui::MessageWindow>("Creative Race Data",
                              Format("Is Banned: {0}\nServer address: {1}\nFlags: {2}",
                                     !race            ? ""
                                     : race->IsBanned ? "True"
                                                      : "False",
                                     CreativeRaceServerController::GetRequestUrl(), race ? Join(race->Flags, ",") : ""))
      ->SetActive(true);
}
CHEATS("CreativeRace", AddScore(5), AddScore(100), Reset(true), Reset(false),
       {"Show Creative Race Info", ShowInfo, true})
CHEATS("CreativeRace",
       CheatsFor(Get<live_events::EventsController>().GetRecordsOfType("CreativeRaceEventDef"), [](auto& record) {
         // Records are picked by the name of their type and the cast is not checked, so that name
         // must stay in step with the class.
         return Cheat{"Run Dev Race " + record->Id,
                      [record] { std::dynamic_pointer_cast<CreativeRaceEventDef>(record->Event)->Id = -1; }, true};
       }))

}  // namespace

void CreativeRaceEventDef::Open(const std::shared_ptr<live_events::IEventData>& run) const {
  // The cast is not checked: run must be of this event's own kind.
  auto& race = static_cast<CreativeRaceEventData&>(*run);
  // The final order is still awaited here, so the server is asked once more while the window says
  // so.
  if (race.IsEnded && !race.IsClosed) {
    Detach(Race().UpdateEventState());
    ui::Window::Open("CreativeRaceNoRewardWindow");
  } else {
    // Points alone are enough for the event window, since a player can have painted before he
    // signs up.
    ui::Window::Open(race.IsRegistered() || race.Score > 0 ? "CreativeRaceEventWindow" : "CreativeRaceStartWindow");
  }
}

}  // namespace events
