/*
 * Loads the player's state and then starts what works on it, with autosaving last. A tester's
 * state has to be handed over before RestoreLastState runs.
 */
#include "game/state/restore.h"

#include "engine/device/files.h"
#include "game/platform/developer_arguments.h"
#include "game/state/ab_tests.h"
#include "game/state/auto_saver.h"
#include "game/state/session_watcher.h"

namespace state {

Task<bool> Restore() {
  // Testers may begin with a state from the player's folder.
  auto file = platform::AppArgs::Get("--statePath");
  if (auto state = file ? Files::ReadText(*file) : std::nullopt; state && !state->empty())
    Get<CloudStateSaver>().Override(*state);
  try {
    co_await Get<GameStateController>().RestoreLastState();
  } catch (const StateFromFutureException& error) {
    // Leaving here skips all the steps below, so neither the session watcher nor autosaving is
    // switched on for a state this version can't take.
    Console::Error(error.what());
    Emit(StateProblem{.Type = StateProblemType::FromFuture});
    co_return false;
  }
  Get<PlayerController>().Initialize();
  Get<AbTestsController>().Update();
  Get<SessionWatcher>().Activate();
  Get<AutoSaver>().SetEnabled(true);
  co_return true;
}

}  // namespace state
