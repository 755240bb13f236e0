/*
 * Holds the definitions of quests and the player's progress through them, and answers conditions
 * about that progress. QuestsData keeps the live quests, writes them into a QuestsSave and, in
 * Restore, fits a save to definitions that may have changed since. The conditions keep nothing but
 * their parameters and read QuestsData each time they are asked, so their answers follow the story
 * without being told of a change.
 */
#include "game/story/quests/quests.h"

#include "game/analytics/analytics.h"
#include "game/model/sections.h"
#include "game/state/definitions/definitions.h"

namespace story {

REFLECT_ENUM(QuestState, New, Ready, Started, Finished)
REFLECT(QuestPremiumChoiceDef, void, ChoicePrice)
REFLECT(QuestScenarioDef, void, Path, Slots, RequiredResources, QuestPremiumChoice)
REFLECT(QuestDef, void, Id, Icon, Name, Cost, Reward, Prehistory, Scenarios, Restriction, RequiredResources,
        IsSideQuest)
REFLECT(DayDef, void, Quests, Reward)
REFLECT(QuestsDef, void, Days, Quests)
SECTION(QuestsDef, "Quests")
REFLECT(QuestSave, void, DefId, State, CurrentScenario, IsViewed)
REFLECT(QuestsSave, void, CurrentDayIdx, CrossPromoShowCount, CompletedQuests, ActiveQuests, CurrentQuestId)
REFLECT(QuestData, Context, Id, CurrentScenario, IsViewed)
SAVED_SECTION(QuestsData, "Quests")
CHECK_IDS("QuestId", "Quests", "Quests")
CHECK_IDS("Quests", "Quests", "Quests")

const QuestDef* QuestsDef::GetQuestDef(std::string_view id) const {
  auto found = std::ranges::find(Quests, id, &QuestDef::Id);
  return found == Quests.end() ? nullptr : &*found;
}

// Doesn't stop at the first match: a slot furnished in the second and the fifth quest gives the
// fifth. Null if no step has it.
const QuestDef* QuestsDef::GetQuestForSlot(std::string_view slotId) const {
  const QuestDef* last = nullptr;
  for (auto& quest : Quests)
    for (auto& step : quest.Scenarios)
      if (std::ranges::count(step.Slots, slotId)) last = &quest;
  return last;
}

// Counts from 0, so a quest of the first day gives 0, while one that belongs to no day gives
// nothing. Callers have to tell these two apart.
std::optional<int> QuestsDef::GetDayIndexForQuest(std::string_view questId) const {
  auto found = std::ranges::find_if(Days, [&](auto& day) { return std::ranges::count(day.Quests, questId) > 0; });
  return found == Days.end() ? std::nullopt : std::optional(static_cast<int>(found - Days.begin()));
}

// An id that the definitions don't know yields an empty definition, without cost or steps, so
// callers can read it without a test for null. It is static because a reference to it is handed
// out.
const QuestDef& QuestData::Def() const {
  static const QuestDef none;
  auto* def = Get<QuestsDef>().GetQuestDef(Id);
  return def ? *def : none;
}

// The quest still belongs to ActiveQuests. The pointer is for use at once, not for keeping beyond
// changes to the list.
QuestData* QuestsData::FindActiveQuest(std::string_view id) const {
  for (auto quest : ActiveQuests)
    if (quest->Id == id) return quest.get();
  return nullptr;
}

const DayDef* QuestsData::GetCurrentDayDef() const {
  int day = CurrentDayIdx;
  // An index equal to the number of days means that the last one is over: with 30 days, 0 to 29
  // give a day and 30 gives null.
  return day >= 0 && day < std::ssize(def.Days) ? &def.Days[day] : nullptr;
}

// The current quest is written as an id alone, because its state is saved among the active ones.
// Restore ties the two together again.
QuestsSave QuestsData::Save() const {
  QuestsSave save{.CurrentDayIdx = CurrentDayIdx,
                  .CrossPromoShowCount = CrossPromoShowCount,
                  .CompletedQuests = CompletedQuests.Items(),
                  .CurrentQuestId = CurrentQuest ? CurrentQuest->Id : ""};
  for (auto quest : ActiveQuests) save.ActiveQuests.push_back(quest->Save());
  return save;
}

void QuestsData::Restore(const QuestsSave& save) {
  CurrentDayIdx = save.CurrentDayIdx;
  CrossPromoShowCount = save.CrossPromoShowCount;
  CompletedQuests = foundation::SortedHashSet(save.CompletedQuests);
  // Both are emptied before the loop, which searches ActiveQuests for what it has already
  // restored.
  CurrentQuest = nullptr;
  ActiveQuests.Clear();
  for (auto& quest : save.ActiveQuests) {
    auto* known = def.GetQuestDef(quest.DefId);
    // Leaves out quests that are no longer defined, and of two entries with the same id keeps the
    // first.
    if (!known || FindActiveQuest(quest.DefId)) continue;
    auto restored = std::make_shared<QuestData>(quest);
    // Definitions may have fewer steps than when it was saved.
    int last = static_cast<int>(known->Scenarios.size()) - (quest.State == QuestState::Finished ? 0 : 1);
    // With three steps the last index is 2, but a finished quest may stand at 3, behind them all.
    // A saved 4 thus becomes 2 or 3. Without steps last would be -1, and std::clamp must not get
    // an upper bound below the lower one.
    restored->CurrentScenario = std::clamp(quest.CurrentScenario, 0, std::max(last, 0));
    ActiveQuests.Add(restored);
    if (quest.State != QuestState::Started) continue;
    // CurrentQuest shares the object in ActiveQuests, so a change through one is seen through the
    // other. It stays null if the saved id names a quest that wasn't Started.
    if (quest.DefId == save.CurrentQuestId) CurrentQuest = restored;
    else restored->State = QuestState::Ready;  // nobody would ever play it
  }
}

COMMON_PARAM("LastCompletedQuest", [] {
  // An event sent before there is any quest data carries an empty string, just like one sent
  // before the first quest is completed.
  auto* data = Find<QuestsData>();
  return analytics::EventValue(data && !data->CompletedQuests.Items().empty() ? data->CompletedQuests.Items().back()
                                                                              : "");
})

// ---- conditions ----

using model::RestrictionDef;

bool QuestCompletedRestrictionDef::IsPasses() const { return Get<QuestsData>().CompletedQuests.Contains(QuestId); }
REFLECT(QuestCompletedRestrictionDef, RestrictionDef, QuestId)

static const QuestData* FindUnfinished(const std::string& questId) {
  auto* data = Find<QuestsData>();
  auto* quest = data ? data->FindActiveQuest(questId) : nullptr;
  // A finished quest that is still in the list counts as not active for the conditions that ask
  // here.
  return quest && quest->State != QuestState::Finished ? quest : nullptr;
}

struct QuestActiveRestrictionDef : RestrictionDef {
  std::string QuestId;
  bool IsPasses() const override { return FindUnfinished(QuestId) != nullptr; }
};
REFLECT(QuestActiveRestrictionDef, RestrictionDef, QuestId)

struct QuestActiveAndReadyRestrictionDef : RestrictionDef {
  std::string QuestId;
  bool IsPasses() const override {
    auto* quest = FindUnfinished(QuestId);
    return quest && quest->State == QuestState::Ready;
  }
};
REFLECT(QuestActiveAndReadyRestrictionDef, RestrictionDef, QuestId)

struct SubquestActiveRestrictionDef : RestrictionDef {
  std::string QuestId;
  int StartScenario = 0, EndScenario = 0;
  bool IsPasses() const override {
    auto* quest = FindUnfinished(QuestId);
    // Both ends belong to the stretch, and steps count from 0: 1 and 2 let the second and the
    // third step pass. With the defaults it is the first step alone.
    return quest && StartScenario <= quest->CurrentScenario && quest->CurrentScenario <= EndScenario;
  }
};
REFLECT(SubquestActiveRestrictionDef, RestrictionDef, QuestId, StartScenario, EndScenario)

// Stretches of the story: from the end of one quest to that of another. An empty one stands for its beginning or end.
struct QuestRangedRestrictionDef : RestrictionDef {
  std::vector<std::vector<std::string>> Ranges;
  bool Inclusive = false;  // already while the first quest is played
  bool IsPasses() const override {
    auto* data = Find<QuestsData>();
    // One fitting range is enough, and no ranges at all means no. A range from A to B holds from
    // the completion of A until that of B; with an empty start it holds until B is completed, with
    // an empty end from A onwards. Inclusive adds the time while a step of A is the current one,
    // not all the time in which A is active.
    return data && std::ranges::any_of(Ranges, [&](auto& range) {
             if (range.size() != 2) return false;
             auto &start = range[0], &end = range[1];
             bool isPlayed = Inclusive && data->CurrentQuest && data->CurrentQuest->Id == start;
             bool isEntered = start.empty() || data->CompletedQuests.Contains(start) || isPlayed;
             return isEntered && (end.empty() || !data->CompletedQuests.Contains(end));
           });
  }
};
REFLECT(QuestRangedRestrictionDef, RestrictionDef, Ranges, Inclusive)

struct SomeQuestCanBeStartedRestrictionDef : RestrictionDef {
  bool IsPasses() const override {
    for (auto quest : Get<QuestsData>().ActiveQuests)
      if (CanBeStarted(*quest)) return true;
    return false;
  }
  static bool CanBeStarted(const QuestData& quest) {
    auto& cost = quest.Def().Cost;
    // The cost is that of a single step, so the player needn't have enough for the whole quest. A
    // quest without a cost passes.
    return !cost || Get<model::ResourcesController>().HasEnough(cost->Type, cost->Amount);
  }
};
REFLECT(SomeQuestCanBeStartedRestrictionDef, RestrictionDef)

}  // namespace story
