#include "game/state/set_up.h"

#include "engine/scene/scene.h"
#include "game/model/game_def.h"
#include "game/state/auto_saver.h"
#include "game/state/session_watcher.h"

namespace state {
namespace {

Task<> Restore() {
  auto& controller = Get<GameStateController>();
  try {
    co_await controller.RestoreLastState();
  } catch (const StateFromFutureException& error) {
    Console::Error(error.what());
    Emit(StateProblem{.Type = StateProblemType::FromFuture});
    co_return;
  }
  Get<PlayerController>().Initialize();
  Get<SessionWatcher>().Activate();
  Get<AutoSaver>().SetEnabled(true);
}

}  // namespace

void SetUp() {
  if (!Find<EventsManager>()) Container::Register<EventsManager>();
  if (!Find<model::GameDef>()) Container::Register<model::GameDef>();
  Container::Register(*Scene::Root().AddChild("Application").Add<ApplicationEventProvider>());
  Container::Register<GameData>();
  Container::Register<PlayerController>();
  Container::Register<SessionWatcher>();
  platform::RequestManager server(KeyValueStorage("Servers").GetString("UserState").value_or(""));
  Container::Register(std::make_shared<CloudStateSaver>(UserStateServer(std::move(server))));
  Container::Register<GameStateController>();
  Container::Register<AutoSaver>();
  Detach(Restore());
}

}  // namespace state
