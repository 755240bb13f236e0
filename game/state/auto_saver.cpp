/*
 * Saves the game when it is paused or quits, and also every Period seconds if the type is
 * Periodic. SetEnabled first stops the scope and drops the old subscriptions, so enabling twice
 * doesn't save twice at a pause.
 */
#include "game/state/auto_saver.h"

#include "game/foundation/service.h"

namespace state {

SERVICE(AutoSaver)

REFLECT_ENUM(AutoSaverType, Periodic, Quit)
REFLECT(AutoSaverDef, void, Type, Period)
SECTION(AutoSaverDef, "AutoSaver")

void AutoSaver::SetEnabled(bool isEnabled) {
  scope.Stop();
  leaving.clear();
  if (!isEnabled) return;
  auto save = [this] {
    gameStateController.Save("AutoSave");
    Get<CloudStateSaver>().SendNow();  // the player may go on elsewhere
  };
  leaving.push_back(application.ApplicationPaused.Subscribe([save](bool isPaused) {
    if (isPaused) save();
  }));
  leaving.push_back(application.ApplicationQuit.Subscribe(save));
  // With a period of 0 the loop would save without a pause between, so it is not started.
  if (def.Type == AutoSaverType::Periodic && def.Period > 0) Detach(SavePeriodically());
}

Task<> AutoSaver::SavePeriodically() {
  for (;;) {
    co_await DelayReal(def.Period);
    gameStateController.Save("AutoSave");
  }
}

}  // namespace state
