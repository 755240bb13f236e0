/*
 * Sends rewards flying from a chest, a parcel or a gift to the player's counters, which live in a
 * model of sample numbers. Chest and parcel rewards raise a counter through a callback, share by
 * share as they land, while a gift gets a reward bar in the panel and an event that describes its
 * counting.
 */
#include "engine/async/waits.h"
#include "engine/ui/graphic.h"
#include "game/model/reward_kinds.h"
#include "game/rewards/hud_bars.h"
#include "game/ui/motion/flight.h"
#include "game/ui/motion/tween_target.h"
#include "game/ui/sound/sound_manager.h"
#include "game/ui/windows/give_window.h"

namespace gallery {
namespace {

struct FlightsModel : Context {
  Property<int> Energy{84}, Gold{2480}, Stars{37}, Boosters{2};
  Collection<rewards::GameResourcesPanel> TopMidItems;

  // Picks the counter by where the reward's effect flies to; any target other than the three named
  // ones counts as a booster. The reference is valid only as long as the model.
  Property<int>& CounterOf(const model::RewardDef& reward) {
    auto target = model::GetEffectTarget(reward);
    return target == "ResourceBar/Gold/Icon"     ? Gold
           : target == "ResourceBar/Energy/Icon" ? Energy
           : target == "ResourceBar/Stars/Icon"  ? Stars
                                                 : Boosters;
  }
};
REFLECT(FlightsModel, Context, Energy, Gold, Stars, Boosters, TopMidItems)

// What is in the chest flies to the player's counters; what is in the gift is counted up as it is while one paints.
struct FlightsPage : DataContext {
  Ref<Image> Chest, Gift;
  Asset<Sprite> OpenChest;
  model::Rewards ChestRewards, GiftRewards;

  void OnWake() override { Context = model; }
  void OnStart() override { model->TopMidItems.Add(std::make_shared<rewards::GameResourcesPanel>()); }

  void TakeChest() {
    // While the chest still stands open another click is ignored, so the two sprite swaps of
    // ShowOpen cannot get mixed up.
    if (!open.IsOver()) return;
    ui::SoundManager::PlayEffect(LoadNow<Sound>("Sounds/chest-open"), ui::SoundChannelType::UIEffects);
    for (auto& reward : ChestRewards) {
      // `counter` refers into the model, so the model is captured along with it and outlives the
      // page if rewards are still in the air.
      auto land = [model = model, &counter = model->CounterOf(*reward)](int share) { counter += share; };
      ui::FlyReward(ui::MiddleOf(Chest->Object()), *reward, land);
    }
    open = Run(ShowOpen());
  }
  void OpenParcel() {
    auto land = [model = model](auto& reward, int share) { model->CounterOf(reward) += share; };
    ui::Make<ui::GiveWindow>("Gallery/Parts/Parcel", ChestRewards, land)->SetActive(true);
  }
  void TakeGift() {
    auto& panel = *model->TopMidItems[0];
    // One gift at a time: a new one has to wait until the bar of the last is gone.
    if (panel.Bars.HasItems) return;
    // Goes through the gifts in turn and begins again after the last. The list must not be empty,
    // or the modulo divides by zero.
    auto& reward = *GiftRewards[gifts++ % GiftRewards.size()];
    // The bar comes first, because the flight below needs its TargetId as the goal.
    panel.AddRewardBar(&reward);
    ui::FlyReward(ui::MiddleOf(Gift->Object()), reward, {}, panel.Bars[0]->TargetId);
    Emit(rewards::OnResourceRewardingRun{.UnitType = reward.GetRewardType(),
                                         .Amount = reward.Amount,
                                         .MiliSecPerUnit = 45,
                                         .MiliSecBefore = 700,
                                         .MiliSecAfter = 700});
  }

private:
  std::shared_ptr<FlightsModel> model = std::make_shared<FlightsModel>();
  std::size_t gifts = 0;
  Running open;

  Task<> ShowOpen() {
    // The first swap shows the open chest and keeps the closed one in OpenChest; the second puts
    // both back.
    std::swap(Chest->Sprite, OpenChest);
    co_await Delay(1.2);
    std::swap(Chest->Sprite, OpenChest);
  }
};
REFLECT(FlightsPage, DataContext, Chest, Gift, OpenChest, ChestRewards, GiftRewards, TakeChest, OpenParcel, TakeGift)

}  // namespace
}  // namespace gallery
