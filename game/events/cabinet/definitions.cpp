/*
 * Answers content's questions about the cabinet by looking the run up at each call, so no state is
 * kept here. Without a run the conditions fail and the time to the ending is -1. The time to the
 * next sale comes from the schedules instead, because it is about cabinets that may not have a run
 * yet.
 */
#include "game/events/cabinet/cabinet.h"
#include "game/model/values.h"

// What content asks of the cabinet: conditions, and times for its reminders.
namespace events {
namespace {

struct IsCuriosityStartedRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override {
    auto run = FindCabinet();
    return run && run->IsStarted;
  }
};
REFLECT(IsCuriosityStartedRestrictionDef, model::RestrictionDef)

struct CuriosityIsInSaleRestrictionDef : model::RestrictionDef {
  // A run is enough, also one that the player hasn't started.
  bool IsPasses() const override { return FindCabinet() != nullptr; }
};
REFLECT(CuriosityIsInSaleRestrictionDef, model::RestrictionDef)

struct CuriosityWillInSaleRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override {
    auto run = FindCabinet();
    // Passes from the end of the presentation on and goes on passing as long as the run is there.
    return run && Get<TimeProvider>().GetUtcTime() >= run->StartTime + run->Def().PresentationDuration;
  }
};
REFLECT(CuriosityWillInSaleRestrictionDef, model::RestrictionDef)

struct CuriosityRewardIsPresentedRestrictionDef : model::RestrictionDef {
  std::string EventId;
  int RewardIdx = 0;
  bool IsPasses() const override {
    auto run = FindCabinet();
    // The same index means another thing in another cabinet. The id is compared first, so an index
    // that is too high for a different cabinet doesn't get as far as the lookup, which would
    // throw.
    return run && run->RecordDef->Id == EventId && run->IsRewardPresented(RewardIdx);
  }
};
REFLECT(CuriosityRewardIsPresentedRestrictionDef, model::RestrictionDef, EventId, RewardIdx)

// Seconds until the next sale; 0 when all have begun.
struct CuriositySalesStartTimeDef : model::IntDef {
  int Get() const override {
    std::int64_t next = 0, now = foundation::Get<TimeProvider>().GetUtcTime();
    for (auto& record : foundation::Get<live_events::EventsController>().GetRecordsOfType("CuriosityEventDef")) {
      auto* schedule = dynamic_cast<live_events::IScheduleWithStart*>(record->Schedule.get());
      auto start = schedule ? schedule->GetStartTime() : std::nullopt;
      if (!start) continue;
      auto left = *start + dynamic_cast<const CuriosityEventDef&>(*record->Event).PresentationDuration - now;
      // Keeps the shortest wait that is still ahead; 0 stands for none found so far. Waits of 500,
      // -20 and 300 seconds give 300.
      if (left > 0 && (next == 0 || left < next)) next = left;
    }
    return static_cast<int>(next);
  }
};
REFLECT(CuriositySalesStartTimeDef, model::IntDef)

// Seconds until the player hears that it ends; -1 when he has.
struct CuriositySalesEndingTimeDef : model::IntDef {
  int Get() const override {
    auto run = FindCabinet();
    // A negative EndTime is a run without an end to tell of.
    if (!run || run->EndTime < 0) return -1;
    auto left = run->EndTime - run->Def().EndNotificationDuration - foundation::Get<TimeProvider>().GetUtcTime();
    // With the end 1000 seconds away and a notice of 400 the answer is 600; from 400 seconds
    // before the end on it is -1.
    return left >= 1 ? static_cast<int>(left) : -1;
  }
};
REFLECT(CuriositySalesEndingTimeDef, model::IntDef)

}  // namespace
}  // namespace events
