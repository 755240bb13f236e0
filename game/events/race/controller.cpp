/*
 * Keeps the player's race in step with its server, from signing up to the prizes. Signing up,
 * updating and fetching the config all enter through updating before they look at the race.
 * Answers about the race go to Apply, which merges them with what was painted meanwhile and either
 * ends the race or, once it has ended, closes its leaderboard. Finish then gives the prizes and
 * takes the race off the list, and MarkAsShown drops its settled record. A failed request loses no
 * pictures, as Unreported keeps them for the next one.
 */
#include "engine/async/waits.h"
#include "engine/core/codec.h"
#include "game/analytics/analytics.h"
#include "game/analytics/resources.h"
#include "game/events/race/race.h"
#include "game/foundation/key_value_storage.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/live_events/events_controller.h"
#include "game/live_events/leftovers.h"
#include "game/live_events/settled_events.h"
#include "game/model/conditional_flags.h"
#include "game/model/continual_queue.h"
#include "game/model/reward_kinds.h"
#include "game/rewards/reward_windows.h"
#include "game/state/game_state_controller.h"

namespace events {

SERVICE(CreativeRaceController)

namespace {

using model::ResourceChangedReason;

struct ContestStartedEvent {
  int LeagueIdx = 0;
  std::string RoomId;
  int UsersInRoom = 0;
};
REFLECT(ContestStartedEvent, void, LeagueIdx, RoomId, UsersInRoom)
struct ContestFinishedEvent {
  int LeagueIdx = 0, PlaceIdx = 0, Rating = 0;
};
REFLECT(ContestFinishedEvent, void, LeagueIdx, PlaceIdx, Rating)

std::int64_t Now() { return Get<TimeProvider>().GetUtcTime(); }
void Save(const char* reason, bool isImportant = true) { Get<state::GameStateController>().Save(reason, isImportant); }
live_events::EventsController& Events() { return Get<live_events::EventsController>(); }

KeyValueStorage Kept() { return KeyValueStorage("creativeRaceConfig"); }

// Before others look which events begin. A server that thinks about it brings the race a picture later, and so does a
// player who is still to be asked whether he may be counted: until then no server hears that he is there.
AT(Init, Before("Events"), "Leagues", [] {
  if (analytics::AnalyticsController::IsEnabled() || KeyValueStorage().GetBool("GdprAccepted"))
    Detach(Get<CreativeRaceController>().TryPatchCreativeRaceConfig());
})
AT(QuitCore, Before("Events"), "Leagues", [] {
  // While a race runs, leaving a picture doesn't fetch new settings; that happens only without a
  // race or past its end.
  auto race = Get<CreativeRaceController>().GetEvent();
  if (!race || race->EndTime <= Now()) Detach(Get<CreativeRaceController>().TryPatchCreativeRaceConfig());
})

}  // namespace

std::shared_ptr<CreativeRaceEventData> CreativeRaceController::GetEvent() const {
  return Events().GetEvent<CreativeRaceEventData>();
}
bool CreativeRaceController::IsActive() const {
  auto race = GetEvent();
  return race && race->IsActive();
}

// ---- the fence ----

Task<SigningUp> CreativeRaceController::RegisterPlayer() {
  auto pass = co_await updating.Enter();
  auto race = GetEvent();
  // NoAnswer also stands for having no race that could be joined.
  if (!race || race->IsClosed || race->IsEnded) co_return SigningUp::NoAnswer;
  if (race->IsRegistered()) co_return SigningUp::Done;
  if (server.GetId().empty()) {
    data.Uid = NewGuid();
    Save("CreativeRaceId");  // whoever is cut off now signs up as himself again
  }
  // A copy of what stood when the request was made. Pictures finished while it is on its way
  // change the race, and Apply needs both states to tell them apart.
  auto told = race->Unreported;
  int toldScore = race->Score;
  auto answer = co_await server.RegisterPlayer(race);
  if (!answer) co_return SigningUp::NoAnswer;
  if (answer->status == CreativeRaceResponseStatus::Registered) {
    // Set before Apply, which takes the leaderboard only from an answer whose season matches
    // SeasonId.
    race->SeasonId = answer->season.id;
    // Milliseconds become seconds. An end that has already passed is not taken over, and the race
    // keeps its own.
    if (auto end = answer->season.finish_time_ms / 1000; end > Now()) race->EndTime = end;
    Events().UpdateExisting();
  }
  Apply(*answer, race, told, toldScore);
  // A call for a race that is already registered has left at the check above, so it brings no
  // second reward.
  if (race->IsRegistered()) {
    Get<model::RewardsController>().ApplyAll(rewards::SingleRewards(defs.RegisterReward),
                                             ResourceChangedReason::CreativeRaceRegistration);
    analytics::Send(ContestStartedEvent{race->LeagueId, race->Room, static_cast<int>(race->Leaderboard.size())});
  }
  Save("CreativeRaceRegistered");
  co_return race->IsRegistered()                            ? SigningUp::Done
  : answer->status == CreativeRaceResponseStatus::UserError ? SigningUp::Refused
                                                            : SigningUp::NoAnswer;
}

Task<> CreativeRaceController::UpdateEventState() {
  auto pass = co_await updating.Enter();
  auto race = GetEvent();
  if (!race || !race->IsRegistered() || race->IsClosed) co_return;
  auto told = race->Unreported;  // more may be painted while the answer is on its way
  int toldScore = race->Score;
  bool tells = told.PaintedPictures > 0;
  // New pictures are sent at once, and an ended race asks at once; otherwise the pause must be
  // over. Last updated at 1000 with a pause of 60, it asks again from 1060 on.
  if (!tells && !race->IsEnded && Now() < race->LastUpdateTime + defs.TimeBetweenUpdates) co_return;
  auto answer = co_await (tells ? server.Save(race) : server.Load(race));
  if (!answer) co_return;
  Apply(*answer, race, told, toldScore);
  Save("CreativeRaceUpdated", tells);
}

void CreativeRaceController::Apply(const CreativeRaceLeaderboardResponse& answer,
                                   const std::shared_ptr<CreativeRaceEventData>& race,
                                   const CreativeRaceStatistics& told, int toldScore) {
  using enum CreativeRaceResponseStatus;
  // A negative season id never matches, even if the race holds the same one.
  bool isOfSeason = answer.season.id >= 0 && answer.season.id == race->SeasonId;
  bool isOver = isOfSeason && answer.status == SeasonClosed;
  auto player = std::ranges::find(answer.users, server.GetId(), &CreativeRaceUser::id);
  if (answer.status == WrongSeason) {
    isOver = true;
  } else if (answer.status == UserError) {
    // While the race runs, the player is signed off and nothing else happens. After its end the
    // same answer closes the leaderboard below instead.
    if (!race->IsEnded) return race->SignOff();
  } else if (isOfSeason && player != answer.users.end()) {
    // With a score of 40 when asked and 45 now, this is 5. If the server says 52, the race then
    // shows 57.
    int painted = race->Score - toldScore;  // meanwhile
    // Only what was copied before the request is taken off, so pictures painted since then go out
    // with the next report.
    race->Unreported.Remove(told);
    race->IsBanned = answer.banned != 0;
    race->UpdateLeaderboard(answer.users, *player);
    race->Score = player->score + painted;
  }

  if (race->IsEnded) {
    // A server that has forgotten the race, too: then the last order that is known counts.
    if (!isOfSeason && answer.status != WrongSeason && answer.status != UserError) return;
    // Reached by an answer of the right season whatever its status, and by WrongSeason and
    // UserError.
    race->CloseLeaderboard();
    if (auto* home = Find<model::ContinualQueueWatcher>()) home->Restart();
  } else if (isOver) {
    // The server has ended the race ahead of the local clock. The end is put just behind that
    // clock before the events are looked at again.
    race->EndTime = Now() - 1;
    Events().UpdateExisting();
  }
}

void CreativeRaceController::ApplyGameResult(CreativeRaceEventData& race, const CreativeRaceGameResult& result) {
  // After the closing the order is final, so a late picture adds nothing.
  if (race.IsClosed) return;
  race.ApplyGameResult(result);
  // Saved first, as the report is not waited for and may fail.
  Save("CreativeRacePainted");
  Detach(UpdateEventState());
}

void CreativeRaceController::OnRaceOver(const CreativeRaceEventData& race) {
  // A race he never signed up for counts neither as finished nor as his last one, and there is no
  // result to ask for.
  if (!race.IsRegistered()) return;
  data.FinishedEventsCount += 1;
  data.WasLastRaceNovice = race.IsNovice();
  Detach(AskForEnd());
}
Task<> CreativeRaceController::AskForEnd() {
  co_await NextFrame();  // by then it is among those that wait for the player
  // An ended race is not held up by the pause between updates, so this asks at once.
  co_await UpdateEventState();
}

// ---- prizes ----

model::Rewards CreativeRaceController::GetRewards(const CreativeRaceEventData& race, int place) const {
  model::Rewards all;
  // The first bonus that reaches down to the place wins, so the list must run from the best place
  // to the worst: with lowest places of 1, 3 and 10, place 2 gets the second. A place below 1 gets
  // none.
  for (auto& bonus : race.Def().BonusRewards)
    if (place >= 1 && bonus.LowestPlace >= place) {
      all = rewards::SingleRewards(bonus.Reward);
      break;
    }
  if (auto* tier = defs.GetRewardTier(place))
    std::ranges::move(rewards::SingleRewards(tier->Reward), std::back_inserter(all));
  for (auto& prize : all)  // the fence comes again, with the same frames and pictures
    if (Get<model::RewardsController>().IsNeeded({prize}) == false) {
      // Only the pointer in this list is replaced, not the prize it pointed to. If no amount of
      // gold is to be had, the substitute is worth 0.
      auto gold = std::make_shared<model::ResourceRewardDef>();
      gold->ResourceType = model::ResourceType::Gold;
      gold->Amount = live_events::GoldFor("CreativeRacePrize").value_or(0);
      prize = std::move(gold);
    }
  return all;
}

model::Rewards CreativeRaceController::Finish() {
  auto race = GetEvent();
  if (!race || !race->IsEnded) throw std::logic_error("Ивент не находится в состоянии завершения");
  auto rewards = GetRewards(*race, race->Place);
  live_events::GiveAtEnd(race->RecordDef->Id, rewards, ResourceChangedReason::CreativeRaceFinished,
                         std::to_string(race->Place));
  analytics::Send(ContestFinishedEvent{race->LeagueId, race->Place, race->Score});
  // Taken away after the prizes are given and before the save, so that this save holds both.
  Events().Ended.Remove(race);  // for good, whatever the clock says
  Save("CreativeRaceFinished");
  return rewards;
}
void CreativeRaceController::MarkAsShown(const CreativeRaceEventData& race) {
  std::erase_if(Get<live_events::SettledEvents>().Events,
                [&](auto& event) { return event.DefId == race.RecordDef->Id; });
  Save("CreativeRaceShown", false);
}

// ---- the rocket ----

FireworkBoosterDef CreativeRaceController::GetFireworkDef() const {
  // Put together afresh at each call, so a new patch counts from the next call on.
  ConfigPatch patch;
  if (auto kept = Kept().GetString("cachedPatch")) try {
      Fill(patch, ParseJson(*kept));
    } catch (const std::exception& error) {
      Console::Log("What the leagues server has said can't be read: " + std::string(error.what()));
      // Reading may have stopped halfway, so a half-filled patch is thrown away and the def is
      // tuned with an empty one.
      patch = {};
    }
  return Tune(defs.FireworkDef, patch);
}

Task<> CreativeRaceController::TryPatchCreativeRaceConfig() {
  auto pass = co_await updating.Enter();
  auto race = GetEvent();
  // A running race asks with the flags it holds, so a change of the current flags doesn't reach it
  // halfway.
  auto flags = race && !race->IsEnded ? race->Flags
                                      : Get<model::ConditionalFlagsController>().GetFlagsWithTag("CreativeRaceServer");
  auto answer = co_await server.GetConfigPatch(flags);
  // Without an answer the patch kept from earlier stays in use.
  if (!answer) co_return;
  lastFlags = std::move(flags);
  hasServerPatch = true;
  Kept().SetString("cachedPatch",
                   Write(ConfigPatch{answer->cooling_step, answer->bucket_bonus, answer->brush_bonus_full,
                                     answer->search_bonus, answer->bonus_steps, answer->raw_score_ratios}));
}

}  // namespace events
