#include "game/library/play.h"

#include "game/binding/input_lock.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/actions.h"
#include "game/paint_screen/game_screen.h"
#include "game/paint_screen/level.h"
#include "game/ui/windows/history_window_manager.h"

namespace library {
namespace {

using paint_screen::GameScreen;

// The library makes room for a picture and comes back after it. Where there is no home, it is there all the time.
class Visit {
public:
  explicit Visit(ui::HistoryWindowManager& windows) : windows(windows) {
    screens = windows.ScreenChanged.Subscribe([this] { OnScreenChanged(); });
    if (!windows.GetCurrentScreen()) ShowPineWindow();
  }

  Task<> Begin(std::shared_ptr<PineThematicGameMode> next) {
    InputLock lock;
    mode = std::move(next);
    if (!co_await GameScreen::Open(mode->GetDef().GetImage())) mode = nullptr;
  }
  // Pays as soon as all is painted: whoever is cut off before gets the end again.
  void Finish(const std::string& levelId) {
    if (mode && mode->GetDef().Id == levelId) result = mode->EndGame(true);
  }

private:
  void OnScreenChanged() {
    auto screen = windows.GetCurrentScreen();
    if (dynamic_cast<GameScreen*>(screen.get())) {
      isPainting = true;
      if (auto library = windows.GetWindow<PineWindowModel>()) library->Destroy();
    } else if (std::exchange(isPainting, false) && (mode || !screen)) {
      if (mode && !result) result = mode->EndGame(false);
      ShowPineWindow(result ? result->PineConfigurator : nullptr);
      mode = nullptr;
      result = nullptr;
    }
  }

  ui::HistoryWindowManager& windows;
  Subscription screens;
  bool isPainting = false;
  std::shared_ptr<PineThematicGameMode> mode;
  std::shared_ptr<PineEndGameResult> result;

public:
  Scope scope;
};
SERVICE(Visit)
AT(Prepare, 990, "Library", [] { Get<Visit>(); })

struct EndOfLevel : paint_screen::LevelPart {
  std::string id;
  explicit EndOfLevel(paint_screen::Level& level) : id(level.Def.Id) {}
  Task<> Finish() override {
    if (auto* visit = Find<Visit>()) visit->Finish(id);
    co_return;
  }
};
LEVEL_PART(EndOfLevel, 1)

// The first thing after a picture of the library: the player is back where it was chosen.
struct PineRestoreWindowActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Восстанавливает окно PineWindow после выхода из раскраски"; }
  Task<model::ActionResult> Execute(model::ActionContext* context) override {
    auto* result = context ? std::any_cast<std::shared_ptr<PineEndGameResult>>(&context->Args) : nullptr;
    if (!result || !*result) co_return model::ActionResult::Skipped;
    ShowPineWindow((*result)->PineConfigurator);
    co_return model::ActionResult::Completed;
  }
};
REFLECT(PineRestoreWindowActionDef, model::ActionDef)

}  // namespace

void Play(std::shared_ptr<PineThematicGameMode> mode) { Detach(Get<Visit>().Begin(std::move(mode))); }

}  // namespace library
