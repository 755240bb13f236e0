/*
 * Answers yes-or-no questions for definitions that depend on the pass, and gives its end as an
 * expiration time. The conditions keep no state: each call reads the controller afresh, so an
 * answer can change from one call to the next. Two levels are compared throughout: the event's
 * LevelIdx, which the page has already shown, and ReachableLevel(), which the earned score allows.
 * Most conditions check for a running pass first and fail without one.
 */
#include "game/events/battle_pass/battle_pass.h"
#include "game/foundation/time_provider.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/meta/links/deep_links.h"

// Conditions about the running pass. Those about levels count what is earned and not shown yet, too.
namespace events {
namespace {

BattlePassController& Pass() { return Get<BattlePassController>(); }

struct IsBattlePassActivatedRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override {
    auto event = Pass().GetEvent();
    return event && event->IsActivated;
  }
};
REFLECT(IsBattlePassActivatedRestrictionDef, model::RestrictionDef)

struct IsBattlePassStartedRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override { return Pass().IsStarted(); }
};
REFLECT(IsBattlePassStartedRestrictionDef, model::RestrictionDef)

// The next look at the page brings exactly this level, or goes past it.
struct BattlePassHasEnoughScoreForLevelRestrictionDef : model::RestrictionDef {
  int LevelIdx = 0;
  bool IsPasses() const override {
    auto event = Pass().GetEvent();
    // With level 3 shown and 5 reachable, this passes for 4 and 5, but not for 3 or 6.
    return event && event->LevelIdx < LevelIdx && LevelIdx <= Pass().ReachableLevel();
  }
};
REFLECT(BattlePassHasEnoughScoreForLevelRestrictionDef, model::RestrictionDef, LevelIdx)

// … brings a level, and it is this one or a higher one.
struct BattlePassHasEnoughScoreForLevelAboveIdxRestrictionDef : model::RestrictionDef {
  int LevelIdx = 0;
  bool IsPasses() const override {
    auto event = Pass().GetEvent();
    // With level 3 shown and 5 reachable, this passes for every LevelIdx up to 5, so for 2 as
    // well. Once the page has shown level 5, it passes for none.
    return event && event->LevelIdx < Pass().ReachableLevel() && LevelIdx <= Pass().ReachableLevel();
  }
};
REFLECT(BattlePassHasEnoughScoreForLevelAboveIdxRestrictionDef, model::RestrictionDef, LevelIdx)

struct IsBattlePassLevelReached : model::RestrictionDef {
  int LevelIdx = 0, DeltaLevel = 0;  // not so many levels later; 0: whenever
  bool IsPasses() const override {
    int level = Pass().ReachableLevel();
    // LevelIdx 5 with DeltaLevel 3 passes at levels 5, 6 and 7. A negative reachable level fails
    // even when LevelIdx is 0.
    return level >= 0 && level >= LevelIdx && (DeltaLevel == 0 || level < LevelIdx + DeltaLevel);
  }
};
REFLECT(IsBattlePassLevelReached, model::RestrictionDef, LevelIdx, DeltaLevel)

struct IsBattlePassLastLevelReached : model::RestrictionDef {
  bool IsPasses() const override {
    // Levels count from zero: of ten, the last is 9, and 9 + 1 >= 10. The check for a pass is
    // needed because without one the list is empty, and a level of -1 would pass.
    return Pass().GetEvent() && Pass().ReachableLevel() + 1 >= std::ssize(Pass().GetRewards());
  }
};
REFLECT(IsBattlePassLastLevelReached, model::RestrictionDef)

struct HasTakenBattlePassRewardRestrictionDef : model::RestrictionDef {
  std::string Type;  // "SlotItemRewardDef"
  bool IsPasses() const override {
    auto event = Pass().GetEvent();
    // A reward counts only if its own row was taken at that level: taking the free one says
    // nothing of the premium one.
    return event && std::ranges::any_of(event->Rewards(), [&](auto& level) {
             return (Is(level.FreeReward, Type) && event->IsTaken(level.Level, false)) ||
                    (Is(level.PremiumReward, Type) && event->IsTaken(level.Level, true));
           });
  }
};
REFLECT(HasTakenBattlePassRewardRestrictionDef, model::RestrictionDef, Type)

struct HasBattlePassPictureImprovementsRestrictionDef : model::RestrictionDef {
  // Asks the definition, not the event, so it makes no check for a running pass.
  bool IsPasses() const override { return Pass().GetDef().ShowPictureImprovements; }
};
REFLECT(HasBattlePassPictureImprovementsRestrictionDef, model::RestrictionDef)

// The player has a picture of this set that the running pass doesn't give.
struct HasAcquiredUnavailableLevelRestrictionDef : model::RestrictionDef {
  std::string CategoryId;
  bool IsPasses() const override {
    auto& pictures = Get<library::RewardedLevelsController>();
    auto* category = pictures.GetCategoryDef(CategoryId);
    // An unknown set counts as one without pictures.
    if (!category) return false;
    // Level ids of the pictures in both rows. Without a pass it stays empty, and any acquired
    // picture of the set is enough.
    std::vector<std::string> given;
    for (auto& level : Pass().GetRewards())
      for (auto& reward : {level.FreeReward, level.PremiumReward})
        if (auto* picture = dynamic_cast<library::RewardedLevelRewardDef*>(reward.get()))
          given.push_back(picture->LevelId);
    return std::ranges::any_of(
        category->Levels, [&](auto& level) { return pictures.IsAcquired(level.Id) && !Contains(given, level.Id); });
  }
};
REFLECT(HasAcquiredUnavailableLevelRestrictionDef, model::RestrictionDef, CategoryId)

struct BattlePassHasUnlockedClueRestrictionDef : model::RestrictionDef {
  std::string ClueId;
  bool IsPasses() const override {
    auto event = Pass().GetEvent();
    return event && Contains(event->UnlockedClues, ClueId);
  }
};
REFLECT(BattlePassHasUnlockedClueRestrictionDef, model::RestrictionDef, ClueId)

// For a day, so many days before the end.
struct BattlePassDaysBeforeEndDef : model::RestrictionDef {
  int DaysBeforeEnd = 0;
  bool IsPasses() const override {
    constexpr std::int64_t Day = 86400;
    auto event = Pass().GetEvent();
    if (!event) return false;
    // With DaysBeforeEnd 3 the day begins 259200 seconds before the end and is over 172800 seconds
    // before it, both moments excluded. 1 means the last day; 0 never passes, as its day would
    // begin at the end itself.
    auto now = Get<TimeProvider>().GetUtcTime(), from = event->EndTime - DaysBeforeEnd * Day;
    return now < event->EndTime && from < now && now < from + Day;
  }
};
REFLECT(BattlePassDaysBeforeEndDef, model::RestrictionDef, DaysBeforeEnd)

struct IsBattlePassOfferStartedDef : model::RestrictionDef {
  int DaysBeforeEnd = 0;  // older definitions have it; it says nothing
  // An offer alone is not enough: the pass has to be running too.
  bool IsPasses() const override { return Pass().GetEvent() && Pass().GetOffer(); }
};
REFLECT(IsBattlePassOfferStartedDef, model::RestrictionDef, DaysBeforeEnd)

// ---- for promotions that last as long as it does ----

struct BattlepassExpirationTimeDef : meta::ExpirationTimeDef {
  std::int64_t GetExpirationTime() const override {
    auto event = Pass().GetEvent();
    // 0 when no pass is running.
    return event ? event->EndTime.Value() : 0;
  }
};
REFLECT(BattlepassExpirationTimeDef, meta::ExpirationTimeDef)

}  // namespace
}  // namespace events
