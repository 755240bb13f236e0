/*
 * Counts small rewards up in bars on the panel. GenericBar::Create picks the bar by the kind of
 * reward, and an idle bar takes a run that names a unit of its kind. Count then goes by real time
 * and tells of its stages with Enabled, ChangingFinished and Disabled; on the last the panel drops
 * the bars that aren't counting. A run has to be emitted before its reward is applied, since Count
 * starts from what the player owns at that moment.
 */
#include "game/rewards/hud_bars.h"

#include "engine/core/text.h"
#include "engine/core/time.h"
#include "game/model/reward_kinds.h"
#include "game/play/booster_model.h"

namespace rewards {

using Enabled = OnResourceBar::Enabled;
using ChangingFinished = OnResourceBar::ChangingFinished;
using Disabled = OnResourceBar::Disabled;
REFLECT(OnResourceRewardingRun, IEvent, UnitType, Amount, MiliSecPerUnit, MiliSecBefore, MiliSecAfter)
REFLECT(Enabled, IEvent)
REFLECT(ChangingFinished, IEvent, UnitType)
REFLECT(Disabled, IEvent)
REFLECT(GenericBar, Context, Amount, Income, Icon, TargetId)
REFLECT(GameResourcesPanel, Context, Bars)

namespace {

int Owned(model::ResourceType type) { return Get<model::ResourcesController>().Get(type); }
int Owned(play::BoosterType type) { return Get<play::BoostersData>().GetBooster(type).Amount; }

template <class T>
struct GenericBarBase : GenericBar {
  Property<T> UnitType;

  GenericBarBase(std::string view, T unit, int income) : GenericBar(std::move(view)) {
    Show(unit);
    Income = income;
    TargetId = "Bar/" + ShortName(typeid(T)) + "/" + EnumName(unit);
    rewarding = Subscribe([this](const OnResourceRewardingRun& run) -> Task<> {
      if (IsCounting) return {};                         // another reward, with a bar of its own
      auto unit = EnumValueOf(typeid(T), run.UnitType);  // none: a run for bars of the other kind
      return unit ? Count(std::static_pointer_cast<GenericBarBase>(shared_from_this()), static_cast<T>(*unit), run)
                  : Task<>();
    });
  }

private:
  Subscription rewarding;

  void Show(T unit) {
    UnitType = unit;
    Amount = Owned(unit);
    Icon = "Icons/Rewards/" + ToLower(EnumName(unit));
  }

  // Goes on when the panel has let the bar go.
  static Task<> Count(std::shared_ptr<GenericBarBase> bar, T unit, OnResourceRewardingRun run) {
    // Reads the amount anew, as it may have changed since the bar was made.
    bar->Show(unit);
    bar->IsCounting = true;
    co_await Emit(Enabled{});
    co_await DelayReal(run.MiliSecBefore / 1000.);
    double perUnit = run.MiliSecPerUnit / 1000., start = Time::Real();
    for (int counted = 0; counted < run.Amount;) {  // several in a frame that took long
      // The first unit is due at once. With .1 s a unit and a frame that ends at .25 s, due is 1 +
      // 2 = 3, so two more are added together. The 1e-3 forgives a wake just short of a unit's
      // time, and with no time per unit all are due at once.
      double due = perUnit > 0 ? 1 + std::floor((Time::Real() - start) / perUnit + 1e-3) : run.Amount;
      int now = static_cast<int>(std::min<double>(due, run.Amount));
      bar->Amount += now - counted;
      counted = now;
      co_await DelayReal(start + counted * perUnit - Time::Real());
    }
    co_await Emit(ChangingFinished{.UnitType = EnumName(bar->UnitType.Value())});
    co_await DelayReal(run.MiliSecAfter / 1000.);
    // Must be off before Disabled goes out, or the panel would keep this bar.
    bar->IsCounting = false;
    co_await Emit(Disabled{});
    bar->rewarding.End();
  }
};

struct GenericResourceBar : GenericBarBase<model::ResourceType> {
  explicit GenericResourceBar(const model::ResourceRewardDef& reward)
      : GenericBarBase("UI/GenericResourceBar", reward.ResourceType, reward.Amount) {}
};
REFLECT(GenericResourceBar, GenericBar, UnitType)

struct GenericBoosterBar : GenericBarBase<play::BoosterType> {
  explicit GenericBoosterBar(const play::BoosterRewardDef& reward)
      : GenericBarBase("UI/GenericBoosterBar", reward.BoosterType, reward.Amount) {}
};
REFLECT(GenericBoosterBar, GenericBar, UnitType)

}  // namespace

std::shared_ptr<GenericBar> GenericBar::Create(const model::RewardDef* reward) {
  if (auto* resource = dynamic_cast<const model::ResourceRewardDef*>(reward))
    return std::make_shared<GenericResourceBar>(*resource);
  if (auto* booster = dynamic_cast<const play::BoosterRewardDef*>(reward))
    return std::make_shared<GenericBoosterBar>(*booster);
  // A null reward gets here too, since dynamic_cast of null is null.
  throw std::runtime_error("Can't create GenericBar by reward: [" + (reward ? TypeName(*reward) : "null reward") + "]");
}

GameResourcesPanel::GameResourcesPanel() : IPageContext("UI/GameResourcesPanel") {
  auto clear = [this](const Disabled&) {
    // Backwards, so that a removal doesn't shift the bars still to be looked at.
    for (int i = Bars.Count(); i-- > 0;)
      if (!Bars[i]->IsCounting) Bars.Remove(i);
  };
  disabled = Subscribe(clear, 1);
}

}  // namespace rewards
