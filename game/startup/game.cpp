/*
 * Brings up the game, swaps what it shows and takes it down again. Open readies the catalogue,
 * window, interface and settings, then adds Application, which leads through the rest of the
 * start. Restart builds the scene anew and adds another Application, while Reload keeps a started
 * game and puts new views in place of the old. These paths share the canvas and the name in shown,
 * from which ShownView tells what has to be brought back.
 */
#include "game/startup/game.h"

#include <pwd.h>
#include <unistd.h>

#include <cstdlib>

#include "engine/assets/content_server.h"
#include "engine/async/worker.h"
#include "engine/device/files.h"
#include "engine/device/settings.h"
#include "engine/device/window.h"
#include "engine/loop.h"
#include "engine/motion/tween.h"
#include "engine/render/camera.h"
#include "engine/render/kept_programs.h"
#include "engine/render/player.h"
#include "engine/scene/scene.h"
#include "engine/ui/graphic.h"
#include "game/foundation/cancellation_token_service.h"
#include "game/foundation/container.h"
#include "game/paint_screen/game_screen.h"
#include "game/platform/asset_service.h"
#include "game/platform/localization.h"
#include "game/startup/application.h"
#include "game/startup/content.h"
#include "game/ui/elements/elements.h"
#include "game/ui/elements/view_logic.h"
#include "game/ui/touch/input_module.h"
#include "game/ui/windows/window_manager.h"

namespace startup {
namespace {

Ref<Node> canvas, splash;
std::string shown;  // the window that was asked for, when no view was

void OpenInterface() {
  EventSystem::Use(std::make_unique<ui::InputModule>());
  Node& interface = platform::AssetService::GetAssetInstanceSync("Scenes/Interface");
  canvas = interface.Find("Canvas");
  splash = interface.Find("Splash");
}

// The first picture that players see, drawn before anything else is loaded.
void ShowSplash() {
  splash->SetActive(true);
  // A frame in which no time passes: it only draws, and Swap brings it to the screen.
  Loop::Step(0);
  Window::Swap();
}

// Taskbars show her.
Task<> ShowMira() {
  auto head = co_await Load<Sprite>("Heads/Mira");
  if (!head) co_return;
  constexpr int Side = 140, Finer = 4;  // pixels of the picture for each of the icon
  int left = ToInt(head->Place.x), low = ToInt(head->Place.y);
  std::vector<std::uint32_t> icon;
  // Rows go from the highest y down to 0. Each icon pixel sums a block of 4 by 4, so the picture
  // covers 560 by 560 pixels.
  for (int y = Side; y-- > 0;)
    for (int x = 0; x < Side; ++x) {
      Color sum = Color::Clear();
      for (int i = 0; i < Finer * Finer; ++i) {
        Color part = head->Texture->Pixel(left + x * Finer + i % Finer, low + y * Finer + i / Finer);
        sum = {sum.r + part.r, sum.g + part.g, sum.b + part.b, sum.a + part.a};
      }
      // Colours are divided by the summed alpha, alpha by the 16 pixels: with 8 opaque white ones
      // and 8 clear, the result is white at alpha .5. The floor of .01 keeps an empty block from
      // dividing by zero.
      float whole = std::max(sum.a, .01f);
      icon.push_back(PackColor({sum.r / whole, sum.g / whole, sum.b / whole, sum.a / (Finer * Finer)}));
    }
  Window::SetIcon(Side, std::move(icon));
}

// An open window keeps its frame and shows what is new within it; one that code leads part by part stays as it is.
void ShowAnew(Node& window) {
  auto key = platform::AssetService::KeyOf(window);
  // LoadNow comes last and before any change: if the new view can't be loaded, the window keeps
  // its old content.
  if (key.empty() || !window.Get<ui::WindowView>() || window.Get<ui::ViewFacade>() || !LoadNow<Template>(key)) return;
  // Built hidden beside the window, only to give its children away; the emptied shell is destroyed
  // at the end.
  Node& fresh = platform::AssetService::GetAssetInstanceSync(key, window.Parent(), {.Hidden = true});
  while (window.ChildCount()) window.Child(0)->DestroyNow();
  while (fresh.ChildCount()) fresh.Child(0)->SetParent(&window, Placement::KeepLocal);
  fresh.DestroyNow();
}

// A view on the canvas goes first. Otherwise it is the window last asked for, except that a launch
// screen the player has left counts as MainScreen.
std::string ShownView() {
  if (canvas->ChildCount()) return platform::AssetService::KeyOf(*canvas->Child(0));
  return shown == "LaunchScreen" && Game::IsStarted() ? "MainScreen" : shown;
}

bool IsScreen(const Node& window) {
  auto* view = window.Get<ui::WindowView>();
  return view && view->Behaviour == ui::WindowBehaviour::Screen;
}

// A list of its own, since callers destroy windows while they walk through it.
std::vector<Node*> OpenWindows() {  // the lowest first
  std::vector<Node*> windows;
  for (auto& window : Get<ui::WindowManager>().Parent().Children()) windows.push_back(window.get());
  return windows;
}

std::string OwnFolder(const char* variable, const char* usual) {
  // A variable that is set but empty counts as not set. With HOME=/home/a and "/.cache" the result
  // is /home/a/.cache/vantorell; with neither HOME nor a user entry it begins at the current
  // folder.
  if (const char* all = std::getenv(variable); all && *all) return std::string(all) + "/vantorell";
  const char* home = std::getenv("HOME");
  auto* user = getpwuid(getuid());
  if (!home && user) home = user->pw_dir;
  return std::string(home ? home : ".") + usual + "/vantorell";
}

}  // namespace

std::string Game::DataFolder() { return OwnFolder("XDG_DATA_HOME", "/.local/share"); }

void Game::Open(const GameOptions& options) {
  Catalogue::Open(options.Content);
  if (options.Draws && !Window::IsOpen()) {
    Window::Open("Vantorell", options.Size, options.Visible);
    Player::Open();
  }
  if (options.Draws) KeptPrograms::Open(OwnFolder("XDG_CACHE_HOME", "/.cache") + "/shaders");
  // Comes after Window::Open, as the window may have another size than the one asked for.
  Screen::SetSize(options.Draws ? Window::Size() : options.Size, Window::Corner());
  if (options.Draws) ui::DragThresholdUtil::Set(10);
  OpenInterface();
  shown = options.View.value_or("LaunchScreen");
  if (options.Draws && !options.View) ShowSplash();

  std::string data = options.Data.empty() ? DataFolder() : options.Data;
  Files::Open(data);
  Settings::Open(data);
  // Needs the open settings: the address of the content server is read from them.
  OpenContent(options.Content);
  if (Window::IsVisible()) Detach(ShowMira());  // a small installation fetches her
  canvas->Parent()->Add<Application>();
}

void Game::Restart() {
  Get<CancellationTokenService>().Cancel();
  // The view is read here, while the old canvas and Application still stand; the body runs later,
  // when they are to be replaced.
  Scene::Reload([view = ShownView()] {
    Container::Clear();
    UnloadUnused();
    SetContentAside();  // as at the first start: nobody gets far without an interface
    OpenInterface();
    OpenContentAnew();
    // MainScreen lies behind the start, so the new Application has to begin with the launch screen
    // again.
    shown = view == "MainScreen" ? "LaunchScreen" : view;
    canvas->Parent()->Add<Application>();
  });
}

void Game::ShowFirst() {
  // A copy, because Show takes a reference and assigns to shown: passing shown itself would empty
  // the name before the view is built.
  if (auto view = shown; !view.empty()) Show(view);
}

void Game::FadeSplash() {
  // Nothing to do without a splash, with a hidden one, or after it has faded and been destroyed.
  if (!splash || !splash->IsActive()) return;
  constexpr float Duration = .3f;
  splash->Find("Wall")->SetActive(true);  // the game lies below it now
  Tween::Alpha(*splash->Get<CanvasGroup>(), 0, Duration).OnEnd([] { splash->Destroy(); });
}

void Game::Show(const std::string& view) {
  bool isWindow = FindType<ui::Window>(view) != nullptr;
  // Checked before anything is destroyed, so an unknown name leaves the present picture as it is.
  if (!isWindow && !LoadNow<Template>(view)) return Console::Error("There is no view " + view);
  while (canvas->ChildCount()) canvas->Child(0)->DestroyNow();
  for (auto* window : OpenWindows())
    if (IsScreen(*window)) window->DestroyNow();
  // Kept for windows only; a plain view is found again on the canvas by its key.
  shown = isWindow ? view : "";
  if (isWindow) ui::Window::Open(view);
  else platform::AssetService::GetAssetInstanceSync(view, canvas.Get());
}

void Game::Reload(const std::string& content) {
  for (bool pauses : {true, false}) Scene::Pause(pauses);  // all is saved
  // Taken before Show, which destroys the open screens; its Def.Id is needed afterwards to open
  // the same game again.
  auto game = std::dynamic_pointer_cast<paint_screen::GameScreen>(Get<ui::HistoryWindowManager>().GetCurrentScreen());
  auto view = ShownView();
  Catalogue::Open(content);
  // During the start there is no finished game to keep, so it begins anew with the new catalogue.
  if (!IsStarted()) return Restart();
  Get<platform::LocalizationService>().Load();
  Show(view);
  if (game) Detach(paint_screen::GameScreen::Open(game->Def.Id));
  // Show has dealt with the screens; windows of other kinds are still open and get their new
  // content in place.
  for (auto* window : OpenWindows())
    if (!IsScreen(*window)) ShowAnew(*window);
}

// Workers finish before RunPosts, so that their last posts are run too, and the settings stay open
// until those are through.
void Game::Close() {
  ContentServer::Close();
  Scene::Clear();
  Container::Clear();
  FinishWorkers();
  RunPosts();  // what they had to say
  Settings::Close();
}

bool Game::IsStarted() {
  // There may be no Application in the scene, which counts as not started.
  auto* application = Scene::First<Application>();
  return application && application->IsOver();
}
Node& Game::Canvas() { return *canvas; }

}  // namespace startup
