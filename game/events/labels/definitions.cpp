/*
 * Connects the labels event with rewards, finished pictures, the wardrobe and the steps at home.
 * Its parts look for the current run with FindLuggage and have an answer ready when there is none.
 * A run first waits for its start window to close, which sets IsStarted; from then on finished
 * pictures can bring labels and the event window can be opened by an action. Once it is settled,
 * FindSettled picks it up and the finishing action says goodbye. The cheats at the end add labels
 * and scores or play whole runs for statistics.
 */
#include "engine/device/files.h"
#include "game/analytics/resources.h"
#include "game/events/labels/labels.h"
#include "game/foundation/cheats.h"
#include "game/foundation/list_utils.h"
#include "game/live_events/events_controller.h"
#include "game/live_events/leftovers.h"
#include "game/live_events/settled_events.h"
#include "game/meta/events/event_end_window.h"
#include "game/meta/events/event_window.h"
#include "game/model/economy/resources.h"
#include "game/model/show_window.h"
#include "game/paint_screen/finish/game_rewards.h"
#include "game/platform/localization.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/state/game_state_controller.h"
#include "game/story/tutorial/tutorial_controller.h"
#include "game/world/wardrobe/wardrobe_defs.h"

// What content says of Mr. Ott's labels: rewards, conditions, steps at home; and what pictures bring.
namespace events {
namespace {

// ---- rewards ----

REFLECT(CreamTicketRewardDef, model::RewardDef)
struct CreamTicketRewardApplier : model::RewardApplier<CreamTicketRewardDef> {
  // Whoever has paid when it was over gets what they cost.
  void Apply(const CreamTicketRewardDef& reward, model::ResourceChangedReason reason) override {
    // Labels go to the current run if there is one. Without it they turn into gold at the price of
    // the first record found, so 3 labels at a price of 20 become 60 gold; with no record either,
    // nothing is given.
    if (auto run = FindLuggage()) {
      run->TicketsCount += reward.Amount;
      return analytics::TrackReceive("CreamTicket", reward.Amount, reason);
    }
    auto runs = Get<live_events::EventsController>().GetRecordsOfType("CreamEventDef");
    if (runs.empty()) return;
    // Throws if the record's event is of another type.
    int price = dynamic_cast<const CreamEventDef&>(*runs[0]->Event).TicketPrice;
    live_events::GiveGoldInstead(reward.Amount * price, "CreamTicket", live_events::OfKind("CreamEventDef"));
  }
  std::optional<bool> IsNeeded(const CreamTicketRewardDef&) override {
    // Without a run the answer is a plain no; with one the question is left open.
    return FindLuggage() ? std::nullopt : std::optional(false);
  }
};
REWARD_APPLIER(CreamTicketRewardApplier)

REFLECT(CreamScoreRewardDef, model::RewardDef, BarId)
struct CreamScoreRewardApplier : model::RewardApplier<CreamScoreRewardDef> {
  void Apply(const CreamScoreRewardDef& reward, model::ResourceChangedReason reason) override {
    analytics::TrackReceive("CreamScore", reward.Amount, reason, reward.BarId);
    if (auto run = FindLuggage()) run->AddScore(reward.BarId, reward.Amount);
  }
};
REWARD_APPLIER(CreamScoreRewardApplier)

// A picture brings labels. Those of the story always do, all others once.
struct CreamGameFeature : paint_screen::LevelPart, paint_screen::IGameRewardProvider {
  bool counts = false;
  std::string type;  // of the game
  model::Rewards earned;

  explicit CreamGameFeature(paint_screen::Level&) {
    auto* playing = Get<play::LobbyController>().GetPlayingLevel();
    // Without a level being played counts stays false, and the end of the game brings nothing.
    if (!playing) return;
    type = playing->Mode->GameModeType();
    // Settled when the part is made, before this game can itself complete the picture. A first
    // play in another mode would otherwise look like a repeat.
    counts =
        type == "Story" || type == "ColoringPick" || (!playing->IsReplaying && !playing->Mode->IsAlreadyCompleted());
  }
  void OnGameEnded(paint_screen::GameEndReason reason) override {
    auto run = FindLuggage();
    // The run is looked up at the end of the game and not at its start, so one that ended
    // meanwhile gives nothing, and one that hasn't been opened yet doesn't either.
    if (!counts || !run || !run->IsStarted || reason != paint_screen::GameEndReason::LevelCompleted) return;
    auto labels = std::make_shared<CreamTicketRewardDef>();
    labels->Amount = run->DrawLevelTickets();
    // A draw of 0 leaves earned empty, so there is no card for it.
    if (labels->Amount > 0) earned = {labels};
    // The labels reach TicketsCount through CreamTicketRewardApplier, which also tracks them. The
    // two getters below only show what was earned and must not add it again.
    Get<model::RewardsController>().ApplyAll(earned, model::ResourceChangedReason::LevelCompleted, type);
  }
  std::vector<paint_screen::GameRewardItem> GetRewards() override {
    std::vector<paint_screen::GameRewardItem> items;
    for (auto& reward : earned) items.push_back(paint_screen::MakeCard(reward));
    return items;
  }
  model::Rewards GetMidgameRewards() override { return earned; }
};
LEVEL_PART(CreamGameFeature, After("EventRewards"))

// ---- conditions ----

struct CreamTicketsRestrictionDef : model::RestrictionDef {
  int Amount = 0;
  bool IsPasses() const override {
    auto run = FindLuggage();
    // Even an Amount of 0 needs a run to pass.
    return run && run->TicketsCount >= Amount;
  }
};
REFLECT(CreamTicketsRestrictionDef, model::RestrictionDef, Amount)

struct CreamIsStartedRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override {
    auto run = FindLuggage();
    return run && run->IsStarted;
  }
};
REFLECT(CreamIsStartedRestrictionDef, model::RestrictionDef)

struct CreamIsAnyProgressBarFullRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override {
    auto run = FindLuggage();
    // Full is about the score; whether the rewards were claimed is asked by the next condition.
    return run && std::ranges::any_of(run->Progress().Bars, [&](auto& bar) { return run->IsFull(bar.Id); });
  }
};
REFLECT(CreamIsAnyProgressBarFullRestrictionDef, model::RestrictionDef)

struct CreamIsAnyProgressBarClaimedRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override {
    auto run = FindLuggage();
    return run && std::ranges::any_of(run->Progress().Bars, [&](auto& bar) {
             // With 3 milestones a bar passes at 3 claimed rewards and not at 2.
             return run->Bar(bar.Id).ClaimedRewards >= std::ssize(bar.Milestones);
           });
  }
};
REFLECT(CreamIsAnyProgressBarClaimedRestrictionDef, model::RestrictionDef)

struct CreamIsEveryProgressBarFullRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override {
    auto run = FindLuggage();
    return run && run->IsEveryBarFull();
  }
};
REFLECT(CreamIsEveryProgressBarFullRestrictionDef, model::RestrictionDef)

// ---- at home ----

// Whichever way it is closed, the event has begun then, and opens.
struct CreamStartWindow : meta::EventWindow<CreamEventData> {
  // Event belongs to the base class, which is built first, so it can be read here.
  const std::string Name = Event->TextOf("name"), Text = Event->TextOf("start");

protected:
  void Dispose() override {
    // Does nothing if the run has started already, or if it is no longer the current one because
    // it ended or changed while the window stood open.
    if (Event->IsStarted || Event != FindLuggage()) return;
    // Set before saving, so that the save holds it, and before opening the event.
    Event->IsStarted = true;
    Get<state::GameStateController>().Save("CreamStarted");
    Event->Def().Open(Event);
  }
};
REFLECT(CreamStartWindow, ui::Window, Event, Name, Text)

struct ShowCreamStartWindowDef : model::ShowWindowActionDef {
  std::string GetDescription() const override { return "Показать окно старта крим ивента"; }
  std::shared_ptr<ui::Window> MakeWindow() const override {
    auto run = FindLuggage();
    return run && !run->IsStarted ? ui::Make<CreamStartWindow>() : nullptr;
  }
};
REFLECT(ShowCreamStartWindowDef, model::ActionDef)

struct ShowCreamEventWindowDef : model::ActionDef {
  std::string GetDescription() const override { return "Показать окно крим ивента"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto run = FindLuggage();
    // An unstarted run is left to CreamStartWindow, which opens the event itself.
    if (!run || !run->IsStarted) co_return model::ActionResult::Skipped;
    run->Def().Open(run);
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowCreamEventWindowDef, model::ActionDef)

// The run has ended before its last box, and is settled. Labels that were paid later are told of as any present.
std::vector<std::shared_ptr<live_events::EventRecordDef>> FindSettled() {
  auto records = Get<live_events::EventsController>().GetRecordsOfType("CreamEventDef");
  auto& settled = Get<live_events::SettledEvents>().Events;
  // Keeps a record only if a settled entry has its Id and is marked as a farewell. If A is settled
  // with a farewell and B without one, only A remains.
  std::erase_if(records, [&](auto& record) {
    return std::ranges::none_of(settled, [&](auto& one) { return one.DefId == record->Id && one.IsFarewell; });
  });
  return records;
}

struct CreamIsEndingRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override { return !FindSettled().empty(); }
};
REFLECT(CreamIsEndingRestrictionDef, model::RestrictionDef)

// What it has left; then the player hears that Mr. Ott goes, and sees where the pictures hang.
struct FinishCreamEventDef : model::ActionDef {
  std::string GetDescription() const override { return "Закончить крим ивент"; }
  Task<model::ActionResult> Execute(model::ActionContext* context) override {
    // Fetched once, so the result at the end depends on what was there at the start, whatever the
    // windows change.
    auto settled = FindSettled();
    for (auto& record : settled) {
      // The id is copied into the callback. Each record is finished, with its farewell, before the
      // next one begins.
      co_await meta::ShowSettled(record->Id, [id = record->Id](auto& left) -> std::shared_ptr<ui::Window> {
        return ui::Make<meta::EventEndWindow>(id, left);
      });
      auto& farewell = Get<CreamDef>().EventEndFsm;
      // Content may leave the farewell scene out; the window is shown all the same.
      if (!farewell.empty()) co_await Get<story::TutorialController>().PlayFsm(farewell);
      // Passes the category on through the context's bag, if it has one. With several records the
      // last one's category remains.
      if (context && context->Bag)
        (*context->Bag)["CategoryId"] = dynamic_cast<const CreamEventDef&>(*record->Event).LevelCategoryId;
    }
    co_return settled.empty() ? model::ActionResult::Skipped : model::ActionResult::Completed;
  }
};
REFLECT(FinishCreamEventDef, model::ActionDef)

// Clothes that are in one of the boxes.
struct WardrobeCreamDef : world::WardrobeItemAcquireDef {
  std::string ButtonText;
  std::string GetAcquireText() const override { return platform::Localize(ButtonText); }
  bool IsDirectAcquire() const override { return false; }
  Task<bool> Acquire() const override {
    if (auto run = FindLuggage()) run->Def().Open(run);
    // Opening the event is no purchase yet, so the answer is false whether or not a run was found.
    co_return false;
  }
};
REFLECT(WardrobeCreamDef, world::WardrobeItemAcquireDef, ButtonText)

// ---- for testers ----

Cheat AddTickets(int amount) {
  // Goes straight to the count, past the applier and its tracking.
  return {Format("Add {0} tickets", amount), [amount] {
            if (auto run = FindLuggage()) run->TicketsCount += amount;
          }};
}
std::vector<Cheat> AddScores() {
  std::vector<Cheat> all;
  // Three entries for each bar, so two bars make six. Each keeps the run and its own copy of the
  // bar's Id; without a run the list is empty.
  if (auto run = FindLuggage())
    for (auto& bar : run->Progress().Bars)
      for (int amount : {10, 100, 1000})
        all.push_back({Format("Add {0} score to {1}", amount, bar.Id),
                       [run, id = bar.Id, amount] { run->AddScore(id, amount); }});
  return all;
}
// How many labels it takes to open all boxes of each room, and how many other things they have brought: a line for each
// run in creamStats.csv, in the player's folder. These runs are played beside the player's own, and give him nothing.
void PlayRuns(int count) {
  auto mine = FindLuggage();
  if (!mine) return;
  auto& rooms = mine->Progress().Bars;
  std::string table;
  for (int i = 0; i < count; ++i) {
    // A separate run made from the record of the current one. The reference below points into
    // data, which must live as long as it is used.
    auto data = mine->Def().CreateEvent(0, mine->RecordDef, {});
    auto& run = dynamic_cast<CreamEventData&>(*data);
    // One column for each room, in the order of the bars, and a last one for the bonus rewards.
    std::vector<std::string> line(rooms.size() + 1);
    // Ends only with the final reward, so content in which that can't be reached would keep this
    // going for ever.
    while (!run.HasReceivedFinalReward) {
      // TearAll needs something to tear: a count of 0 becomes 1, while 5 labels won on the way
      // stay 5.
      run.TicketsCount = std::max<int>(run.TicketsCount, 1);
      run.TearAll();
      // Each box writes over the number of the room's box before it. If a room's boxes open at 12
      // and at 30 labels, 30 remains: the labels it took to open them all.
      for (auto& box : run.TakeMilestones())
        line[std::ranges::find(rooms, box.BarId, &CreamBarDef::Id) - rooms.begin()] = std::to_string(run.TicketsOpened);
      // Asked after the milestones in every round; when it succeeds, the last column is filled.
      if (run.TakeFinalReward()) line.back() = std::to_string(run.BonusRewardsCount);
    }
    table += Join(line, ";") + "\n";
  }
  Files::Write("creamStats.csv", table);
}
Cheat Complete(int count) {
  return {Format("Complete {0} Cream Events (Stats)", count), [count] { PlayRuns(count); }};
}
CHEATS_AT(After("Duziduvu"), "Cream", AddTickets(1), AddTickets(10), AddTickets(100))
CHEATS("Cream", AddScores())
CHEATS("Cream", Complete(1), Complete(10), Complete(100))

}  // namespace
}  // namespace events
