/*
 * Gives views the player's resources and energy as their model, whatever the page around them
 * shows. Both sources look for their data once, on waking, and leave Context as it is when that
 * isn't there yet.
 */
#include "game/binding/binding.h"
#include "game/foundation/container.h"
#include "game/model/economy/resources.h"
#include "game/offers/subscription/timed_buffs.h"

namespace meta {

// What the player has, for counters on pages with another model.
struct PlayerPurse : DataContext {
  void OnWake() override {
    if (auto* all = Find<model::ResourcesData>()) Context = all->shared_from_this();
  }
};
REFLECT(PlayerPurse, DataContext)

// The player's energy, and until when it is endless.
struct PlayerEnergy : binding::Context {
  VariableContext<model::ResourceData> Energy{Get<model::ResourcesData>().Energy.Value()};
  Property<std::int64_t> EndlessUntil;

  PlayerEnergy() {
    auto& end =
        Get<offers::TimedBuffsController>().GetBuffEndTimeProperty(offers::TimedBuffsController::InfiniteEnergy);
    // The subscription reports only later changes, so the present value is copied first.
    EndlessUntil = end;
    changes = end.OnChange.Subscribe([this, &end] { EndlessUntil = end; });
  }

private:
  Subscription changes;
};
REFLECT(PlayerEnergy, Context, Energy, EndlessUntil)

struct PlayerEnergySource : DataContext {
  void OnWake() override {
    // PlayerEnergy gets both of these without a check, so it is made only when both exist.
    if (Find<model::ResourcesData>() && Find<offers::TimedBuffsController>())
      Context = std::make_shared<PlayerEnergy>();
  }
};
REFLECT(PlayerEnergySource, DataContext)

}  // namespace meta
