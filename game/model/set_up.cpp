/*
 * Brings the economy up in two steps. SetUp opens the services and registers the applier of
 * rewards, which takes over the saving function; Start then works on the player's data and turns
 * to the store last, when variables, resources and buffs are up to date.
 */
#include "game/model/set_up.h"

#include "game/foundation/service.h"
#include "game/model/buffs.h"
#include "game/model/continual_queue.h"
#include "game/model/cooldowns.h"
#include "game/model/generator.h"
#include "game/model/store_window.h"
#include "game/model/variables.h"
#include "game/ui/elements/tutorial_controller.h"
#include "game/ui/windows/window_manager.h"

namespace model {

void SetUp(GameRewardApplier::SaveState save) {
  OpenServices();
  // Where there is no window manager, Ask stays as the service made it.
  if (Find<ui::WindowManager>()) Get<InAppService>().Ask = AskInStoreWindow;
  Container::Register(std::make_shared<GameRewardApplier>(
      Get<InAppService>(), Get<InAppsDef>(), Get<InAppsController>(), Get<RewardsController>(), std::move(save)));
}

void Start() {
  Get<VariablesController>().UpdateValues();
  Get<ResourcesController>().UpdateAvailability();
  Get<BuffsController>().Restore();
  if (auto* application = Find<ApplicationEventProvider>()) Get<GeneratorController>().Run(*application);
  Get<InAppService>().Initialize();
}

}  // namespace model
