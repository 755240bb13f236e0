#include "engine/async/waits.h"
#include "game/foundation/container.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/library/library_game_mode.h"
#include "game/model/continual_queue.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/ui/windows/history_window_manager.h"

// After a picture the library opens again where it was chosen.
namespace library {
namespace {

std::shared_ptr<IPineEndGameResult> ResultOf(const std::any& about) {
  auto* result = std::any_cast<std::shared_ptr<play::EndGameResult>>(&about);
  return result ? std::dynamic_pointer_cast<IPineEndGameResult>(*result) : nullptr;
}
// Kept until the library is open: something else may come first, and the player may put the game aside meanwhile.
struct WayBack {
  std::shared_ptr<IPineEndGameResult> Result;
};
SERVICE(WayBack)
AT(QuitCore, Before("ContinualQueue"), "WayBack",
   [](const std::any& about) { Get<WayBack>().Result = ResultOf(about); })

std::shared_ptr<ui::Window> CurrentScreen() { return Get<ui::HistoryWindowManager>().GetCurrentScreen(); }

struct PineRestoreWindowActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Восстанавливает окно PineWindow после выхода из раскраски"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto result = std::exchange(Get<WayBack>().Result, nullptr);
    if (!result) co_return model::ActionResult::Skipped;
    ShowLibrary(result->PineConfigurator);
    // What follows waits until the player is at home again.
    co_await Until([] { return !dynamic_cast<model::IMainScreen*>(CurrentScreen().get()); });
    co_return model::ActionResult::Completed;
  }
};
REFLECT(PineRestoreWindowActionDef, model::ActionDef)

// Without a home there is nowhere to wait.
AT(QuitCore, After("ContinualQueue"), "Library", [] {
  auto result = CurrentScreen() ? nullptr : std::exchange(Get<WayBack>().Result, nullptr);
  if (result) ShowLibrary(result->PineConfigurator);
})

}  // namespace
}  // namespace library
