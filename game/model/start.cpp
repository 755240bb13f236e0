/*
 * Hooks the economy into the moments of the game. Start runs in Init once LevelsProgress is done;
 * the availability of resources is worked out again when the core is quit and, ahead of the other
 * handlers, when a quest is completed.
 */
#include "game/model/start.h"

#include "game/foundation/application_event_provider.h"
#include "game/foundation/container.h"
#include "game/foundation/moments.h"
#include "game/model/economy/buffs.h"
#include "game/model/economy/generator.h"
#include "game/model/economy/purchases.h"
#include "game/model/economy/resources.h"
#include "game/model/variables.h"

namespace model {

void Start() {
  Get<VariablesController>().UpdateValues();
  Get<ResourcesController>().UpdateAvailability();
  Get<BuffsController>().Restore();
  Get<GeneratorController>().Run(Get<ApplicationEventProvider>());
  // Asked for only so that it exists: it must be there before Initialize, or the store could
  // report a purchase with nobody listening.
  Get<GameRewardApplier>();  // listens to the store
  Get<InAppService>().Initialize();
}

static void UpdateAvailability() { Get<ResourcesController>().UpdateAvailability(); }

AT(Init, After("LevelsProgress"), "Model", Start)
AT(QuitCore, "ResourceAvailability", UpdateAvailability)
AT(QuestCompleted, BeforeAll, "ResourceAvailability", UpdateAvailability)

}  // namespace model
