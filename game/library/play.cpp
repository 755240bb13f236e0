/*
 * Carries the player from a chosen picture of the library into painting and back. Play hands the
 * mode to the one Visit service, which keeps it while screen changes tell when painting starts and
 * stops. The level part at the end of a picture fetches its result early; a player who leaves
 * before that gets EndGame(false) instead. Either result is then passed to the continual queue,
 * where the restoring action reads it from the context and reopens the window through its
 * configurator.
 */
#include "game/library/play.h"

#include "game/binding/input_lock.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/continual_queue.h"
#include "game/paint_screen/game_screen.h"
#include "game/paint_screen/level.h"
#include "game/ui/windows/window_manager.h"

namespace library {
namespace {

using paint_screen::GameScreen;

// The library makes room for a picture and comes back after it.
class Visit {
public:
  explicit Visit(ui::HistoryWindowManager& windows) : windows(windows) {
    screens = windows.ScreenChanged.Subscribe([this] { OnScreenChanged(); });
  }

  Task<> Begin(std::shared_ptr<PineThematicGameMode> next) {
    // The lock lives as long as the coroutine, so it spans the whole wait for the screen.
    InputLock lock;
    mode = std::move(next);
    // The mode is stored before this wait and dropped again if the screen doesn't open, so a later
    // screen change finds nothing to end.
    if (!co_await GameScreen::Open(mode->GetDef().GetImage())) mode = nullptr;
  }
  // Pays as soon as all is painted: whoever is cut off before gets the end again.
  void Finish(const std::string& levelId) {
    // The id must match: the end of some other picture leaves the result alone.
    if (mode && mode->GetDef().Id == levelId) result = mode->EndGame(true);
  }

private:
  void OnScreenChanged() {
    if (std::dynamic_pointer_cast<GameScreen>(windows.GetCurrentScreen())) {
      isPainting = true;
      if (auto library = Get<ui::WindowManager>().GetWindow<PineWindowModel>()) library->Destroy();
    } else if (std::exchange(isPainting, false) && mode) {
      Detach(End());
    }
  }
  Task<> End() {
    // Both fields are emptied before the first wait, so a visit begun meanwhile neither loses its
    // mode nor inherits this result.
    auto ended = std::exchange(mode, nullptr);
    auto earned = std::exchange(result, nullptr);
    if (!earned) earned = ended->EndGame(false);
    co_await NextFrame();  // the screens are still being changed
    auto& queue = Get<model::ContinualQueueController>();
    queue.Reset();
    co_await queue.TryRunNextAction(earned);
  }

  ui::HistoryWindowManager& windows;
  Subscription screens;
  bool isPainting = false;
  std::shared_ptr<PineThematicGameMode> mode;
  std::shared_ptr<play::EndGameResult> result;

public:
  Scope scope;
};
SERVICE(Visit)
AT(Prepare, 980, "Library", [] { Get<Visit>(); })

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
    // The pointer form of any_cast gives null for arguments of another type, so the action is
    // skipped and doesn't throw.
    auto* args = context ? std::any_cast<std::shared_ptr<play::EndGameResult>>(&context->Args) : nullptr;
    auto result = args ? std::dynamic_pointer_cast<IPineEndGameResult>(*args) : nullptr;
    if (!result) co_return model::ActionResult::Skipped;
    ShowPineWindow(result->PineConfigurator);
    co_return model::ActionResult::Completed;
  }
};
REFLECT(PineRestoreWindowActionDef, model::ActionDef)

}  // namespace

void Play(std::shared_ptr<PineThematicGameMode> mode) { Detach(Get<Visit>().Begin(std::move(mode))); }

}  // namespace library
