#include "game/startup/game.h"

#include <cstdlib>

#include "engine/assets/template.h"
#include "engine/async/worker.h"
#include "engine/audio/audio.h"
#include "engine/device/files.h"
#include "engine/device/settings.h"
#include "engine/device/window.h"
#include "engine/render/camera.h"
#include "engine/render/player.h"
#include "engine/scene/scene.h"
#include "game/foundation/container.h"
#include "game/foundation/time_provider.h"
#include "game/platform/localization.h"
#include "game/state/definitions.h"
#include "game/ui/input_module.h"
#include "game/ui/window_manager.h"

namespace startup {
namespace {

Ref<Node> canvas;
std::string shownView;

// What is not needed for the first picture comes while the game runs already.
struct Start {
  Task<> Run() {
    Container::Register<model::GameDef>();
    co_await Container::Register<state::Definitions>().Load(Get<model::GameDef>());
  }
  Scope scope;
};
std::optional<Start> start;

std::string DataFolder() {
  if (const char* home = std::getenv("XDG_DATA_HOME"); home && *home) return std::string(home) + "/vantorell";
  const char* home = std::getenv("HOME");
  return std::string(home ? home : ".") + "/.local/share/vantorell";
}

}  // namespace

void Game::Open(const GameOptions& options) {
  Catalogue::Open(options.Content);
  std::string data = options.Data.empty() ? DataFolder() : options.Data;
  Files::Open(data);
  Settings::Open(data);
  if (options.Draws && !Window::IsOpen()) {
    Window::Open("Vantorell", options.Size, options.Visible);
    Player::Open();
  }
  Screen::SetSize(options.Draws ? Window::Size() : options.Size);
  Container::Register(std::make_shared<TimeProvider>());
  Container::Register(std::make_shared<platform::LocalizationService>()).Load();

  EventSystem::Use(std::make_unique<ui::InputModule>());
  if (options.Draws) EventSystem::SetDragThreshold(ToInt(10 * std::max(1.f, Window::Dpi() / 160)));
  Node& interface = Instantiate(*LoadNow<Template>("Scenes/Interface")->Root);
  canvas = interface.Find("Canvas");
  ui::OpenWindows(interface);
  std::string first = options.View.value_or("UI/Shelf/Shelf");
  if (!first.empty()) Show(first);
  Detach(start.emplace().Run());
}

void Game::Show(const std::string& view) {
  shownView = view;
  while (canvas->ChildCount()) canvas->Child(0)->DestroyNow();
  if (auto shown = LoadNow<Template>(view)) Instantiate(*shown->Root, canvas.Get());
  else Console::Error("There is no view " + view);
}

void Game::Reload(const std::string& content) {
  Catalogue::Open(content);
  Get<platform::LocalizationService>().Load();
  Show(std::string(shownView));
}

void Game::Close() {
  start.reset();
  Scene::Clear();
  Container::Clear();
  FinishWorkers();
  RunPosts();  // what they had to say
  Settings::Close();
}

Node& Game::Canvas() { return *canvas; }

}  // namespace startup
