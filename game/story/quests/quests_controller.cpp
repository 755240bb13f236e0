/*
 * Moves quests through their steps and keeps price, rewards and saving in line with that. A quest
 * whose conditions hold joins the active ones; a start takes the price, locks saving and announces
 * the step, and finishing or abandoning it gives the lock back. The last step also opens further
 * quests, hands out rewards and may close the day. The small services at the end let the library
 * and the world ask about the story through interfaces of their own.
 */
#include "game/story/quests/quests_controller.h"

#include "game/analytics/analytics.h"
#include "game/analytics/resources.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/library/library_controller.h"
#include "game/story/scenes/scenario_player.h"
#include "game/world/slots/slots_controller.h"

namespace story {

using model::ResourceChangedReason, model::ResourceType;

SERVICE(QuestsController)
AT(Init, After("Model"), "Quests", [] {
  Get<library::IStarsNeeds>();  // pictures heed it from now on
  Get<QuestsController>().UpdateNewQuests();
  Get<QuestsController>().GiveWhatPastDaysBring();
})
AT(QuitCore, After("Events"), "Quests", [] { Get<QuestsController>().UpdateNewQuests(); })

enum class QuestStatus { Started, Finished };
REFLECT_ENUM(QuestStatus, Started, Finished)
struct QuestStatusChangedEvent {
  std::string QuestId;
  story::QuestStatus QuestStatus{};
};
REFLECT(QuestStatusChangedEvent, void, QuestId, QuestStatus)

static void Report(const std::string& questId, QuestStatus status) {
  analytics::Send(QuestStatusChangedEvent{questId, status}, {.Attribution = {.Token = "queste"}});
}

void QuestsController::UpdateNewQuests() {
  // May be called again and again: a quest that is active or completed already is passed over, so
  // none is offered twice. One without scenarios has no step to play and is left out.
  for (auto& quest : def.Quests)
    if (!quest.Scenarios.empty() && !IsQuestCompleted(quest.Id) && !data.FindActiveQuest(quest.Id) &&
        IsPasses(quest.Restriction))
      data.ActiveQuests.Add(std::make_shared<QuestData>(QuestSave{.DefId = quest.Id}));
}

void QuestsController::RemoveFinishedQuests() {
  // Goes from the end, so that a removal shifts only entries that were already looked at.
  for (int i = data.ActiveQuests.Count(); i-- > 0;)
    if (data.ActiveQuests[i]->State == QuestState::Finished) data.ActiveQuests.Remove(i);
}

// ---- a step ----

void QuestsController::StartQuest(const std::string& questId) {
  if (IsPlaying()) throw std::logic_error("Текущий квест еще не закончен");
  auto* quest = data.FindActiveQuest(questId);
  if (!quest) throw std::out_of_range("Квест не найден");
  if (quest->State != QuestState::Ready) throw std::logic_error("Квест не готов для запуска (уже закончен или новый)");
  // The price is for one step, not for the quest: three steps at 5 stars cost 15. Too little money
  // throws, so this comes before the lock and the new state, which a refused start leaves
  // untouched.
  if (auto& cost = quest->Def().Cost)
    resources.Spend(cost->Type, cost->Amount, ResourceChangedReason::QuestStarted, questId);
  savingLock = state.Lock(questId);
  data.CurrentQuest = std::static_pointer_cast<QuestData>(quest->shared_from_this());
  quest->State = QuestState::Started;
  Report(questId, QuestStatus::Started);
  QuestStarted();
}

QuestData& QuestsController::Current() const {
  if (!IsPlaying()) throw std::logic_error("Нет текущего квеста");
  if (data.CurrentQuest->State != QuestState::Started) throw std::logic_error("Текущий квест не в состоянии Started");
  return *data.CurrentQuest.Value();
}

const QuestScenarioDef* QuestsController::GetCurrentScenarioDef() const {
  if (!IsPlaying()) return nullptr;
  auto& steps = data.CurrentQuest->Def().Scenarios;
  int step = data.CurrentQuest->CurrentScenario;
  return step < std::ssize(steps) ? &steps[step] : nullptr;
}

model::Rewards QuestsController::FinishCurrentQuest() {
  auto& quest = Current();
  auto lock = std::exchange(savingLock, {});  // whatever fails below
  auto id = quest.Id;
  model::Rewards given;
  quest.CurrentScenario += 1;
  // With three scenarios, steps 0 and 1 lead back to Ready, to be paid and started again; after
  // step 2 the count is 3 and the quest is over.
  bool isOver = quest.CurrentScenario >= std::ssize(quest.Def().Scenarios);
  quest.State = isOver ? QuestState::Finished : QuestState::Ready;
  // The reference stays good, because ActiveQuests still holds the quest; a finished one stays
  // there until RemoveFinishedQuests.
  data.CurrentQuest = nullptr;
  if (isOver) {
    // Comes first, as the conditions of further quests and the count for the day both ask for
    // completed quests.
    data.CompletedQuests.Add(id);
    UpdateNewQuests();
    Give(quest.Def().Reward, ResourceChangedReason::QuestFinished, given);
    UpdateCurrentDay(given);
    Report(id, QuestStatus::Finished);
  }
  // Ended by hand, since the local lock would otherwise last until the return and hold up the save
  // below.
  lock.End();
  state.Save("QuestFinished:" + id, isOver);  // the player's other device goes on from there
  return given;
}

void QuestsController::AbandonCurrentQuest() {
  auto& quest = Current();
  auto lock = std::exchange(savingLock, {});
  quest.State = QuestState::Ready;
  data.CurrentQuest = nullptr;
  if (auto& cost = quest.Def().Cost) resources.Add(cost->Type, cost->Amount, ResourceChangedReason::QuestStarted, true);
}

// ---- days ----

void QuestsController::Give(const model::Reward& reward, ResourceChangedReason reason, model::Rewards& given) {
  if (!reward) return;
  // Clones, so that the caller gets parts of its own and not pointers into the definitions. They
  // join `given` only once ApplyAll has gone through.
  model::Rewards parts;
  for (auto* part : model::Unpack({reward})) parts.push_back(Clone(*part));
  rewards.ApplyAll(parts, reason);
  given.insert(given.end(), parts.begin(), parts.end());
}

// A day without quests counts as complete, since 0 >= 0. Past the last day there is no definition,
// which ends the loop.
void QuestsController::UpdateCurrentDay(model::Rewards& given) {
  // Several are over at once when content has parted the day that the player was in.
  for (auto* day = data.GetCurrentDayDef(); day && CalculateCompletedDayQuests(*day) >= std::ssize(day->Quests);
       day = data.GetCurrentDayDef()) {
    Give(day->Reward, ResourceChangedReason::QuestDayFinished, given);
    data.CurrentDayIdx += 1;
  }
}

void QuestsController::GiveWhatPastDaysBring() {
  // The index may lie beyond the known days: with 7 and one defined day, only day 0 is looked at.
  // Parts are judged one by one, so a missing pet is given while the gold beside it isn't paid
  // again.
  for (int day = 0; day < data.CurrentDayIdx && day < std::ssize(def.Days); ++day)
    for (auto* part : model::Unpack({def.Days[day].Reward}))
      if (model::Rewards one{Clone(*part)}; rewards.IsNeeded(one) == true)
        rewards.ApplyAll(one, ResourceChangedReason::QuestDayFinished);
}

int QuestsController::CalculateCompletedDayQuests(const DayDef& day) const {
  return static_cast<int>(std::ranges::count_if(day.Quests, [this](auto& id) { return IsQuestCompleted(id); }));
}

void QuestsController::SetDayIndexForQuest(const std::string& questId) {
  if (auto day = def.GetDayIndexForQuest(questId)) data.CurrentDayIdx = *day;
}

// ---- stars ----

int QuestsController::CalculateTotalNeededStars() const {
  int stars = 0;
  for (auto& quest : def.Quests) {
    if (IsQuestCompleted(quest.Id)) continue;
    auto* active = data.FindActiveQuest(quest.Id);
    int done = active && active->State == QuestState::Ready ? active->CurrentScenario.Value() : 0;
    // A quest of three steps at 5 stars with two done adds 5 * (3 - 2) = 5; one priced in gold
    // adds 0.
    stars += quest.GetCostIn(ResourceType::Star) * (static_cast<int>(quest.Scenarios.size()) - done);
  }
  return stars;
}

std::vector<int> QuestsController::StarCosts() const {
  std::vector<int> costs;
  for (auto quest : data.ActiveQuests)
    if (quest->State == QuestState::Ready) costs.push_back(quest->Def().GetCostIn(ResourceType::Star));
  return costs;
}
bool QuestsController::CanCompleteAllQuest() const {
  auto costs = StarCosts();
  // Measures the dearest waiting quest alone, not the sum: for costs of 5 and 2, 5 stars are
  // enough. The check for empty comes first, as the maximum of an empty range is undefined.
  return !costs.empty() && resources.Get(ResourceType::Star) >= std::ranges::max(costs);
}
bool QuestsController::CanCompleteAnyQuest() const {
  auto costs = StarCosts();
  // A quest without a price in stars gives 0 here; the floor of 1 keeps a player who has no stars
  // from counting as able.
  return !costs.empty() && resources.Get(ResourceType::Star) >= std::max(std::ranges::min(costs), 1);
}

// ---- what others ask ----

struct StarsNeeds : library::IStarsNeeds {
  int CalculateTotalNeededStars() const override { return Get<QuestsController>().CalculateTotalNeededStars(); }
};
SERVICE(library::IStarsNeeds, [] { return std::make_shared<StarsNeeds>(); })

// While people talk about a sofa, it is free.
struct SlotsStory : world::ISlotsStory {
  bool IsPlaying() const override { return Get<QuestsController>().IsPlaying() || Get<ScenarioPlayer>().IsPlaying(); }
  std::optional<int> GetDayOfSlot(const std::string& slotId) const override {
    auto& def = Get<QuestsDef>();
    auto* quest = def.GetQuestForSlot(slotId);
    return quest ? def.GetDayIndexForQuest(quest->Id) : std::nullopt;
  }
  std::optional<int> GetDayOf(const model::RestrictionDef& condition) const override {
    auto* completed = dynamic_cast<const QuestCompletedRestrictionDef*>(&condition);
    return completed ? Get<QuestsDef>().GetDayIndexForQuest(completed->QuestId) : std::nullopt;
  }
};
SERVICE(world::ISlotsStory, [] { return std::make_shared<SlotsStory>(); })

}  // namespace story
