/*
 * Ties the trunks event to content: rewards put ink and trunks into BoscaController, restrictions
 * ask it about progress, and steps at home open its windows. A run goes through three states here:
 * BoscaStartWindow starts it, the next two steps show progress and free trunks, and
 * TryFinishBoscaActionDef settles it once it has ended. The run can be null, so the code asks for
 * IsStarted or tests the pointer before it reads from it.
 */
#include "game/analytics/analytics.h"
#include "game/analytics/resources.h"
#include "game/events/trunks/trunks.h"
#include "game/foundation/cheats.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/meta/events/event_end_window.h"
#include "game/meta/events/event_window.h"
#include "game/model/reward_kinds.h"
#include "game/model/reward_names.h"
#include "game/model/show_window.h"
#include "game/play/booster_model.h"
#include "game/state/game_state_controller.h"
#include "game/ui/windows/give_window.h"

// What content says of the trunks: rewards, conditions, and steps at home.
namespace events {
namespace {

BoscaController& Bosca() { return Get<BoscaController>(); }

// ---- rewards ----

REFLECT(BoscaPaintRewardDef, model::RewardDef)
struct BoscaPaintRewardApplier : live_events::TokenApplier<BoscaPaintRewardDef> {
  bool CanBeApplied(const BoscaPaintRewardDef&) override { return Bosca().IsStarted(); }  // pictures promise it
};
REWARD_APPLIER(BoscaPaintRewardApplier)

REFLECT(BoscaChestRewardDef, model::RewardDef, ChestId)
REWARD_NAME(BoscaChestRewardDef, Get<BoscaDef>().GetChestById(reward.ChestId).Name)
struct BoscaChestRewardApplier : model::RewardApplier<BoscaChestRewardDef> {
  void Apply(const BoscaChestRewardDef& reward, model::ResourceChangedReason reason) override {
    Bosca().AddFreeChest(reward.ChestId, reward.Amount, reason);
  }
  // Free trunks are wanted just as long as trunks are sold at all.
  std::optional<bool> IsNeeded(const BoscaChestRewardDef&) override { return Bosca().SellsChests(); }
};
REWARD_APPLIER(BoscaChestRewardApplier)

// ---- conditions ----

struct IsBoscaStartedRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override { return Bosca().IsStarted(); }
};
REFLECT(IsBoscaStartedRestrictionDef, model::RestrictionDef)

struct BoscaHasEnoughPaintRestrictionDef : model::RestrictionDef {
  int Amount = 0;
  // IsStarted must come first, because GetEvent is dereferenced right after it.
  bool IsPasses() const override { return Bosca().IsStarted() && Bosca().GetEvent()->Paint >= Amount; }
};
REFLECT(BoscaHasEnoughPaintRestrictionDef, model::RestrictionDef, Amount)

struct BoscaHasLevelToUnlockRestrictionDef : model::RestrictionDef {
  int PaintAmount = 0;
  // A negative index means that no picture can be had with this much ink; 0 is the first picture
  // and passes.
  bool IsPasses() const override { return Bosca().IsStarted() && Bosca().GetAcquirableLevelIdx(PaintAmount) >= 0; }
};
REFLECT(BoscaHasLevelToUnlockRestrictionDef, model::RestrictionDef, PaintAmount)

struct BoscaHasUnappliedProgressRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override {
    auto run = Bosca().GetEvent();
    // Passes for an ended run too, unlike ShowBoscaEventWindowActionDef, which also asks for one
    // that is started and still going.
    return run && run->HasUnappliedProgress();
  }
};
REFLECT(BoscaHasUnappliedProgressRestrictionDef, model::RestrictionDef)

struct BoscaAllLevelsAcquiredRestrictionDef : model::RestrictionDef {
  // Compares the score already applied, so ink that is still waiting does not make the collection
  // complete.
  bool IsPasses() const override { return Bosca().IsStarted() && Bosca().GetAppliedScore() >= Bosca().GetMaxScore(); }
};
REFLECT(BoscaAllLevelsAcquiredRestrictionDef, model::RestrictionDef)

struct BoscaHasEnoughLevelsRestrictionDef : model::RestrictionDef {
  int RequiredAmount = 0;
  bool IsPasses() const override { return Bosca().IsStarted() && Bosca().GetNumAcquiredLevels() >= RequiredAmount; }
};
REFLECT(BoscaHasEnoughLevelsRestrictionDef, model::RestrictionDef, RequiredAmount)

// ---- at home ----

// Whichever way it is closed, the event has begun then, and opens.
struct BoscaStartWindow : meta::EventWindow<BoscaEventData> {
protected:
  void Dispose() override {
    // If the run was replaced while the window was open, Start would begin a different one than
    // the player was shown. Start comes before Open so that the event's window finds the run
    // started.
    if (Event->IsStarted || Event != Bosca().GetEvent()) return;
    Bosca().Start();
    Event->Def().Open(Event);
  }
};
REFLECT(BoscaStartWindow, ui::Window, Event)

struct ShowBoscaStartWindowActionDef : model::ShowWindowActionDef {
  std::string GetDescription() const override { return "Показать окно старта Bosca"; }
  std::shared_ptr<ui::Window> MakeWindow() const override {
    auto run = Bosca().GetEvent();
    return run && !run->IsStarted ? ui::Make<BoscaStartWindow>() : nullptr;
  }
};
REFLECT(ShowBoscaStartWindowActionDef, model::ActionDef)

struct ShowBoscaEventWindowActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показать окно ивента Bosca, если есть неполученный прогресс"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto run = Bosca().GetEvent();
    // With nothing waiting the step is skipped, so the window does not open at home without a
    // reason.
    if (!run || !run->IsStarted || run->IsEnded || !run->HasUnappliedProgress()) co_return model::ActionResult::Skipped;
    run->Def().Open(run);
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowBoscaEventWindowActionDef, model::ActionDef)

struct OpenAllFreeBoscaChestsActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Открыть все неоткрытые купленные сундуки"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    // NumFreeChests covers all kinds, which spares the walk below when there is nothing to open.
    if (!Bosca().IsStarted() || Bosca().GetEvent()->NumFreeChests == 0) co_return model::ActionResult::Skipped;
    // One kind after the other, in the order of content. Each wait lasts until the last window of
    // that kind has closed, and a kind with no free trunks passes at once.
    for (auto chest : Get<BoscaDef>().Chests) co_await ShowFreeBoscaChests(chest.Id);
    // Asked for again because the run may have ended or gone while the trunks were being opened.
    if (auto run = Bosca().GetEvent(); run && !run->IsEnded) run->Def().Open(run);
    co_return model::ActionResult::Completed;
  }
};
REFLECT(OpenAllFreeBoscaChestsActionDef, model::ActionDef)

// What the ink has become. It is the player's already.
struct BoscaPaintConversionWindow : meta::EventEndWindow {
  // A copy of the amount, since the run has already been settled when this window is made.
  const int Paint;
  BoscaPaintConversionWindow(const std::string& eventId, int paint, const model::Rewards& rewards)
      : EventEndWindow(eventId, rewards, "UI/BoscaPaintConversionWindow/BoscaPaintConversionWindow"), Paint(paint) {}
};
REFLECT(BoscaPaintConversionWindow, meta::EventEndWindow, Paint)

// The run that has ended is settled and saved; then the player sees it. Until he has, home would show it once more.
struct TryFinishBoscaActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показывает окно конвертации краски"; }
  Task<model::ActionResult> Execute(model::ActionContext* context) override {
    auto run = Bosca().GetEvent();
    if (!run || !run->IsEnded) co_return model::ActionResult::Skipped;
    // Leaves the category for whatever else uses the same bag. Both the context and its bag may be
    // missing.
    if (context && context->Bag) (*context->Bag)["CategoryId"] = run->Def().LevelCategoryId;
    // Read before Finish, which settles the run; the window has to show the ink there was before
    // that.
    int paint = run->Paint;
    Get<live_events::EventsController>().Finish(run);
    // The id is copied and captured by value, so the window can still be made after the run has
    // gone. Without ink there is nothing to convert, and the step completes with no window.
    if (auto id = run->RecordDef->Id; paint > 0)
      co_await meta::ShowSettled(
          id, [id, paint](auto& left) { return ui::Make<BoscaPaintConversionWindow>(id, paint, left); });
    co_return model::ActionResult::Completed;
  }
};
REFLECT(TryFinishBoscaActionDef, model::ActionDef)

// ---- for testers ----

void Add(int ink) {
  // Goes through the rewards as ink from a picture does, instead of writing Paint directly, so the
  // applier's rules hold for testers too.
  BoscaPaintRewardDef reward;
  reward.Amount = ink;
  Get<model::RewardsController>().Apply(reward, model::ResourceChangedReason::None);
}
void FindAllButOne() {
  auto run = Bosca().GetEvent();
  auto& owned = Get<library::RewardedLevelsController>();
  auto* category = run ? owned.GetCategoryDef(run->Def().LevelCategoryId) : nullptr;
  // Stops one short of the end: with five pictures it takes 0 to 3 and leaves 4. An empty or
  // missing category takes none.
  for (int i = 0; category && i + 1 < std::ssize(category->Levels); ++i) owned.AcquireLevel(category->Levels[i].Id);
}
void ShowPaintConversion() {
  // Sample amounts to look at the window with; nothing is applied here, and no run is needed.
  auto gold = std::make_shared<model::ResourceRewardDef>();
  gold->ResourceType = model::ResourceType::Gold;
  gold->Amount = 100;
  auto brushes = std::make_shared<play::BoosterRewardDef>();
  brushes->BoosterType = play::BoosterType::Brush;
  brushes->Amount = 300;
  ui::Make<BoscaPaintConversionWindow>("ThirtyYears", 15040, model::Rewards{gold, brushes})->SetActive(true);
}
template <class Tell>
auto OfShow(Tell tell) {  // for all reports
  // Returns a function, so the value is worked out for each report and not once when the parameter
  // is declared.
  return [=]() -> analytics::EventValue {
    void* found = Find<live_events::EventsController>() ? FindService(typeid(BoscaController), false) : nullptr;
    // FindService returns a bare pointer, so the type in typeid and the one in this cast must stay
    // the same.
    auto* show = static_cast<BoscaController*>(found);  // the last report comes when it has gone
    // -1 says that there is no run, which keeps it apart from a run with 0 ink.
    return std::int64_t{show && show->GetEvent() ? tell(*show) : -1};
  };
}
COMMON_PARAM("CurrentBoscaPaint", OfShow([](auto& show) { return show.GetEvent()->Paint.Value(); }))
COMMON_PARAM("CurrentBoscaScore", OfShow([](auto& show) { return show.GetAppliedScore(); }))

CHEATS_AT(After("Pinata"), "Bosca", {"Add 100 paint", [] { Add(100); }}, {"Add 10000 paint", [] { Add(10000); }},
          {"Unlock Levels Cheat", FindAllButOne, true}, {"Show PaintConversionWindow", ShowPaintConversion, true})

}  // namespace
}  // namespace events
