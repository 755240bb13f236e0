#pragma once
#include "game/live_events/event_def.h"

// A jar that each finished picture drops gold into. Who buys it has what is in it.
namespace offers {

struct CashboxEventDef;

struct CashboxEventData : live_events::IEventData {
  Property<int> Amount, PreviousAmount;  // before the last coin
  bool IsPaid = false;                   // the gold is out, and the event about to end
  using IEventData::IEventData;
  const CashboxEventDef& Def() const;
  void Add(int delta);  // what is too much stays outside
  bool CanBePurchased() const;
  bool IsFull() const;
};

struct CashboxEventDef : live_events::EventKind<CashboxEventData> {
  std::string ProductId;
  int MinAmount = 0, MaxAmount = 0;  // it can be bought from the first on, and holds the second
  model::Rewards PictureRewards;     // what a new picture drops

  Task<bool> TryCompleteEvent(std::shared_ptr<live_events::IEventData> data) const override;
  std::shared_ptr<Context> CreateEventItem(const std::shared_ptr<live_events::IEventData>& data) const override;
  void Open(const std::shared_ptr<live_events::IEventData>& data) const override;
  model::Rewards GetPictureRewards(const live_events::IEventData& data, const model::LevelDef&,
                                   bool isNew) const override;
};

std::shared_ptr<CashboxEventData> FindCashbox();       // the one that runs
bool IsCashboxReward(const model::RewardDef& reward);  // a coin for it

}  // namespace offers
