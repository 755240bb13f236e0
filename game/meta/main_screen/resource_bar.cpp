/*
 * Keeps the numbers of the resource bar up to date from the tick of the application. At each tick
 * gold and energy either take over the real amount or, while an animation runs, move a step
 * towards what has landed; the end of infinite energy is read anew as well. Stars are shown
 * straight from their resource, without a running counter.
 */
#include "game/meta/main_screen/resource_bar.h"

#include "game/foundation/application_event_provider.h"
#include "game/meta/main_screen/main_screen.h"
#include "game/model/economy/generator.h"
#include "game/offers/subscription/timed_buffs.h"

namespace meta {

// Gold, energy and stars, and the way to the settings. While a reward flies to the bar, its numbers run after what has
// landed.
struct ResourceBarComponent : MainScreenComponent {
  model::ResourcesData& data;
  offers::TimedBuffsController& buffs;
  VariableContext<model::ResourceData> Gold, Energy, Star;
  VariableContext<model::GeneratorData> EnergyGenerator;
  Property<int> GoldAmount, EnergyAmount;
  Property<std::int64_t> InfiniteEnergyTime;  // when it ends
  // Declared last: the other fields are ready before a tick can reach them, and it is the first to
  // be destroyed.
  Subscription ticks;

  ResourceBarComponent(model::ResourcesData& data, model::GeneratorData& generator, offers::TimedBuffsController& buffs,
                       ApplicationEventProvider& application)
      : MainScreenComponent("UI/MainScreen/ResourceBarScreenComponent"),
        data(data),
        buffs(buffs),
        Gold(data.Gold.Value()),
        Energy(data.Energy.Value()),
        Star(data.Star.Value()),
        EnergyGenerator(std::static_pointer_cast<model::GeneratorData>(generator.shared_from_this())),
        GoldAmount(Gold->Amount.Value()),
        EnergyAmount(Energy->Amount.Value()),
        ticks(application.ApplicationTick.Subscribe([this] { Tick(); })) {}

private:
  void Tick() {
    Follow(GoldAmount, *Gold.Value());
    Follow(EnergyAmount, *Energy.Value());
    InfiniteEnergyTime = buffs.GetBuffEndTimeProperty(buffs.InfiniteEnergy).Value();
  }
  void Follow(Property<int>& shown, const model::ResourceData& resource) const {
    // What was added but is still flying is left out: with an amount of 700 and 400 unapplied, the
    // counter stays at 300.
    int landed = resource.Amount - resource.UnappliedAmount;
    shown = data.IsAnimating ? RunAfter(shown, landed, .05f) : resource.Amount.Value();
  }
};
REFLECT(ResourceBarComponent, Context, Gold, Energy, Star, EnergyGenerator, GoldAmount, EnergyAmount,
        InfiniteEnergyTime)
MAIN_SCREEN(ResourceBarComponent, Overlay, AfterAll)

int RunAfter(int current, int target, float part) {
  if (current == target) return target;
  float step = static_cast<float>(target - current) * part;
  // Near the target the part falls below one and would round to nothing, so the counter would
  // never arrive. From 100 to 110 at .05 the step is .5 and gives 101.
  if (std::abs(step) < 1) return current + (step < 0 ? -1 : 1);
  return current + static_cast<int>(std::nearbyint(step));
}

}  // namespace meta
