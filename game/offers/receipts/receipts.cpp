/*
 * Keeps the progress of the cashback event and gives its rewards. A watcher listens for applied
 * store products and asks the controller to unlock one reward; the controller gives whatever is
 * unlocked but not yet taken, saves, and keeps the event as news for the windows. Two indices in
 * the event data carry the state, both starting at -1, and the taken one follows the unlocked one.
 * When the last reward is taken, the event is asked to complete.
 */
#include "game/offers/receipts/receipts.h"

#include "game/analytics/resources.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/live_events/events_controller.h"
#include "game/model/economy/purchases.h"
#include "game/state/game_state_controller.h"

namespace offers {

using live_events::EventDef, live_events::EventsController, live_events::IEventData;
REFLECT(CashbackEventData, IEventData, LastUnlockedRewardIdx, LastTakenRewardIdx)
SAVED_EVENTS(CashbackEventData, "CashbackEvents")
REFLECT(CashbackEventDef, EventDef, Rewards)
SERVICE(CashbackController)

const CashbackEventDef& CashbackEventData::Def() const {
  // The cast is to a reference, so a record with another kind of event throws std::bad_cast
  // instead of giving null.
  return dynamic_cast<const CashbackEventDef&>(*RecordDef->Event);
}

std::shared_ptr<CashbackEventData> CashbackController::GetEvent() const {
  auto* events = Find<EventsController>();
  return events ? events->GetEvent<CashbackEventData>() : nullptr;
}
bool CashbackController::IsUsed() const {
  auto data = GetEvent();
  return data && data->LastUnlockedRewardIdx >= 0;
}

void CashbackController::TryUnlockNextReward() {
  auto data = GetEvent();
  // With 5 rewards the last index is 4. An empty list gives -1, which the starting index already
  // equals, so nothing is unlocked.
  int last = data ? static_cast<int>(data->Def().Rewards.size()) - 1 : -1;
  if (!data || data->LastUnlockedRewardIdx >= last) return;
  data->LastUnlockedRewardIdx += 1;
  TakeAllUnlockedRewards(*data);
  // Set after the rewards are given, so whoever takes the news finds the new index in
  // LastTakenRewardIdx.
  news = data;
  if (data->LastTakenRewardIdx >= last) Detach(Get<EventsController>().TryCompleteEvent(data->RecordDef->Id));
}

void CashbackController::TakeAllUnlockedRewards(CashbackEventData& data) {
  // Catches up if more than one is open: with 1 taken and 3 unlocked, it gives 2 and then 3. The
  // index moves before the reward is applied, and the save follows once, after the loop.
  while (data.LastTakenRewardIdx < data.LastUnlockedRewardIdx) {
    data.LastTakenRewardIdx += 1;
    int index = data.LastTakenRewardIdx;
    Get<model::RewardsController>().ApplyAll({data.Def().Rewards[index]}, model::ResourceChangedReason::Cashback,
                                             std::to_string(index + 1));
  }
  Get<state::GameStateController>().Save("CashbackTaken", true);
}

namespace {

// The receipt comes in the frame in which the purchase is given: one save has both. So it does when the store tells of
// it late, but not for what is brought back.
class CashbackGameRewardAppliedWatcher {
public:
  CashbackGameRewardAppliedWatcher(model::GameRewardApplier& applier, model::InAppsController& inApps,
                                   CashbackController& cashback)
      : applied(applier.InAppProductApplied.Subscribe([&](bool initiatedByUser) {
          auto run = cashback.GetEvent();
          // A late purchase counts if nothing is being processed now and the newest purchase is no
          // older than the start of the event. An older one that is brought back fails this test.
          bool isLate = !inApps.IsProcessing && run && inApps.GetPurchases().back().Time >= run->StartTime;
          if (initiatedByUser || isLate) cashback.TryUnlockNextReward();
        })) {}

private:
  Subscription applied;
};
SERVICE(CashbackGameRewardAppliedWatcher)
AT(Init, Before("Model"), "Cashback", [] { Get<CashbackGameRewardAppliedWatcher>(); })

struct IsCashbackUsedRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override { return Get<CashbackController>().IsUsed(); }
};
REFLECT(IsCashbackUsedRestrictionDef, model::RestrictionDef)

}  // namespace
}  // namespace offers
