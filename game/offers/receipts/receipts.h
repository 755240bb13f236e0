#pragma once
#include "game/live_events/event_def.h"

// Each purchase opens the next compartment of a drawer. What is in it is the player's at once; windows only show it.
namespace offers {

struct CashbackEventDef;

struct CashbackEventData : live_events::IEventData {
  Property<int> LastUnlockedRewardIdx{-1}, LastTakenRewardIdx{-1};
  using IEventData::IEventData;
  const CashbackEventDef& Def() const;
};

struct CashbackEventDef : live_events::EventKind<CashbackEventData> {
  model::Rewards Rewards;  // of the compartments, in order
  void Open(const std::shared_ptr<live_events::IEventData>& data) const override;
};

class CashbackController {
public:
  std::shared_ptr<CashbackEventData> GetEvent() const;  // null when none runs
  bool IsUsed() const;
  void TryUnlockNextReward();                                                             // and gives it
  std::shared_ptr<CashbackEventData> TakeNews() { return std::exchange(news, nullptr); }  // since it was last seen

private:
  void TakeAllUnlockedRewards(CashbackEventData& data);
  std::shared_ptr<CashbackEventData> news;
};

}  // namespace offers
