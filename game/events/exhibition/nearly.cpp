/*
 * Ties the exhibition to the rewards, conditions, home actions, lesson words and cheats by which
 * the rest of the game reaches it. Nearly all of them ask for the current run first. Rewards write
 * into that run, or pay in gold or likes when it can't take them; conditions only read it. Looks
 * move from Generated to Unapplied here, when they fly to the button at home. At the end the order
 * matters: the run is finished and paid, then the window shows the likes, and then the market
 * opens.
 */
#include "engine/async/waits.h"
#include "game/events/exhibition/exhibition.h"
#include "game/foundation/cheats.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/live_events/leftovers.h"
#include "game/meta/events/event_end_window.h"
#include "game/meta/main_screen/home_watcher.h"
#include "game/model/actions.h"
#include "game/model/economy/purchases.h"
#include "game/model/economy/resources.h"
#include "game/model/reward_kinds.h"
#include "game/model/reward_names.h"
#include "game/story/tutorial/lesson_word.h"
#include "game/ui/motion/flight.h"
#include "game/ui/motion/steps.h"
#include "game/ui/windows/give_window.h"

// What content says of the exhibition: rewards, conditions, and steps at home.
namespace events {
namespace {

using model::ResourceChangedReason;

// ---- rewards ----

REFLECT(ExhibitionScoreRewardDef, model::RewardDef)
struct ExhibitionScoreRewardApplier : live_events::TokenApplier<ExhibitionScoreRewardDef> {
  // Looks need a run that the player has started. Crates are less strict and go into one that he
  // hasn't seen yet.
  bool CanBeApplied(const ExhibitionScoreRewardDef&) override { return FindStartedExhibition() != nullptr; }
};
REWARD_APPLIER(ExhibitionScoreRewardApplier)

bool SellsCrates() {
  auto run = FindExhibition();
  return run && run->SellsCrates();
}

// The store may be slow: whoever gets a crate when all is over gets its price instead.
REFLECT(ExhibitionChestRewardDef, model::RewardDef)
struct ExhibitionChestRewardApplier : model::RewardApplier<ExhibitionChestRewardDef> {
  // A negative amount throws before anything is tracked or changed.
  void Apply(const ExhibitionChestRewardDef& reward, ResourceChangedReason reason) override {
    if (reward.Amount < 0) throw std::invalid_argument("Нельзя прибавить отрицательное количество сундуков");
    if (auto run = FindExhibition()) {
      analytics::TrackReceive("ExhibitionChest", reward.Amount, reason);
      run->NumFreeChests += reward.Amount;
      // Bought crates are counted within NumFreeChests, not beside it, so both numbers grow. Three
      // from the store add 3 to each; three from a lesson add 3 to the first alone.
      if (reason == ResourceChangedReason::InApp) run->NumBoughtChests += reward.Amount;
    } else if (auto* def = FindExhibitionDef()) {
      // Without a run there is no count of openings to tell the current price, so the first one is
      // paid: 2 crates at 10 give 20 gold. The list of prices must not be empty, or at() throws.
      live_events::GiveGoldInstead(reward.Amount * def->Chest.Cost.at(0), "ExhibitionChest",
                                   live_events::OfKind("ExhibitionEventDef"));
    }
  }
  std::optional<bool> IsNeeded(const ExhibitionChestRewardDef&) override { return SellsCrates(); }
};
REWARD_APPLIER(ExhibitionChestRewardApplier)

// … and whoever gets cake then, the looks that it would have brought, as likes.
struct ExhibitionAccelerationBoosterRewardDef : model::RewardDef {
  std::string GetRewardType() const override { return "ExhibitionAccelerationBooster"; }
  std::string GetDefaultIconName() const override { return "cake"; }
  std::string GetPicture() const override { return "Items/Cake"; }
  std::string GetRewardEffectTarget() const override { return "ExhibitionScreenComponent/Cake"; }
};
REFLECT(ExhibitionAccelerationBoosterRewardDef, model::RewardDef)
REWARD_NAME(ExhibitionAccelerationBoosterRewardDef, "ui.resource.cake")
struct ExhibitionAccelerationBoosterRewardApplier : model::RewardApplier<ExhibitionAccelerationBoosterRewardDef> {
  // Cake only works on visitors who still come, so an ended run won't do, even while it waits for
  // its looks to be converted.
  void Apply(const ExhibitionAccelerationBoosterRewardDef&, ResourceChangedReason reason) override {
    auto run = FindStartedExhibition();
    if (run && !run->IsEnded) return run->ServeCake();
    auto* def = FindExhibitionDef();
    if (!def) return;
    // Bound by position: Multiplier first, then Duration. Changing the order of these members in
    // the def would swap the two without an error, as both are int.
    auto& [multiplier, duration] = def->AccelerationBooster;
    // Reckoned as if every picture of the set hung, whatever the player has.
    int rate = def->Generator.Base + def->Generator.PerLevel * static_cast<int>(def->Category().Levels.size());
    auto likes = std::make_shared<model::ResourceRewardDef>();
    likes->ResourceType = model::ResourceType::Likes;
    // Only what cake adds is paid, hence multiplier - 1. With Base 60, PerLevel 5 and 6 pictures
    // the rate is 90; twice that for 3600 seconds gives 90 * 1 * 3600 / 3600 = 90 likes. The
    // division comes last, so that cake of less than an hour isn't rounded down to nothing.
    likes->Amount = rate * (multiplier - 1) * duration / 3600;
    if (live_events::GiveInGold("Likes", likes->Amount)) return;  // no market comes after it
    // The likes are applied directly only when neither the gold above nor GiveInstead has taken
    // care of them. Each of the three ways excludes the others, so nothing is paid twice.
    if (!Get<model::GameRewardApplier>().GiveInstead(likes)) Get<model::RewardsController>().Apply(*likes, reason);
  }
  std::optional<bool> IsNeeded(const ExhibitionAccelerationBoosterRewardDef&) override {
    auto run = FindStartedExhibition();
    return run && !run->IsEnded;
  }
};
REWARD_APPLIER(ExhibitionAccelerationBoosterRewardApplier)

// Every picture; looks for those that hang already.
struct ExhibitionAllLevelsRewardDef : model::RewardDef {
  std::string GetRewardType() const override { return "ExhibitionAllLevels"; }
  std::string GetDefaultIconName() const override { return "level"; }
};
REFLECT(ExhibitionAllLevelsRewardDef, model::RewardDef)
REWARD_NAME(ExhibitionAllLevelsRewardDef, "event.CratesFromTheAttic.all")
struct ExhibitionAllLevelsRewardApplier : model::RewardApplier<ExhibitionAllLevelsRewardDef> {
  void Apply(const ExhibitionAllLevelsRewardDef&, ResourceChangedReason reason) override {
    auto* def = FindExhibitionDef();
    if (!def) return;
    // Must be asked before the loop below hangs the pictures, or the new ones would be refunded as
    // repeats, too. With 6 in the set, 5 missing and 15 for a repeat, looks is 1 * 15.
    auto missing = def->MissingLevels();
    int looks = static_cast<int>(def->Category().Levels.size() - missing.size()) * def->ScoreForRepeat;
    if (auto run = FindExhibition(); run && looks > 0) {
      // These go straight into Score and can be spent at once, without the flight by way of the
      // button.
      run->Score += looks;
      analytics::TrackReceive("ExhibitionScore", looks, reason);
    } else if (looks > 0) {  // they have become likes by now
      Get<model::ResourcesController>().Add(model::ResourceType::Likes, looks, reason);
    }
    // Pictures are given whether there is a run or not; only the form of the refund depends on it.
    for (auto& id : missing) {
      Get<library::RewardedLevelsController>().AcquireLevel(id);
      analytics::TrackReceive(id, 1, reason);
    }
  }
  std::optional<bool> IsNeeded(const ExhibitionAllLevelsRewardDef&) override { return SellsCrates(); }
};
REWARD_APPLIER(ExhibitionAllLevelsRewardApplier)

// ---- conditions ----

struct IsExhibitionStartedRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override { return FindStartedExhibition() != nullptr; }
};
REFLECT(IsExhibitionStartedRestrictionDef, model::RestrictionDef)

struct HasExhibitionGeneratedOrUnappliedScoreRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override {
    auto run = FindExhibition();
    // Reads what was counted last. It doesn't count visitors itself, so looks that came since are
    // not seen by this condition.
    return run && run->UnseenScore() > 0;
  }
};
REFLECT(HasExhibitionGeneratedOrUnappliedScoreRestrictionDef, model::RestrictionDef)

struct HasEnoughExhibitionScoreRestrictionDef : model::RestrictionDef {
  int RequiredAmount = 0;
  bool IsPasses() const override {
    auto run = FindExhibition();
    // Looks that still wait count as well: 20 in Score, 5 at the button and 15 unseen meet a
    // RequiredAmount of 40, though only 20 can be spent right now.
    return run && run->Score + run->UnseenScore() >= RequiredAmount;
  }
};
REFLECT(HasEnoughExhibitionScoreRestrictionDef, model::RestrictionDef, RequiredAmount)

struct ExhibitionScoreNotAppliedYetRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override {
    auto run = FindExhibition();
    // Without a run this is false, not true: "not applied yet" is only said of a run that exists.
    return run && run->NumApplies < 1;
  }
};
REFLECT(ExhibitionScoreNotAppliedYetRestrictionDef, model::RestrictionDef)

struct ExhibitionEnoughLevelsLockedRestrictionDef : model::RestrictionDef {
  int RequiredLevels = 0;
  bool IsPasses() const override {
    auto run = FindExhibition();
    // It asks for pictures that are still missing. With 6 in the set and 4 owned, 2 are missing,
    // so RequiredLevels 2 passes and 3 doesn't.
    return run && std::ssize(run->Def().MissingLevels()) >= RequiredLevels;
  }
};
REFLECT(ExhibitionEnoughLevelsLockedRestrictionDef, model::RestrictionDef, RequiredLevels)

// ---- at home ----

struct TryStartExhibitionActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Запускает выставку, если ивент есть, но не запущен"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto run = FindExhibition();
    // A second Start is kept out here, so the action may stand in a queue that runs again and
    // again.
    if (!run || run->IsStarted) co_return model::ActionResult::Skipped;
    run->Start();
    co_return model::ActionResult::Completed;
  }
};
REFLECT(TryStartExhibitionActionDef, model::ActionDef)

struct ExhibitionScoreEarned : IEvent {
  // ShowExhibitionLikeEffectTweenNode finds the amount by the name "Delta", unless its AmountField
  // says otherwise. Renaming the field here would break that without a compile error.
  int Delta = 0, OldScore = 0, NewScore = 0;
};
REFLECT(ExhibitionScoreEarned, IEvent, Delta, OldScore, NewScore)

// What visitors have left since the player was last at home flies to the button.
struct ShowExhibitionScoreEffectActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показывает заработанные в выставке очки"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto run = FindStartedExhibition();
    // Brings Generated up to now, before it decides whether there is anything to show.
    if (run) run->CountVisitors();
    if (!run || run->Generated == 0) co_return model::ActionResult::Skipped;
    ExhibitionScoreRewardDef looks;
    looks.Amount = run->Generated;
    // Both numbers change before the first wait. A second call during the flight then finds
    // Generated at 0 and skips, or moves only what has come in between.
    run->Generated = 0;
    run->Unapplied += looks.Amount;
    ui::FlyReward({}, looks);
    co_await Delay(.8);
    // With 30 at the button and 12 new ones it says Delta 12, OldScore 30, NewScore 42. The purse
    // doesn't change here; that is left to ApplyScore.
    Emit(ExhibitionScoreEarned{
        .Delta = looks.Amount, .OldScore = run->Unapplied - looks.Amount, .NewScore = run->Unapplied});
    co_await Delay(.4);
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowExhibitionScoreEffectActionDef, model::ActionDef)

// The queue at home tells it once. After that, whoever comes back from a window sees what has come since.
struct ExhibitionWindowWatcher : meta::HomeWatcher {
  using HomeWatcher::HomeWatcher;
  void OnHome(bool isIdle) override {
    if (isIdle) Detach(Show());
  }
  // The wait inside keeps the temporary action alive until Execute is done. Returning its task
  // directly would destroy the action while its coroutine may still run. It makes no use of the
  // context, so null will do.
  static Task<> Show() { co_await ShowExhibitionScoreEffectActionDef().Execute(nullptr); }
};
SERVICE(ExhibitionWindowWatcher)
AT(Init, After("MainScreen"), "ExhibitionWindowWatcher", [] { Get<ExhibitionWindowWatcher>(); })

struct OpenAllFreeExhibitionChestsActionDef : model::ActionDef {
  std::string GetDescription() const override {
    return "Открывает все бесплатные сундуки, которые есть у пользователя";
  }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto run = FindStartedExhibition();
    if (!run || run->NumFreeChests < 1) co_return model::ActionResult::Skipped;
    // The crates come before the page, so that it opens on what they have brought.
    co_await ShowFreeCrates();
    co_await ShowExhibition(run);
    co_return model::ActionResult::Completed;
  }
};
REFLECT(OpenAllFreeExhibitionChestsActionDef, model::ActionDef)

struct ExhibitionScoreConverting : IEvent {
  // ShowExhibitionConversionEffectTweenNode reads "DeltaLikes" by name, so this name has to stay
  // the same on both sides.
  int NewLikesAmount = 0, DeltaLikes = 0;
};
REFLECT(ExhibitionScoreConverting, IEvent, NewLikesAmount, DeltaLikes)

// What looks have become. They are the player's already, and fly ahead to the market, which comes next.
struct ExhibitionConversionWindow : ui::GiveWindow {
  // The sum of all likes among the rewards, as there may be several entries. Other rewards stay in
  // the window and are not counted.
  int Score = 0;
  explicit ExhibitionConversionWindow(const model::Rewards& left) : GiveWindow(left) {
    for (auto& reward : left)
      if (reward->GetRewardType() == "Likes") Score += reward->GetAmount();
  }
  void Convert() {
    // A second press while the likes are still flying does nothing, so they can't fly twice.
    if (converting.IsOver()) converting = FlyAhead();
  }
  // Going back is the same as pressing the button, so the rewards are collected on this way, too.
  bool OnBackButtonClick() override {
    Convert();
    return true;
  }

private:
  Task<> FlyAhead() {
    // They have been paid before the window opens, so this is the total with the new ones in it,
    // not the one before.
    int likes = Get<model::ResourcesController>().Get(model::ResourceType::Likes);
    ExhibitionScoreConverting message{.NewLikesAmount = likes, .DeltaLikes = Score};
    // From the back, because a removal shifts whatever lies behind it. Of likes, gold, likes the
    // last goes first, then the first, and gold is left for Collect.
    for (int i = Rewards.Count() - 1; i >= 0; --i)
      if (Rewards[i]->Reward->GetRewardType() == "Likes") Rewards.Remove(i);
    // Without likes no message is sent. The effect would raise a zero to its MinLikesAmount and
    // let a cloud fly for nothing.
    if (Score > 0) co_await ui::ShowInTurn({[message] { return Emit(message); }});
    Collect();  // the rest
  }
  Task<> converting;
};
REFLECT(ExhibitionConversionWindow, ui::GiveWindow, Score, Convert)

Task<bool> ShowLikes(const std::string& eventId) {
  return meta::ShowSettled(
      eventId, [](auto& left) -> std::shared_ptr<ui::Window> { return ui::Make<ExhibitionConversionWindow>(left); });
}

// The last evening: as long as the market waits, looks can still be spent here. Then they become likes.
struct TryEndExhibitionActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показывает окно последнего шанса"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto& events = Get<live_events::EventsController>();
    auto run = FindExhibition();
    if (run && run->IsEnded) {
      // Over means that the player has left the page on the last evening, or that no market is
      // there to wait for him. Otherwise he gets the page once more, with looks still to spend.
      bool isOver = run->IsUserNotified || !events.GetEvent(run->Def().FairEventId);
      co_await (isOver ? CloseExhibition(run) : ShowExhibition(run));
      co_return model::ActionResult::Completed;
    }
    // What was settled without a market, or when the player left too soon.
    bool isShown = false;
    // Goes through all records of this kind, as there may be leftovers of more than one. The
    // windows come one after the other, and a single one is enough for Completed.
    for (auto& record : events.GetRecordsOfType("ExhibitionEventDef"))
      if (co_await ShowLikes(record->Id)) isShown = true;
    co_return isShown ? model::ActionResult::Completed : model::ActionResult::Skipped;
  }
};
REFLECT(TryEndExhibitionActionDef, model::ActionDef)

const story::LessonWord giveCrates("give crates Amount", [](story::LessonCall call) {
  ExhibitionChestRewardDef crates;
  // The number after the two words. Tutorial as the reason keeps these crates out of
  // NumBoughtChests.
  crates.Amount = call.Get<int>(0);
  Get<model::RewardsController>().Apply(crates, ResourceChangedReason::Tutorial);
});

// ---- for testers ----

Cheat AddLooks(int amount) {
  return {Format("+ {0} score", amount), [amount] {
            // Put where visitors leave theirs, so that the looks take the same way to the button
            // as real ones. Without a run nothing is added.
            if (auto run = FindExhibition()) run->Generated += amount;
            // The inner lambda captures nothing, so its coroutine can outlive it.
            Detach([]() -> Task<> { co_await ShowExhibitionScoreEffectActionDef().Execute(nullptr); }());
          }};
}
CHEATS_AT(After("LANGUAGE"), "Exhibition", AddLooks(1000), AddLooks(100000))

}  // namespace

// It is paid and saved first. Who goes before he has seen it sees it when he is back.
Task<> CloseExhibition(std::shared_ptr<ExhibitionEventData> run) {
  auto& events = Get<live_events::EventsController>();
  // The run is held by value, so its record and def can still be read below when the events have
  // let go of it.
  events.Finish(run);
  co_await ShowLikes(run->RecordDef->Id);
  // Looked up only when the window is gone, as the player may take his time there. Without a
  // market nothing opens.
  if (auto market = events.GetEvent(run->Def().FairEventId)) market->RecordDef->Event->Open(market);
}

}  // namespace events
