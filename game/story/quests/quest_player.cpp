/*
 * Plays the scenes that are due, from the signal that a quest has started until the schedule is
 * empty, and then reaches Moment::QuestCompleted. Begin first awaits the steps of
 * Moment::QuestStarted, then PlayAllScenariosAsync plays the head of the schedule again and again.
 * The schedule isn't stored but derived from QuestsData on each call, so a scene leaves it when
 * the state of its quest changes. playingQuest tells that a scene is on and keeps a second one
 * from starting beside it.
 */
#include "game/story/quests/quest_player.h"

#include "engine/async/waits.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/actions.h"
#include "game/model/continual_queue.h"
#include "game/platform/warm_up.h"
#include "game/story/quests/quest_rewards.h"
#include "game/story/quests/quests_controller.h"
#include "game/story/scenes/scenario_player.h"
#include "game/ui/windows/window_manager.h"
#include "game/world/heroes/heroes_controller.h"
#include "game/world/rooms/decors.h"
#include "game/world/rooms/locations.h"

namespace story {

// Asking for the service at Init creates it, and its constructor subscribes to QuestStarted.
// Without that, a quest started before anybody else asked for the player would play nothing.
SERVICE(QuestPlayer)
AT(Init, After("Quests"), "QuestPlayer", [] { Get<QuestPlayer>(); })
AT(QuestCompleted, "Decors", [] { Get<world::DecorsController>().UpdateDecors(); })
AT(QuestCompleted, "Heroes", [] { Get<world::HeroesController>().UpdateVisibility(true); })

// A place that has opened since the last scene is shown before the next one, which may be there.
AT(QuestStarted, "NewPlaces", []() -> Task<> {
  if (Get<world::LocationsController>().GetNewUnexploredLocations().empty()) co_return;
  // Waits for the windows already in progress, then until its own window is destroyed. Begin
  // awaits this moment, so the scene is held back as long.
  co_await Get<ui::WindowManager>().WaitUntilWindowsProgressDone();
  if (auto window = ui::Window::Open("ChangeLocationWindow")) co_await window->WhenDestroyed();
})

QuestPlayer::QuestPlayer(QuestsData& data, QuestsController& quests)
    : data(data), started(quests.QuestStarted.Subscribe([this] { Detach(Begin()); })) {}

Task<> QuestPlayer::Begin() {
  // Held until the whole run is over, including the pauses between scenes, which the hold in
  // PlayNextScenarioAsync doesn't cover.
  auto offersWait = Get<model::ContinualQueueWatcher>().IsBusy.Hold();
  co_await Reach(Moment::QuestStarted);
  co_await PlayAllScenariosAsync();
}

// The order counts, since the first entry is played next: the current step goes before what
// introduces new quests. A new quest without a Prehistory is listed as well, because playing it is
// what makes it Ready.
std::vector<QuestScenario> QuestPlayer::GetScheduledScenarios() const {
  std::vector<QuestScenario> scheduled;
  if (data.CurrentQuest)
    if (auto* step = Get<QuestsController>().GetCurrentScenarioDef())
      scheduled.push_back({data.CurrentQuest->Id, step->Path, false, step->RequiredResources});
  for (auto quest : data.ActiveQuests)
    if (quest->State == QuestState::New)
      scheduled.push_back({quest->Id, quest->Def().Prehistory, true, quest->Def().RequiredResources});
  return scheduled;
}

Task<> QuestPlayer::PlayNextScenarioAsync() {
  auto scheduled = GetScheduledScenarios();
  if (IsPlaying() || scheduled.empty()) co_return;
  // Its destructor clears the id however the coroutine ends, also by an exception; otherwise
  // IsPlaying would stay true and block each later scene. The id is cleared before the hold is
  // released.
  struct Playing {
    std::string& quest;
    Subscription offersWait = Get<model::ContinualQueueWatcher>().IsBusy.Hold();
    ~Playing() { quest.clear(); }
  } playing{playingQuest};
  playingQuest = scheduled.front().QuestId;
  co_await Play(scheduled.front());
}

Task<> QuestPlayer::Play(QuestScenario scenario) {
  // Without a path there is nothing to wait for, and the step counts as played: it is finished and
  // rewarded like any other.
  bool wasPlayed = scenario.Path.empty();
  if (!wasPlayed) {
    Completion<bool> ended;
    Get<ScenarioPlayer>().Play(scenario.Path, [ended](bool wasPlayed) { ended.Complete(wasPlayed); });
    wasPlayed = co_await ended;
  }
  if (scenario.IsPrehistory) {
    // The quest is looked up after the scene, as the list may have changed meanwhile. One that has
    // already moved on from New keeps its state.
    if (auto* quest = data.FindActiveQuest(scenario.QuestId); quest && quest->State == QuestState::New)
      quest->State = QuestState::Ready;
    if (!scenario.Path.empty()) Get<state::GameStateController>().Save("QuestReady:" + scenario.QuestId);
    co_return;
  }
  // A scene ends its step itself, unless it has no end of that kind, or never came.
  if (!data.CurrentQuest || data.CurrentQuest->Id != scenario.QuestId) co_return;
  // The step is finished before the window opens, since the window is given what finishing it
  // returns.
  if (wasPlayed) co_await ShowQuestRewards(Get<QuestsController>().FinishCurrentQuest());
  else Get<QuestsController>().AbandonCurrentQuest();
}

Task<> QuestPlayer::PlayAllScenariosAsync() {
  if (IsPlaying()) co_return;
  bool hasHappened = false;  // a quest that only becomes ready is no news
  // Asks again after each scene, so quests that have become active meanwhile are played in the
  // same run.
  for (auto next = GetScheduledScenarios(); !next.empty(); next = GetScheduledScenarios()) {
    hasHappened |= !next.front().IsPrehistory || !next.front().Path.empty();
    co_await PlayNextScenarioAsync();
  }
  // Reached once for the run, however many scenes it had. If all it did was make a quest without a
  // Prehistory ready, the moment is left out.
  if (hasHappened) co_await Reach(Moment::QuestCompleted);
}

struct PlayQuestsActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Проиграть все запланированные квесты"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto& player = Get<QuestPlayer>();
    if (!player.HasScheduledScenarios()) co_return model::ActionResult::Skipped;
    co_await player.PlayAllScenariosAsync();
    co_return model::ActionResult::Completed;
  }
};
REFLECT(PlayQuestsActionDef, model::ActionDef)

struct QuestPlayingRestrictionDef : model::RestrictionDef {
  std::string QuestId;
  bool IsPasses() const override { return Get<QuestPlayer>().GetPlayingQuest() == QuestId; }
};
REFLECT(QuestPlayingRestrictionDef, model::RestrictionDef, QuestId)

REQUIRED_RESOURCES("Quests", [] {
  std::vector<std::string> keys;
  for (auto& scenario : Get<QuestPlayer>().GetScheduledScenarios()) {
    if (!scenario.Path.empty()) keys.push_back(scenario.Path);
    keys.insert(keys.end(), scenario.RequiredResources.begin(), scenario.RequiredResources.end());
  }
  return keys;
})

}  // namespace story
