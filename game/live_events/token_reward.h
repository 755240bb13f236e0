#pragma once
#include "engine/core/text.h"
#include "game/live_events/events_controller.h"
#include "game/live_events/leftovers.h"

// What a run of an event counts, as a reward: pictures, products and presents bring it.
//
//   struct ButtonRewardDef : TokenRewardDef<&ButtonTinData::Buttons> {
//     std::string GetRewardType() const override { return "Button"; }
//   };
//   REFLECT(ButtonRewardDef, model::RewardDef)
//   REWARD_APPLIER(TokenApplier<ButtonRewardDef>)
//
// Its icon is Icons/Rewards/button, its name the text ui.resource.button.
// What comes when no such event runs, as from a store that was slow, turns into gold (leftovers.h).
namespace live_events {

namespace detail {
template <class Data>
Data DataOf(Property<int> Data::*);
void KeepToken(const model::RewardDef& reward);  // for the next run
void TellToken(const model::RewardDef& reward, model::ResourceChangedReason reason);
}  // namespace detail

void GiveKeptTokens();  // a run has begun

template <auto Count>
struct TokenRewardDef : model::RewardDef {
  using Data = decltype(detail::DataOf(Count));
  std::string GetDefaultIconName() const override { return ToLower(GetRewardType()); }
  std::string GetGroupId() const override { return GetRewardType(); }
  void AddTo(Data& run) const { run.*Count += Amount; }
};

template <class Def>
struct TokenApplier : model::RewardApplier<Def> {
  void Apply(const Def& reward, model::ResourceChangedReason reason) override {
    for (auto& run : Get<EventsController>().GetEvents<typename Def::Data>()) {
      if (run->IsEnded) continue;
      reward.AddTo(*run);
      return detail::TellToken(reward, reason);
    }
    bool isGiven = GiveInGold(reward.GetRewardType(), reward.Amount, [](const EventRecord& record) {
      return dynamic_cast<typename Def::Data*>(record->Event->NewData(record).get()) != nullptr;
    });
    if (!isGiven) detail::KeepToken(reward);
  }
  // Nothing is sold for a run that is over. Kinds that may have enough of it say more.
  std::optional<bool> IsNeeded(const Def&) override {
    auto runs = Get<EventsController>().GetEvents<typename Def::Data>();
    bool isRunning = std::ranges::any_of(runs, [](auto& run) { return !run->IsEnded; });
    return isRunning ? std::nullopt : std::optional(false);
  }
};

}  // namespace live_events
