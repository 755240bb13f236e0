#include "game/paint_screen/game_screen.h"

#include "engine/async/waits.h"
#include "game/model/game_def.h"
#include "game/paint_screen/painting_screen.h"
#include "game/painting/segmented_image.h"
#include "game/ui/windows/custom_window.h"

namespace paint_screen {

REFLECT(GameScreen, ui::Window)

static const char* const ViewPath = "UI/PaintingScreen/PaintingScreen";

GameScreen::GameScreen(std::string picture) : Window(ViewPath), Picture(std::move(picture)) {}

Task<std::shared_ptr<GameScreen>> GameScreen::Open(std::string picture) {
  auto view = engine::Load<Template>(ViewPath), drawing = engine::Load<Template>(picture);
  auto loaded = std::pair(co_await view, co_await drawing);
  co_await Until([] { return Find<model::GameDef>() != nullptr; });  // an eager player taps before boosters are known
  auto* image = loaded.second ? loaded.second->Root->Get<painting::SegmentedImage>() : nullptr;
  if (!image || !image->CanUnpack()) {
    Console::Error("The picture " + picture + " is damaged");
    ui::Make<ui::MessageWindow>("ui.common.error", "ui.Picture.Damaged", ui::BannerType::Failture)->SetActive(true);
    co_return nullptr;
  }
  auto screen = ui::Make<GameScreen>(std::move(picture));
  screen->SetActive(true);
  co_await screen->WhenReady();
  co_return screen;
}

PaintingScreen* GameScreen::Painting() const { return SceneObject() ? SceneObject()->Get<PaintingScreen>() : nullptr; }

void GameScreen::OnRequest(bool isActive) {
  auto* painting = Painting();
  if (!isActive || !painting || painting->IsOpen()) return;
  painting->Left.Always([this] { Destroy(); });
  painting->Start(Picture);
}

bool GameScreen::OnBackButtonClick() {
  if (auto* painting = Painting()) painting->GoBack();
  return true;
}

}  // namespace paint_screen
