/*
 * Defines two kinds of offers that differ from the plain one in what their views hear after a
 * purchase. Each has data that override Celebrate, and OFFER_KIND builds the def, the saved state
 * and the action that opens the window on top of them. StarterPackData sends a single message with
 * all rewards, GoldFlashSaleData one message for each.
 */
#include "game/foundation/events_manager.h"
#include "game/live_events/offer_kind.h"

namespace live_events {

REFLECT(CountedOfferData, OfferEventData)

namespace {

struct StarterPackRewardTaken : IEvent {
  int Amount = 0;
  std::string Icon, Target;  // where it belongs, as a tween target
};
REFLECT(StarterPackRewardTaken, IEvent, Amount, Icon, Target)
struct StarterPackRewardsTaken : IEvent {
  std::vector<StarterPackRewardTaken> Rewards;
};
REFLECT(StarterPackRewardsTaken, IEvent, Rewards)

struct StarterPackData : OfferEventData {
  using OfferEventData::OfferEventData;
  std::vector<ui::Step> Celebrate(const model::Rewards& rewards) const override {
    StarterPackRewardsTaken taken;
    for (auto& reward : rewards)
      taken.Rewards.push_back({{}, reward->GetAmount(), model::GetIcon(*reward), model::GetEffectTarget(*reward)});
    // Copied into the step, which runs after this method has returned. There is one step even when
    // the list is empty.
    return {[taken] { return Emit(taken); }};
  }
};
REFLECT(StarterPackData, OfferEventData)
OFFER_KIND(StarterPackEvent, "StarterPackEvents", ShowStarterPackEventWindowActionDef,
           "Показать StarterPackEventWindow", StarterPackData)

struct GoldFlashSalesPurchased : IEvent {
  int RewardIdx = 0, Amount = 0;
};
REFLECT(GoldFlashSalesPurchased, IEvent, RewardIdx, Amount)

struct GoldFlashSaleData : OfferEventData {
  using OfferEventData::OfferEventData;
  std::vector<ui::Step> Celebrate(const model::Rewards& rewards) const override {
    std::vector<ui::Step> steps;
    // The index is the number of steps made so far, taken before the new one is added: 0 for the
    // first reward, 1 for the second.
    for (auto& reward : rewards)
      steps.push_back([taken = GoldFlashSalesPurchased{.RewardIdx = static_cast<int>(steps.size()),
                                                       .Amount = reward->GetAmount()}] { return Emit(taken); });
    return steps;
  }
};
REFLECT(GoldFlashSaleData, OfferEventData)
OFFER_KIND(GoldFlashSalesEvent, "GoldFlashSalesEvents", ShowGoldFlashSalesEventWindowActionDef,
           "Показать окно с ивентом GoldFlashSales", GoldFlashSaleData)

}  // namespace
}  // namespace live_events
