#include "game/binding/binding.h"
#include "game/foundation/container.h"
#include "game/model/economy/resources.h"

namespace meta {

// What the player has, for counters on pages with another model.
struct PlayerPurse : DataContext {
  void OnWake() override {
    if (auto* all = Find<model::ResourcesData>()) Context = all->shared_from_this();
  }
};
REFLECT(PlayerPurse, DataContext)

}  // namespace meta
