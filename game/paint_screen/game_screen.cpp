/*
 * Opens the page on which a picture is painted. Open starts a game in the lobby and waits for its
 * level; Load, called by the game loader, checks the drawing and makes the window; OnRequest then
 * starts the painting inside it. Both Open and Load give null when the picture cannot be shown.
 */
#include "game/paint_screen/game_screen.h"

#include "engine/assets/content_server.h"
#include "engine/async/waits.h"
#include "game/paint_screen/painting_screen.h"
#include "game/painting/preview.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/ui/windows/blocking_windows.h"
#include "game/ui/windows/custom_window.h"
#include "game/ui/windows/history_window_manager.h"

namespace paint_screen {

REFLECT(GameScreen, ui::Window)

static const char* const ViewPath = "UI/PaintingScreen/PaintingScreen";

namespace {
struct FreeGameMode : play::IGameMode {
  model::LevelDef def;
  explicit FreeGameMode(const std::string& picture) : def(painting::LevelOf(picture)) {}
  std::string GameModeType() const override { return "Cheat"; }
  const model::LevelDef& GetDef() const override { return def; }
  // The result carries no rewards, so a picture opened this way brings none from its mode.
  std::shared_ptr<play::EndGameResult> EndGame(bool isCompleted) override {
    auto result = std::make_shared<play::EndGameResult>();
    result->IsCompleted = isCompleted;
    return result;
  }
};
}  // namespace

GameScreen::GameScreen(model::LevelDef def) : Window(ViewPath), Def(std::move(def)) {}

Task<std::shared_ptr<GameScreen>> GameScreen::Open(std::string picture) {
  co_await Until([] { return Find<play::LobbyController>() != nullptr; });  // an eager player taps before all is there
  auto& lobby = Get<play::LobbyController>();
  lobby.StartGame(play::GameModeLauncher(std::make_shared<FreeGameMode>(picture)));
  // Waits for either outcome: the level is there, or the lobby has left the game because it did
  // not come about. Waiting for the level alone would never end in the second case.
  co_await Until([&lobby] { return lobby.GetLevel() || !lobby.IsInGame(); });
  if (!lobby.IsInGame()) co_return nullptr;
  co_return std::dynamic_pointer_cast<GameScreen>(Get<ui::HistoryWindowManager>().GetCurrentScreen());
}

Task<std::shared_ptr<GameScreen>> GameScreen::Load(model::LevelDef def) {
  auto view = engine::Load<Template>(ViewPath), drawing = engine::Load<Template>(def.GetImage());
  // Both loads were started above, so they run side by side and the second wait takes only what is
  // left.
  auto loaded = std::pair(co_await view, co_await drawing);
  // Holds the pair by reference, so the second check below sees the drawing that was loaded anew.
  auto canShow = [&loaded] {
    auto* image = loaded.second ? loaded.second->Root->Get<painting::SegmentedImage>() : nullptr;
    return image && image->CanUnpack();
  };
  // One more try if a content server is open: fetch the picture and load it again. If fetching
  // fails, this returns without the message about damage.
  if (!canShow() && ContentServer::IsOpen()) {
    if (!co_await ui::Bring(def.GetImage(), "GSC")) co_return nullptr;
    loaded.second = co_await engine::Load<Template>(def.GetImage());
  }
  if (!canShow()) {
    Console::Error("The picture " + def.GetImage() + " is damaged");
    ui::Make<ui::MessageWindow>("ui.common.error", "ui.Picture.Damaged", ui::BannerType::Failture)->SetActive(true);
    co_return nullptr;
  }
  auto screen = ui::Make<GameScreen>(std::move(def));
  screen->SetActive(true);
  co_await screen->WhenReady();
  co_return screen;
}

PaintingScreen* GameScreen::Painting() const { return SceneObject() ? SceneObject()->Get<PaintingScreen>() : nullptr; }

void GameScreen::OnRequest(bool isActive) {
  auto* painting = Painting();
  // The window can become active more than once; a painting that has its level is not started
  // again.
  if (isActive && painting && !painting->GetLevel()) painting->Start(Def);
}

bool GameScreen::OnBackButtonClick() {
  // The painting decides what going back means. The answer is true even when there is no painting.
  if (auto* painting = Painting()) painting->GoBack();
  return true;
}

}  // namespace paint_screen
