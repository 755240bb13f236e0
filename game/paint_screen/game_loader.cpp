#include "engine/core/time.h"
#include "game/foundation/service.h"
#include "game/paint_screen/game_screen.h"
#include "game/paint_screen/painting_screen.h"
#include "game/play/lobby/lobby_controller.h"

namespace paint_screen {
namespace {

// One picture at a time: the one before has gone before the next one comes.
struct GameLoader : play::IGameLoader {
  Ref<ui::Window> screen;
  int turn = 0;

  Level* GetLevel() const override {
    auto* game = dynamic_cast<GameScreen*>(screen.Get());
    auto* painting = game && !game->IsDestroyed() ? game->Painting() : nullptr;
    return painting ? painting->GetLevel() : nullptr;
  }
  Task<bool> LoadGame(const play::PlayingLevelData& playing) override {
    auto def = playing.Level.Def;
    co_await UnloadGame();
    auto opened = co_await GameScreen::Load(std::move(def));
    screen = opened.get();
    if (!GetLevel()) co_return false;
    Detach(Watch(turn));
    co_return true;
  }
  // A page may be taken away by others, as when views are built anew: then nobody plays any more.
  Task<> Watch(int mine) {
    co_await screen->WhenDestroyed();
    auto* lobby = Find<play::LobbyController>();
    if (lobby && mine == turn) lobby->Forget();
  }
  Task<> UnloadGame() override {
    Time::SetScale(1);  // also for whoever leaves in a pause
    ++turn;
    if (!screen) co_return;
    auto gone = screen->WhenDestroyed();
    screen->Destroy();
    co_await gone;
  }
  Scope scope;
};
SERVICE(play::IGameLoader, [] { return std::shared_ptr<play::IGameLoader>(std::make_shared<GameLoader>()); })

}  // namespace
}  // namespace paint_screen
