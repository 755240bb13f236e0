#include "game/events/battle_pass/battle_pass.h"
#include "game/meta/main_screen/event_button.h"

namespace events {
namespace {

// The button at home: the next great prize, and a dot when something may be taken.
struct BattlePassScreenComponent : meta::EventButton<BattlePassEventData> {
  Property<bool> HasUnclaimedRewards;
  Property<std::string> CurrentSpecialReward;  // an icon

  explicit BattlePassScreenComponent(std::shared_ptr<BattlePassEventData> run)
      : EventButton("BattlePassScreenComponent", std::move(run)) {
    for (AnyProperty* value :
         {static_cast<AnyProperty*>(&Event->LevelIdx), static_cast<AnyProperty*>(&Event->IsActivated),
          static_cast<AnyProperty*>(&Event->TakenFreeRewards), static_cast<AnyProperty*>(&Event->TakenPremiumRewards)})
      changes.push_back(value->OnChange.Subscribe([this] { Update(); }));
    Update();
  }

private:
  void Update() {
    HasUnclaimedRewards = Event->HasUnclaimedRewards();
    std::string next;  // once all are behind the player: the last one
    for (auto& level : Event->Rewards())
      for (auto& reward : {level.PremiumReward, level.FreeReward}) {
        if (!IsSpecial(reward)) continue;
        next = GetIcon(*reward);
        if (level.Level > Event->LevelIdx) {
          CurrentSpecialReward = next;
          return;
        }
      }
    CurrentSpecialReward = next;
  }
  std::vector<Subscription> changes;
};
REFLECT(BattlePassScreenComponent, Context, Id, Event, OnEventButtonClick, HasUnclaimedRewards, CurrentSpecialReward)

EVENT_BUTTON_OF(BattlePassScreenComponent, BattlePassEventData)

}  // namespace
}  // namespace events
