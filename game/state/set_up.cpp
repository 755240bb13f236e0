/*
 * Brings up the player's state in two steps. SetUp registers the data and the services around it,
 * and Restore then loads what was saved and sets them going. Nothing watches or saves by itself
 * before the load has succeeded.
 */
#include "game/state/set_up.h"

#include "engine/device/files.h"
#include "game/platform/developer_arguments.h"
#include "game/state/ab_tests.h"
#include "game/state/auto_saver.h"
#include "game/state/session_watcher.h"

namespace state {
// The order follows the needs: SessionWatcher, for one, takes the PlayerController.
void SetUp() {
  Container::Register<GameData>();
  Container::Register<PlayerController>();
  Container::Register<SessionWatcher>();
  platform::RequestManager server(KeyValueStorage("Servers").GetString("UserState").value_or(""));
  auto& saver = Container::Register(std::make_shared<CloudStateSaver>(UserStateServer(std::move(server))));
  if (auto path = platform::AppArgs::Get("--statePath"))  // a tester's state takes the place of the player's
    if (auto state = Files::ReadText(*path); state && !state->empty()) saver.Override(*state);
  Container::Register<GameStateController>();
  Container::Register<AutoSaver>();
  Container::Register<AbTestsController>();
}

Task<bool> Restore() {
  // Testers may begin with a state from the player's folder.
  auto file = platform::AppArgs::Get("--statePath");
  // Has to come before RestoreLastState, which would otherwise load the player's own state.
  if (auto state = file ? Files::ReadText(*file) : std::nullopt; state && !state->empty())
    Get<CloudStateSaver>().Override(*state);
  try {
    co_await Get<GameStateController>().RestoreLastState();
  } catch (const StateFromFutureException& error) {
    Console::Error(error.what());
    Emit(StateProblem{.Type = StateProblemType::FromFuture});
    // Leaves before the AutoSaver is enabled, so the newer state is not overwritten.
    co_return false;
  }
  Get<PlayerController>().Initialize();
  Get<AbTestsController>().Update();
  // Starts a session, so the restored data must be in place by now.
  Get<SessionWatcher>().Activate();
  Get<AutoSaver>().SetEnabled(true);
  co_return true;
}

}  // namespace state
