#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/paint_screen/game_screen.h"
#include "game/paint_screen/painting_screen.h"
#include "game/play/loading_screen.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/ui/windows/back_button.h"

namespace paint_screen {
namespace {

using play::LoadingScreen, play::LoadingScreenState;

// Changes the page behind the curtain. One picture at a time: the one before has gone before the next one comes.
struct GameLoader : play::IGameLoader {
  Ref<ui::Window> screen;
  int turn = 0;
  std::optional<ui::BackButtonLock> lock;  // while the curtain is closed

  Level* GetLevel() const override {
    auto* game = dynamic_cast<GameScreen*>(screen.Get());
    auto* painting = game && !game->IsDestroyed() ? game->Painting() : nullptr;
    return painting ? painting->GetLevel() : nullptr;
  }

  Task<bool> LoadGame(const play::PlayingLevelData& playing) override {
    auto def = playing.Level.Def;
    auto ahead = Load<Template>(def.GetImage());  // while the curtain closes
    using play::LoadingScreenColor, model::LevelRarity;
    Get<LoadingScreen>().SetColor(def.GetRarity() == LevelRarity::Rare        ? LoadingScreenColor::Event
                                  : def.GetRarity() == LevelRarity::Legendary ? LoadingScreenColor::Random
                                                                              : LoadingScreenColor::Normal);
    co_await Close();
    co_await Clear();
    auto opened = co_await GameScreen::Load(std::move(def));
    screen = opened.get();
    if (!GetLevel()) co_return false;
    Detach(Watch(turn));
    Open();
    co_return true;  // at once: what shows between the halves can be touched
  }
  Task<> UnloadGame() override {
    Time::SetScale(1);  // also for whoever leaves in a pause
    co_await Close();
    co_await Clear();
  }

  Task<> Close() {
    lock.emplace();
    Get<LoadingScreen>().SetState(LoadingScreenState::Visible);
    co_await Get<LoadingScreen>().WhenSettled();
  }
  void Open() {
    Get<LoadingScreen>().SetState(LoadingScreenState::Hidden);
    lock.reset();
  }
  Task<> Clear() {
    ++turn;
    if (!screen) co_return;
    auto gone = screen->WhenDestroyed();
    screen->Destroy();
    co_await gone;
  }
  // A page may be taken away by others, as when views are built anew: then nobody plays any more.
  Task<> Watch(int mine) {
    co_await screen->WhenDestroyed();
    auto* lobby = Find<play::LobbyController>();
    if (lobby && mine == turn) lobby->Forget();
  }
  Scope scope;
};
SERVICE(GameLoader)
SERVICE(play::IGameLoader, [] { return static_cast<play::IGameLoader*>(&Get<GameLoader>()); })

// After the room is there again.
AT(QuitCore, 20, "Curtain", [] {
  if (!Get<play::LobbyController>().IsInGame()) Get<GameLoader>().Open();
})

}  // namespace
}  // namespace paint_screen
