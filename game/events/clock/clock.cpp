/*
 * Runs an event whose pictures are painted in order, each try for a ticket. DuziduvuEventData
 * holds the state of one run, and DuziduvuGameMode changes it: StartGame takes the ticket and
 * saves, EndGame spends it and passes the outcome to EndEpisode. A painted picture is first only
 * counted in UnappliedLevels; TakeRewards, called by Settle among others, hands out its prizes and
 * moves LastCompletedEpisodeIdx on. The rewards, conditions, actions and cheats further down look
 * the run up with FindClock and have to cope with null.
 */
#include "game/events/clock/clock.h"

#include "game/analytics/resources.h"
#include "game/foundation/cheats.h"
#include "game/foundation/moments.h"
#include "game/live_events/leftovers.h"
#include "game/live_events/settled_events.h"
#include "game/live_events/token_reward.h"
#include "game/meta/events/event_window.h"
#include "game/model/economy/cooldowns.h"
#include "game/model/reward_names.h"
#include "game/model/show_window.h"
#include "game/painting/levels_progress.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/state/game_state_controller.h"
#include "game/ui/windows/custom_window.h"

namespace events {

REFLECT(DuziduvuTimePackDef, void, Cost, Reward)
REFLECT(DuziduvuPityTimerDef, void, RequiredNumFails, TimeIncrement, TimeDecrement, MinValue, MaxValue)
REFLECT(DuziduvuChargeOfferDef, void, ProductId, Restriction, CooldownId)
REFLECT(DuziduvuDef, void, TimerMultiplier, TimeRefund, TimePacks, PityTimer, Reward, ChargeOffer)
SECTION(DuziduvuDef, "Duziduvu")
REFLECT(DuziduvuEpisodeDef, void, Name, Description, Picture, Level, IgnorePityTimer)
REFLECT(DuziduvuRewardDef, void, LevelIdx, Reward)
REFLECT(DuziduvuEventDef, live_events::EventDef, MaxNumCharges, ChargeRecoveryDuration, Episodes, Rewards)
REFLECT(DuziduvuEventData, live_events::IEventData, IsStarted, NumCharges, RestoreStartedTime, IsInfiniteChargeActive,
        LastCompletedEpisodeIdx, UnappliedLevels, NumOfferOpenings, TimerCorrectionFactor, LastLevelFails, TakenCharges)
SAVED_EVENTS(DuziduvuEventData, "DuziduvuEvents")

using model::ResourceChangedReason;

// One name serves all runs, so RemoveTask in UpdateCharges also drops a timer that an earlier run
// has left.
static constexpr auto ChargeTimer = "DuziduvuChargeRecoveryTimer";

// ---- a run ----

DuziduvuEventData::DuziduvuEventData(live_events::EventRecord record)
    : IEventData(std::move(record)), NumCharges(Def().MaxNumCharges) {}

// The cast is to a reference, so a record of another kind of event throws std::bad_cast here
// instead of giving null.
const DuziduvuEventDef& DuziduvuEventData::Def() const {
  return dynamic_cast<const DuziduvuEventDef&>(*RecordDef->Event);
}
// Counts pictures whose prizes are still to come: with three episodes the run is done as soon as
// CurrentEpisode is 3, before TakeRewards is called.
bool DuziduvuEventData::IsDone() const { return CurrentEpisode() >= std::ssize(Def().Episodes); }

// Turns the time since RestoreStartedTime into tickets and sets the timer for the next one. With
// 1000 seconds for each, a start at 0, no tickets and now at 2400, two come, the start moves to
// 2000, NextCharge is 3000 and the timer runs 600 seconds. It can be called at any moment and as
// often as needed, since the old timer is removed first.
void DuziduvuEventData::UpdateCharges() {
  auto& scheduler = Get<TimeScheduler>();
  scheduler.RemoveTask(ChargeTimer);
  std::int64_t now = Get<TimeProvider>().GetUtcTime(), most = Def().MaxNumCharges;
  // At least one second, as the division below would fail with a duration of 0.
  std::int64_t each = std::max(Def().ChargeRecoveryDuration, 1);
  if (NumCharges < most) {
    // Below 0 means that nothing was being restored: the first missing ticket starts the count
    // now.
    if (RestoreStartedTime < 0) RestoreStartedTime = now;
    auto come = (now - RestoreStartedTime) / each;
    // Moves on by whole tickets only, not to now, so that the part of the next one that has
    // already passed isn't lost.
    RestoreStartedTime += come * each;
    NumCharges = static_cast<int>(std::min(most, NumCharges + come));
  }
  // With all tickets there the count stops. A later loss then starts from its own moment and gets
  // nothing for the time spent full.
  if (NumCharges >= most) RestoreStartedTime = -1;
  NextCharge = RestoreStartedTime < 0 ? -1 : RestoreStartedTime + each;
  if (RestoreStartedTime < 0) return;
  // The task holds the run weakly: a run that is gone isn't kept alive by its timer, and nothing
  // happens when the time comes. Otherwise UpdateCharges sets the next timer itself, until all
  // tickets are there.
  scheduler.AddTask(ChargeTimer, static_cast<double>(NextCharge - now), [run = weak_from_this()] {
    if (auto held = std::static_pointer_cast<DuziduvuEventData>(run.lock())) held->UpdateCharges();
  });
}

// The way to change the number of tickets: it keeps the number between 0 and MaxNumCharges and
// brings the timer in line. With the number unchanged it returns early, so setting 0 again doesn't
// ask for the offer a second time.
void DuziduvuEventData::SetCharges(int amount) {
  amount = std::clamp(amount, 0, Def().MaxNumCharges);
  if (amount == NumCharges) return;
  NumCharges = amount;
  // Stays set once the last ticket is used, also when tickets come back, until the offer has been
  // shown.
  NeedToShowOffer = NeedToShowOffer || amount == 0;
  UpdateCharges();
}

// The exchange empties TakenCharges before the ticket is added, so a second call gives nothing
// more.
void DuziduvuEventData::GiveBack() { SetCharges(NumCharges + std::exchange(TakenCharges, 0)); }
// The game was cut off while somebody painted.
AT(Init, After("Events"), "Clock", [] {
  // StartGame has saved TakenCharges, and EndGame sets it to 0. If it is still above 0 at the
  // start of the game, the try was never ended.
  if (auto run = FindClock()) run->GiveBack();
})

void DuziduvuEventData::ChangeDifficulty(bool isEasier) {
  auto& pity = Get<DuziduvuDef>().PityTimer;
  // TimeDecrement is added too, so it has to be negative to make things harder. With an increment
  // of 4 and a MaxValue of 6, two steps from 0 give 4 and then 6, not 8.
  float changed = TimerCorrectionFactor + (isEasier ? pity.TimeIncrement : pity.TimeDecrement);
  TimerCorrectionFactor = std::max(std::min(changed, pity.MaxValue), pity.MinValue);
}

// A defeat, or a win that took at least RequiredNumFails fails, makes the next colours slower; a
// win without a fail makes them faster. A win with fewer fails than required, but at least one,
// changes nothing.
void DuziduvuEventData::EndEpisode(int index, bool isCompleted, bool isDefeat) {
  if (!Def().Episodes[index].IgnorePityTimer) {
    if (isDefeat || (isCompleted && LastLevelFails >= Get<DuziduvuDef>().PityTimer.RequiredNumFails))
      ChangeDifficulty(true);
    else if (isCompleted && LastLevelFails == 0) ChangeDifficulty(false);
  }
  // Leaving is neither defeat nor win: the fails stay counted for the next try at the same
  // picture.
  if (isDefeat || isCompleted) LastLevelFails = 0;
  if (!isCompleted) return;
  // Only the picture that is next in order moves the run on; an older one that ends late must not
  // count twice.
  if (index == CurrentEpisode()) UnappliedLevels += 1;
  else Console::Error("Мы уже прошли все картины");
}

// Collects the prizes of pictures painted since the last call. With LastCompletedEpisodeIdx -1 and
// two unapplied pictures, CurrentEpisode is 2, so prizes with LevelIdx 0 and 1 qualify. The caller
// has to give them out, as a second call finds none.
model::Rewards DuziduvuEventData::TakeRewards() {
  model::Rewards rewards;
  for (auto& prize : Def().Rewards)
    if (prize.LevelIdx > LastCompletedEpisodeIdx && prize.LevelIdx < CurrentEpisode()) rewards.push_back(prize.Reward);
  // Has to follow the loop, which needs the old index as its lower bound. CurrentEpisode is the
  // same before and after: -1 + 1 + 2 and 1 + 1 + 0 are both 2.
  LastCompletedEpisodeIdx += std::exchange(UnappliedLevels, 0);
  return rewards;
}

float DuziduvuEventData::TimeFor(float seconds) const {
  // When all pictures are painted CurrentEpisode is one past the end, so the last episode stands
  // in for it.
  auto& episode = Def().Episodes[std::min<std::size_t>(CurrentEpisode(), Def().Episodes.size() - 1)];
  constexpr float Least = 5;  // whoever is good still has to find the regions
  seconds *= Get<DuziduvuDef>().TimerMultiplier;
  // The correction is added after the multiplier and isn't scaled by it: 20 seconds with a
  // multiplier of 1 and a correction of -2 give 18. The least time also holds for episodes that
  // ignore the correction.
  return std::max(Least, seconds + (episode.IgnorePityTimer ? 0 : TimerCorrectionFactor));
}

std::shared_ptr<DuziduvuEventData> FindClock() { return meta::FindEvent<DuziduvuEventData>(); }

// ---- the event ----

namespace {

struct DuziduvuEventItem : live_events::EventItem {
  const std::shared_ptr<DuziduvuEventData> Run;
  explicit DuziduvuEventItem(const std::shared_ptr<DuziduvuEventData>& run) : EventItem(run), Run(run) {
    // NextCharge and the timer aren't among the stored fields, so they are worked out again before
    // anybody looks at the item.
    run->UpdateCharges();
  }
};
REFLECT(DuziduvuEventItem, live_events::EventItem, Run)

}  // namespace

std::shared_ptr<Context> DuziduvuEventDef::CreateEventItem(const std::shared_ptr<live_events::IEventData>& run) const {
  return std::make_shared<DuziduvuEventItem>(std::static_pointer_cast<DuziduvuEventData>(run));
}
void DuziduvuEventDef::Open(const std::shared_ptr<live_events::IEventData>& run) const {
  auto isStarted = static_cast<const DuziduvuEventData&>(*run).IsStarted.Value();
  (isStarted ? MakeDuziduvuEventWindow() : MakeDuziduvuStartWindow())->SetActive(true);
}
bool DuziduvuEventDef::WaitsForPlayer(const live_events::IEventData& data) const {
  auto& run = static_cast<const DuziduvuEventData&>(data);
  // IsDone is asked first, as CurrentEpisode is no valid index after the last picture. Once the
  // open picture is won, CurrentEpisode moves on and the wait is over.
  return !run.IsDone() && Get<play::LobbyData>().OpenLevel == Episodes[run.CurrentEpisode()].Level.Id;
}
model::Rewards DuziduvuEventDef::Settle(live_events::IEventData& data) const {
  auto& run = static_cast<DuziduvuEventData&>(data);
  // Only a player who had started and not finished is told; the prizes not yet taken are returned
  // in any case.
  if (run.IsStarted && !run.IsDone()) live_events::TellOfEnd(run.RecordDef->Id);
  return run.TakeRewards();
}

// ---- a picture of it ----

DuziduvuGameMode::DuziduvuGameMode(std::shared_ptr<DuziduvuEventData> run)
    : Run(std::move(run)), Index(Run->CurrentEpisode()) {
  // Index is fixed here and used for Episodes from then on, so a finished run can't have a game
  // mode.
  if (Run->IsDone()) throw std::logic_error("Мы уже прошли все картины");
  // Randomize works on a clone, so the reward in the shared def stays as it is and each game draws
  // its own.
  for (auto* part : model::Unpack({Get<DuziduvuDef>().Reward})) rewards.emplace_back(Clone(*part))->Randomize();
}

const DuziduvuEpisodeDef& DuziduvuGameMode::Episode() const { return Run->Def().Episodes[Index]; }

// Each try costs a ticket, also when the picture was begun. Whoever was cut off after its last region has won it.
play::LevelData DuziduvuGameMode::StartGame() {
  bool isFull = Get<painting::LevelsProgressController>().GetCompletionPercent(GetDef()) >= 1;
  Run->TakenCharges = Run->IsInfiniteChargeActive || isFull ? 0 : 1;
  Run->SetCharges(Run->NumCharges - Run->TakenCharges);
  // Saved after the ticket is taken: should the game be cut off now, the next start finds both the
  // lower number and TakenCharges, and can give the ticket back.
  Get<state::GameStateController>().Save("DuziduvuStarted");
  return {.Idx = Index, .Def = GetDef()};
}

std::shared_ptr<play::EndGameResult> DuziduvuGameMode::EndGame(bool isCompleted) {
  auto result = std::make_shared<DuziduvuEndGameResult>();
  result->IsCompleted = isCompleted;
  // The ticket is spent, whether the picture was won, lost or left; GiveBack has nothing to return
  // any more.
  Run->TakenCharges = 0;
  // Leaving before the time was up is no defeat, so it gives no help for the next try.
  Run->EndEpisode(Index, isCompleted, IsTimeUp && !isCompleted);
  if (!isCompleted) return result;
  result->Rewards = rewards;
  // Gives only the reward that each picture has. The prizes of the event wait in UnappliedLevels
  // for TakeRewards.
  Get<model::RewardsController>().ApplyAll(rewards, ResourceChangedReason::DuziduvuLevelCompleted,
                                           std::to_string(Index));
  return result;
}

std::shared_ptr<DuziduvuGameMode> FindClockGame() {
  auto* lobby = Find<play::LobbyController>();
  auto* playing = lobby ? lobby->GetPlayingLevel() : nullptr;
  return playing ? std::dynamic_pointer_cast<DuziduvuGameMode>(playing->Mode) : nullptr;
}

namespace {

// ---- rewards ----

struct DuziduvuChargeRewardDef : live_events::TokenRewardDef<&DuziduvuEventData::NumCharges> {
  std::string GetRewardType() const override { return "DuziduvuCharge"; }
  std::string GetDefaultIconName() const override { return "tram-ticket"; }
  std::string GetRewardEffectTarget() const override { return "DuziduvuEventWindow/ChargeBar"; }
  // Through SetCharges, so what goes beyond MaxNumCharges is lost: 2 tickets of 3 and a reward of
  // 5 make 3.
  void AddTo(DuziduvuEventData& run) const { run.SetCharges(run.NumCharges + Amount); }
};
REFLECT(DuziduvuChargeRewardDef, model::RewardDef)
REWARD_APPLIER(live_events::TokenApplier<DuziduvuChargeRewardDef>)

// It is paid for: what comes with it is given in any case, and nothing is refused.
struct DuziduvuInfiniteChargeRewardDef : model::RewardDef {
  std::string GetDefaultIconName() const override { return "every-tram"; }
};
REFLECT(DuziduvuInfiniteChargeRewardDef, model::RewardDef)
REWARD_NAME(DuziduvuInfiniteChargeRewardDef, "ui.resource.every-tram")
struct DuziduvuInfiniteChargeRewardApplier : model::RewardApplier<DuziduvuInfiniteChargeRewardDef> {
  void Apply(const DuziduvuInfiniteChargeRewardDef& reward, ResourceChangedReason) override {
    // FindClock can't be null here, as IsNeeded is true only with a run. Without one, or when it
    // already has the infinite charge, gold is given.
    if (IsNeeded(reward) == true) FindClock()->IsInfiniteChargeActive = true;
    else live_events::GiveInGold("DuziduvuInfiniteCharge", 1, live_events::OfKind("DuziduvuEventDef"));
  }
  // The store may tell of it when the game starts, before a run is ended that is over.
  std::optional<bool> IsNeeded(const DuziduvuInfiniteChargeRewardDef&) override {
    auto run = FindClock();
    // A negative EndTime means that the run has no end.
    return run && !run->IsInfiniteChargeActive &&
           (run->EndTime < 0 || run->EndTime >= Get<TimeProvider>().GetUtcTime());
  }
};
REWARD_APPLIER(DuziduvuInfiniteChargeRewardApplier)

// ---- conditions ----

struct HasEnoughDuziduvuChargesRestrictionDef : model::RestrictionDef {
  int RequiredAmount = 0;
  bool IsPasses() const override {
    auto run = FindClock();
    // Without a run this fails even for a RequiredAmount of 0, and an infinite charge doesn't
    // count as tickets.
    return run && run->NumCharges >= RequiredAmount;
  }
};
REFLECT(HasEnoughDuziduvuChargesRestrictionDef, model::RestrictionDef, RequiredAmount)

struct IsDuziduvuGameFeatureEnabledRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override { return FindClockGame() != nullptr; }
};
REFLECT(IsDuziduvuGameFeatureEnabledRestrictionDef, model::RestrictionDef)

struct IsDuziduvuStartedRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override {
    auto run = FindClock();
    return run && run->IsStarted;
  }
};
REFLECT(IsDuziduvuStartedRestrictionDef, model::RestrictionDef)

struct DuziduvuLevelCompletedRestrictionDef : model::RestrictionDef {
  int LevelIdx = 0;
  bool IsPasses() const override {
    auto run = FindClock();
    // Also true while the prize of that picture is still to come: LevelIdx 1 passes as soon as
    // CurrentEpisode is 2.
    return run && run->CurrentEpisode() > LevelIdx;
  }
};
REFLECT(DuziduvuLevelCompletedRestrictionDef, model::RestrictionDef, LevelIdx)

struct DuziduvuInfiniteChargeActivatedRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override {
    auto run = FindClock();
    return run && run->IsInfiniteChargeActive;
  }
};
REFLECT(DuziduvuInfiniteChargeActivatedRestrictionDef, model::RestrictionDef)

// ---- at home ----

struct ShowDuziduvuEventStartWindowActionDef : model::ShowWindowActionDef {
  std::string GetDescription() const override { return "Показать окно старта Duziduvu"; }
  std::shared_ptr<ui::Window> MakeWindow() const override {
    auto run = FindClock();
    return run && !run->IsStarted && !run->IsEnded ? MakeDuziduvuStartWindow() : nullptr;
  }
};
REFLECT(ShowDuziduvuEventStartWindowActionDef, model::ActionDef)

struct ShowDuziduvuEventWindowActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показать окно DuziduvuEventWindow на старте"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto run = FindClock();
    // The page comes by itself only when no ticket is missing.
    if (!run || run->IsEnded || !run->IsStarted || run->NumCharges < run->Def().MaxNumCharges)
      co_return model::ActionResult::Skipped;
    MakeDuziduvuEventWindow()->SetActive(true);
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowDuziduvuEventWindowActionDef, model::ActionDef)

bool IsOfferDue(const DuziduvuEventData& run) {
  auto& offer = Get<DuziduvuDef>().ChargeOffer;
  if (run.IsInfiniteChargeActive || run.IsDone()) return false;
  // Using the last ticket asks for the offer at once, past its restriction and its cooldown.
  return run.NeedToShowOffer ||
         (IsPasses(offer.Restriction) && Get<model::CooldownsController>().IsUnlocked(offer.CooldownId));
}

// After one of its pictures the player is back on its page. A run that has ended meanwhile is settled: home shows what
// it has left. Whoever was cut off in a picture is asked first whether he paints on.
struct RestoreDuziduvuEventWindowActionDef : model::ActionDef {
  std::string GetDescription() const override {
    return "Восстанавливает окно старта Duziduvu или оффер после выхода из раскраски";
  }
  Task<model::ActionResult> Execute(model::ActionContext* context) override {
    using enum model::ActionResult;
    auto run = FindClock();
    if (run && run->IsEnded) {
      // CanPlay below looks at the tickets, so those that have come meanwhile are counted first.
      run->UpdateCharges();
      if (run->Def().WaitsForPlayer(*run) && run->CanPlay()) co_await ShowPage();
      // If the player went on painting from the page, the run must stay until that picture is
      // over. Otherwise it is finished now.
      if (!FindClockGame()) Get<live_events::EventsController>().Finish(run);
      co_return Completed;
    }
    // The cast gives null when the arguments are of another type, so the action is skipped unless
    // a picture of this event has just ended.
    auto* result = context ? std::any_cast<std::shared_ptr<play::EndGameResult>>(&context->Args) : nullptr;
    if (!run || !result || !std::dynamic_pointer_cast<DuziduvuEndGameResult>(*result)) co_return Skipped;
    if (auto offer = IsOfferDue(*run) ? MakeDuziduvuOffer() : nullptr) {
      // Cleared only when there is a window to show; while MakeDuziduvuOffer gives null, the offer
      // stays due.
      run->NeedToShowOffer = false;
      Get<model::CooldownsController>().UseCooldown(Get<DuziduvuDef>().ChargeOffer.CooldownId);
      offer->SetActive(true);
      co_await offer->WhenDestroyed();
      // The run may have ended while the offer was open, and the page would then belong to another
      // run or to none.
      if (FindClock() != run) co_return Completed;
    }
    co_await ShowPage();
    co_return Completed;
  }

private:
  static Task<> ShowPage() {
    auto page = MakeDuziduvuEventWindow();
    page->SetActive(true);
    co_await page->WhenDestroyed();
  }
};
REFLECT(RestoreDuziduvuEventWindowActionDef, model::ActionDef)

// ---- for testers ----

Cheat Do(const char* name, void (*act)(DuziduvuEventData& run)) {
  return {name, [act] {
            if (auto run = FindClock()) act(*run);
          }};
}
Cheat ShowDifficulty() {
  // The lambda captures nothing, as Do takes a plain function pointer.
  auto cheat = Do("Show Difficulty", [](auto& run) {
    auto text = Format("Timer Correction Factor: {0}", run.TimerCorrectionFactor);
    ui::Make<ui::MessageWindow>("Duziduvu", text)->SetActive(true);
  });
  cheat.CloseAfterExecution = true;
  return cheat;
}
CHEATS_AT(After("CACHE"), "Duziduvu", Do("Reset Charges", [](auto& run) { run.SetCharges(0); }),
          Do("Make It Harder", [](auto& run) { run.ChangeDifficulty(false); }),
          Do("Make It Easier", [](auto& run) { run.ChangeDifficulty(true); }), ShowDifficulty(),
          Do("Move Next Level",
             [](auto& run) {
               // Counts as a painted picture, so its prizes follow from TakeRewards; the check
               // keeps CurrentEpisode from passing the end.
               if (!run.IsDone()) run.UnappliedLevels += 1;
             }),
          Do("Reset Level Progress", [](auto& run) {
            // Both go back together, which makes CurrentEpisode 0 again. Prizes that were already
            // taken can then be earned once more.
            run.LastCompletedEpisodeIdx = -1;
            run.UnappliedLevels = 0;
          }))

}  // namespace
}  // namespace events
